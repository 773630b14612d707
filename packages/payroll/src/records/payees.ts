import type { Day } from '@vandrel/core/day';

export interface PayStandardRequest {
  /** None: everybody who is in the payroll. */
  workerPKs: readonly string[];
  /** By its correlation id, also of one that nobody has saved yet. Left out, it takes the place of all their hours. */
  checkId?: string;
  /** Whoever has a check already keeps it as it is. Who has only extra pay so far gets a further one, for their salary or hours. */
  isForUnpaid?: boolean;
  /** Answer with the new totals, and without the checks. */
  isBrief?: boolean;
}

/** What can be changed of a payroll that nobody has submitted yet. */
export interface PayPeriodChange {
  description: string;
  startDate: Day;
  endDate: Day;
  checkDate: Day;
}
