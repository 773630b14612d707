import { TaskFoot, useTask } from '../frame/task';
import { HistoryView } from './history-view';

/** Earlier payrolls as a task: done once the firm has what it needs. */
export function HistoryStep() {
  const { company } = useTask();
  return <HistoryView company={company}>{(hasAll) => <TaskFoot disabled={!hasAll} />}</HistoryView>;
}
