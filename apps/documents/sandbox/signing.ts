import { PDFDocument } from '@cantoo/pdf-lib';
import { forUser, type Routes } from '@vandrel/sandbox/area';
import {
  type Bytes,
  embedTypeface,
  paperHeight,
  paperWidth,
  savePdf,
  withSignature,
  writePdfText,
} from '@vandrel/sandbox/pdf';
import { SignatureTickets, signatureFault, signatureRecordFault } from '@vandrel/sandbox/signing';
import { jsonPartOf } from '@vandrel/sandbox/uploads';
import type { World } from '@vandrel/sandbox/world';
import type {
  AppliedSignature,
  SignatureConfirmation,
  SignatureImage,
  SignatureRecord,
  SignerChange,
  SignerChangeAnswer,
  WorkerDocumentRecord,
} from '../src/data/records';
import {
  type AreaRequest,
  aboutDocument,
  answer,
  isOwnDocument,
  mayReadForm,
  notAllowed,
  refuse,
  requireDocument,
} from './asked';
import { contentsFor } from './contents';
import { answerWith } from './files';
import { missingIn } from './form-files';
import { type KeptDocument, todayOf, workerRecordOf } from './kept-document';
import { permissionsOf } from './rights';
import { ackSignersOf, hasSigned, needsTwo, secondSignerWeidOf, signerOrderFor } from './signers';

/** A signature that was applied, with the file as it was at that moment. */
interface Applied {
  document: KeptDocument;
  file: Bytes;
  weid: string;
  signedDocId?: string;
}
const signingOf = (world: World) =>
  world.sharedBook('signed documents', () => new SignatureTickets<Applied, KeptDocument>());

const recordFor = ({ user, world }: AreaRequest, document: KeptDocument): WorkerDocumentRecord =>
  workerRecordOf(document, user.weid!, todayOf(world));

async function apply(asked: AreaRequest, document: KeptDocument): Promise<unknown> {
  const { user, book, world, body } = asked;
  const weid = user.weid!;
  if (!isOwnDocument(asked, document)) return notAllowed();
  if (!document.eSign) return refuse(400, 'The document asks for no signature.');
  const own = book.copyFor(weid, document) ?? document;
  const fault = await signatureFault(body ?? {});
  if (fault) return refuse(400, fault);
  const file = (await contentsFor(asked, own)) ?? refuse(400, 'There is nothing to sign.');
  const missing = document.isFillable ? await missingIn(file) : [];
  if (missing.length > 0)
    return refuse(400, `Something has to be filled in first: ${missing.join(', ')}`);
  // The id of the reader's own copy, which may not exist yet.
  const signedDocId = own.weId ? own.id : book.nextId();
  const ticket = signingOf(world).apply(
    { document: own, file, weid, signedDocId },
    body as SignatureImage,
  );
  return answer<AppliedSignature>([{ ...ticket, signedDocId }]);
}

async function sign(
  asked: AreaRequest,
  { document, file, signedDocId }: Applied,
  picture: string,
  record: SignatureRecord,
) {
  const { book, world, user } = asked;
  const weid = user.weid!;
  // The document may have been deleted since the signature was applied.
  requireDocument(asked, document.id);
  const order = signerOrderFor(document, weid);
  const signedOn = world.now();
  const signedFile = await withSignature(file, {
    picture,
    signer: record.signerName,
    signedOn,
    order,
  });
  const documentBefore = book.copyFor(weid, document) ?? document;
  const own = documentBefore.weId
    ? documentBefore
    : book.giveCopy(document, book.newcomers.find(weid)!, signedDocId);
  const now = signedOn.toISOString();
  Object.assign(own, {
    file: signedFile,
    fileExtension: 'pdf',
    ackDate: own.ackDate ?? now,
    updatedOn: now,
    signatureRecords: [...(own.signatureRecords ?? []), record],
  } satisfies Partial<KeptDocument>);
  const nextSigner = order === 1 && book.newcomers.find(secondSignerWeidOf(own));
  if (nextSigner) book.notify([nextSigner], `Please sign: ${own.baseName}`);
  return own;
}

const confirm =
  (answerSigned: (record: WorkerDocumentRecord) => unknown) => async (asked: AreaRequest) => {
    const { user, company, world, parameters, request } = asked;
    const ticket = parameters['ticket']!;
    const applied = signingOf(world).find(ticket);
    const isForDocument =
      applied?.weid === user.weid &&
      [applied?.document.id, applied?.signedDocId].includes(parameters['id']);
    if (!applied || !isForDocument) return refuse(404, 'There is no such signature.');
    const form = await request.formData();
    const metadata = (await jsonPartOf(form, 'metadata')) as SignatureConfirmation;
    const [record, ...others] = metadata?.signatureRecords ?? [];
    const isAboutUser =
      metadata?.caId === company.caid && metadata.weId === user.weid && others.length === 0;
    const fault = isAboutUser ? signatureRecordFault(record) : 'It is about somebody else.';
    if (fault || record.signerOrder !== signerOrderFor(applied.document, user.weid!))
      return refuse(400, fault ?? 'Somebody else signs there.');
    const signed = await signingOf(world).confirm(ticket, (picture) =>
      sign(asked, applied, picture, record),
    );
    return answerSigned(recordFor(asked, signed));
  };

