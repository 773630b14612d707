import { Tracker } from '@vandrel/framework/tracking';
import type { WorkerTask } from '@vandrel/people/records';
import { workerTasks } from '@vandrel/people/tasks';

/**
 * Completes a task and returns its new state. If that fails, the task stays open and returns
 * undefined. It is completed when the user opens it the next time.
 */
export async function closeTask<T extends Pick<WorkerTask, 'id'>>(
  caid: string,
  task: T,
): Promise<T | WorkerTask | undefined> {
  try {
    return (
      (await workerTasks.complete(caid, task.id)) ?? { ...task, workerTaskStatus: 'COMPLETED' }
    );
  } catch (error) {
    Tracker.errors.log(error);
    return undefined;
  }
}
