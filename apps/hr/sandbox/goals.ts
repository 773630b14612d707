import type { Day } from '@vandrel/core/day';
import {
  area,
  markSandboxOnly,
  type Routes,
  refuse,
  type SandboxRequest,
  sandboxOnly,
} from '@vandrel/sandbox/area';
import { findByRequestId } from '@vandrel/sandbox/find-by-request-id';
import { type AnswerReshaper, reshapeByDefault } from '@vandrel/sandbox/other-forms';
import { outsidePage, paragraphMarkup } from '@vandrel/sandbox/outside-page';
import { createRefuseWith, refusalTranslator } from '@vandrel/sandbox/refusals';
import { jsonPartOf } from '@vandrel/sandbox/uploads';
import type { Person, User } from '@vandrel/sandbox/world';
import { cloneDeepWith, escape as escaped, pick, sortBy } from 'es-toolkit';
import type {
  Goal,
  GoalComment,
  GoalCommentInput,
  GoalSaveRequest,
  GoalUser,
} from '../src/data/goals';
import { goalStatuses, noteTags } from '../src/data/note-codes';
import type { NoteTag } from '../src/data/notes';
import type { Answer } from '../src/data/records';
import { isDay } from './events';
import { GoalBook, type KeptComment, type KeptGoal } from './goals-book';
import { fileIn, storedFileAnswer } from './notes-files';
import { manages, mayWriteAbout } from './notes-people';

declare module '@vandrel/sandbox/world' {
  interface Books {
    goals: GoalBook;
  }
}
type AreaRequest = SandboxRequest<'goals'>;

const message = refusalTranslator(
  {
    GOAL101: 'Give the goal a title.',
    GOAL102: 'Choose when the goal begins. It can’t end before that.',
    GOAL103: 'The description can have up to 5,000 characters.',
    GOAL104: 'Write your comment first.',
  },
  {
    GOAL101: 'Ponga un título al objetivo.',
    GOAL102: 'Elija cuándo empieza el objetivo. No puede terminar antes.',
    GOAL103: 'La descripción puede tener hasta 5000 caracteres.',
    GOAL104: 'Escriba primero su comentario.',
  },
);
const refuseWith = createRefuseWith(message);

const idOf = ({ requestId }: { requestId?: string }) => requestId;
const answer = <Content>(content: Content): Answer<Content> => ({ content });

const isAboutUser = ({ user }: AreaRequest, subject: Person) => subject.weid === user.weid;
const maySee = (asked: AreaRequest, subject: Person) =>
  isAboutUser(asked, subject) || manages(asked.user, asked.company, subject);
/** True if the user may complete, reopen and comment on the subject's goals. */
const mayTakePart = (asked: AreaRequest, subject: Person) =>
  isAboutUser(asked, subject) || mayWriteAbout(asked.user, asked.company, subject);
/** True if the user may edit the goal. Employees can only edit goals that they set themselves. */
const mayEdit = (asked: AreaRequest, { subject, author }: KeptGoal) =>
  isAboutUser(asked, subject)
    ? author === asked.user
    : mayWriteAbout(asked.user, asked.company, subject);

const userRecord = ({ firstName, lastName }: User): GoalUser => ({
  name: { displayFirstName: firstName, displayLastName: lastName },
});
const commentRecord = ({ id, text, author, createdAt, requestId }: KeptComment): GoalComment => ({
  id,
  text,
  createdByUEId: author.guid,
  createdBy: userRecord(author),
  createdDate: createdAt.toISOString(),
  ...sandboxOnly({ requestId }),
});

