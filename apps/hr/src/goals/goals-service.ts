import {
  done,
  ensureDeleted,
  idsAsStrings,
  record,
  rows,
  storedRecord,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { onEvent, sendEvent } from '@vandrel/framework/eventing';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { serviceBase } from '@vandrel/framework/page';
import { del, get, openFile, post, put, restService } from '@vandrel/framework/rest-service';
import { saveFrom } from '@vandrel/framework/save-file';
import { UrlMapper } from '@vandrel/framework/url-mapper';
import { compact } from 'es-toolkit';
import type { Goal, GoalComment, GoalCommentInput, GoalSaveRequest } from '../data/goals';
import type { NoteFile, NoteTag } from '../data/notes';
import { type AttachedFile, explainFileFaults, recordFormData } from '../notes/files';
import type { NoteSubject } from '../notes/notes-service';
import { dayIn } from '../reviews/model/local-time';

const serviceEntry = 'quon.humanresources.remote.url';
const base = '/goals-rem/goals/company/:caid/goals';
const document = `${base}/:goalId/documents/:docId` as const;

const remote = restService(
  serviceEntry,
  {
    /** The latest first. Without a `weid`, the service returns the user's own goals. */
    list: rows(get<Goal>()(`${base}?weid=:weid?`)),
    read: record(get<Goal>()(`${base}/:goalId`)),
    create: storedRecord(post<unknown, FormData>()(base)),
    update: done(put<unknown, FormData>()(`${base}/:goalId`)),
    comment: storedRecord(post<unknown, GoalCommentInput>()(`${base}/:goalId/comments`)),
    complete: done(put()(`${base}/:goalId/complete`)),
    reopen: done(put()(`${base}/:goalId/reopen`)),
    remove: done(del()(`${base}/:goalId`)),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);
const files = restService(serviceEntry, {
  contents: get<Blob>()(document, { responseType: 'blob' }),
  print: openFile(`${base}/:goalId/print`),
});

const topic = 'vandrel.app.humanresources.goals.reload';
/** Calls `reload` when goals change. */
export const onGoalsChange = (reload: () => unknown) => onEvent(topic, () => void reload());
export const tellGoalsChange = (from: 'gdGoalListDrawer' | 'gdGoalEditDrawer') =>
  sendEvent(`vandrel.app.humanresources.drawers.${from}`, topic, {});

/** Reports that goals have changed once the change was saved, even if its response was lost. */
export async function tellGoalsChangeAfter<T>(
  change: Promise<T>,
  from: Parameters<typeof tellGoalsChange>[0] = 'gdGoalListDrawer',
): Promise<T> {
  const answer = await change;
  tellGoalsChange(from);
  return answer;
}

/** Some services return the tags as one text, in the form in which they are saved. */
const tagsIn = (tags: NoteTag[] | string = []) =>
  typeof tags === 'string' ? (compact(tags.split('|')) as NoteTag[]) : tags;

// Add default values, because services leave out empty fields.
const commentWithDefaults = (comment: GoalComment): GoalComment => ({
  ...comment,
  text: comment.text ?? '',
  createdBy: comment.createdBy ?? {},
});
const goalWithDefaults = (
  { subjectCAId, subjectWEId }: Pick<Goal, 'subjectCAId' | 'subjectWEId'>,
  goal: Partial<Goal> & Pick<Goal, 'id'>,
): Goal => ({
  title: '',
  description: '',
  attachments: [],
  isComplete: false,
  createdBy: {},
  subjectCAId,
  subjectWEId,
  ...goal,
  startDate: dayIn(goal.startDate),
  endDate: dayIn(goal.endDate),
  tags: tagsIn(goal.tags),
  comments: goal.comments?.map(commentWithDefaults),
});

const idsOf = ({ subjectCAId: caid, id: goalId }: Goal) => ({ caid, goalId });

export const goals = {
  list: async ({ ssoCaid: caid, weid }: NoteSubject): Promise<Goal[]> => {
    const subject = { subjectCAId: caid, subjectWEId: weid ?? '' };
    const storedGoals = await remote.list({ caid, weid });
    return storedGoals.map((goal) => goalWithDefaults(subject, goal));
  },
  async read(goal: Goal): Promise<Goal> {
    const stored = await remote.read(idsOf(goal));
    return goalWithDefaults(goal, stored);
  },
  create: (caid: string, goal: GoalSaveRequest, attached: AttachedFile | undefined) =>
    explainFileFaults(remote.create({ caid }, recordFormData('goal', goal, attached))),
  update: (goal: Goal, changed: GoalSaveRequest, attached: AttachedFile | undefined) =>
    explainFileFaults(remote.update(idsOf(goal), recordFormData('goal', changed, attached))),
  /** Completes or reopens the goal. If the response is lost, checks whether it worked. */
  toggleCompletion(goal: Goal): Promise<void> {
    const send = () => remote[goal.isComplete ? 'reopen' : 'complete'](idsOf(goal));
    const isToggled = async () => {
      const current = await goals.read(goal);
      return current.isComplete !== goal.isComplete;
    };
    return tellGoalsChangeAfter(new IdempotentRequest().send(send, isToggled));
  },
  remove(goal: Goal): Promise<void> {
    const { subjectCAId: ssoCaid, subjectWEId: weid } = goal;
    const isStillThere = async () => {
      const remainingGoals = await goals.list({ ssoCaid, weid });
      return remainingGoals.some(({ id }) => id === goal.id);
    };
    return tellGoalsChangeAfter(ensureDeleted(remote.remove(idsOf(goal)), isStillThere));
  },
  comment: (goal: Goal, comment: GoalCommentInput) => remote.comment(idsOf(goal), comment),

  download(goal: Goal, { docId = '', name }: NoteFile): Promise<void> {
    const parameters = { ...idsOf(goal), docId };
    const address = UrlMapper.buildUrl(`${serviceBase(serviceEntry)}${document}`, parameters);
    return saveFrom(name, address, () => files.contents(parameters));
  },
  /** Opens in a new window. */
  print: (goal: Goal) => files.print(idsOf(goal)),
};