const moment = (instant: string) => `${instant.slice(0, 16).replace('T', ' ')} UTC`;

/** Returns a PDF that lists who signed a document, and when. */
async function report({ baseName, signatureRecords = [] }: KeptDocument): Promise<Bytes> {
  const document = await PDFDocument.create();
  const lines = signatureRecords.flatMap((record) => [
    `${record.signerOrder}. ${record.signerName}, ${record.signerEmail}`,
    `Document: ${record.signedDocName}, pages: ${record.signedDocNumPages}`,
    `Started signing: ${moment(record.signatureInitiatedDateTime)}`,
    `Signed: ${moment(record.signatureAppliedDateTime)}`,
    `Confirmed: ${moment(record.signatureConfirmedDateTime)}`,
    '',
  ]);
  writePdfText(
    document.addPage([paperWidth, paperHeight]),
    { title: 'Signature report', lines: [baseName, '', ...lines] },
    await embedTypeface(document),
  );
  return savePdf(document);
}

const terms = {
  en: {
    title: 'Terms of electronic signing',
    lines: [
      'A signature you draw or type here counts like one on paper.',
      'You can sign on paper instead: ask the person who sent you the document.',
      'You’ll find what you’ve signed in your documents, where you can download it.',
    ],
  },
  es: {
    title: 'Condiciones de la firma electrónica',
    lines: [
      'Una firma que usted dibuja o escribe aquí vale como una en papel.',
      'También puede firmar en papel: pregunte a quien le envió el documento.',
      'Lo que ha firmado está entre sus documentos, donde puede descargarlo.',
    ],
  },
};

/** Changes a signer. If that is refused, the status is in the body of a successful response. */
function reassign(asked: AreaRequest): SignerChangeAnswer {
  const { book, company, user, body } = asked;
  const { parentDocId, signatureAssignment } = body as SignerChange;
  const { whichSignatureOrder, whichWorkerWeid, newWeid } = signatureAssignment[0];
  const refusalWith = (status: number): SignerChangeAnswer => ({
    errors: [{ code: `${status}` }],
  });
  if (!permissionsOf(user).enabled) return notAllowed();
  const document = book.find(parentDocId);
  if (!document) return refusalWith(book.isDeleted(parentDocId) ? 410 : 404);
  const reader = company.people.find(({ weid }) => weid === whichWorkerWeid);
  const signer = company.people.find(({ weid }) => weid === newWeid);
  if (!reader || !signer || !book.readersOf(document).includes(reader)) return refusalWith(404);
  if (whichSignatureOrder !== 2 || reader === signer || !needsTwo(document))
    return refusalWith(400);
  if (!mayReadForm(asked, document)) return refusalWith(403);
  const copy = book.copyFor(reader.weid, document) ?? book.giveCopy(document, reader);
  copy.ackSigners = ackSignersOf(reader.weid, signer.weid);
  if (hasSigned(copy, 1)) book.notify([signer], `Please sign: ${copy.baseName}`);
  return {};
}

/**
 * The routes for signatures. Applying a signature returns a ticket; the document is only signed
 * when that ticket is confirmed.
 */
export const signingRoutes: Routes<'documents'> = {
  'POST /docmgmt/api/esign/apply/:id': aboutDocument(apply),
  'POST /docmgmt/api/esign/confirm/:id/:ticket': confirm((record) => answer([record])),
  'POST /docmgmt/api/esign/confirmV2/:id/:ticket': confirm((content) => ({ content })),
  'GET /docmgmt/api/esign/contents/:ticket/:id': async (asked) => {
    const { user, book, world, parameters } = asked;
    const applied = signingOf(world).find(parameters['ticket']);
    if (!applied || applied.weid !== user.weid)
      return refuse(404, 'Nothing has been signed there.');
    const { document, weid } = applied;
    const own = document.weId ? document : book.copyFor(weid, document);
    if (!own || !hasSigned(own, signerOrderFor(own, weid)))
      return refuse(404, 'Nothing has been signed there.');
    const contents = await contentsFor(asked, own);
    return answerWith(contents!, `${own.baseName}.pdf`);
  },
  'GET /docmgmt/api/esign/report/:id': aboutDocument(async (_, document) =>
    document.signatureRecords
      ? answerWith(await report(document), 'Signature report.pdf')
      : refuse(400, 'Nobody has signed it.'),
  ),
  'GET /docmgmt/api/esign/terms': forUser(async ({ language }) => {
    const document = await PDFDocument.create();
    writePdfText(
      document.addPage([paperWidth, paperHeight]),
      terms[language],
      await embedTypeface(document),
    );
    return answerWith(await savePdf(document), `${terms[language].title}.pdf`);
  }),
  'POST /docmgmt/api/esign/reassign/:caid': reassign,
};
