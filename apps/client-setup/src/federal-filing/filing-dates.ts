import { addDays, type Day, today } from '@vandrel/core/day';
import { range, uniq } from 'es-toolkit';
import { firmTimeZone } from '../codes';
import type { Quarter } from './filing-service';

export interface DateOption<V> {
  value: V;
  recommended: boolean;
}
export interface QuarterOfYear {
  quarter: Quarter;
  year: number;
}
export interface MonthOfYear {
  month: number;
  year: number;
}
/**
 * The dates from which a client can start to file and pay through the firm. They are close to its
 * first payday, and never in the past.
 */
export interface FilingDateOptions {
  years: DateOption<number>[];
  quarters: DateOption<QuarterOfYear>[];
  months: DateOption<MonthOfYear>[];
}

const around = 90;

export function monthsSinceYearZero(day: Day): number {
  const [year, month] = day.split('-').map(Number) as [number, number];
  return year * 12 + month - 1;
}

export function filingDateOptions(
  firstCheckDate?: Day,
  now = today(firmTimeZone),
): FilingDateOptions {
  // If the payday is long past, it would leave no dates to choose from.
  const checkDate = firstCheckDate && addDays(firstCheckDate, around) >= now ? firstCheckDate : now;
  const marks = [-around, 0, around].map((days) =>
    monthsSinceYearZero(addDays(checkDate, days)),
  ) as [number, number, number];
  const [first, check, last] = marks;
  const present = monthsSinceYearZero(now);
  /** `length`: the number of months in a period, 12 for years and 3 for quarters. */
  const periods = (length: number) =>
    uniq(marks.map((at) => Math.floor(at / length))).filter(
      (at) => at >= Math.floor(present / length),
    );
  return {
    years: periods(12).map((year) => ({
      value: year,
      recommended: year === Math.floor(check / 12),
    })),
    quarters: periods(3).map((at) => ({
      value: { quarter: `Q${(at % 4) + 1}` as Quarter, year: Math.floor(at / 4) },
      recommended: at === Math.floor(check / 3),
    })),
    months: range(Math.max(first, present), last + 1).map((at) => ({
      value: { month: (at % 12) + 1, year: Math.floor(at / 12) },
      recommended: at === check,
    })),
  };
}

/** Returns the recommended option, or the first one if none is recommended. */
export const recommendedValue = <V>(options: readonly DateOption<V>[]): V =>
  (options.find(({ recommended }) => recommended) ?? options[0]!).value;
/** Returns the recommended option of a year, or undefined if the year has no options. */
export function recommendedValueInYear<V extends { year: number }>(
  options: readonly DateOption<V>[],
  year: number | undefined,
): V | undefined {
  const ofYear = options.filter(({ value }) => value.year === year);
  return ofYear.length > 0 ? recommendedValue(ofYear) : undefined;
}
