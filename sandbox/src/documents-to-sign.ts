import { type EnvelopeEvent, envelopeEvents } from '@vandrel/company/envelopes';

/** The result that the signing service adds to the address when it sends the signer back. */
export type SigningEvent = 'signing_complete' | 'decline' | 'cancel' | 'id_check_failed';
const stateAfter = {
  signing_complete: envelopeEvents.signed,
  decline: envelopeEvents.declined,
  id_check_failed: envelopeEvents.unverified,
} as const;

export interface Signer {
  /** Missing if the signer isn't a user of the portal. */
  ueid?: string;
  name?: string;
  email?: string;
}

/** How long it takes until the firm gets the result, in milliseconds. */
const resultDelay = 3000;
/** How long the documents can be signed, in milliseconds. */
const timeToSign = 30 * 24 * 60 * 60 * 1000;
const { sent, signed, declined, unverified, undelivered, ended } = envelopeEvents;

/**
 * Documents that one person signs together on an external page. The firm gets the result a little
 * later.
 */
export class DocumentsToSign {
  readonly envelopeId = crypto.randomUUID();
  /**
   * The addresses to which signers return, by the token at the end of their link. Undefined if the
   * signer stays on the external page.
   */
  readonly links = new Map<string, string | undefined>();
  protected outcome: { event: EnvelopeEvent; at: number } | undefined;

  constructor(
    readonly name: string,
    readonly signer: Signer,
    protected sentAt: number,
  ) {}

  stateAt(now: number): EnvelopeEvent {
    if (this.outcome) return this.outcome.event;
    // E-mails to this domain never arrive.
    if (this.signer.email?.endsWith('.invalid')) return undelivered;
    return now - this.sentAt > timeToSign ? ended : sent;
  }
  canBeSigned = (now: number): boolean => this.stateAt(now) === sent;
  /** Returns the state that the firm knows at this time. */
  knownAt = (now: number): EnvelopeEvent => (this.reportedAt > now ? sent : this.stateAt(now));
  signedAt = (now: number): number | undefined =>
    this.knownAt(now) === signed ? this.reportedAt : undefined;

  end(event: SigningEvent, at: number): void {
    if (event !== 'cancel') this.outcome = { event: stateAfter[event], at };
  }
  /** Sends the documents again after they were declined or have expired. Old links stop working. */
  sendAgain(now: number): boolean {
    const state = this.stateAt(now);
    if (state !== declined && state !== unverified && state !== ended) return false;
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

  /** The time at which the firm got the latest event. */
  protected get reportedAt(): number {
    return this.outcome ? this.outcome.at + resultDelay : this.sentAt;
  }
}
