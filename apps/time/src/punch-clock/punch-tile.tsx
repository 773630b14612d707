import { PunchClock } from './punch-clock';

/** On the dashboard: one tap, and the clock runs. */
export function PunchTile() {
  return <PunchClock />;
}
