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
  const task = activities.flatMap(({ tasks }) => tasks).find((one) => one.name === name);
  return isCompleted ? undefined : task?.onHoldDescription;
}
