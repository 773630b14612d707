import { addDays, type Day, daysFrom, weekdayOf, yearOf } from '@vandrel/core/day';

/** How many days ahead a payroll can be sent. */
const daysAhead = 30;

/**
 * Returns the first and last check date that can be sent. It starts with last year, but not before
 * the plan accepts contributions.
 */
export function checkDatesFrom(today: Day, deferralStart: Day | undefined): { min: Day; max: Day } {
  const lastYear = `${yearOf(today) - 1}-01-01`;
  const min = deferralStart && deferralStart > lastYear ? deferralStart : lastYear;
  return { min, max: addDays(min > today ? min : today, daysAhead) };
}

/** True if a payroll was already sent for that day. */
export const isRepeated = (priorCheckDates: readonly Day[], min: Day, date: Day): boolean =>
  date >= min && priorCheckDates.includes(date);

const businessDaysAllowed = 7;
const isBusinessDay = (day: Day) => weekdayOf(day) % 6 !== 0;
/**
 * True if a payroll is late. A pooled plan needs contributions within seven business days after the
 * payday.
 */
export const isLate = (date: Day, isPEP: boolean, today: Day): boolean =>
  isPEP &&
  date < today &&
  daysFrom(addDays(date, 1), today).filter(isBusinessDay).length > businessDaysAllowed;
