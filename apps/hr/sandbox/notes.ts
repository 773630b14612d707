import { dayOf } from '@vandrel/core/day';
import { area, markOurs, type Routes, refuse } from '@vandrel/sandbox/area';
import { usualForms } from '@vandrel/sandbox/other-forms';
import { outsidePage, paragraphs } from '@vandrel/sandbox/outside-page';
import { sentBefore } from '@vandrel/sandbox/sent-before';
import type { Person } from '@vandrel/sandbox/world';
import { escape as escaped, sortBy } from 'es-toolkit';
import { workerTypes } from '../src/data/codes';
import { selfAccess } from '../src/data/note-codes';
import type { Note, NoteAdministrator, NoteEmployee, NoteReplyInput } from '../src/data/notes';
import type { Answer } from '../src/data/records';
import { type AskedHere, noteRecord, readsAsAdministrator, readsAsSubject } from './notes-answers';
import { type KeptNote, NoteBook } from './notes-book';
import { storedFile } from './notes-files';
import { accessFrom, refuseWith, sentIn, writerOf } from './notes-input';
import { clockOf } from './notes-pages';
import { accountOf, administratorsOf, authorOf, looksAfter, writers } from './notes-people';
import { typeOf } from './people-events';

declare module '@vandrel/sandbox/world' {
  interface Books {
    notes: NoteBook;
  }
}

const idOf = ({ requestId }: { requestId?: string }) => requestId;
const answer = <Content>(content: Content): Answer<Content> => ({ content });
function refuseSelf(): never {
  const errors = [{ code: selfAccess, description: 'Administrators can’t read notes about themselves.' }];
  throw Response.json({ errors }, { status: 400 });
}

const latestFirst = (notes: readonly KeptNote[]) => sortBy(notes, [({ at }) => -at.getTime()]);
const listOf = (text: string | undefined) => text?.split('|').filter(Boolean) ?? [];
const hasTag = ({ tags }: KeptNote, wanted: readonly string[]) => wanted.length === 0 || tags.some((tag) => wanted.includes(tag));

/** The person whom an administrator asks about. */
function personAsked({ book, user, company }: AskedHere, weid: string): Person {
  if (weid === user.weid) return refuseSelf();
  const person = book.people.find(weid) ?? refuse(404);
  return looksAfter(user, company, person) ? person : refuse(403);
}

function list(asked: AskedHere): Answer<Note[]> {
  const { book, user, parameters } = asked;
  const { weid, startDate, endDate, offset, limit } = parameters;
  const person = weid ? personAsked(asked, weid) : book.people.find(user.weid);
  // Somebody who doesn't work there has none.
  if (!person) return refuse(401);
  const reads = weid ? readsAsAdministrator : readsAsSubject;
  const from = startDate && new Date(startDate);
  const to = endDate && new Date(endDate);
  const tags = weid ? listOf(parameters['tags']) : [];
  const found = book.notes.filter(
    (note) => note.subject === person && reads(asked, note) && (!from || note.at >= from) && (!to || note.at < to) && hasTag(note, tags),
  );
  const first = Number(offset) || 0;
  const shown = latestFirst(found).slice(first, first + (Number(limit) || found.length));
  return answer(shown.map((note) => noteRecord(asked, note)));
}

type Reads = (asked: AskedHere, note: KeptNote) => boolean;
/** For whoever may read a note: whichever way, unless the call says as who. */
const about =
  (
    work: (asked: AskedHere, note: KeptNote) => unknown,
    reads: Reads = (asked, note) => readsAsAdministrator(asked, note) || readsAsSubject(asked, note),
  ) =>
  (asked: AskedHere): unknown => {
    const note = asked.book.notes.find(({ id }) => id === asked.parameters['logId']) ?? refuse(404);
    return reads(asked, note) ? work(asked, note) : refuse(403);
  };
