import { asSearchText } from '@vandrel/core/search-text';
import { type Routes, refuse } from '@vandrel/sandbox/area';
import { findByRequestId } from '@vandrel/sandbox/find-by-request-id';
import { partition, remove } from 'es-toolkit';
import type { Individual, Note, NoteDraft } from '../src/candidates/records';
import { refuseWith } from './candidate-messages';
import {
  type AreaRequest,
  aboutApplication,
  otherIndividuals,
  requestingIndividual,
} from './candidate-rights';
import { type KeptNote, ueidOf } from './candidates-book';
import type { KeptApplication } from './postings-book';

const longest = 5000;

const isBy = ({ user }: AreaRequest, { author }: { author: Individual }) =>
  author.ueid === ueidOf(user);
const canRead = (asked: AreaRequest, note: KeptNote) =>
  isBy(asked, note) || note.visibleTo.some(({ ueid }) => ueid === ueidOf(asked.user));

function noteRecord(asked: AreaRequest, note: KeptNote): Note {
  const commonFieldsOf = (written: KeptNote | KeptNote['replies'][number]) => ({
    id: written.id,
    author: written.author,
    created: new Date(written.writtenAt).toISOString(),
    isOwn: isBy(asked, written),
  });
  return {
    ...commonFieldsOf(note),
    title: note.title,
    text: note.text,
    visibleTo: [...note.visibleTo],
    replies: note.replies.map((reply) => ({ ...commonFieldsOf(reply), text: reply.text })),
  };
}

/** For all other users, the response is the same as for a note that doesn't exist. */
const aboutNote = (work: (asked: AreaRequest, note: KeptNote) => unknown) =>
  aboutApplication((asked, { applicant }) => {
    const note = asked.book.notes.find(
      (one) => one.id === asked.parameters['noteId'] && one.applicant === applicant,
    );
    return note && canRead(asked, note) ? work(asked, note) : refuse(404);
  });
const aboutOwn = (work: (asked: AreaRequest, note: KeptNote) => unknown) =>
  aboutNote((asked, note) => (isBy(asked, note) ? work(asked, note) : refuse(403)));

const isText = (text: unknown): text is string =>
  typeof text === 'string' && text.trim() !== '' && text.length <= longest;

/**
 * Returns the note as it is saved. Earlier readers can stay, even if they have left the company.
 */
function contentIn(
  asked: AreaRequest,
  former: readonly Individual[] = [],
): Pick<KeptNote, 'title' | 'text' | 'visibleTo'> {
  const { title, text, visibleTo = [] }: Partial<NoteDraft> = asked.body ?? {};
  if (!isText(text)) return refuseWith({ id: 'HIRE407', field: 'text' }, asked);
  const eligible = [...otherIndividuals(asked), ...former];
  const readers = [...new Set(visibleTo)].map((id) => eligible.find(({ ueid }) => ueid === id));
  if (readers.includes(undefined)) return refuseWith({ id: 'HIRE408', field: 'visibleTo' }, asked);
  return {
    title: title?.trim().slice(0, 200) || undefined,
    text,
    visibleTo: readers as Individual[],
  };
}

function add(asked: AreaRequest, { applicant }: KeptApplication): Note {
  const { book, body } = asked;
  const requestId: string | undefined = body?.requestId;
  const known = findByRequestId(asked, requestId, book.notes, (note) => note.requestId);
  if (known) return noteRecord(asked, known);
  const content = contentIn(asked);
  const id = book.postings.newId('N');
  const note: KeptNote = {
    ...content,
    id,
    applicant,
    author: requestingIndividual(asked),
    writtenAt: book.now(),
    replies: [],
    requestId,
  };
  book.notes.push(note);
  return noteRecord(asked, note);
}

const save = (asked: AreaRequest, note: KeptNote): Note =>
  noteRecord(asked, Object.assign(note, contentIn(asked, note.visibleTo)));

function reply(asked: AreaRequest, note: KeptNote): Note {
  const { book, body } = asked;
  const { text, requestId } = body ?? {};
  if (findByRequestId(asked, requestId, note.replies, (one) => one.requestId))
    return noteRecord(asked, note);
  if (!isText(text)) return refuseWith({ id: 'HIRE407', field: 'text' }, asked);
  note.replies.push({
    id: book.postings.newId('N'),
    author: requestingIndividual(asked),
    writtenAt: book.now(),
    text,
    requestId,
  });
  return noteRecord(asked, note);
}

/** Lists users who aren't employees first. Users and employees have separate offsets. */
function individuals(asked: AreaRequest) {
  const { parameters, world, company } = asked;
  const words = asSearchText(parameters['search']).split(/\s+/);
  const found = otherIndividuals(asked).filter(({ displayText }) =>
    words.every((word) => asSearchText(displayText).includes(word)),
  );
  const accounts = new Set(world.users.map(({ guid }) => guid));
  const [users, workers] = partition(found, ({ ueid }) => accounts.has(ueid));
  const numberIn = (name: string) => Math.max(0, Number(parameters[name]) || 0);
  const limit = numberIn('limit') || 20;
  const userOffset = numberIn('userOffset');
  const workerOffset = numberIn('workerOffset');
  const usersOnPage = users.slice(userOffset, userOffset + limit);
  const workersOnPage = workers.slice(workerOffset, workerOffset + limit - usersOnPage.length);
  const nextOffsets = {
    userOffset: userOffset + usersOnPage.length,
    workerOffset: workerOffset + workersOnPage.length,
  };
  const hasMore = nextOffsets.userOffset + nextOffsets.workerOffset < found.length;
  // The service sends no total for large companies.
  return {
    users: [...usersOnPage, ...workersOnPage],
    ...(company.headcount <= 100 && { total: found.length }),
    ...(hasMore && nextOffsets),
  };
}

const notes = '/canman-rem/account/:caid/applicant/:applicantId/note';
const note = `${notes}/:noteId` as const;
export const candidateNoteRoutes: Routes<'candidates'> = {
  [`GET ${notes}`]: aboutApplication((asked, { applicant }) =>
    asked.book.notes
      .filter((one) => one.applicant === applicant && canRead(asked, one))
      .toSorted((one, other) => other.writtenAt - one.writtenAt)
      .map((one) => noteRecord(asked, one)),
  ),
  [`POST ${notes}`]: aboutApplication(add, 'note'),
  [`PUT ${note}`]: aboutOwn(save),
  [`DELETE ${note}`]: aboutOwn(({ book }, { id }) => {
    remove(book.notes, (one) => one.id === id);
  }),
  [`POST ${note}/reply`]: aboutNote(reply),
  'GET /canman-rem/account/:caid/applicant/:applicantId/eligibleUsers': aboutApplication(
    individuals,
    'note',
  ),
};
