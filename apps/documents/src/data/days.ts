import type { Day } from '@vandrel/core/day';
import type { Instant } from './records';

const beginningOfTime: Instant = '1970-01-01T00:00:00.000Z';
// Written out: made from a local date, it would be an ordinary day east of Greenwich.
const endOfTime: Instant = '9999-12-31T00:00:00.000Z';

/** Of a day that travels as an instant, the day in UTC counts. There is none at the beginning and at the end of time: some calendars end in 4712. */
export function dayIn(instant: Instant | null | undefined): Day | undefined {
  const day = instant?.slice(0, 10);
  return !day || day <= '1970-01-01' || day >= '4712' ? undefined : day;
}

const instantOf = (day: Day): Instant => `${day}T00:00:00.000Z`;

/** From when something holds; without a day, always. */
export const startInstantOf = (day?: Day): Instant => (day ? instantOf(day) : beginningOfTime);
/** How long something holds, or by when something has to be done; without a day, for ever. */
export const endInstantOf = (day?: Day): Instant => (day ? instantOf(day) : endOfTime);
