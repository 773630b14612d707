import { Tracker } from '@vandrel/framework/tracking';
import type { WorkerTask } from '@vandrel/people/records';
import { workerTasks } from '@vandrel/people/tasks';

/**
 * All that a task asks for is done. Resolves with the task as it is then. Where that isn't taken, the task stays open, and closes when it
 * is next looked at.
 */
export async function closeTask<T extends Pick<WorkerTask, 'id'>>(caid: string, task: T): Promise<T | WorkerTask | undefined> {
  try {
    return (await workerTasks.complete(caid, task.id)) ?? { ...task, workerTaskStatus: 'COMPLETED' };
  } catch (error) {
    Tracker.errors.log(error);
    return undefined;
  }
}
