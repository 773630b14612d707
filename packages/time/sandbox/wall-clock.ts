import type { WallClock } from '../src/records/records';

export { dayIn, lastSecondWallClock, midnightWallClock, timeOfDay } from '../src/clock/clock';

/** Every day has 24 hours here, even the days on which clocks change. */
export const minutesBetween = (from: WallClock, to: WallClock): number =>
  (Date.parse(`${to}Z`) - Date.parse(`${from}Z`)) / 60_000;
export const addMinutes = (time: WallClock, minutes: number): WallClock =>
  new Date(Date.parse(`${time}Z`) + minutes * 60_000).toISOString().slice(0, 19);
/** True if two periods have a part in common. */
export const overlap = (
  one: { start: WallClock; end: WallClock },
  other: { start: WallClock; end: WallClock },
): boolean => one.start < other.end && other.start < one.end;
