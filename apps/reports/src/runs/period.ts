import { addDays, type Day, type DayRange, dayOf, today } from '@vandrel/core/day';
import { dateFormat } from '@vandrel/framework/kit/dates';
import type { ReportResult } from '../data/records';
import type { Key } from '../texts/en';

/** The number of past days, or two dates. */
export type RunPeriod = '7' | '30' | '90' | '365' | 'all' | DayRange;

function daysOf(period: RunPeriod): DayRange {
  if (typeof period === 'object') return period;
  const to: Day = today();
  return { from: period === 'all' ? '1900-01-01' : addDays(to, -Number(period)), to };
}

/**
 * Returns a filter by the day of a run, in the user's time zone. Runs without a date haven't
 * finished yet and always match.
 */
export function runPeriodMatcher(period: RunPeriod): (run: ReportResult) => boolean {
  const { from, to } = daysOf(period);
  return ({ runDate }) => {
    const day = runDate ? dayOf(runDate) : to;
    return from <= day && day <= to;
  };
}

/**
 * Returns the days that a run includes, with the year, because a set can contain the same report
 * for several years. Either end can be open.
 */
export function daysOfRun(
  { startDateMs, endDateMs }: ReportResult,
  text: (key: Key, day: string) => string,
): string {
  const dates = dateFormat({ dateStyle: 'medium', timeZone: 'UTC' });
  if (startDateMs !== undefined && endDateMs !== undefined)
    return dates.formatRange(startDateMs, endDateMs);
  if (startDateMs !== undefined) return text('reports.run.from', dates.format(startDateMs));
  if (endDateMs !== undefined) return text('reports.run.through', dates.format(endDateMs));
  return '';
}
