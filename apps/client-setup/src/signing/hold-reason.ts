import { useContext } from 'react';
import { SetupContext } from '../frame/setup-controller';
import { useTask } from '../frame/task';

/**
 * Returns why the service has put the task on hold: see `signingHoldReasons`. Only for components
 * that are observers. The steps of the agreement are never on hold.
 */
export function useHoldReason(): string | undefined {
  const activities = useContext(SetupContext)?.template?.activities ?? [];
  const { name, isCompleted } = useTask();
  const tasks = activities.flatMap((activity) => activity.tasks);
  const task = tasks.find((listed) => listed.name === name);
  return isCompleted ? undefined : task?.onHoldDescription;
}
