import { addDays, type Day, type DayRange, dayOf, today } from '@vandrel/core/day';
import { dateFormat } from '@vandrel/framework/kit/dates';
import type { ReportResult } from '../data/records';
import type { Key } from '../texts/en';

/** For how many days back somebody looks, or between which days. */
export type RunPeriod = '7' | '30' | '90' | '365' | 'all' | DayRange;

function daysOf(period: RunPeriod): DayRange {
  if (typeof period === 'object') return period;
  const to: Day = today();
  return { from: period === 'all' ? '1900-01-01' : addDays(to, -Number(period)), to };
}

/** By the days as they are shown. What has no date yet is about to run. */
export function runPeriodMatcher(period: RunPeriod): (run: ReportResult) => boolean {
  const { from, to } = daysOf(period);
  return ({ runDate }) => {
    const day = runDate ? dayOf(runDate) : to;
    return from <= day && day <= to;
  };
}

/** Over which days a run goes, with the year: a set may have the same report of several. Either end may be open. */
export function daysOfRun({ startDateMs, endDateMs }: ReportResult, text: (key: Key, day: string) => string): string {
  const dates = dateFormat({ dateStyle: 'medium', timeZone: 'UTC' });
  if (startDateMs === undefined) return endDateMs === undefined ? '' : text('reports.run.through', dates.format(endDateMs));
  return endDateMs === undefined ? text('reports.run.from', dates.format(startDateMs)) : dates.formatRange(startDateMs, endDateMs);
}
