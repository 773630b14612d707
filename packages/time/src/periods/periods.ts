import { addDays, type Day } from '@vandrel/core/day';
import { compact } from 'es-toolkit';
import { dayIn } from '../clock/clock';
import { type DefaultRange, defaultRanges } from '../codes/codes';
import type { TimeUser } from '../records/records';

export {
  companyClockOffset,
  companyDay,
  companyTime,
  elapsedSecondsBetween,
  type IncompleteStretch,
  instantOn,
  type LastPunch,
  laterBy,
  minutesBetween,
  punchFault,
  secondsBetween,
} from './company-clock';

type Locks = Pick<TimeUser, 'TimeCardLockedThru' | 'TimeCardClosedThru'>;

/**
 * Returns the first day that is neither locked nor closed. Returns `undefined` if no day was ever
 * locked or closed.
 */
export function firstOpenDay({ TimeCardLockedThru, TimeCardClosedThru }: Locks): Day | undefined {
  const lastClosedTimes = compact([TimeCardLockedThru, TimeCardClosedThru]);
  const lastClosedTime = lastClosedTimes.toSorted().at(-1);
  return lastClosedTime && addDays(dayIn(lastClosedTime), 1);
}

/** True if the employee can still change this day. */
export const isOpenDay = (day: Day, locks: Locks): boolean => day >= (firstOpenDay(locks) ?? '');

export const isWeekRange = (range: DefaultRange): boolean =>
  range === defaultRanges.CURRENT_WEEK || range === defaultRanges.PREVIOUS_WEEK;
