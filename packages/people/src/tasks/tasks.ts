import { idsAsStrings, inLanguage, optionalRecord, rows } from '@vandrel/framework/answers';
import { get, patch, restService } from '@vandrel/framework/rest-service';
import { tracked } from '@vandrel/framework/tracking';
import { quon } from '@vandrel/quon/quon';
import type { PersonKey } from '../person/person';
import type { WorkerTask } from '../records/records';

const remote = restService(
  'tovlik.workertasks.remote.url',
  {
    of: rows(get<WorkerTask>()('/workertasks-rem/companies/:caid/worker-tasks?weid=:weid')),
    complete: optionalRecord(
      patch<WorkerTask>()('/workertasks-rem/companies/:caid/worker-tasks/:taskId/complete', {
        headers: { 'Content-Type': 'application/json' },
      }),
    ),
  },
  { ...inLanguage, ...idsAsStrings },
);

/** The screens of both generations hear of it by this name. */
const changesSaved = 'app.party.onboardingTasksEditDrawer.changesSaved';

/** What new workers have to do before they are at home. Some of it is done in other applications, which say so here. */
export const workerTasks = {
  tasksOf: ({ ssoCaid: caid, weid }: Pick<PersonKey, 'ssoCaid' | 'weid'>): Promise<WorkerTask[]> => remote.of({ caid, weid }),

  /** Resolves with the task as it is then, where the service tells. */
  async complete(ssoCaid: string, taskId: string): Promise<WorkerTask | undefined> {
    try {
      return await remote.complete({ caid: ssoCaid, taskId });
    } finally {
      // It may be done though its answer was lost.
      workerTasks.tellChange(ssoCaid);
    }
  },
  /** For what is done elsewhere. */
  tellChange(ssoCaid: string): void {
    void tracked(() => quon.bus.fire(changesSaved, { ssoCaid }));
  },

  /** Tells whenever somebody of a company has done something, by its `caid`. */
  onChange: (hear: (ssoCaid: string) => void) =>
    quon.bus.on(changesSaved, (change?: { ssoCaid?: string }) => change?.ssoCaid && hear(change.ssoCaid)),
};
