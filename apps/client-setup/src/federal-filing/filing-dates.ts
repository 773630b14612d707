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

/** How far the offered dates are from the first payday. */
const offeredDays = 90;

export function monthsSinceYearZero(day: Day): number {
  const [year, month] = day.split('-').map(Number) as [number, number];
  return year * 12 + month - 1;
}

export function filingDateOptions(
  firstCheckDate?: Day,
  currentDay = today(firmTimeZone),
): FilingDateOptions {
  // If the payday is long past, it would leave no dates to choose from.
  const checkDate =
    firstCheckDate && addDays(firstCheckDate, offeredDays) >= currentDay
      ? firstCheckDate
      : currentDay;
  // All months are counted since the year zero, and so are quarters.
  const firstMonth = monthsSinceYearZero(addDays(checkDate, -offeredDays));
  const checkMonth = monthsSinceYearZero(checkDate);
  const lastMonth = monthsSinceYearZero(addDays(checkDate, offeredDays));
  const presentMonth = monthsSinceYearZero(currentDay);
  /** `length`: the number of months in a period, 12 for years and 3 for quarters. */
  const periodsOf = (length: number) => {
    const periodOf = (month: number) => Math.floor(month / length);
    const periods = uniq([firstMonth, checkMonth, lastMonth].map(periodOf));
    return periods.filter((period) => period >= periodOf(presentMonth));
  };
  return {
    years: periodsOf(12).map((year) => ({
      value: year,
      recommended: year === Math.floor(checkMonth / 12),
    })),
    quarters: periodsOf(3).map((quarter) => ({
      value: { quarter: `Q${(quarter % 4) + 1}` as Quarter, year: Math.floor(quarter / 4) },
      recommended: quarter === Math.floor(checkMonth / 3),
    })),
    months: range(Math.max(firstMonth, presentMonth), lastMonth + 1).map((month) => ({
      value: { month: (month % 12) + 1, year: Math.floor(month / 12) },
      recommended: month === checkMonth,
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
