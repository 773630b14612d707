import type { CalendarDate } from '@vandrel/framework/calendar-date';
import type { Figure } from './records';

/** A job, department or the like that pay is charged to, with the name that it has. */
export interface AssignmentReference {
  id: string;
  name: string;
}

/** What a line of a check is charged to. What a company does not keep track of is null. */
export interface Assignments {
  /** None: where the worker belongs. */
  organization: AssignmentReference | null;
  job: Charge | null;
  laborAssignment: Charge | null;
  /** Its pay is spread over several jobs or labor assignments, as the worker's distribution says. */
  useAutoDistribution: boolean;
  /** None: as the check's taxes say. One with the id `NONE`: no local tax is taken from it. */
  localTaxes: AssignmentReference[] | null;
}

/** A job or labor assignment, with the shift that work on it belongs to. */
export interface Charge extends AssignmentReference {
  shift?: ShiftRecord;
}

export interface JobRecord extends Charge {
  /** What the worker lacks to be paid there, such as the taxes of another state. */
  missing?: string;
  /** Nobody can be paid for it after this day. */
  endDate: CalendarDate | null;
}

export interface OrganizationRecord extends AssignmentReference {
  /** With those above it, for where it stands alone: "Deliveries, Crew 001". */
  fullName: string;
  /** The names of those above it. */
  path: string;
  hasChildren: boolean;
  /** Its hours are paid by rates of its own. Who has none there is paid as usual. */
  hasOwnRates?: boolean;
}

export interface ClassCodeRecord {
  /** The state's name for it, and its number there. */
  code: string;
  description: string;
}

/** What a shift adds to each hour: dollars, or percent of the rate. */
export interface Differential {
  diffAmount: Figure | null;
  diffPercentage: Figure | null;
}
export interface ShiftRecord extends Differential {
  name: string;
}

/** One of the taxes that can be taken from an earning. */
export interface TaxChoice extends AssignmentReference {
  state: string;
  /** As its forms are headed: "PA". */
  stateCode: string;
  resident: boolean;
}
export interface TaxChoices {
  states: TaxChoice[];
  locals: TaxChoice[];
}

/** Which part of somebody's pay goes to a job or labor assignment. */
export interface DistributionShare {
  to: AssignmentReference;
  percent: Figure;
}
export interface DistributionRecord {
  shares: DistributionShare[];
  /** They are for this check only. */
  isOverridden: boolean;
}
