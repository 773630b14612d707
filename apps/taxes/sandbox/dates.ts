/*
 * Collects the dates that lie ahead of a company: holidays, two deadlines for each quarter and,
 * with several states, a yearly state deadline. They are computed for whole years, merged, sorted
 * by the day that is shown, and then cut off before today.
 */
import { type Day, dayOf, yearOf } from '@vandrel/core/day';
import { bankHolidays, lastBankingDay, otlDeadline } from '@vandrel/payroll/bank-holidays';
import { addDays } from 'date-fns';
import { sortBy } from 'es-toolkit';
import { dateTypes } from '../src/shared/codes';
import { shownDay } from '../src/shared/days';
import type { UpcomingDate } from '../src/shared/records';

export const quarters = [1, 2, 3, 4] as const;
/** Bank holidays on which the firm is open. */
const holidaysOfBanksOnly = ['MARTIN_LUTHER_KING', 'PRESIDENTS_DAY', 'COLUMBUS_DAY', 'VETERANS'];

function holidaysOf(year: number): UpcomingDate[] {
  const holidays = bankHolidays(year);
  // The day after Thanksgiving is derived from this entry, so `bankHolidays` has to contain that
  // name for each year. Without it, reading the date below would throw.
  const thanksgiving = holidays.find(({ name }) => name === 'THANKSGIVING')!;
  return [
    ...holidays.map(({ name, date, observedOn }) => ({
      name,
      dateType: dateTypes.holiday,
      actualDate: dayOf(date),
      ...(date !== observedOn && { observedDate: dayOf(observedOn) }),
      isBankHoliday: true,
      isVandrelHoliday: !holidaysOfBanksOnly.includes(name),
    })),
    {
      name: 'DAY_AFTER_THANKSGIVING',
      dateType: dateTypes.holiday,
      actualDate: dayOf(addDays(thanksgiving.date, 1)),
      isBankHoliday: false,
      isVandrelHoliday: true,
    },
  ];
}

const deadlinesOf = (year: number): UpcomingDate[] =>
  quarters.flatMap((quarter) => [
    {
      name: `Q${quarter}_DEADLINE`,
      dateType: dateTypes.quarter,
      actualDate: dayOf(lastBankingDay(year, quarter)),
    },
    {
      name: `Q${quarter}_OTL_DEADLINE`,
      dateType: dateTypes.otl,
      actualDate: dayOf(otlDeadline(year, quarter)),
    },
  ]);

/**
 * Returns the dates until the end of next year. For companies in several states, they include one
 * with a name that the page doesn't know.
 */
export function upcomingDates(today: Day, states: readonly string[]): UpcomingDate[] {
  const year = yearOf(today);
  // Dates are computed for the year they belong to, which may not be the year they fall in. With
  // last year included, one of its dates that falls in this year isn't lost.
  const years = [year - 1, year, year + 1];
  const stateDeadlines = years.map((one) => ({
    name: 'RECIPROCITY_FORMS',
    dateType: 'STATE_DEADLINE',
    actualDate: `${one}-02-15`,
  }));
  const dates = [
    ...years.flatMap(holidaysOf),
    ...years.flatMap(deadlinesOf),
    ...(states.length > 1 ? stateDeadlines : []),
  ];
  // A date that is today stays in the list. If today is 2025-02-16, the state deadlines of 2024
  // and 2025 are dropped, and 2026-02-15 stays.
  return sortBy(dates, [shownDay]).filter((date) => shownDay(date) >= today);
}
