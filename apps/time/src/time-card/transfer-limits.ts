import { addDays, type Day } from '@vandrel/core/day';
import { dayIn, timeOfDay } from '@vandrel/time/clock';
import type { TimeCardShift } from '@vandrel/time/time-cards';

export interface TransferLimits {
  firstDay: Day;
  lastDay: Day;
  /** Returns the possible times on a day, such as "08:00" to "16:00". */
  timesOn(day: Day): { from: string; to: string };
}

/**
 * Returns when a transfer is possible: between the first start and the last end of work, which can
 * be on the next day.
 */
export function limitsOf(
  shifts: readonly Pick<TimeCardShift, 'ActualDateTimeIn' | 'ActualDateTimeOut'>[],
): TransferLimits {
  const start = shifts[0]!.ActualDateTimeIn;
  const end = shifts.at(-1)!.ActualDateTimeOut;
  const firstDay = dayIn(start);
  const endsAtMidnight = end.slice(11, 19) === '00:00:00';
  const lastDay = endsAtMidnight ? addDays(dayIn(end), -1) : dayIn(end);
  return {
    firstDay,
    lastDay,
    timesOn: (day) => ({
      from: day > firstDay ? '00:00' : timeOfDay(start),
      to: day < lastDay || endsAtMidnight ? '23:59' : timeOfDay(end),
    }),
  };
}
