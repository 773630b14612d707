import type { Day } from '@vandrel/core/day';
import type { OneOf } from '@vandrel/core/one-of';
import type { Instant } from '../records/records';

/** Forms that the people service makes for one person, out of what is known of them: the tax form, and the bank's for direct deposit. */
const templateTypes = { taxForm: 'W4', bankForm: 'DD' } as const;
export type TemplateType = OneOf<typeof templateTypes>;
export type FormLanguage = 'en' | 'es';

/** Of all but files. `errors`, where there are any, stand in an answer that says that all went well, too. */
export interface FormAnswer<Content> {
  content?: Content;
  errors?: { description: string }[];
}

/** One that has been signed for the same day comes back, with its `ackDate`. */
export interface FormToGenerate {
  templateType: TemplateType;
  /** Left out, English. */
  templateLanguage?: FormLanguage;
  allowMerge: boolean;
  templateStartDate: Day;
}

export interface GeneratedForm {
  docId: string;
  name: string;
  templateLanguage: FormLanguage;
  /** Once it is signed. */
  ackDate?: Instant;
}

/** What is applied to a document, here as in the documents service. By that nothing is signed yet. */
export interface SignatureImage {
  /** A picture as "data:image/png;base64,…". */
  signatureData: string;
  isTypeSignature: boolean;
}
/** Confirming the ticket signs. Whoever confirms it again, because an answer was lost, gets the same answer, and nothing is signed twice. */
export interface AppliedSignature {
  claimTicket: string;
  /** Where the signer gets a copy of their own: the document to confirm, and to read. */
  signedDocId?: string;
}

/** Who has signed what, and when. */
export interface Signature {
  /** With its extension. */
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
