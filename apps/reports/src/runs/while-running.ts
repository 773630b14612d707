import { onChanges } from '@vandrel/framework/eventing';
import type { List } from '@vandrel/framework/list';
import { repeatWhileVisible } from '@vandrel/framework/refreshing-load';
import { RUNS_CHANGED } from '../data/options-service';
import type { ReportResult } from '../data/records';
import { isRunning } from '../data/status';

/** In milliseconds: so often it is asked whether a run is ready. */
const patience = 3000;

/** Has runs asked for anew as soon as somebody has started another one, and again and again while one is running. */
export function reloadWhileRunning(list: List<ReportResult, any>, ask: () => void) {
  const looking = repeatWhileVisible(() => list.state === 'loading' || !list.rows.some(isRunning) || ask(), patience);
  const following = onChanges(RUNS_CHANGED, ask);
  return () => {
    looking();
    following();
  };
}