const readsAs =
  (parameter: string): Reads =>
  (asked, note) =>
    (asked.parameters[parameter] === 'true' ? readsAsAdministrator : readsAsSubject)(asked, note);
const isOwn: Reads = ({ user }, { access }) => access.some(({ ueid, canModify }) => canModify && ueid === user.guid);

async function create(asked: AskedHere): Promise<Answer<Note>> {
  const { input, fields, file } = await sentIn(asked, 'newLog');
  const { book, user, world } = asked;
  const known = sentBefore(asked, input.requestId, book.notes, idOf);
  if (known) return answer(noteRecord(asked, known));
  const writer = writerOf(asked, input);
  return answer(noteRecord(asked, book.add({ ...fields, ...writer, file, author: user, at: world.now(), requestId: input.requestId })));
}

async function change(asked: AskedHere, note: KeptNote): Promise<Answer<Note>> {
  const { input, fields, file } = await sentIn(asked, 'updateLog');
  const access = accessFrom(asked, note.subject, input.hasAccess ?? note.access);
  const remains = input.attachments?.some(({ docId }) => docId === note.file?.docId) ?? true;
  Object.assign(note, { ...fields, access, isBare: false, changedAt: asked.world.now(), file: file ?? (remains ? note.file : undefined) });
  return answer(noteRecord(asked, note));
}

function reply(asked: AskedHere, note: KeptNote): Answer<Note> {
  const { book, user, world, body } = asked;
  const { text = '', requestId }: Partial<NoteReplyInput> = body ?? {};
  if (!text.trim()) return refuseWith('NOTE105', asked);
  if (!sentBefore(asked, requestId, note.replies, idOf))
    note.replies.push({ id: book.newId(), text: text.trim(), author: user, at: world.now(), requestId });
  note.isBare = false;
  return answer(noteRecord(asked, note, true));
}

const inPrint = (clock: (moment: Date) => string) => (note: KeptNote) => {
  const { subject, title, text, author, at, tags, replies } = note;
  const nameOf = ({ firstName, lastName }: { firstName: string; lastName: string }) => escaped(`${firstName} ${lastName}`);
  const answers = replies.map((one) => `<li>${nameOf(one.author)}, ${clock(one.at)}: ${paragraphs(one.text)}`);
  return `<article><h2>${escaped(title)}</h2>
    <p>${nameOf(subject)} · ${nameOf(author)}, ${clock(at)}${tags.length ? ` · ${tags.join(', ')}` : ''}</p>
    ${paragraphs(text)}${answers.length ? `<ul>${answers.join('')}</ul>` : ''}</article>`;
};
const titleOf = ({ language }: AskedHere) => (language === 'es' ? 'Notas' : 'Notes');

function printMany(asked: AskedHere): Response {
  const { parameters, company, book, language } = asked;
  const { startDate, endDate, timeZone } = parameters;
  const zone = timeZone || company.zone;
  const clock = clockOf(zone, language);
  const people = listOf(parameters['weids']).map((weid) => personAsked(asked, weid));
  const tags = listOf(parameters['tags']);
  const isMeant = (note: KeptNote) => {
    const day = dayOf(note.at, zone);
    return readsAsAdministrator(asked, note) && hasTag(note, tags) && day >= (startDate || day) && day <= (endDate || day);
  };
  const parts = people.map((person) => {
    const notes = latestFirst(book.notes.filter((note) => note.subject === person && isMeant(note)));
    return `<section><h1>${escaped(`${person.firstName} ${person.lastName}`)}</h1>${notes.map(inPrint(clock)).join('') || '<p>–'}</section>`;
  });
  return outsidePage(titleOf(asked), parts.join(''));
}

