import { type Routes, refuse } from '@vandrel/sandbox/area';
import { fileAnswer } from '@vandrel/sandbox/file-answer';
import { findByRequestId } from '@vandrel/sandbox/find-by-request-id';
import { refuseInfectedFile } from '@vandrel/sandbox/uploads';
import { pick, pickBy } from 'es-toolkit';
import type { Candidate, CandidateDocument, PersonalInfo } from '../src/candidates/records';
import { refuseWith } from './candidate-messages';
import { withdrawOffersIfRejected } from './candidate-offers';
import { hasLetter, letterFile, resumeFile } from './candidate-profiles';
import {
  type AreaRequest,
  aboutApplication,
  requestingIndividual,
  rightsTo,
} from './candidate-rights';
import type { KeptDocument } from './candidates-book';
import { applicationRecordFactory } from './postings';
import type { KeptApplication } from './postings-book';
import { moveTo } from './preferences-actions';

const maxFileSize = 25 * 1024 * 1024;

const documentRecord = ({ id, name, addedAt }: KeptDocument): CandidateDocument => ({
  documentId: id,
  fileName: name,
  added: new Date(addedAt).toISOString(),
});

function candidateRecord(asked: AreaRequest, application: KeptApplication): Candidate {
  const { book } = asked;
  const { applicant } = application;
  const { id: applicantId, ...person } = applicant;
  const documents = book.documentsOf(applicant).map(documentRecord);
  return {
    ...applicationRecordFactory(book.postings, asked.user)(application),
    applicant: { applicantId, ...person, ...book.profileOf(applicant) },
    ...(documents.length > 0 && { documents }),
    answers: application.answers,
    rights: rightsTo(asked, [application]),
  };
}

function open(asked: AreaRequest, application: KeptApplication): Candidate {
  const candidate = candidateRecord(asked, application);
  // Counts as viewed once a user who can hire has opened it.
  application.isViewed ||= candidate.rights?.change === true;
  return candidate;
}

const editable = ['firstName', 'lastName', 'email', 'phone', 'address'] as const;
function correct(asked: AreaRequest, application: KeptApplication): Candidate {
  const { book, body } = asked;
  const { applicant } = application;
  const sentInfo = pickBy(
    pick((body ?? {}) as Partial<PersonalInfo>, editable),
    (value) => value !== undefined,
  );
  const text = (name: 'firstName' | 'lastName' | 'email') =>
    `${sentInfo[name] ?? applicant[name]}`.trim();
  const firstName = text('firstName');
  const lastName = text('lastName');
  const email = text('email');
  if (!firstName || !lastName)
    return refuseWith({ id: 'HIRE401', field: firstName ? 'lastName' : 'firstName' }, asked);
  if (!/^[^\s@]+@[^\s@]+$/.test(email)) return refuseWith({ id: 'HIRE402', field: 'email' }, asked);
  if (sentInfo.phone && sentInfo.phone.replace(/\D/g, '').length < 7)
    return refuseWith({ id: 'HIRE416', field: 'phone' }, asked);
  if (!book.postings.correct(applicant, { firstName, lastName, email }))
    return refuseWith({ id: 'HIRE403', field: 'email' }, asked);
  Object.assign(book.profileOf(applicant), pick(sentInfo, ['phone', 'address']));
  return candidateRecord(asked, application);
}

function changeStatus(asked: AreaRequest, latest: KeptApplication) {
  const { status, jobPostId } = asked.body ?? {};
  const application =
    asked.book
      .applicationsOf(latest.applicant.id)
      .find(({ posting }) => posting.id === jobPostId) ?? refuse(404);
  const stage =
    application.posting.stages.find(({ name }) => name === status) ?? refuseWith('HIRE404', asked);
  if (stage !== application.stage) application.hired = undefined;
  application.isViewed = true;
  moveTo(asked.book.postings, application, stage, requestingIndividual(asked));
  withdrawOffersIfRejected(asked.book, application);
  return applicationRecordFactory(asked.book.postings, asked.user)(application);
}

async function addDocument(
  asked: AreaRequest,
  { applicant }: KeptApplication,
): Promise<CandidateDocument> {
  const { book, request, parameters } = asked;
  const { requestId } = parameters;
  const known = findByRequestId(
    asked,
    requestId,
    book.documentsOf(applicant),
    (one) => one.requestId,
  );
  if (known) return documentRecord(known);
  const form = await request.formData();
  const file = form.get('file');
  if (!(file instanceof File)) return refuse(400, { reason: 'The file is called "file".' });
  if (file.size > maxFileSize) return refuseWith('HIRE406', asked);
  refuseInfectedFile(file);
  const document: KeptDocument = {
    id: book.postings.newId('D'),
    applicant,
    name: file.name,
    type: file.type || 'application/octet-stream',
    addedAt: book.now(),
    content: async () => new Uint8Array(await file.arrayBuffer()),
    requestId,
  };
  book.documents.push(document);
  return documentRecord(document);
}

async function readDocument(
  { book, parameters }: AreaRequest,
  { applicant }: KeptApplication,
): Promise<Response> {
  const document = book.documentsOf(applicant).find(({ id }) => id === parameters['documentId']);
  return document
    ? fileAnswer(await document.content(), document.type, 'attachment', document.name)
    : refuse(404);
}

const asPdf = async (content: Promise<Uint8Array>, name: string) =>
  fileAnswer(await content, 'application/pdf', 'inline', name);

const applicant = '/canman-rem/account/:caid/applicant/:applicantId';
const applied = '/canman-rem/account/:caid/jobPosting/:jobPostId/applicant/:applicantId';
export const candidateRecordRoutes: Routes<'candidates'> = {
  [`GET ${applied}`]: aboutApplication(open),
  [`PUT ${applicant}/personalInfo`]: aboutApplication(correct, 'change'),
  [`PUT ${applicant}/status`]: aboutApplication(changeStatus, 'change'),
  [`GET ${applied}/resume`]: aboutApplication((_, { applicant, hasResume }) =>
    hasResume ? asPdf(resumeFile(applicant), 'Resume.pdf') : refuse(404),
  ),
  [`GET ${applied}/coverLetter`]: aboutApplication((_, one) =>
    hasLetter(one) ? asPdf(letterFile(one), 'Cover letter.pdf') : refuse(404),
  ),
  [`POST ${applicant}/document`]: aboutApplication(addDocument, 'change'),
  [`GET ${applicant}/document/:documentId`]: aboutApplication(readDocument),
};
