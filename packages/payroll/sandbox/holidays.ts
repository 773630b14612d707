import {
  addDays,
  getDay,
  isSameDay,
  isSunday,
  isWeekend,
  previousMonday,
  startOfMonth,
} from 'date-fns';
import type { BankHoliday, ClientHoliday } from '../src/records/records';

interface HolidayDates {
  date: Date;
  /** The day on which banks are closed. */
  observedOn: Date;
}
const MONDAY = 1;
const THURSDAY = 4;

/** Returns a holiday such as the third Monday of a month. */
const onNthWeekday = (nth: number, weekday: number, month: number, year: number): HolidayDates => {
  const first = startOfMonth(new Date(year, month - 1));
  const daysToWeekday = (weekday - getDay(first) + 7) % 7;
  const date = addDays(first, daysToWeekday + 7 * (nth - 1));
  return { date, observedOn: date };
};
const onLastMonday = (month: number, year: number): HolidayDates => {
  const firstOfNextMonth = new Date(year, month);
  const date = previousMonday(firstOfNextMonth);
  return { date, observedOn: date };
};
/** Returns a holiday with a fixed date. If that is a Sunday, it is observed on Monday. */
const onDate = (month: number, dayOfMonth: number, year: number): HolidayDates => {
  const date = new Date(year, month - 1, dayOfMonth);
  return { date, observedOn: isSunday(date) ? addDays(date, 1) : date };
};

export const bankHolidays = (year: number): (HolidayDates & { name: BankHoliday })[] => [
  { name: 'NEW_YEAR', ...onDate(1, 1, year) },
  { name: 'MARTIN_LUTHER_KING', ...onNthWeekday(3, MONDAY, 1, year) },
  { name: 'PRESIDENTS_DAY', ...onNthWeekday(3, MONDAY, 2, year) },
  { name: 'MEMORIAL', ...onLastMonday(5, year) },
  { name: 'JUNETEENTH', ...onDate(6, 19, year) },
  { name: 'INDEPENDENCE', ...onDate(7, 4, year) },
  { name: 'LABOUR_DAY', ...onNthWeekday(1, MONDAY, 9, year) },
  { name: 'COLUMBUS_DAY', ...onNthWeekday(2, MONDAY, 10, year) },
  { name: 'VETERANS', ...onDate(11, 11, year) },
  { name: 'THANKSGIVING', ...onNthWeekday(4, THURSDAY, 11, year) },
  { name: 'CHRISTMAS', ...onDate(12, 25, year) },
];

const isBankHoliday = (day: Date) =>
  bankHolidays(day.getFullYear()).some(({ observedOn }) => isSameDay(observedOn, day));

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

const observedDateOf = (day: Date): ClientHoliday['clientHolidayObservedDate'] => ({
  month: day.getMonth() + 1,
  date: day.getDate(),
  year: day.getFullYear(),
});

/**
 * Returns the holidays of this year and the next, including one on which only the company is
 * closed.
 */
export const holidaysFrom = (year: number): ClientHoliday[] =>
  [year, year + 1].flatMap((eachYear) => [
    ...bankHolidays(eachYear).map(({ observedOn }) => ({
      StandardHolidayIndicator: true,
      clientHolidayObservedDate: observedDateOf(observedOn),
    })),
    {
      StandardHolidayIndicator: false,
      clientHolidayObservedDate: observedDateOf(new Date(eachYear, 11, 24)),
    },
  ]);
