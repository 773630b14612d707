import type { DocumentAction, DocumentRecord } from './records';

type Flags = Pick<DocumentRecord, 'eSign' | 'isFillable' | 'acknowledge' | 'companyDocumentRequest'>;

/** What a document asks of its reader. */
export function actionOf({ eSign, isFillable, acknowledge, companyDocumentRequest }: Flags): DocumentAction {
  if (eSign && !isFillable) return 'E_SIGNATURE';
  if (acknowledge) return 'ACKNOWLEDGE';
  if (isFillable) return eSign ? 'FILLABLE_ESIGN' : 'FILLABLE_FORM';
  return companyDocumentRequest ? 'UPLOAD_REQUEST' : 'NONE';
}

export const isSignature = (action: DocumentAction) => action === 'E_SIGNATURE' || action === 'FILLABLE_ESIGN';

/** Its reader has done what it asks for: whoever is still asked signs after them. */
export const isReaderDone = ({ ackDate, signatureRecords = [] }: DocumentRecord): boolean =>
  Boolean(ackDate) || signatureRecords.length > 0;

/** Its reader has still to fill it in. Only lists are sure to say what needs attention, and no answer with a single document. */
export const isToFillIn = (document: DocumentRecord): boolean =>
  actionOf(document).startsWith('FILLABLE') && document.isNeedsAttn !== false && !isReaderDone(document);
