import type { Day } from '@vandrel/core/day';
import type { Instant } from './records';

const beginningOfTime: Instant = '1970-01-01T00:00:00.000Z';
// A fixed text, because a date in local time would be the day before in UTC in all places east of
// Greenwich. That would be an ordinary day.
const endOfTime: Instant = '9999-12-31T00:00:00.000Z';

/**
 * Returns the UTC day of an instant. Returns undefined for the dates that stand for "no start" and
 * "no end". Some services use the year 4712 for the latter.
 */
export function dayIn(instant: Instant | null | undefined): Day | undefined {
  const day = instant?.slice(0, 10);
  return !day || day <= '1970-01-01' || day >= '4712' ? undefined : day;
}

const instantOf = (day: Day): Instant => `${day}T00:00:00.000Z`;

/** Returns the instant for a first day. Without a day, it is the beginning of time. */
export const startInstantOf = (day?: Day): Instant => (day ? instantOf(day) : beginningOfTime);
/** Returns the instant for a last day or a due day. Without a day, it is the end of time. */
export const endInstantOf = (day?: Day): Instant => (day ? instantOf(day) : endOfTime);