function goalRecord(
  asked: AreaRequest,
  keptGoal: KeptGoal,
  { withComments } = { withComments: false },
): Goal {
  const {
    id,
    subject,
    author,
    title,
    description,
    startDate,
    endDate,
    tags,
    createdAt,
    changedAt,
    completedOn,
    file,
    comments,
    requestId,
    isBare,
  } = keptGoal;
  const goal: Goal = {
    id,
    subjectCAId: asked.company.caid,
    subjectWEId: subject.weid,
    title,
    description,
    startDate,
    endDate,
    tags,
    attachments: file ? [{ name: file.content.name, ...sandboxOnly({ docId: file.docId }) }] : [],
    isComplete: completedOn !== undefined,
    completedDate: completedOn ?? null,
    status: completedOn ? goalStatuses.completed : goalStatuses.unknown,
    createdByUEId: author.guid,
    createdBy: userRecord(author),
    createdDate: createdAt.toISOString(),
    lastChangedDate: changedAt?.toISOString(),
    commentCount: comments.length,
    ...(withComments && { comments: comments.map(commentRecord) }),
    canModify: mayEdit(asked, keptGoal),
    requestId,
  };
  return markSandboxOnly(
    isBare ? (pick(goal, ['id', 'title', 'startDate', 'tags', 'canModify']) as Goal) : goal,
    'canModify',
    'requestId',
  );
}

function list(asked: AreaRequest): Answer<Goal[]> {
  const { book, user, parameters } = asked;
  const subject = book.people.find(parameters['weid'] || user.weid);
  if (!subject) return parameters['weid'] ? refuse(404) : answer<Goal[]>([]);
  if (!maySee(asked, subject)) return refuse(403);
  const found = book.goals.filter((goal) => goal.subject === subject);
  const latestFirst = sortBy(found, [({ createdAt }) => -createdAt.getTime()]);
  return answer(latestFirst.map((goal) => goalRecord(asked, goal)));
}

async function readSentGoal(asked: AreaRequest) {
  const form = await asked.request.formData();
  const input = ((await jsonPartOf(form, 'goal')) ?? {}) as Partial<GoalSaveRequest>;
  const title = `${input.title ?? ''}`.trim();
  const description = `${input.description ?? ''}`.trimEnd();
  const { startDate, endDate } = input;
  const tags = (input.tags ?? '').split('|').filter(Boolean) as NoteTag[];
  if (!title) return refuseWith('GOAL101', asked);
  if (!isDay(startDate) || (endDate && !(isDay(endDate) && endDate >= startDate)))
    return refuseWith('GOAL102', asked);
  if (description.length > 5000) return refuseWith('GOAL103', asked);
  if (!tags.every((tag) => noteTags.includes(tag)))
    return refuse(400, { reason: 'The tags are those of `noteTags`.' });
  const file = fileIn(form, asked);
  return {
    input,
    file,
    fields: { title, description, startDate, endDate: endDate || undefined, tags },
  };
}

async function create(asked: AreaRequest): Promise<Answer<Goal>> {
  const { input, fields, file } = await readSentGoal(asked);
  const { book, user, world } = asked;
  const existing = findByRequestId(asked, input.requestId, book.goals, idOf);
  if (existing) return answer(goalRecord(asked, existing));
  const subject = book.people.find(input.subjectWEId) ?? refuse(404);
  if (!mayTakePart(asked, subject)) return refuse(403);
  const created = book.add({
    ...fields,
    subject,
    file,
    author: user,
    createdAt: world.now(),
    requestId: input.requestId,
  });
  return answer(goalRecord(asked, created));
}

async function change(asked: AreaRequest, goal: KeptGoal): Promise<Answer<Goal>> {
  const { input, fields, file } = await readSentGoal(asked);
  Object.assign(goal, {
    ...fields,
    isBare: false,
    changedAt: asked.world.now(),
    file: file ?? (input.attachmentFileName ? goal.file : undefined),
  });
  return answer(goalRecord(asked, goal));
}

function comment(asked: AreaRequest, goal: KeptGoal): Answer<Goal> {
  const { book, user, world, body } = asked;
  const { text = '', requestId }: Partial<GoalCommentInput> = body ?? {};
  if (!text.trim()) return refuseWith('GOAL104', asked);
  if (!findByRequestId(asked, requestId, goal.comments, idOf))
    goal.comments.push({
      id: book.newId(),
      text: text.trim(),
      author: user,
      createdAt: world.now(),
      requestId,
    });
  goal.isBare = false;
  return answer(goalRecord(asked, goal, { withComments: true }));
}

