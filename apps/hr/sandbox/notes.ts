import { dayOf } from '@vandrel/core/day';
import { area, markSandboxOnly, type Routes, refuse } from '@vandrel/sandbox/area';
import { findByRequestId } from '@vandrel/sandbox/find-by-request-id';
import { reshapeByDefault } from '@vandrel/sandbox/other-forms';
import { outsidePage, paragraphMarkup } from '@vandrel/sandbox/outside-page';
import type { Person } from '@vandrel/sandbox/world';
import { escape as escaped, sortBy } from 'es-toolkit';
import { workerTypes } from '../src/data/codes';
import { selfAccessErrorCode } from '../src/data/note-codes';
import type { Note, NoteAdministrator, NoteEmployee, NoteReplyInput } from '../src/data/notes';
import type { Answer } from '../src/data/records';
import {
  type AreaRequest,
  noteRecord,
  readsAsAdministrator,
  readsAsSubject,
} from './notes-answers';
import { type KeptNote, NoteBook } from './notes-book';
import { storedFileAnswer } from './notes-files';
import { accessFrom, readSentNote, refuseWith, subjectAndAccessOf } from './notes-input';
import { momentFormatter } from './notes-pages';
import { administratorsOf, authorOf, manages, noteWriterKinds, userOfPerson } from './notes-people';
import { typeOf } from './people-events';

declare module '@vandrel/sandbox/world' {
  interface Books {
    notes: NoteBook;
  }
}

const idOf = ({ requestId }: { requestId?: string }) => requestId;
const answer = <Content>(content: Content): Answer<Content> => ({ content });
function refuseSelf(): never {
  const errors = [
    { code: selfAccessErrorCode, description: 'Administrators can’t read notes about themselves.' },
  ];
  throw Response.json({ errors }, { status: 400 });
}

const latestFirst = (notes: readonly KeptNote[]) =>
  sortBy(notes, [({ createdAt }) => -createdAt.getTime()]);
const listOf = (text: string | undefined) => text?.split('|').filter(Boolean) ?? [];
const hasTag = ({ tags }: KeptNote, wanted: readonly string[]) =>
  wanted.length === 0 || tags.some((tag) => wanted.includes(tag));

/** Returns the employee in the request. Administrators can't ask about themselves here. */
function requestedPerson({ book, user, company }: AreaRequest, weid: string): Person {
  if (weid === user.weid) return refuseSelf();
  const person = book.people.find(weid) ?? refuse(404);
  return manages(user, company, person) ? person : refuse(403);
}

function list(asked: AreaRequest): Answer<Note[]> {
  const { book, user, parameters } = asked;
  const { weid, startDate, endDate, offset, limit } = parameters;
  const person = weid ? requestedPerson(asked, weid) : book.people.find(user.weid);
  // The user doesn't work at this company.
  if (!person) return refuse(401);
  const reads = weid ? readsAsAdministrator : readsAsSubject;
  const from = startDate && new Date(startDate);
  const to = endDate && new Date(endDate);
  const tags = weid ? listOf(parameters['tags']) : [];
  const found = book.notes.filter(
    (note) =>
      note.subject === person &&
      reads(asked, note) &&
      (!from || note.createdAt >= from) &&
      (!to || note.createdAt < to) &&
      hasTag(note, tags),
  );
  const first = Number(offset) || 0;
  const shown = latestFirst(found).slice(first, first + (Number(limit) || found.length));
  return answer(shown.map((note) => noteRecord(asked, note)));
}

/** Tells whether the user may send a request about the note. */
type Permission = (asked: AreaRequest, note: KeptNote) => boolean;
/**
 * Wraps requests about one note. By default, both administrators and the subject of the note may
 * send them.
 */
const withNote =
  (
    work: (asked: AreaRequest, note: KeptNote) => unknown,
    isAllowed: Permission = (asked, note) =>
      readsAsAdministrator(asked, note) || readsAsSubject(asked, note),
  ) =>
  (asked: AreaRequest): unknown => {
    const note = asked.book.notes.find(({ id }) => id === asked.parameters['logId']) ?? refuse(404);
    return isAllowed(asked, note) ? work(asked, note) : refuse(403);
  };
