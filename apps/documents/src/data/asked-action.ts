import type { DocumentAction, DocumentRecord, SignerOrder, WorkerDocumentRecord } from './records';

type Flags = Pick<DocumentRecord, 'eSign' | 'isFillable' | 'acknowledge' | 'companyDocumentRequest'>;

/** What a document asks of its reader. */
export function actionOf({ eSign, isFillable, acknowledge, companyDocumentRequest }: Flags): DocumentAction {
  if (eSign && !isFillable) return 'E_SIGNATURE';
  if (acknowledge) return 'ACKNOWLEDGE';
  if (isFillable) return eSign ? 'FILLABLE_ESIGN' : 'FILLABLE_FORM';
  return companyDocumentRequest ? 'UPLOAD_REQUEST' : 'NONE';
}

export const isSignature = (action: DocumentAction) => action === 'E_SIGNATURE' || action === 'FILLABLE_ESIGN';

/** One of somebody's own documents, as far as is known. */
export type OwnDocument = DocumentRecord & Partial<Pick<WorkerDocumentRecord, 'weId'>>;

/** A form may have somebody sign it after the person whose it is. */
export const signerOrderOf = ({ ackSigners = [], weId }: OwnDocument): SignerOrder =>
  ackSigners.find(({ signerIdentifier }) => signerIdentifier === weId)?.signerOrder ?? 1;

/** The person whose it is has done what it asks for. */
export const isReaderDone = ({ ackDate, signatureRecords = [] }: DocumentRecord): boolean =>
  Boolean(ackDate) || signatureRecords.length > 0;

/** Only lists are sure to say what needs attention, and no answer with a single document. */
export const isToFillIn = (document: OwnDocument): boolean =>
  actionOf(document).startsWith('FILLABLE') && document.isNeedsAttn !== false && signerOrderOf(document) === 1 && !isReaderDone(document);
