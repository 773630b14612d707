import { addDays, type Day } from '@vandrel/core/day';
import { isBankingDay } from '@vandrel/payroll/bank-holidays';
import { parseISO } from 'date-fns';
import { memoize } from 'es-toolkit';

/**
 * Returns the day itself, or the last banking day before it. Payments and trades only happen on
 * banking days.
 */
export const bankingDayOnOrBefore = memoize((day: Day): Day => {
  let one = day;
  while (!isBankingDay(parseISO(one))) one = addDays(one, -1);
  return one;
});
/** Returns the day itself, or the next banking day after it. */
export function bankingDayOnOrAfter(day: Day): Day {
  let one = day;
  while (bankingDayOnOrBefore(one) !== one) one = addDays(one, 1);
  return one;
}
