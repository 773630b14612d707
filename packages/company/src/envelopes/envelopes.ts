import type { OneOf } from '@vandrel/core/one-of';
import { tabStorage } from '@vandrel/framework/local-storage';
import { openOutside } from '@vandrel/framework/open-outside';

/** What an outside service has said last of documents that are to be signed. */
export const envelopeEvents = {
  sent: 'ENVELOPE_SENT',
  unverified: 'ENVELOPE_AUTHENTICATION_FAILED',
  undelivered: 'ENVELOPE_DELIVERY_FAILED',
  delivered: 'ENVELOPE_DELIVERED',
  signed: 'ENVELOPE_COMPLETED',
  declined: 'ENVELOPE_DECLINED',
  ended: 'ENVELOPE_VOIDED',
} as const;
export type EnvelopeEvent = OneOf<typeof envelopeEvents>;

/** Documents that somebody signs together, on the page of an outside service. */
export interface Envelope {
  envelopeId: string;
  documentNames?: string[];
  /** When they were made: "2026-03-05T10:15:00Z". */
  generatedAt?: string;
  /** In the signer’s browser, or by email. */
  signingMethod?: 'EMBEDDED' | 'EMAIL';
  /** Whatever has happened without an event. `DELIVERY_FAILED`: they couldn’t be delivered. */
  status?: string;
  webhookInformation?: { eventType?: EnvelopeEvent };
  /** Whom they have gone to. Of a user of the portal, by their guid. */
  signer?: { ueid?: string; name?: string; email?: string };
}

/** `confirming`: the signer is back, and the service is still to say so. */
export type EnvelopeState = 'unsigned' | 'confirming' | 'signed' | 'declined' | 'unverified' | 'undelivered' | 'expired';

const states: Readonly<Record<EnvelopeEvent, EnvelopeState>> = {
  ENVELOPE_SENT: 'unsigned',
  ENVELOPE_DELIVERED: 'unsigned',
  ENVELOPE_AUTHENTICATION_FAILED: 'unverified',
  ENVELOPE_DELIVERY_FAILED: 'undelivered',
  ENVELOPE_COMPLETED: 'signed',
  ENVELOPE_DECLINED: 'declined',
  ENVELOPE_VOIDED: 'expired',
};
const statuses: Readonly<Record<string, EnvelopeState>> = {
  COMPLETED: 'signed',
  SIGNED: 'signed',
  DECLINED: 'declined',
  VOIDED: 'expired',
  EXPIRED: 'expired',
  DELIVERY_FAILED: 'undelivered',
};

/** Whose signer has come back signed, by their ids: the service may not know yet. It proves nothing. */
export type SignedEnvelopeIds = readonly string[];
const storedAt = 'vandrel.signing';
const names = { envelopeId: 'envelopeId', event: 'signingEvent' } as const;

/** The outside service says it in the address, which people copy and keep: it moves from there to what the tab remembers. */
export function signedEnvelopeIds(): SignedEnvelopeIds {
  const signed = tabStorage.get<string[]>(storedAt) ?? [];
  const { searchParams } = new URL(location.href);
  const envelopeId = searchParams.get(names.envelopeId);
  const event = searchParams.get(names.event);
  if (!envelopeId || !event) return signed;
  if (event === 'signing_complete') signed.push(envelopeId);
  tabStorage.set(storedAt, signed);
  history.replaceState(history.state, '', pageAddress());
  return signed;
}

/** This page as it is, without what a signer has come back with. */
function pageAddress(): string {
  const here = new URL(location.href);
  for (const name of Object.values(names)) here.searchParams.delete(name);
  return here.href;
}

/** Its signer is back, whatever the service knows by now. */
export const hasJustSigned = (envelopeId: string | undefined, back: SignedEnvelopeIds = []): boolean =>
  envelopeId !== undefined && back.includes(envelopeId);

/** How far it is. With `back`, the `signedEnvelopeIds` of the page, also while the service has not heard yet that its signer is back. */
export function envelopeStateOf({ envelopeId, webhookInformation, status = '' }: Envelope, back?: SignedEnvelopeIds): EnvelopeState {
  const said = states[webhookInformation?.eventType as EnvelopeEvent] ?? statuses[status] ?? 'unsigned';
  // What has been sent may still not arrive.
  const state = said === 'unsigned' && statuses[status] === 'undelivered' ? 'undelivered' : said;
  return state === 'unsigned' && hasJustSigned(envelopeId, back) ? 'confirming' : state;
}

/** Leaves for the outside service. `ask` is told where the signer is to come back to, and resolves with its address. Rejects when the user stays. */
export const signOutside = async (ask: (returnTo: string) => PromiseLike<string>): Promise<unknown> =>
  openOutside(await ask(pageAddress()), '_self');
