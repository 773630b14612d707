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
  const lastStart = min > today ? min : today;
  return { min, max: addDays(lastStart, daysAhead) };
}

/** True if a payroll was already sent for that day. */
export const isRepeated = (date: Day, priorCheckDates: readonly Day[], min: Day): boolean =>
  date >= min && priorCheckDates.includes(date);

const businessDaysAllowed = 7;
const SUNDAY = 0;
const SATURDAY = 6;
const weekend = [SUNDAY, SATURDAY];
/**
 * True if a payroll is late. A pooled plan (PEP) needs contributions within seven business days
 * after the payday.
 */
export function isLate(payday: Day, { isPEP, today }: { isPEP: boolean; today: Day }): boolean {
  if (!isPEP || payday >= today) return false;
  const daysSince = daysFrom(addDays(payday, 1), today);
  const businessDays = daysSince.filter((day) => !weekend.includes(weekdayOf(day)));
  return businessDays.length > businessDaysAllowed;
}
