import { PDFDocument } from '@cantoo/pdf-lib';
import type { AppliedSignature, Signature, SignatureImage } from '@vandrel/people/forms';

interface Applied<Document, Signed> {
  document: Document;
  picture: string;
  signed?: Promise<Signed>;
}

/** Signatures that users have drawn. A document is only signed when the signature is confirmed. */
export class SignatureTickets<Document, Signed> {
  private readonly tickets = new Map<string, Applied<Document, Signed>>();

  apply(document: Document, { signatureData }: SignatureImage): AppliedSignature {
    const claimTicket = `ticket-${crypto.randomUUID()}`;
    this.tickets.set(claimTicket, { document, picture: signatureData });
    return { claimTicket };
  }

  find = (ticket: string | undefined): Document | undefined =>
    this.tickets.get(ticket ?? '')?.document;

  /**
   * Signs a document only once, even if it is confirmed several times. After an error, it can be
   * tried again.
   */
  async confirm(ticket: string, sign: (picture: string) => Promise<Signed>): Promise<Signed> {
    const applied = this.tickets.get(ticket)!;
    applied.signed ??= sign(applied.picture);
    try {
      return await applied.signed;
    } catch (error) {
      applied.signed = undefined;
      throw error;
    }
  }
}

export async function signatureFault({
  signatureData,
}: Partial<SignatureImage>): Promise<string | undefined> {
  const isPicture = /^data:image\/png;base64,/.test(signatureData ?? '');
  const read = async () => (await PDFDocument.create()).embedPng(signatureData!);
  return isPicture && (await read().catch(() => undefined))
    ? undefined
    : 'A signature is a picture, as PNG.';
}

export function signatureRecordFault(record: Partial<Signature> = {}): string | undefined {
  const { signedDocName, signedDocNumPages = 0, signerName, signerEmail } = record;
  if (!signedDocName || !signerName || !signerEmail)
    return 'It has to say what has been signed, and who has signed it.';
  if (!Number.isInteger(signedDocNumPages) || signedDocNumPages < 1)
    return 'It has to say how many pages have been signed.';
  const { signatureInitiatedDateTime, signatureAppliedDateTime, signatureConfirmedDateTime } =
    record;
  const moments = [
    signatureInitiatedDateTime,
    signatureAppliedDateTime,
    signatureConfirmedDateTime,
  ].map((moment) => Date.parse(moment ?? ''));
  return moments.every((moment, index) => moment >= (moments[index - 1] ?? 0))
    ? undefined
    : 'Its moments are none, or in the wrong order.';
}
