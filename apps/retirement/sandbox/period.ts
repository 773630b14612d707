import { addDays, type Day, isDay } from '@vandrel/core/day';
import { refuse } from '@vandrel/sandbox/area';
import type { AreaRequest } from './asked';

/** Returns the requested period, including both days. Future days are cut off. */
export function requestedPeriodOf({ parameters, census }: AreaRequest): readonly [Day, Day] {
  const { startDate = '', endDate = '' } = parameters;
  if (!isDay(startDate) || !isDay(endDate) || startDate > endDate)
    return refuse(400, { reason: 'Ask with `startDate` and `endDate`: 2026-01-31.' });
  const today = census.today();
  const earlier = (one: Day, other: Day) => (one < other ? one : other);
  return [earlier(startDate, addDays(today, 1)), earlier(endDate, today)];
}
