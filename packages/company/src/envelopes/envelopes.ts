import type { OneOf } from '@vandrel/core/one-of';
import { tabStorage } from '@vandrel/framework/local-storage';
import { openOutside } from '@vandrel/framework/open-outside';

/** The latest event that the signing service has reported about an envelope. */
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

/** Documents that are signed together on the page of an external signing service. */
export interface Envelope {
  envelopeId: string;
  documentNames?: string[];
  /** When the documents were created, such as "2026-03-05T10:15:00Z". */
  generatedAt?: string;
  /** Whether the documents are signed in the browser or through an email. */
  signingMethod?: 'EMBEDDED' | 'EMAIL';
  /**
   * Contains states for which there is no event. `DELIVERY_FAILED` means that the documents
   * couldn't be delivered.
   */
  status?: string;
  webhookInformation?: { eventType?: EnvelopeEvent };
  /** Who has to sign. `ueid` is the guid of a user of the portal. */
  signer?: { ueid?: string; name?: string; email?: string };
}

/**
 * `confirming` means that the signer has returned to the portal, but the service hasn't confirmed
 * the signature yet.
 */
export type EnvelopeState =
  'unsigned' | 'confirming' | 'signed' | 'declined' | 'unverified' | 'undelivered' | 'expired';

const statesByEvent: Readonly<Record<EnvelopeEvent, EnvelopeState>> = {
  ENVELOPE_SENT: 'unsigned',
  ENVELOPE_DELIVERED: 'unsigned',
  ENVELOPE_AUTHENTICATION_FAILED: 'unverified',
  ENVELOPE_DELIVERY_FAILED: 'undelivered',
  ENVELOPE_COMPLETED: 'signed',
  ENVELOPE_DECLINED: 'declined',
  ENVELOPE_VOIDED: 'expired',
};
const statesByStatus: Readonly<Record<string, EnvelopeState>> = {
  COMPLETED: 'signed',
  SIGNED: 'signed',
  DECLINED: 'declined',
  VOIDED: 'expired',
  EXPIRED: 'expired',
  DELIVERY_FAILED: 'undelivered',
};

/**
 * The ids of envelopes whose signers have returned to the portal after signing. The service may not
 * know it yet. Anybody can write such an address, so this proves nothing.
 */
export type SignedEnvelopeIds = readonly string[];
const storageKey = 'vandrel.signing';
/** The parameters that the signing service adds to the address of the page. */
const resultParameters = { envelopeId: 'envelopeId', event: 'signingEvent' } as const;

/**
 * Returns the envelopes that were just signed. The signing service adds the result to the page's
 * address. It is moved to the tab's storage, because users copy and bookmark addresses.
 */
export function signedEnvelopeIds(): SignedEnvelopeIds {
  const signedIds = tabStorage.get<string[]>(storageKey) ?? [];
  const { searchParams } = new URL(location.href);
  const envelopeId = searchParams.get(resultParameters.envelopeId);
  const event = searchParams.get(resultParameters.event);
  if (!envelopeId || !event) return signedIds;
  if (event === 'signing_complete') signedIds.push(envelopeId);
  tabStorage.set(storageKey, signedIds);
  history.replaceState(history.state, '', pageAddress());
  return signedIds;
}

/** Returns the page's address without the result that the signing service has added. */
function pageAddress(): string {
  const here = new URL(location.href);
  for (const name of Object.values(resultParameters)) here.searchParams.delete(name);
  return here.href;
}

/** Returns whether the signer has just returned, even if the service doesn't know it yet. */
export const hasJustSigned = (
  envelopeId: string | undefined,
  signedIds: SignedEnvelopeIds = [],
): boolean => envelopeId !== undefined && signedIds.includes(envelopeId);

/**
 * Returns the state of an envelope. Pass the `signedEnvelopeIds` of the page, so that a
 * signature shows before the service has confirmed it.
 */
export function envelopeStateOf(
  { envelopeId, webhookInformation, status = '' }: Envelope,
  signedIds?: SignedEnvelopeIds,
): EnvelopeState {
  const lastEvent = webhookInformation?.eventType as EnvelopeEvent;
  const state = statesByEvent[lastEvent] ?? statesByStatus[status] ?? 'unsigned';
  if (state !== 'unsigned') return state;
  // A sent envelope may still fail to be delivered.
  if (statesByStatus[status] === 'undelivered') return 'undelivered';
  return hasJustSigned(envelopeId, signedIds) ? 'confirming' : 'unsigned';
}

/**
 * Opens the page of the signing service. `loadAddress` gets the address to which the signer
 * returns, and resolves with the address of that page. Rejects if the user stays.
 */
export const signOutside = async (
  loadAddress: (returnTo: string) => PromiseLike<string>,
): Promise<unknown> => openOutside(await loadAddress(pageAddress()), '_self');
