import {
  addDays,
  addMonths,
  type Day,
  type DayRange,
  quarterOf,
  today,
  weekStart,
  yearOf,
} from '@vandrel/core/day';
import type { ledgerPeriods, periods } from '../data/codes';
import type { Key } from './texts/en';

export type PeriodCode = (typeof periods)[number] | (typeof ledgerPeriods)[number];

/**
 * Returns the first and last day of a number of months. `first` is relative to the current month,
 * so -1 is the last one.
 */
function months(now: Day, first = 0, count = 1): DayRange {
  const from = addMonths(`${now.slice(0, 7)}-01`, first);
  return { from, to: addDays(addMonths(from, count), -1) };
}
/** Returns the current year. `offset` is -1 for the last one. The same goes for quarters. */
const year = (now: Day, offset = 0) => months(`${yearOf(now)}-01`, offset * 12, 12);
const quarter = (now: Day, offset = 0) =>
  months(`${yearOf(now)}-01`, (quarterOf(now) - 1 + offset) * 3, 3);
const week = (now: Day) => ({ from: weekStart(now), to: addDays(weekStart(now), 6) });

type Calendar = (now: Day) => DayRange;
const calendars = {
  OV_TODAY: (now) => ({ from: now, to: now }),
  OV_CUR_WK: week,
  OV_CUR_MO: months,
  OV_PREV_MO: (now) => months(now, -1),
  OV_CUR_QTR: quarter,
  OV_PREV_QTR: (now) => quarter(now, -1),
  OV_CUR_YR: year,
  OV_PREV_YR: (now) => year(now, -1),
  CURRENT_WEEK: week,
  TODAY: (now) => ({ from: now, to: now }),
  NEXT_MONTH: (now) => months(now, 1),
  PREVIOUS_MONTH: (now) => months(now, -1),
  CURRENT_MONTH: months,
  CURRENT_YEAR: year,
  PREVIOUS_YEAR: (now) => year(now, -1),
} satisfies Record<Exclude<PeriodCode, 'OV_CUSTOM'>, Calendar>;

/** Returns the current days of a period, or `undefined` for dates that the user has typed. */
export const daysOf = (period: string, now = today()): DayRange | undefined =>
  Object.hasOwn(calendars, period) ? calendars[period as keyof typeof calendars](now) : undefined;

/** The `dateType` that selects by the end of pay periods. */
export const periodEndDateType = 'PERIOD_END';

/** The names of the periods. Those of the general ledger use the firm's own words. */
export const periodTexts = {
  OV_TODAY: 'reports.options.period.today',
  OV_CUR_WK: 'reports.options.period.week',
  OV_CUR_MO: 'reports.options.period.month',
  OV_PREV_MO: 'reports.options.period.lastMonth',
  OV_CUR_QTR: 'reports.options.period.quarter',
  OV_PREV_QTR: 'reports.options.period.lastQuarter',
  OV_CUR_YR: 'reports.options.period.year',
  OV_PREV_YR: 'reports.options.period.lastYear',
  OV_CUSTOM: 'reports.options.period.own',
  CURRENT_WEEK: 'Current Week',
  TODAY: 'Today',
  NEXT_MONTH: 'Next Calendar Month',
  PREVIOUS_MONTH: 'Previous Calendar Month',
  CURRENT_MONTH: 'Current Calendar Month',
  CURRENT_YEAR: 'Current Calendar Year',
  PREVIOUS_YEAR: 'Previous Calendar Year',
} as const satisfies Readonly<Record<PeriodCode, Key | (string & {})>>;
