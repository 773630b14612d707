import { answers, contentOf, orGone, rowsOf, withoutAnswer } from '@vandrel/framework/answers';
import { EventingService } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { serviceBase } from '@vandrel/framework/page';
import { del, file, get, post, put, restService } from '@vandrel/framework/rest-service';
import { saveFrom } from '@vandrel/framework/save-file';
import { UrlMapper } from '@vandrel/framework/url-mapper';
import type { Goal, GoalComment, GoalCommentInput, GoalSaveRequest } from '../data/goals';
import type { NoteFile } from '../data/notes';
import type { Answer } from '../data/records';
import { type AttachedFile, formOf, sayingFaults } from '../notes/files';
import type { Subject } from '../notes/notes-service';

const entry = 'quon.humanresources.remote.url';
const base = '/goals-rem/goals/company/:caid/goals';
const document = `${base}/:goalId/documents/:docId` as const;

const remote = restService(
  entry,
  {
    list: get<Answer<Goal[]>>()(`${base}?weid=:weid?`),
    read: get<Answer<Goal>>()(`${base}/:goalId`),
    create: post<Answer<Goal>, FormData>()(base),
    update: put<Answer<Goal>, FormData>()(`${base}/:goalId`),
    comment: post<Answer<Goal>, GoalCommentInput>()(`${base}/:goalId/comments`),
  },
  answers,
);
const turns = restService(
  entry,
  {
    complete: put()(`${base}/:goalId/complete`),
    reopen: put()(`${base}/:goalId/reopen`),
    remove: del()(`${base}/:goalId`),
  },
  withoutAnswer,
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
    comments: goal.comments?.map(wholeComment),
  });

const idsOf = ({ subjectCAId: caid, id: goalId }: Goal) => ({ caid, goalId });

/** What people want to reach. */
export const goals = {
  list: async ({ ssoCaid: caid, weid }: Subject): Promise<Goal[]> =>
    rowsOf(await remote.list({ caid, weid })).map(wholeOf({ subjectCAId: caid, subjectWEId: weid ?? '' })),
  read: async (goal: Goal): Promise<Goal> => wholeOf(goal)(contentOf(await remote.read(idsOf(goal)))),
  create: (caid: string, goal: GoalSaveRequest, attached: AttachedFile | undefined): Promise<Goal> =>
    sayingFaults(
      remote
        .create({ caid }, formOf('goal', goal, attached))
        .then(contentOf)
        .then(wholeOf({ subjectCAId: caid, subjectWEId: goal.subjectWEId })),
    ),
  update: (goal: Goal, changed: GoalSaveRequest, attached: AttachedFile | undefined): Promise<Goal> => {
    const sending = remote.update(idsOf(goal), formOf('goal', changed, attached));
    return telling(sayingFaults(sending.then(contentOf).then(wholeOf(goal))), 'gdGoalEditDrawer');
  },
  complete: (goal: Goal) => telling(turns.complete(idsOf(goal))),
  reopen: (goal: Goal) => telling(turns.reopen(idsOf(goal))),
  remove: (goal: Goal) => telling(orGone(turns.remove(idsOf(goal)), () => remote.read(idsOf(goal)))),
  /** Answers all that has been said to the goal. */
  comment: async (goal: Goal, comment: GoalCommentInput): Promise<GoalComment[]> =>
    contentOf(await remote.comment(idsOf(goal), comment)).comments ?? [],

  download(goal: Goal, { docId = '', name }: NoteFile): Promise<void> {
    const asked = { ...idsOf(goal), docId };
    return saveFrom(name, UrlMapper.buildUrl(`${serviceBase(entry)}${document}`, asked), () => files.contents(asked));
  },
  /** In a window of its own. */
  print: (goal: Goal) => files.print(idsOf(goal)),
};
