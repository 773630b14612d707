import { addDays, type Day, type DayRange, today, weekStart } from '@vandrel/core/day';
import type { ledgerPeriods, periods } from '../data/codes';
import type { Key } from './texts/en';

export type Period = (typeof periods)[number] | (typeof ledgerPeriods)[number];

const yearOf = (day: Day) => Number(day.slice(0, 4));
const monthOf = (day: Day) => Number(day.slice(5, 7));
/** The first day of a month, counted from January of that year: 0 is last December. */
const first = (year: number, month: number): Day => new Date(Date.UTC(year, month - 1, 1)).toISOString().slice(0, 10);
const months = (year: number, month: number, count = 1): DayRange => ({
  from: first(year, month),
  to: addDays(first(year, month + count), -1),
});
const quarter = (now: Day, more = 0) => months(yearOf(now), monthOf(now) - ((monthOf(now) - 1) % 3) + more * 3, 3);
const week = (now: Day) => ({ from: weekStart(now), to: addDays(weekStart(now), 6) });

type Calendar = (now: Day) => DayRange;
const calendars = {
  OV_TODAY: (now) => ({ from: now, to: now }),
  OV_CUR_WK: week,
  OV_CUR_MO: (now) => months(yearOf(now), monthOf(now)),
  OV_PREV_MO: (now) => months(yearOf(now), monthOf(now) - 1),
  OV_CUR_QTR: (now) => quarter(now),
  OV_PREV_QTR: (now) => quarter(now, -1),
  OV_CUR_YR: (now) => months(yearOf(now), 1, 12),
  OV_PREV_YR: (now) => months(yearOf(now) - 1, 1, 12),
  CURRENT_WEEK: week,
  TODAY: (now) => ({ from: now, to: now }),
  NEXT_MONTH: (now) => months(yearOf(now), monthOf(now) + 1),
  PREVIOUS_MONTH: (now) => months(yearOf(now), monthOf(now) - 1),
  CURRENT_MONTH: (now) => months(yearOf(now), monthOf(now)),
  CURRENT_YEAR: (now) => months(yearOf(now), 1, 12),
  PREVIOUS_YEAR: (now) => months(yearOf(now) - 1, 1, 12),
} satisfies Record<Exclude<Period, 'OV_CUSTOM'>, Calendar>;

/** The days of a period as the calendar stands; nothing for days that somebody has typed. */
export const daysOf = (period: string, now = today()): DayRange | undefined =>
  Object.hasOwn(calendars, period) ? calendars[period as keyof typeof calendars](now) : undefined;

/** The days are those on which pay periods end. */
export const periodEnd = 'PERIOD_END';

/** What periods are called. */
export const periodTexts: Readonly<Record<Period, Key>> = {
  OV_TODAY: 'reports.options.period.today',
  OV_CUR_WK: 'reports.options.period.week',
  OV_CUR_MO: 'reports.options.period.month',
  OV_PREV_MO: 'reports.options.period.lastMonth',
  OV_CUR_QTR: 'reports.options.period.quarter',
  OV_PREV_QTR: 'reports.options.period.lastQuarter',
  OV_CUR_YR: 'reports.options.period.year',
  OV_PREV_YR: 'reports.options.period.lastYear',
  OV_CUSTOM: 'reports.options.period.own',
  CURRENT_WEEK: 'reports.options.period.week',
  TODAY: 'reports.options.period.today',
  NEXT_MONTH: 'reports.options.period.nextMonth',
  PREVIOUS_MONTH: 'reports.options.period.lastMonth',
  CURRENT_MONTH: 'reports.options.period.month',
  CURRENT_YEAR: 'reports.options.period.year',
  PREVIOUS_YEAR: 'reports.options.period.lastYear',
};