const readsAs =
  (parameter: string): Permission =>
  (asked, note) =>
    asked.parameters[parameter] === 'true'
      ? readsAsAdministrator(asked, note)
      : readsAsSubject(asked, note);
const isOwn: Permission = ({ user }, { access }) =>
  access.some(({ ueid, canModify }) => canModify && ueid === user.guid);

async function create(asked: AreaRequest): Promise<Answer<Note>> {
  const { input, fields, file } = await readSentNote(asked, 'newLog');
  const { book, user, world } = asked;
  const existing = findByRequestId(asked, input.requestId, book.notes, idOf);
  if (existing) return answer(noteRecord(asked, existing));
  const created = book.add({
    ...fields,
    ...subjectAndAccessOf(asked, input),
    file,
    author: user,
    createdAt: world.now(),
    requestId: input.requestId,
  });
  return answer(noteRecord(asked, created));
}

async function change(asked: AreaRequest, note: KeptNote): Promise<Answer<Note>> {
  const { input, fields, file } = await readSentNote(asked, 'updateLog');
  const access = accessFrom(asked, note.subject, input.hasAccess ?? note.access);
  const isFileKept = input.attachments?.some(({ docId }) => docId === note.file?.docId) ?? true;
  Object.assign(note, {
    ...fields,
    access,
    isBare: false,
    changedAt: asked.world.now(),
    file: file ?? (isFileKept ? note.file : undefined),
  });
  return answer(noteRecord(asked, note));
}

function addReply(asked: AreaRequest, note: KeptNote): Answer<Note> {
  const { book, user, world, body } = asked;
  const { text = '', requestId }: Partial<NoteReplyInput> = body ?? {};
  if (!text.trim()) return refuseWith('NOTE105', asked);
  if (!findByRequestId(asked, requestId, note.replies, idOf))
    note.replies.push({
      id: book.newId(),
      text: text.trim(),
      author: user,
      createdAt: world.now(),
      requestId,
    });
  note.isBare = false;
  return answer(noteRecord(asked, note, { withReplies: true }));
}

const articleMarkup = (formatMoment: (moment: Date) => string) => (note: KeptNote) => {
  const { subject, title, text, author, createdAt, tags, replies } = note;
  const nameOf = ({ firstName, lastName }: { firstName: string; lastName: string }) =>
    escaped(`${firstName} ${lastName}`);
  const answers = replies.map(
    (one) =>
      `<li>${nameOf(one.author)}, ${formatMoment(one.createdAt)}: ${paragraphMarkup(one.text)}`,
  );
  return `<article><h2>${escaped(title)}</h2>
    <p>${nameOf(subject)} · ${nameOf(author)}, ${formatMoment(createdAt)}${tags.length ? ` · ${tags.join(', ')}` : ''}</p>
    ${paragraphMarkup(text)}${answers.length ? `<ul>${answers.join('')}</ul>` : ''}</article>`;
};
const titleOf = ({ language }: AreaRequest) => (language === 'es' ? 'Notas' : 'Notes');

function printMany(asked: AreaRequest): Response {
  const { parameters, company, book, language } = asked;
  const { startDate, endDate, timeZone } = parameters;
  const zone = timeZone || company.zone;
  const formatMoment = momentFormatter(zone, language);
  const people = listOf(parameters['weids']).map((weid) => requestedPerson(asked, weid));
  const tags = listOf(parameters['tags']);
  const isMeant = (note: KeptNote) => {
    const day = dayOf(note.createdAt, zone);
    return (
      readsAsAdministrator(asked, note) &&
      hasTag(note, tags) &&
      day >= (startDate || day) &&
      day <= (endDate || day)
    );
  };
  const parts = people.map((person) => {
    const notes = latestFirst(
      book.notes.filter((note) => note.subject === person && isMeant(note)),
    );
    return `<section><h1>${escaped(`${person.firstName} ${person.lastName}`)}</h1>${notes.map(articleMarkup(formatMoment)).join('') || '<p>–'}</section>`;
  });
  return outsidePage(titleOf(asked), parts.join(''));
}

