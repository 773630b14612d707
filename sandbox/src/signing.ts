import { PDFDocument } from '@cantoo/pdf-lib';
import type { AppliedSignature, Signature, SignatureImage } from '@vandrel/people/forms';

interface Ticket<Document, Signed> {
  document: Document;
  picture: string;
  signed?: Promise<Signed>;
}

/** Signatures that users have drawn. A document is only signed when the signature is confirmed. */
export class SignatureTickets<Document, Signed> {
  private readonly tickets = new Map<string, Ticket<Document, Signed>>();

  apply(document: Document, { signatureData }: SignatureImage): AppliedSignature {
    const claimTicket = `ticket-${crypto.randomUUID()}`;
    this.tickets.set(claimTicket, { document, picture: signatureData });
    return { claimTicket };
  }

  find = (claimTicket: string | undefined): Document | undefined =>
    this.tickets.get(claimTicket ?? '')?.document;

  /**
   * Signs a document only once, even if it is confirmed several times. After an error, it can be
   * tried again.
   */
  async confirm(claimTicket: string, sign: (picture: string) => Promise<Signed>): Promise<Signed> {
    const ticket = this.tickets.get(claimTicket)!;
    ticket.signed ??= sign(ticket.picture);
    try {
      return await ticket.signed;
    } catch (error) {
      ticket.signed = undefined;
      throw error;
    }
  }
}

/** Returns why a signature is refused, or `undefined` if it is valid. */
export async function signatureFault({
  signatureData = '',
}: Partial<SignatureImage>): Promise<string | undefined> {
  const fault = 'A signature is a picture, as PNG.';
  if (!/^data:image\/png;base64,/.test(signatureData)) return fault;
  try {
    const document = await PDFDocument.create();
    await document.embedPng(signatureData);
    return undefined;
  } catch {
    return fault;
  }
}

export function signatureRecordFault(record: Partial<Signature> = {}): string | undefined {
  const { signedDocName, signedDocNumPages = 0, signerName, signerEmail } = record;
  if (!signedDocName || !signerName || !signerEmail)
    return 'It has to say what has been signed, and who has signed it.';
  if (!Number.isInteger(signedDocNumPages) || signedDocNumPages < 1)
    return 'It has to say how many pages have been signed.';
  const initiatedAt = Date.parse(record.signatureInitiatedDateTime ?? '');
  const appliedAt = Date.parse(record.signatureAppliedDateTime ?? '');
  const confirmedAt = Date.parse(record.signatureConfirmedDateTime ?? '');
  const areInOrder = initiatedAt >= 0 && appliedAt >= initiatedAt && confirmedAt >= appliedAt;
  return areInOrder ? undefined : 'Its times are missing, or in the wrong order.';
}
