import { addDays, type DayRange, today, yearOf } from '@vandrel/core/day';
import type { Key } from '../texts/en';

export const reportPeriodTexts = {
  all: 'retirement.clientReports.results.period.all',
  month: 'retirement.clientReports.results.period.month',
  quarter: 'retirement.clientReports.results.period.quarter',
  year: 'retirement.clientReports.results.period.year',
  custom: 'retirement.clientReports.results.period.custom',
} as const satisfies Record<string, Key>;

/** The period in which reports were created, in the user's time zone. */
export interface Period {
  id: keyof typeof reportPeriodTexts;
  /** The days that the user has entered. Only for `custom`. */
  range?: DayRange;
}

const days = { month: 30, quarter: 90 } as const;

/** Returns the first and last day. A day is empty if there is no limit. */
export function rangeOf({ id, range }: Period): DayRange {
  if (id === 'custom' && range) return range;
  if (id === 'year') return { from: `${yearOf(today())}-01-01`, to: '' };
  return { from: id === 'month' || id === 'quarter' ? addDays(today(), 1 - days[id]) : '', to: '' };
}