function employees({ book, user, company, parameters }: AreaRequest): Answer<NoteEmployee[]> {
  const wanted = `${parameters['searchCriteria'] ?? ''}`.trim().toLowerCase();
  const found = book.people.everybody.filter(
    (person) =>
      manages(user, company, person) &&
      `${person.firstName} ${person.lastName} ${person.companyName ?? ''} ${person.employeeNumber}`
        .toLowerCase()
        .includes(wanted),
  );
  const records = found.map(({ weid, employeeNumber, firstName, lastName, companyName }) => ({
    workerId: weid,
    employeeId: employeeNumber || undefined,
    givenName: firstName,
    familyName: lastName,
    companyName,
    isCompanyContractor: companyName !== undefined,
  }));
  return answer(
    sortBy(records, ['familyName', 'givenName']).slice(
      0,
      Number(parameters['limit']) || records.length,
    ),
  );
}

function ownWorker({ book, user, world, company }: AreaRequest) {
  const worker = book.people.find(user.weid);
  if (!worker) return {};
  const supervisor = book.people.supervisorOf(worker);
  const account = userOfPerson(world, company, supervisor);
  const workerType = typeOf(worker);
  return answer({
    workerType,
    companyContractor: workerType === workerTypes.companyContractor,
    supervisor:
      supervisor &&
      (account ? { user: markSandboxOnly(authorOf(account), 'givenName', 'familyName') } : {}),
  });
}

const routes: Routes<'notes'> = {
  'GET /hrlog-rem/companies/:caid/logs': list,
  'POST /hrlog-rem/companies/:caid/logs': create,
  'GET /hrlog-rem/companies/:caid/logs/:logId': withNote((asked, note) => {
    const withReplies = asked.parameters['includeReplies'] === 'true';
    return answer(noteRecord(asked, note, { withReplies }));
  }, readsAs('admin')),
  'PUT /hrlog-rem/companies/:caid/logs/:logId': withNote(change, isOwn),
  'DELETE /hrlog-rem/companies/:caid/logs/:logId': withNote(
    ({ book }, note) => book.remove(note),
    isOwn,
  ),
  'POST /hrlog-rem/companies/:caid/logs/:logId/replies': withNote(addReply),
  'GET /hrlog-rem/documents/:docId': withNote(
    ({ parameters }, { file }) => storedFileAnswer(file, parameters['docId']),
    readsAs('isAdmin'),
  ),

  'GET /hrlog-rem/companies/:caid/admins': ({ world, company, user }) =>
    answer<NoteAdministrator[]>(
      administratorsOf(world, company)
        .filter((one) => one !== user)
        .map(({ guid, firstName, lastName }) => ({
          userId: guid,
          displayName: `${lastName}, ${firstName}`,
        })),
    ),
  'GET /hrlog-rem/companies/:caid/worker': ownWorker,
  'GET /hrlog-rem/companies/:caid/employees': employees,
  'GET /hrlog-rem/companies/:caid/workers/:workerId/weid': (asked) => {
    const { book, parameters, user, company } = asked;
    const person =
      book.people.everybody.find(({ workerId }) => workerId === parameters['workerId']) ??
      refuse(404);
    return person.weid === user.weid || manages(user, company, person)
      ? answer(person.weid)
      : refuse(403);
  },

  'GET /hrlog-rem/companies/:caid/workers/:weid/logs/:logId/reports': withNote((asked, note) => {
    const formatMoment = momentFormatter(
      asked.parameters['timeZone'] || asked.company.zone,
      asked.language,
    );
    return outsidePage(titleOf(asked), articleMarkup(formatMoment)(note));
  }),
  'GET /hrlog-rem/companies/:caid/workers-report': printMany,
};

export const notes = area('notes', {
  canAsk: (_, { products, headcount }) => products.includes('HR') && headcount > 0,
  book: (company, world) => new NoteBook(company, world),
  routes,
  sometimesMissing: ['lastChangedDate', 'createdDate', 'replyCount', 'attachments'],
  // The response to a save may have no body.
  reshapeAnswer: (answer, address) =>
    /^P(OST|UT) /.test(address) ? undefined : reshapeByDefault(answer, address),
  registry: {
    paths: {
      'vandrel.hr.scheduler':
        'https://meetings.example.com/scheduler/requests/new?referrer_id=1f0c',
    },
  },
  rights: ({ kind }) => ({ V1_CONVERSATIONS: { visible: noteWriterKinds.includes(kind) } }),
});
