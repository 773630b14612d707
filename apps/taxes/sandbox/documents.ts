import { type Envelope, envelopeEvents } from '@vandrel/company/envelopes';
import type { Signatory } from '../src/shared/agency-records';

/** With what the signing service sends its signer back. */
export type SigningEvent = 'signing_complete' | 'decline' | 'cancel' | 'id_check_failed';
const outcomes = {
  signing_complete: envelopeEvents.signed,
  decline: envelopeEvents.declined,
  id_check_failed: envelopeEvents.unverified,
} as const;

const moment = 3000;
const month = 30 * 24 * 60 * 60 * 1000;
const { sent, signed, declined, unverified, undelivered, ended } = envelopeEvents;

/** What one person signs at once, at an outside service. Whatever happens there, the firm hears of a moment later. */
export class Documents {
  readonly envelopeId = crypto.randomUUID();
  /** By what the address ends with: where it leads back to, if anywhere. */
  readonly links = new Map<string, string | undefined>();
  private outcome: { event: (typeof outcomes)[keyof typeof outcomes]; at: number } | undefined;

  constructor(
    readonly name: string,
    readonly signer: Signatory,
    private readonly method: Envelope['signingMethod'],
    private sentAt: number,
  ) {}

  stateAt(now: number) {
    if (this.outcome) return this.outcome.event;
    // No post ever arrives there.
    if (this.signer.email?.endsWith('.invalid')) return undelivered;
    return now - this.sentAt > month ? ended : sent;
  }
  canBeSigned = (now: number): boolean => this.stateAt(now) === sent;
  /** Since when the firm has known. */
  signedAt(now: number): number | undefined {
    const heardAt = this.outcome?.event === signed ? this.outcome.at + moment : Number.POSITIVE_INFINITY;
    return heardAt <= now ? heardAt : undefined;
  }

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
  linkBackTo(returnTo?: string): string {
    const token = crypto.randomUUID();
    this.links.set(token, returnTo);
    return token;
  }

  record(now: number): Envelope {
    const eventType = this.outcome && now < this.outcome.at + moment ? sent : this.stateAt(now);
    const { ueid, name, email } = this.signer;
    return {
      envelopeId: this.envelopeId,
      documentNames: [this.name],
      generatedAt: new Date(this.sentAt).toISOString(),
      signingMethod: this.method,
      ...(eventType === undelivered ? { status: 'DELIVERY_FAILED' } : { webhookInformation: { eventType } }),
      signer: { ueid, name, email },
    };
  }
}
