import type { DocumentAction, DocumentRecord, SignerOrder, WorkerDocumentRecord } from './records';

type Flags = Pick<
  DocumentRecord,
  'eSign' | 'isFillable' | 'acknowledge' | 'companyDocumentRequest'
>;

/** Returns what a document asks of its reader. */
export function actionOf({
  eSign,
  isFillable,
  acknowledge,
  companyDocumentRequest,
}: Flags): DocumentAction {
  if (eSign && !isFillable) return 'E_SIGNATURE';
  if (acknowledge) return 'ACKNOWLEDGE';
  if (isFillable) return eSign ? 'FILLABLE_ESIGN' : 'FILLABLE_FORM';
  return companyDocumentRequest ? 'UPLOAD_REQUEST' : 'NONE';
}

export const isSignature = (action: DocumentAction) =>
  action === 'E_SIGNATURE' || action === 'FILLABLE_ESIGN';

/** A person's own document. `weId` may be missing. */
export type OwnDocument = DocumentRecord & Partial<Pick<WorkerDocumentRecord, 'weId'>>;

/** Returns whether the person `weId` signs the document first (1) or second (2). */
export const signerOrderOf = ({ ackSigners = [], weId }: OwnDocument): SignerOrder =>
  ackSigners.find(({ signerIdentifier }) => signerIdentifier === weId)?.signerOrder ?? 1;

/**
 * True if the document's owner has done what it asks for. A second signature may still be missing.
 */
export const isReaderDone = ({ ackDate, signatureRecords = [] }: DocumentRecord): boolean =>
  Boolean(ackDate) || signatureRecords.length > 0;

/**
 * True if the user still has to fill in this form. `isNeedsAttn` is only reliable in lists.
 * Responses with a single document may lack it.
 */
export const isToFillIn = (document: OwnDocument): boolean =>
  actionOf(document).startsWith('FILLABLE') &&
  document.isNeedsAttn !== false &&
  signerOrderOf(document) === 1 &&
  !isReaderDone(document);
