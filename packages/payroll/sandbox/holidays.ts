import {
  addDays,
  getDay,
  isSameDay,
  isWeekend,
  lastDayOfMonth,
  previousMonday,
  startOfMonth,
} from 'date-fns';
import type { BankHoliday, ClientHoliday } from '../src/records/records';

/** Returns the n-th weekday of this kind in a month. */
const nth = (year: number, month: number, weekday: number, count: number) => {
  const first = startOfMonth(new Date(year, month - 1));
  return addDays(first, ((weekday - getDay(first) + 7) % 7) + 7 * (count - 1));
};
/**
 * Returns the day on which a holiday is observed, and its date. A holiday on a Sunday is observed
 * on Monday.
 */
const kept = (year: number, month: number, date: number): [keptOn: Date, day: Date] => {
  const day = new Date(year, month - 1, date);
  return [getDay(day) === 0 ? addDays(day, 1) : day, day];
};

/** Returns the bank holidays of a year. For those with a fixed date, it is the last value. */
export const bankHolidays = (year: number): [name: BankHoliday, keptOn: Date, day?: Date][] => [
  ['NEW_YEAR', ...kept(year, 1, 1)],
  ['MARTIN_LUTHER_KING', nth(year, 1, 1, 3)],
  ['PRESIDENTS_DAY', nth(year, 2, 1, 3)],
  ['MEMORIAL', previousMonday(addDays(lastDayOfMonth(new Date(year, 4)), 1))],
  ['JUNETEENTH', ...kept(year, 6, 19)],
  ['INDEPENDENCE', ...kept(year, 7, 4)],
  ['LABOUR_DAY', nth(year, 9, 1, 1)],
  ['COLUMBUS_DAY', nth(year, 10, 1, 2)],
  ['VETERANS', ...kept(year, 11, 11)],
  ['THANKSGIVING', nth(year, 11, 4, 4)],
  ['CHRISTMAS', ...kept(year, 12, 25)],
];

const isBankHoliday = (day: Date) =>
  bankHolidays(day.getFullYear()).some(([, one]) => isSameDay(one, day));

export const isBankingDay = (day: Date) => !isWeekend(day) && !isBankHoliday(day);

export function bankingDayBefore(day: Date): Date {
  const before = addDays(day, -1);
  return isBankingDay(before) ? before : bankingDayBefore(before);
}

/**
 * Returns the last banking day of a quarter. Everything that counts in the quarter must have
 * arrived by then.
 */
export const lastBankingDay = (year: number, quarter: number): Date =>
  bankingDayBefore(new Date(year, quarter * 3));

/**
 * Returns the deadline for reporting pay outside payroll. The tax returns of the quarter are sent
 * after it.
 */
export const otlDeadline = (year: number, quarter: number): Date =>
  bankingDayBefore(new Date(year, quarter * 3, 11));

const holiday = (day: Date, StandardHolidayIndicator: boolean): ClientHoliday => ({
  StandardHolidayIndicator,
  clientHolidayObservedDate: {
    month: day.getMonth() + 1,
    date: day.getDate(),
    year: day.getFullYear(),
  },
});

/**
 * Returns the holidays of this year and the next, including one on which only the company is
 * closed.
 */
export const holidaysFrom = (year: number): ClientHoliday[] =>
  [year, year + 1].flatMap((one) => [
    ...bankHolidays(one).map(([, day]) => holiday(day, true)),
    holiday(new Date(one, 11, 24), false),
  ]);
