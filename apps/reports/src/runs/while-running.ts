import { onChanges } from '@vandrel/framework/eventing';
import { whileSeen } from '@vandrel/framework/fresh-load';
import type { List } from '@vandrel/framework/list';
import { RUNS } from '../data/options-service';
import type { ReportResult } from '../data/records';
import { isRunning } from '../data/status';

/** In milliseconds: so often it is asked whether a run is ready. */
const patience = 3000;

/** Has runs asked for anew as soon as somebody has started another one, and again and again while one is running. */
export function whileRunning(list: List<ReportResult, any>, ask: () => void) {
  const looking = whileSeen(() => list.state === 'loading' || !list.rows.some(isRunning) || ask(), patience);
  const following = onChanges(RUNS, ask);
  return () => {
    looking();
    following();
  };
}
