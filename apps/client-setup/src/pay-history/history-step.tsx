import { TaskFoot, useTask } from '../frame/task';
import { HistoryView } from './history-view';

/** The task for earlier payrolls. It can be completed once the firm has all files that it needs. */
export function HistoryStep() {
  const { company } = useTask();
  return (
    <HistoryView company={company}>
      {(hasAllFiles) => <TaskFoot disabled={!hasAllFiles} />}
    </HistoryView>
  );
}