function employees({ book, user, company, parameters }: AskedHere): Answer<NoteEmployee[]> {
  const wanted = `${parameters['searchCriteria'] ?? ''}`.trim().toLowerCase();
  const found = book.people.everybody.filter(
    (person) =>
      looksAfter(user, company, person) &&
      `${person.firstName} ${person.lastName} ${person.companyName ?? ''} ${person.employeeNumber}`.toLowerCase().includes(wanted),
  );
  const records = found.map(({ weid, employeeNumber, firstName, lastName, companyName }) => ({
    workerId: weid,
    employeeId: employeeNumber || undefined,
    givenName: firstName,
    familyName: lastName,
    companyName,
    isCompanyContractor: companyName !== undefined,
  }));
  return answer(sortBy(records, ['familyName', 'givenName']).slice(0, Number(parameters['limit']) || records.length));
}

function ownWorker({ book, user, world, company }: AskedHere) {
  const worker = book.people.find(user.weid);
  if (!worker) return {};
  const supervisor = book.people.supervisorOf(worker);
  const account = accountOf(world, company, supervisor);
  const workerType = typeOf(worker);
  return answer({
    workerType,
    companyContractor: workerType === workerTypes.companyContractor,
    supervisor: supervisor && (account ? { user: markOurs(authorOf(account), 'givenName', 'familyName') } : {}),
  });
}

const routes: Routes<'notes'> = {
  'GET /hrlog-rem/companies/:caid/logs': list,
  'POST /hrlog-rem/companies/:caid/logs': create,
  'GET /hrlog-rem/companies/:caid/logs/:logId': about(
    (asked, note) => answer(noteRecord(asked, note, asked.parameters['includeReplies'] === 'true')),
    readsAs('admin'),
  ),
  'PUT /hrlog-rem/companies/:caid/logs/:logId': about(change, isOwn),
  'DELETE /hrlog-rem/companies/:caid/logs/:logId': about(({ book }, note) => book.remove(note), isOwn),
  'POST /hrlog-rem/companies/:caid/logs/:logId/replies': about(reply),
  'GET /hrlog-rem/documents/:docId': about(({ parameters }, { file }) => storedFile(file, parameters['docId']), readsAs('isAdmin')),

  'GET /hrlog-rem/companies/:caid/admins': ({ world, company, user }) =>
    answer<NoteAdministrator[]>(
      administratorsOf(world, company)
        .filter((one) => one !== user)
        .map(({ guid, firstName, lastName }) => ({ userId: guid, displayName: `${lastName}, ${firstName}` })),
    ),
  'GET /hrlog-rem/companies/:caid/worker': ownWorker,
  'GET /hrlog-rem/companies/:caid/employees': employees,
  'GET /hrlog-rem/companies/:caid/workers/:workerId/weid': (asked) => {
    const { book, parameters, user, company } = asked;
    const person = book.people.everybody.find(({ workerId }) => workerId === parameters['workerId']) ?? refuse(404);
    return person.weid === user.weid || looksAfter(user, company, person) ? answer(person.weid) : refuse(403);
  },

  'GET /hrlog-rem/companies/:caid/workers/:weid/logs/:logId/reports': about((asked, note) => {
    const clock = clockOf(asked.parameters['timeZone'] || asked.company.zone, asked.language);
    return outsidePage(titleOf(asked), inPrint(clock)(note));
  }),
  'GET /hrlog-rem/companies/:caid/workers-report': printMany,
};

/** What is written down after a talk, and who may read it. */
export const notes = area('notes', {
  for: (_, { products, headcount }) => products.includes('HR') && headcount > 0,
  book: (company, world) => new NoteBook(company, world),
  routes,
  gaps: ['lastChangedDate', 'createdDate', 'replyCount', 'attachments'],
  // Of a change it may only say that it is done.
  otherForms: (answer, address) => (/^P(OST|UT) /.test(address) ? undefined : usualForms(answer, address)),
  registry: { paths: { 'vandrel.hr.scheduler': 'https://meetings.example.com/scheduler/requests/new?referrer_id=1f0c' } },
  rights: ({ kind }) => ({ V1_CONVERSATIONS: { visible: writers.includes(kind) } }),
});
