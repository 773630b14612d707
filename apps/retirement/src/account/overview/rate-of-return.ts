import type { Day } from '@vandrel/core/day';
import type { EmployeeOverview } from '../../shared/account-records';
import { recordkeeperErrors } from '../../shared/codes';
import type { PlanAnswer } from '../../shared/remote';

export interface YearToDate {
  day: Day;
  percent: number;
}

/** A return of 0 percent is valid. */
const figure = (day: Day | undefined, percent: number | undefined): YearToDate | undefined =>
  day && percent !== undefined ? { day, percent } : undefined;

const downtimes: (string | undefined)[] = [
  recordkeeperErrors.DOWN,
  recordkeeperErrors.DOWN_UNPLANNED,
];

/**
 * Returns the portal's own rate of return, and that of the recordkeeper, which may be unavailable.
 */
export function ratesOfReturnOf(overview: EmployeeOverview, errors: PlanAnswer<unknown>['errors']) {
  const own = figure(overview.rateOfReturnDate, overview.yearToDatePerformancePercent);
  const recordkeeper = figure(
    overview.recordKeeperRateOfReturnDate,
    overview.recordKeeperYearToDatePerformancePercent,
  );
  const isDown = !recordkeeper && errors.some(({ code }) => downtimes.includes(code));
  const hasFailed = errors.length > 0 && !isDown;
  return { own, recordkeeper, hasFailed, isUnavailable: isDown || (!hasFailed && !recordkeeper) };
}
