import { addDays, type Day } from '@vandrel/core/day';
import { isBankingDay } from '@vandrel/payroll/bank-holidays';
import { parseISO } from 'date-fns';
import { memoize } from 'es-toolkit';

/** The last one until then: on the others nothing is paid or traded. */
export const bankingDayOnOrBefore = memoize((day: Day): Day => {
  let one = day;
  while (!isBankingDay(parseISO(one))) one = addDays(one, -1);
  return one;
});
/** The first one from then on. */
export function bankingDayOnOrAfter(day: Day): Day {
  let one = day;
  while (bankingDayOnOrBefore(one) !== one) one = addDays(one, 1);
  return one;
}
