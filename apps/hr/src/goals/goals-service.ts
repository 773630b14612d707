import { done, inLanguage, maybe, orGone, record, rows } from '@vandrel/framework/answers';
import { EventingService } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { serviceBase } from '@vandrel/framework/page';
import { del, file, get, post, put, restService } from '@vandrel/framework/rest-service';
import { saveFrom } from '@vandrel/framework/save-file';
import { UrlMapper } from '@vandrel/framework/url-mapper';
import type { Goal, GoalComment, GoalCommentInput, GoalSaveRequest } from '../data/goals';
import type { NoteFile } from '../data/notes';
import { type AttachedFile, formOf, sayingFaults } from '../notes/files';
import type { Subject } from '../notes/notes-service';

const entry = 'quon.humanresources.remote.url';
const base = '/goals-rem/goals/company/:caid/goals';
const document = `${base}/:goalId/documents/:docId` as const;

const remote = restService(
  entry,
  {
    list: rows(get<Goal>()(`${base}?weid=:weid?`)),
    read: record(get<Goal>()(`${base}/:goalId`)),
    create: maybe(post<Goal, FormData>()(base)),
    update: maybe(put<Goal, FormData>()(`${base}/:goalId`)),
    comment: maybe(post<Goal, GoalCommentInput>()(`${base}/:goalId/comments`)),
    complete: done(put()(`${base}/:goalId/complete`)),
    reopen: done(put()(`${base}/:goalId/reopen`)),
    remove: done(del()(`${base}/:goalId`)),
  },
  inLanguage,
);
const files = restService(entry, {
  contents: get<Blob>()(document, { responseType: 'blob' }),
  print: file(`${base}/:goalId/print`),
});

const topic = 'vandrel.app.humanresources.goals.reload';
/** Whoever shows goals loads them anew. */
export const onGoalsChange = (hear: () => unknown) => inject(EventingService).subscribe(topic, () => void hear());
const tell = (from: 'gdGoalListDrawer' | 'gdGoalEditDrawer') =>
  void inject(EventingService)
    .announce(`vandrel.app.humanresources.drawers.${from}`, topic, {})
    .catch(() => undefined);

/** Once it is known to be done, whatever has become of the answer. */
export async function telling<T>(change: Promise<T>, from: Parameters<typeof tell>[0] = 'gdGoalListDrawer'): Promise<T> {
  const answer = await change;
  tell(from);
  return answer;
}

/** Services leave out what a goal doesn’t have. */
const nothing = { title: '', description: '', tags: [], attachments: [], isComplete: false, createdBy: {} };
const wholeComment = (comment: GoalComment): GoalComment => ({ ...comment, text: comment.text ?? '', createdBy: comment.createdBy ?? {} });
const wholeOf =
  ({ subjectCAId, subjectWEId }: Pick<Goal, 'subjectCAId' | 'subjectWEId'>) =>
  (goal: Partial<Goal> & Pick<Goal, 'id'>): Goal => ({
    ...nothing,
    subjectCAId,
    subjectWEId,
    ...goal,
    startDate: goal.startDate?.slice(0, 10),
    endDate: goal.endDate?.slice(0, 10),
    completedDate: goal.completedDate?.slice(0, 10),
    tags: typeof goal.tags === 'string' ? ((goal.tags as string).split('|').filter(Boolean) as Goal['tags']) : (goal.tags ?? []),
    comments: goal.comments?.map(wholeComment),
  });

const idsOf = ({ subjectCAId: caid, id: goalId }: Goal) => ({ caid, goalId });

/** What people want to reach. */
export const goals = {
  list: async ({ ssoCaid: caid, weid }: Subject): Promise<Goal[]> =>
    (await remote.list({ caid, weid })).map(wholeOf({ subjectCAId: caid, subjectWEId: weid ?? '' })),
  read: async (goal: Goal): Promise<Goal> => wholeOf(goal)(await remote.read(idsOf(goal))),
  async create(caid: string, goal: GoalSaveRequest, attached: AttachedFile | undefined): Promise<Goal | undefined> {
    const created = await sayingFaults(remote.create({ caid }, formOf('goal', goal, attached)));
    return created && wholeOf({ subjectCAId: caid, subjectWEId: goal.subjectWEId })(created);
  },
  async update(goal: Goal, changed: GoalSaveRequest, attached: AttachedFile | undefined): Promise<Goal | undefined> {
    const sending = remote.update(idsOf(goal), formOf('goal', changed, attached));
    const updated = await telling(sayingFaults(sending), 'gdGoalEditDrawer');
    return updated && wholeOf(goal)(updated);
  },
  complete: (goal: Goal) => telling(remote.complete(idsOf(goal))),
  reopen: (goal: Goal) => telling(remote.reopen(idsOf(goal))),
  remove: (goal: Goal) => telling(orGone(remote.remove(idsOf(goal)), () => remote.read(idsOf(goal)))),
  /** Answers all that has been said to the goal. */
  comment: async (goal: Goal, comment: GoalCommentInput): Promise<GoalComment[]> =>
    ((await remote.comment(idsOf(goal), comment)) ?? (await remote.read(idsOf(goal)))).comments ?? [],

  download(goal: Goal, { docId = '', name }: NoteFile): Promise<void> {
    const asked = { ...idsOf(goal), docId };
    return saveFrom(name, UrlMapper.buildUrl(`${serviceBase(entry)}${document}`, asked), () => files.contents(asked));
  },
  /** In a window of its own. */
  print: (goal: Goal) => files.print(idsOf(goal)),
};
