import {
  done,
  ensureDeleted,
  idsAsStrings,
  inLanguage,
  record,
  rows,
  storedRecord,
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

const entry = 'quon.humanresources.remote.url';
const base = '/goals-rem/goals/company/:caid/goals';
const document = `${base}/:goalId/documents/:docId` as const;

const remote = restService(
  entry,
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
  { ...inLanguage, ...idsAsStrings },
);
const files = restService(entry, {
  contents: get<Blob>()(document, { responseType: 'blob' }),
  print: openFile(`${base}/:goalId/print`),
});

const topic = 'vandrel.app.humanresources.goals.reload';
/** Calls `hear` when goals change, so that lists can reload. */
export const onGoalsChange = (hear: () => unknown) => onEvent(topic, () => void hear());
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

/** Default values, because services leave out empty fields. */
const nothing = {
  title: '',
  description: '',
  tags: [],
  attachments: [],
  isComplete: false,
  createdBy: {},
};
const wholeComment = (comment: GoalComment): GoalComment => ({
  ...comment,
  text: comment.text ?? '',
  createdBy: comment.createdBy ?? {},
});
/** Some services return the tags as one text, in the form in which they are saved. */
const tagsIn = (tags: NoteTag[] | string = []) =>
  typeof tags === 'string' ? (compact(tags.split('|')) as NoteTag[]) : tags;
const wholeOf =
  ({ subjectCAId, subjectWEId }: Pick<Goal, 'subjectCAId' | 'subjectWEId'>) =>
  (goal: Partial<Goal> & Pick<Goal, 'id'>): Goal => ({
    ...nothing,
    subjectCAId,
    subjectWEId,
    ...goal,
    startDate: dayIn(goal.startDate),
    endDate: dayIn(goal.endDate),
    tags: tagsIn(goal.tags),
    comments: goal.comments?.map(wholeComment),
  });

const idsOf = ({ subjectCAId: caid, id: goalId }: Goal) => ({ caid, goalId });

export const goals = {
  list: async ({ ssoCaid: caid, weid }: NoteSubject): Promise<Goal[]> => {
    const storedGoals = await remote.list({ caid, weid });
    return storedGoals.map(wholeOf({ subjectCAId: caid, subjectWEId: weid ?? '' }));
  },
  read: async (goal: Goal): Promise<Goal> => wholeOf(goal)(await remote.read(idsOf(goal))),
  create: (caid: string, goal: GoalSaveRequest, attached: AttachedFile | undefined) =>
    explainFileFaults(remote.create({ caid }, recordFormData('goal', goal, attached))),
  update: (goal: Goal, changed: GoalSaveRequest, attached: AttachedFile | undefined) =>
    explainFileFaults(remote.update(idsOf(goal), recordFormData('goal', changed, attached))),
  /** Completes or reopens the goal. If the response is lost, checks whether it worked. */
  toggleCompletion(goal: Goal): Promise<void> {
    const send = () => remote[goal.isComplete ? 'reopen' : 'complete'](idsOf(goal));
    const isTurned = async () => (await goals.read(goal)).isComplete !== goal.isComplete;
    return tellGoalsChangeAfter(new IdempotentRequest().send(send, isTurned));
  },
  remove(goal: Goal): Promise<void> {
    const { subjectCAId: ssoCaid, subjectWEId: weid } = goal;
    const look = async () => {
      const allGoals = await goals.list({ ssoCaid, weid });
      return allGoals.some(({ id }) => id === goal.id);
    };
    return tellGoalsChangeAfter(ensureDeleted(remote.remove(idsOf(goal)), look));
  },
  comment: (goal: Goal, comment: GoalCommentInput) => remote.comment(idsOf(goal), comment),

  download(goal: Goal, { docId = '', name }: NoteFile): Promise<void> {
    const asked = { ...idsOf(goal), docId };
    return saveFrom(name, UrlMapper.buildUrl(`${serviceBase(entry)}${document}`, asked), () =>
      files.contents(asked),
    );
  },
  /** Opens in a new window. */
  print: (goal: Goal) => files.print(idsOf(goal)),
};
