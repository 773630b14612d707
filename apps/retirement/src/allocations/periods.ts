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

/** `code` is the format of a period in an order. */
const kinds = {
  annual: { each: eachYearOfInterval, end: endOfYear, code: 'yyyy' },
  quarterly: { each: eachQuarterOfInterval, end: endOfQuarter, code: "yyyy-'Q'Q" },
  monthly: { each: eachMonthOfInterval, end: endOfMonth, code: 'yyyy-MM' },
} as const;
export const frequencies = Object.keys(kinds) as Frequency[];

const quarters: readonly Key[] = [
  'retirement.quarter.1',
  'retirement.quarter.2',
  'retirement.quarter.3',
  'retirement.quarter.4',
];

export interface Period {
  beginDate?: Day;
  endDate?: Day;
}

/**
 * Returns for example "2025", "3rd quarter of 2025" or "November 2025". For other periods, returns
 * both dates.
 */
export function formatPeriod({ beginDate, endDate }: Period): string {
  const { text } = inject(LocaleService);
  const begin = parseISO(beginDate ?? '');
  const isWhole = (kind: Frequency) => {
    const [first] = kinds[kind].each({ start: begin, end: begin });
    return dayOf(first) === beginDate && dayOf(kinds[kind].end(begin)) === endDate;
  };
  const kind = beginDate && endDate ? frequencies.find(isWhole) : undefined;
  if (kind === 'annual') return format(begin, 'yyyy');
  if (kind === 'quarterly') return text(quarters[getQuarter(begin) - 1]!, [begin.getFullYear()]);
  if (kind === 'monthly') return dateFormat({ month: 'long', year: 'numeric' }).format(begin);
  return dates.period({ startDate: beginDate, endDate });
}

/**
 * Returns the periods of this year and the previous one that have started. The latest comes first.
 */
export function periodsOf(
  kind: Frequency,
  today: Day,
): readonly (Required<Period> & { code: string })[] {
  const now = parseISO(today);
  const { each, end, code } = kinds[kind];
  return each({ start: startOfYear(subYears(now, 1)), end: now })
    .toReversed()
    .map((begin) => ({
      code: format(begin, code),
      beginDate: dayOf(begin),
      endDate: dayOf(end(begin)),
    }));
}
