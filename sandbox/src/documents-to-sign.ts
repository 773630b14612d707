import { type EnvelopeEvent, envelopeEvents } from '@vandrel/company/envelopes';

/** With what the signing service sends its signer back. */
export type SigningEvent = 'signing_complete' | 'decline' | 'cancel' | 'id_check_failed';
const outcomes = {
  signing_complete: envelopeEvents.signed,
  decline: envelopeEvents.declined,
  id_check_failed: envelopeEvents.unverified,
} as const;

export interface Signer {
  /** Of a user of the portal. */
  ueid?: string;
  name?: string;
  email?: string;
}

const moment = 3000;
const month = 30 * 24 * 60 * 60 * 1000;
const { sent, signed, declined, unverified, undelivered, ended } = envelopeEvents;

/** What one person signs at once, at an outside service. Whatever happens there, the firm hears of a moment later. */
export class DocumentsToSign {
  readonly envelopeId = crypto.randomUUID();
  /** By what the address ends with: where it leads back to, if anywhere. */
  readonly links = new Map<string, string | undefined>();
  protected outcome: { event: EnvelopeEvent; at: number } | undefined;

  constructor(
    readonly name: string,
    readonly signer: Signer,
    protected sentAt: number,
  ) {}

  stateAt(now: number): EnvelopeEvent {
    if (this.outcome) return this.outcome.event;
    // No post ever arrives there.
    if (this.signer.email?.endsWith('.invalid')) return undelivered;
    return now - this.sentAt > month ? ended : sent;
  }
  canBeSigned = (now: number): boolean => this.stateAt(now) === sent;
  /** What the firm knows of it. */
  knownAt = (now: number): EnvelopeEvent => (this.heardAt > now ? sent : this.stateAt(now));
  /** Since when the firm has known that it is signed. */
  signedAt = (now: number): number | undefined => (this.knownAt(now) === signed ? this.heardAt : undefined);

  end(event: SigningEvent, at: number): void {
    if (event !== 'cancel') this.outcome = { event: outcomes[event], at };
  }
  /** Once more, after nothing has come of it. Former links lead nowhere. */
  sendAgain(now: number): boolean {
    if (![declined, unverified, ended].some((state) => state === this.stateAt(now))) return false;
    this.outcome = undefined;
    this.sentAt = now;
    this.links.clear();
    return true;
  }
  createLink(returnTo?: string): string {
    const token = crypto.randomUUID();
    this.links.set(token, returnTo);
    return token;
  }

  /** Of what has happened last. */
  protected get heardAt(): number {
    return this.outcome ? this.outcome.at + moment : this.sentAt;
  }
}
