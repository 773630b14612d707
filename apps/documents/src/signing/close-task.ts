import { Tracker } from '@vandrel/framework/tracking';
import type { WorkerTask } from '@vandrel/people/records';
import { workerTasks } from '@vandrel/people/tasks';

/** All that a task asks for is done. Where that isn't taken, the task stays open, and closes when it is next looked at. */
export async function closeTask(caid: string, taskId: string): Promise<WorkerTask | undefined> {
  try {
    return await workerTasks.complete(caid, taskId);
  } catch (error) {
    Tracker.errors.log(error);
    return undefined;
  }
}
