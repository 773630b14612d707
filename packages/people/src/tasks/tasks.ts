import {
  idsAsStrings,
  optionalRecord,
  rows,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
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
  { ...textsInUserLanguage, ...idsAsStrings },
);

/** The name of the event on the shared bus. All screens that show tasks listen to it. */
const changesSaved = 'app.party.onboardingTasksEditDrawer.changesSaved';

/** The tasks of new employees. Other applications in which such a task is done report it here. */
export const workerTasks = {
  tasksOf: ({ ssoCaid: caid, weid }: Pick<PersonKey, 'ssoCaid' | 'weid'>): Promise<WorkerTask[]> =>
    remote.of({ caid, weid }),

  /**
   * Completes a task. Resolves with the changed task, or with undefined if the service doesn't
   * return it.
   */
  async complete(ssoCaid: string, taskId: string): Promise<WorkerTask | undefined> {
    try {
      return await remote.complete({ caid: ssoCaid, taskId });
    } finally {
      // Reported even after a failure, because only the response may have been lost.
      workerTasks.tellChange(ssoCaid);
    }
  },
  /** Reports that a task was done in another application. */
  tellChange(ssoCaid: string): void {
    void tracked(() => quon.bus.fire(changesSaved, { ssoCaid }));
  },

  /** Calls `handler` with the company's `caid` when somebody there has done a task. */
  onChange: (handler: (ssoCaid: string) => void) =>
    quon.bus.on(changesSaved, (change?: { ssoCaid?: string }) => {
      if (change?.ssoCaid) handler(change.ssoCaid);
    }),
};
