import { onChanges } from '@vandrel/framework/eventing';
import type { List } from '@vandrel/framework/list';
import { repeatWhileVisible } from '@vandrel/framework/refreshing-load';
import { RUNS_CHANGED } from '../data/options-service';
import type { ReportResult } from '../data/records';
import { isRunning } from '../data/status';

/** The time between two checks whether a run has finished, in milliseconds. */
const checkInterval = 3000;

/** Loads the runs again after a new one is started, and regularly while one is in progress. */
export function reloadWhileRunning(list: List<ReportResult, any>, reload: () => void) {
  const stopChecking = repeatWhileVisible(() => {
    if (list.state !== 'loading' && list.rows.some(isRunning)) reload();
  }, checkInterval);
  const stopListening = onChanges(RUNS_CHANGED, reload);
  return () => {
    stopChecking();
    stopListening();
  };
}
