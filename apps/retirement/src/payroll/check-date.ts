import { addDays, type Day, daysFrom, weekdayOf, yearOf } from '@vandrel/core/day';

/** So far ahead people prepare a payroll. */
const daysAhead = 30;

/** Which payrolls can be sent: of this year and the last one, once the plan takes contributions. */
export function checkDatesFrom(today: Day, deferralStart: Day | undefined): { min: Day; max: Day } {
  const lastYear = `${yearOf(today) - 1}-01-01`;
  const min = deferralStart && deferralStart > lastYear ? deferralStart : lastYear;
  return { min, max: addDays(min > today ? min : today, daysAhead) };
}

/** There is a payroll of that day already. */
export const isRepeated = (priorCheckDates: readonly Day[], min: Day, date: Day): boolean => date >= min && priorCheckDates.includes(date);

const businessDaysAllowed = 7;
const isBusinessDay = (day: Day) => weekdayOf(day) % 6 !== 0;
/** A pooled plan expects contributions within seven business days of payday. */
export const isLate = (date: Day, isPEP: boolean, today: Day): boolean =>
  isPEP && date < today && daysFrom(addDays(date, 1), today).filter(isBusinessDay).length > businessDaysAllowed;
