import { folded } from '@vandrel/core/folded';
import { type Routes, refuse } from '@vandrel/sandbox/area';
import { sentBefore } from '@vandrel/sandbox/sent-before';
import { partition, remove } from 'es-toolkit';
import type { Individual, Note, NoteDraft } from '../src/candidates/records';
import { refuseWith } from './candidate-messages';
import { type AskedHere, about, asker, othersThanAsker } from './candidate-rights';
import { type KeptNote, ueidOf } from './candidates-book';
import type { KeptApplication } from './postings-book';

const longest = 5000;

const isBy = ({ user }: AskedHere, { author }: { author: Individual }) => author.ueid === ueidOf(user);
const mayRead = (asked: AskedHere, note: KeptNote) => isBy(asked, note) || note.visibleTo.some(({ ueid }) => ueid === ueidOf(asked.user));

function noteRecord(asked: AskedHere, { id, author, title, text, visibleTo, replies, at }: KeptNote): Note {
  const written = (one: KeptNote | KeptNote['replies'][number]) => ({
    id: one.id,
    author: one.author,
    created: new Date(one.at).toISOString(),
    isOwn: isBy(asked, one),
  });
  return {
    ...written({ id, author, at } as KeptNote),
    title,
    text,
    visibleTo: [...visibleTo],
    replies: replies.map((reply) => ({ ...written(reply), text: reply.text })),
  };
}

/** Nobody else gets to know that there is such a note. */
const aboutNote = (work: (asked: AskedHere, note: KeptNote) => unknown) =>
  about((asked, { applicant }) => {
    const note = asked.book.notes.find((one) => one.id === asked.parameters['noteId'] && one.applicant === applicant);
    return note && mayRead(asked, note) ? work(asked, note) : refuse(404);
  });
const aboutOwn = (work: (asked: AskedHere, note: KeptNote) => unknown) =>
  aboutNote((asked, note) => (isBy(asked, note) ? work(asked, note) : refuse(403)));

const isText = (text: unknown): text is string => typeof text === 'string' && text.trim() !== '' && text.length <= longest;

/** As it would be kept. Those who could read it before still can, also if they have left. */
function contentIn(asked: AskedHere, former: readonly Individual[] = []): Pick<KeptNote, 'title' | 'text' | 'visibleTo'> {
  const { title, text, visibleTo = [] }: Partial<NoteDraft> = asked.body ?? {};
  if (!isText(text)) return refuseWith({ id: 'HIRE407', field: 'text' }, asked);
  const eligible = [...othersThanAsker(asked), ...former];
  const readers = [...new Set(visibleTo)].map((id) => eligible.find(({ ueid }) => ueid === id));
  if (readers.includes(undefined)) return refuseWith({ id: 'HIRE408', field: 'visibleTo' }, asked);
  return { title: title?.trim().slice(0, 200) || undefined, text, visibleTo: readers as Individual[] };
}

function add(asked: AskedHere, { applicant }: KeptApplication): Note {
  const { book, body } = asked;
  const requestId: string | undefined = body?.requestId;
  const known = sentBefore(asked, requestId, book.notes, (note) => note.requestId);
  if (known) return noteRecord(asked, known);
  const content = contentIn(asked);
  const id = book.postings.newId('N');
  const note: KeptNote = {
    ...content,
    id,
    applicant,
    author: asker(asked),
    at: book.now(),
    replies: [],
    requestId,
  };
  book.notes.push(note);
  return noteRecord(asked, note);
}

const save = (asked: AskedHere, note: KeptNote): Note => noteRecord(asked, Object.assign(note, contentIn(asked, note.visibleTo)));

function reply(asked: AskedHere, note: KeptNote): Note {
  const { book, body } = asked;
  const { text, requestId } = body ?? {};
  if (sentBefore(asked, requestId, note.replies, (one) => one.requestId)) return noteRecord(asked, note);
  if (!isText(text)) return refuseWith({ id: 'HIRE407', field: 'text' }, asked);
  note.replies.push({ id: book.postings.newId('N'), author: asker(asked), at: book.now(), text, requestId });
  return noteRecord(asked, note);
}

/** Those who run the company without working there come first. Each kind has its own offset. */
function individuals(asked: AskedHere) {
  const { parameters, world, company } = asked;
  const words = folded(parameters['search']).split(/\s+/);
  const found = othersThanAsker(asked).filter(({ displayText }) => words.every((word) => folded(displayText).includes(word)));
  const accounts = new Set(world.users.map(({ guid }) => guid));
  const [users, workers] = partition(found, ({ ueid }) => accounts.has(ueid));
  const from = (name: string) => Math.max(0, Number(parameters[name]) || 0);
  const limit = from('limit') || 20;
  const userOffset = from('userOffset');
  const workerOffset = from('workerOffset');
  const someUsers = users.slice(userOffset, userOffset + limit);
  const someWorkers = workers.slice(workerOffset, workerOffset + limit - someUsers.length);
  const next = { userOffset: userOffset + someUsers.length, workerOffset: workerOffset + someWorkers.length };
  const isMore = next.userOffset + next.workerOffset < found.length;
  // Large companies aren’t counted.
  return { users: [...someUsers, ...someWorkers], ...(company.headcount <= 100 && { total: found.length }), ...(isMore && next) };
}

const notes = '/canman-rem/account/:caid/applicant/:applicantId/note';
const note = `${notes}/:noteId` as const;
export const candidateNotes: Routes<'candidates'> = {
  [`GET ${notes}`]: about((asked, { applicant }) =>
    asked.book.notes
      .filter((one) => one.applicant === applicant && mayRead(asked, one))
      .toSorted((one, other) => other.at - one.at)
      .map((one) => noteRecord(asked, one)),
  ),
  [`POST ${notes}`]: about(add, 'note'),
  [`PUT ${note}`]: aboutOwn(save),
  [`DELETE ${note}`]: aboutOwn(({ book }, { id }) => {
    remove(book.notes, (one) => one.id === id);
  }),
  [`POST ${note}/reply`]: aboutNote(reply),
  'GET /canman-rem/account/:caid/applicant/:applicantId/eligibleUsers': about(individuals, 'note'),
};
