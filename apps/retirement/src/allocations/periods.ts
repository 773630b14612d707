import { type Day, dayOf } from '@vandrel/core/day';
import { inject } from '@vandrel/framework/injector';
import { dateFormat, dates } from '@vandrel/framework/kit/dates';
import { LocaleService } from '@vandrel/framework/locale';
import {
  eachMonthOfInterval,
  eachQuarterOfInterval,
  eachYearOfInterval,
  endOfMonth,
  endOfQuarter,
  endOfYear,
  format,
  getQuarter,
  parseISO,
  startOfYear,
  subYears,
} from 'date-fns';
import type { AllocationOrder } from '../shared/contribution-records';
import type { Key } from './texts/en';

export type Frequency = AllocationOrder['allocationFrequency'];

/** `code`: as an order names one of them. */
const kinds = {
  annual: { each: eachYearOfInterval, end: endOfYear, code: 'yyyy' },
  quarterly: { each: eachQuarterOfInterval, end: endOfQuarter, code: "yyyy-'Q'Q" },
  monthly: { each: eachMonthOfInterval, end: endOfMonth, code: 'yyyy-MM' },
} as const;
export const frequencies = Object.keys(kinds) as Frequency[];

const quarters: readonly Key[] = ['retirement.quarter.1', 'retirement.quarter.2', 'retirement.quarter.3', 'retirement.quarter.4'];

export interface Period {
  beginDate?: Day;
  endDate?: Day;
}

/** "2025", "3rd quarter of 2025", "November 2025", or else its days. */
export function formatPeriod({ beginDate, endDate }: Period): string {
  const { text } = inject(LocaleService);
  const begin = parseISO(beginDate ?? '');
  const isWhole = (kind: Frequency) => {
    const [first] = kinds[kind].each({ start: begin, end: begin });
    return dayOf(first) === beginDate && dayOf(kinds[kind].end(begin)) === endDate;
  };
  const kind = beginDate && endDate && frequencies.find(isWhole);
  if (kind === 'annual') return format(begin, 'yyyy');
  if (kind === 'quarterly') return text(quarters[getQuarter(begin) - 1]!, [begin.getFullYear()]);
  if (kind === 'monthly') return dateFormat({ month: 'long', year: 'numeric' }).format(begin);
  return dates.period({ startDate: beginDate, endDate });
}

/** Those that can be given something for: of this year and the last, as far as they have begun, the latest first. */
export function periodsOf(kind: Frequency, today: Day): readonly (Required<Period> & { code: string })[] {
  const now = parseISO(today);
  const { each, end, code } = kinds[kind];
  return each({ start: startOfYear(subYears(now, 1)), end: now })
    .toReversed()
    .map((begin) => ({ code: format(begin, code), beginDate: dayOf(begin), endDate: dayOf(end(begin)) }));
}
