import type { Day } from '@vandrel/core/day';

export interface PayStandardRequest {
  /** Empty means all payees in the payroll. */
  workerPKs: readonly string[];
  /**
   * The correlation id of the check. It may be unsaved. Without it, standard pay replaces all hours
   * of the worker.
   */
  checkId?: string;
  /**
   * If true, existing checks stay unchanged. Workers who have only extra pay get an additional
   * check for their salary or hours.
   */
  isForUnpaid?: boolean;
  /** If true, the response has the new totals but no checks. */
  isBrief?: boolean;
}

export interface PayPeriodChange {
  description: string;
  startDate: Day;
  endDate: Day;
  checkDate: Day;
}