function setCompletedOn(asked: AreaRequest, goal: KeptGoal, completedOn: Day | undefined) {
  Object.assign(goal, { completedOn, isBare: false });
  return answer(goalRecord(asked, goal));
}
const complete = (asked: AreaRequest, goal: KeptGoal) =>
  setCompletedOn(asked, goal, asked.book.people.today);
const reopen = (asked: AreaRequest, goal: KeptGoal) => setCompletedOn(asked, goal, undefined);

/** Finds the goal of a request, and checks whether the user may send it. */
const withGoal =
  (
    handle: (asked: AreaRequest, goal: KeptGoal) => unknown,
    isAllowed: (asked: AreaRequest, goal: KeptGoal) => boolean,
  ) =>
  (asked: AreaRequest): unknown => {
    const goal =
      asked.book.goals.find(({ id }) => id === asked.parameters['goalId']) ?? refuse(404);
    return isAllowed(asked, goal) ? handle(asked, goal) : refuse(403);
  };
const maySeeGoal = (asked: AreaRequest, { subject }: KeptGoal) => maySee(asked, subject);
const mayTakePartInGoal = (asked: AreaRequest, { subject }: KeptGoal) =>
  mayTakePart(asked, subject);

const print = (
  _: AreaRequest,
  { subject, title, description, startDate, endDate, tags, comments }: KeptGoal,
) => {
  const commentItems = comments.map(
    ({ author, text }) =>
      `<li>${escaped(`${author.firstName} ${author.lastName}`)}: ${paragraphMarkup(text)}`,
  );
  return outsidePage(
    title,
    `<p>${escaped(`${subject.firstName} ${subject.lastName}`)} · ${startDate}${endDate ? ` – ${endDate}` : ''} ${tags.join(', ')}</p>
     ${paragraphMarkup(description)}<ul>${commentItems.join('')}</ul>`,
  );
};

const base = '/goals-rem/goals/company/:caid/goals';
const routes: Routes<'goals'> = {
  [`GET ${base}`]: list,
  [`POST ${base}`]: create,
  [`GET ${base}/:goalId`]: withGoal(
    (asked, goal) => answer(goalRecord(asked, goal, { withComments: true })),
    maySeeGoal,
  ),
  [`PUT ${base}/:goalId`]: withGoal(change, mayEdit),
  [`DELETE ${base}/:goalId`]: withGoal(({ book }, goal) => book.remove(goal), mayEdit),
  [`PUT ${base}/:goalId/complete`]: withGoal(complete, mayTakePartInGoal),
  [`PUT ${base}/:goalId/reopen`]: withGoal(reopen, mayTakePartInGoal),
  [`POST ${base}/:goalId/comments`]: withGoal(comment, mayTakePartInGoal),
  [`GET ${base}/:goalId/print`]: withGoal(print, maySeeGoal),
  [`GET ${base}/:goalId/documents/:docId`]: withGoal(
    ({ parameters }, { file }) => storedFileAnswer(file, parameters['docId']),
    maySeeGoal,
  ),
};

/**
 * Another form in which the service may answer: tags in one text, and days with a time. A save may
 * have no response body.
 */
const asSaved: AnswerReshaper = (given, address) => {
  if (/^P(OST|UT) /.test(address)) return undefined;
  const saved = cloneDeepWith(given, (value, name) => {
    if (name === 'tags') return value?.join('|');
    return /^(startDate|endDate|completedDate)$/.test(String(name)) && value
      ? `${value}T00:00:00Z`
      : undefined;
  });
  return reshapeByDefault(saved, address);
};

export const goals = area('goals', {
  canAsk: (_, { products, headcount }) => products.includes('HR') && headcount > 0,
  book: (company, world) => new GoalBook(company, world),
  routes,
  sometimesMissing: ['createdDate', 'commentCount', 'createdByUEId'],
  reshapeAnswer: asSaved,
});
