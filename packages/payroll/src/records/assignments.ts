import type { CalendarDate } from '@vandrel/framework/calendar-date';
import type { NumberOrText } from './records';

/** A job, department or similar item that pay is assigned to. */
export interface AssignmentReference {
  id: string;
  name: string;
}

/** What a line of a check is assigned to. Fields that the company doesn't use are null. */
export interface Assignments {
  /** Null means the worker's own department. */
  organization: AssignmentReference | null;
  job: JobOrAssignmentRecord | null;
  laborAssignment: JobOrAssignmentRecord | null;
  /**
   * True if the pay is distributed over several jobs or labor assignments, as defined for the
   * worker.
   */
  useAutoDistribution: boolean;
  /** Null means the taxes of the check. One with the id `NONE` means that no local tax applies. */
  localTaxes: AssignmentReference[] | null;
}

/** A job or labor assignment, with its shift. */
export interface JobOrAssignmentRecord extends AssignmentReference {
  shift?: ShiftRecord;
}

export interface JobRecord extends JobOrAssignmentRecord {
  /** What the worker still needs to be paid there, such as the tax setup for another state. */
  missing?: string;
  /** The last day for which the job can be paid. */
  endDate: CalendarDate | null;
}

export interface OrganizationRecord extends AssignmentReference {
  /** The name with all higher levels, such as "Deliveries, Crew 001". */
  fullName: string;
  /** The names of the higher levels. */
  path: string;
  hasChildren: boolean;
  /** True if the department has its own rates. Workers without such a rate get their usual one. */
  hasOwnRates?: boolean;
}

export interface ClassCodeRecord {
  /** The state's code for the kind of work. */
  code: string;
  description: string;
}

/** What a shift adds to an hour: an amount in dollars, or a percentage of the rate. */
export interface Differential {
  diffAmount: NumberOrText | null;
  diffPercentage: NumberOrText | null;
}
export interface ShiftRecord extends Differential {
  name: string;
}

export interface TaxChoice extends AssignmentReference {
  state: string;
  /** The code of the state, such as "PA". */
  stateCode: string;
  resident: boolean;
}
export interface TaxChoices {
  states: TaxChoice[];
  locals: TaxChoice[];
}

/** The percentage of a worker's pay that goes to a job or labor assignment. */
export interface DistributionShare {
  to: AssignmentReference;
  percent: NumberOrText;
}
export interface DistributionRecord {
  shares: DistributionShare[];
  /** True if the distribution applies only to this check. */
  isOverridden: boolean;
}
