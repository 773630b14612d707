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

/** Returns the first and last day. A day is empty if there is no limit. */
export function rangeOf({ id, range }: Period): DayRange {
  const lastDays = (count: number): DayRange => ({ from: addDays(today(), 1 - count), to: '' });
  const unlimited: DayRange = { from: '', to: '' };
  switch (id) {
    case 'custom':
      return range ?? unlimited;
    case 'year':
      return { from: `${yearOf(today())}-01-01`, to: '' };
    case 'quarter':
      return lastDays(90);
    case 'month':
      return lastDays(30);
    case 'all':
      return unlimited;
  }
}
