import type { Day } from '@vandrel/core/day';
import type { OneOf } from '@vandrel/core/one-of';
import type { Instant } from '../records/records';

/**
 * The forms that the people service creates with a person's data: the tax form, and the bank's form
 * for direct deposit.
 */
const templateTypes = { taxForm: 'W4', bankForm: 'DD' } as const;
export type TemplateType = OneOf<typeof templateTypes>;
export type FormLanguage = 'en' | 'es';

/**
 * The response to all requests except files. It may contain `errors` even if its status reports
 * success.
 */
export interface FormAnswer<Content> {
  content?: Content;
  errors?: { description: string }[];
}

/**
 * The request for a new form. If the person has already signed one for the same day, that one is
 * returned with its `ackDate`.
 */
export interface FormToGenerate {
  templateType: TemplateType;
  /** The default is English. */
  templateLanguage?: FormLanguage;
  allowMerge: boolean;
  templateStartDate: Day;
}

export interface GeneratedForm {
  docId: string;
  name: string;
  templateLanguage: FormLanguage;
  /** Set after the form was signed. */
  ackDate?: Instant;
}

/**
 * The image of a signature that is applied to a document, as in the documents service. This doesn't
 * sign the document yet.
 */
export interface SignatureImage {
  /** A picture as a data URL, such as "data:image/png;base64,…". */
  signatureData: string;
  isTypeSignature: boolean;
}
/**
 * The document is signed when the ticket is confirmed. Confirming it again after a lost response
 * returns the same result, and doesn't sign twice.
 */
export interface AppliedSignature {
  claimTicket: string;
  /**
   * The signer's own copy of the document, if there is one. It is used for the confirmation and for
   * reading.
   */
  signedDocId?: string;
}

export interface Signature {
  /** With the file extension. */
  signedDocName: string;
  signedDocType: typeof signedDocumentType;
  signedDocNumPages: number;
  signerName: string;
  signerEmail: string;
  signatureInitiatedDateTime: Instant;
  signatureAppliedDateTime: Instant;
  signatureConfirmedDateTime: Instant;
}
export const signedDocumentType = 'PDF';

export interface FormConfirmation extends Signature {
  caId: string;
  weId: string;
  currentTemplateType: TemplateType;
}
