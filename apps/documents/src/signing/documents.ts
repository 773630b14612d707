import { optionalRecord, record } from '@vandrel/framework/answers';
import { get, post } from '@vandrel/framework/rest-service';
import { saveFile } from '@vandrel/framework/save-file';
import {
  actionOf,
  isReaderDone,
  isSignature,
  type OwnDocument,
  signerOrderOf,
} from '../data/asked-action';
import { tellChange } from '../data/changes';
import type {
  AppliedSignature,
  DocumentRecord,
  SignatureConfirmation,
  SignatureImage,
  SignerOrder,
  WorkerDocumentRecord,
} from '../data/records';
import {
  asPdf,
  documentsRemote,
  formDataOf,
  normalizedDocument,
  requireNoErrors,
} from '../data/remote';
import type { ConfirmedSignature, Signable } from './signature-service';

const esign = '/docmgmt/api/esign';

const remote = documentsRemote({
  apply: record(
    post<AppliedSignature, SignatureImage>()(`${esign}/apply/:id?caid=:caid&weid=:weid`),
  ),
  confirm: optionalRecord(
    requireNoErrors(
      post<WorkerDocumentRecord, FormData>()(
        `${esign}/confirm/:id/:claimTicket?caid=:caid&weid=:weid`,
      ),
    ),
  ),
  confirmV2: optionalRecord(
    requireNoErrors(
      post<WorkerDocumentRecord, FormData>()(
        `${esign}/confirmV2/:id/:claimTicket?caid=:caid&weid=:weid`,
      ),
    ),
  ),
  contents: get<Blob>()(`${esign}/contents/:claimTicket/:id?caid=:caid&weid=:weid`, {
    responseType: 'blob',
  }),
  report: get<Blob>()(`${esign}/report/:id?caid=:caid&weid=:weid`, { responseType: 'blob' }),
  terms: get<Blob>()(`${esign}/terms`, { responseType: 'blob' }),
});

/** A person who signs a document, as its first or second signer. */
interface Signer {
  weid: string;
  order: SignerOrder;
}

/**
 * Returns the user as signer of the document. Returns undefined if no signature is needed now, or
 * if a form has to be filled in first.
 */
export function signerOf(document: OwnDocument): Signer | undefined {
  const { weId: weid, isNeedsAttn } = document;
  const action = actionOf(document);
  const order = signerOrderOf(document);
  const isForFirstSigner = action === 'E_SIGNATURE' && !isReaderDone(document);
  const isForSecondSigner = isSignature(action) && isNeedsAttn;
  const isTheirTurn = order === 2 ? isForSecondSigner : isForFirstSigner;
  return weid && isTheirTurn ? { weid, order } : undefined;
}

export function documentToSign(
  caid: string,
  document: DocumentRecord & { templateType?: string },
  { weid, order }: Signer,
): Signable {
  const { id, fullName, templateType } = document;
  return {
    caid,
    id,
    apply: (image) => remote.apply({ id, caid, weid }, image),
    async confirm({ claimTicket, signedDocId }, signature) {
      const metadata: SignatureConfirmation = {
        caId: caid,
        weId: weid,
        signatureRecords: [{ ...signature, signerOrder: order }],
        type: 'WORKER',
        name: fullName,
        eSign: actionOf(document) === 'E_SIGNATURE',
      };
      const confirm = templateType ? remote.confirmV2 : remote.confirm;
      const answer = await confirm(
        { id: signedDocId || id, claimTicket, caid, weid },
        formDataOf({ metadata }),
      );
      const unchanged = { ...document, weId: weid } as WorkerDocumentRecord;
      const signed = normalizedDocument(answer ?? unchanged);
      // The user may have returned to the list already, so the lists are notified, too.
      tellChange('NEEDS_ATTENTION', { remove: [id] }, caid);
      if (order === 1) tellChange('MY_DOCS', { add: [{ ...signed, isNeedsAttn: false }] }, caid);
      return { claimTicket, signedDocId, document: signed };
    },
  };
}

export async function signedContents(
  caid: string,
  { weid }: Signer,
  { claimTicket, document }: ConfirmedSignature,
): Promise<Blob> {
  const contents = await remote.contents({ claimTicket, id: document!.id, caid, weid });
  return asPdf(contents);
}

export async function downloadSignatureReport(
  caid: string,
  { id, weId: weid }: WorkerDocumentRecord,
): Promise<void> {
  const report = await remote.report({ id, caid, weid });
  await saveFile('Signature report.pdf', asPdf(report));
}

export const signingTerms = (): Promise<Blob> => remote.terms().then(asPdf);
