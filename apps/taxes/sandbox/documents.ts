import { type Envelope, envelopeEvents } from '@vandrel/company/envelopes';
import { sandboxOnly } from '@vandrel/sandbox/area';
import { DocumentsToSign } from '@vandrel/sandbox/documents-to-sign';
import type { Signatory } from '../src/shared/agency-records';

/** A document that an agency needs with a signature. */
export class Documents extends DocumentsToSign {
  constructor(
    name: string,
    signer: Signatory,
    private readonly method: Envelope['signingMethod'],
    sentAt: number,
  ) {
    super(name, signer, sentAt);
  }

  /**
   * Sends the email again. This also works while the first one is still valid, because the signer
   * may have lost it.
   */
  override sendAgain(now: number): boolean {
    const isWaiting = this.method === 'EMAIL' && this.canBeSigned(now);
    if (isWaiting) this.sentAt = now;
    return isWaiting || super.sendAgain(now);
  }

  record(now: number): Envelope {
    const eventType = this.knownAt(now);
    const { ueid, name, email } = this.signer;
    return {
      envelopeId: this.envelopeId,
      documentNames: [this.name],
      generatedAt: new Date(this.sentAt).toISOString(),
      signingMethod: this.method,
      ...(eventType === envelopeEvents.undelivered
        ? { status: 'DELIVERY_FAILED' }
        : { webhookInformation: { eventType } }),
      ...sandboxOnly({ signer: { ueid, name, email } }),
    };
  }
}
