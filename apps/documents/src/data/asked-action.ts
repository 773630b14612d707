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

/** Its reader has still to fill it in. */
export const isToFillIn = ({ isFillable, isNeedsAttn, ackDate }: DocumentRecord): boolean => isFillable === true && isNeedsAttn && !ackDate;
