import type { Day } from '@vandrel/core/day';
import type { HiddenData } from './pay-figures';

/** `rel` is compared exactly. Of `href`, which is absolute, only the path is asked, at the service’s own host. */
export interface Link {
  rel: string;
  href: string;
  /** The first one says how to ask. */
  operations?: { operation: string }[];
}
/** A company, an employee, a loan: whatever came with links. */
export interface Linked {
  links?: readonly Link[];
  /** What the user may not see of it: no service says that, see `client.ts`. */
  hidden?: readonly HiddenData[];
}

export interface PlanCompany extends Linked {
  companyId: number;
  companyName: string;
  branch?: string;
  clientPrNumber?: string;
  isParent?: boolean;
  /** These decide what is offered. */
  isPayrollIntegration?: boolean;
  isNpr?: boolean;
  isBrume?: boolean;
  isBelmor?: boolean;
  is316?: boolean;
}
/** `id` is the case number. */
export interface RetirementPlan {
  id: string;
  isPooledEmployerPlan?: boolean;
  companies: PlanCompany[];
}
export interface PlanList {
  plansList?: RetirementPlan[];
  isAdvisor?: boolean;
}

export interface Participant extends Linked {
  /** In the plan. */
  employeeNumber: number;
  /** With the employer. */
  payrollNumber?: string;
  firstName?: string;
  lastName?: string;
}

type SpecialistType = 'STRATEGIC' | 'HUB' | 'AICPA' | 'EVERYONE';
export interface Specialist {
  type?: SpecialistType;
  name?: string;
  phoneNumber?: string;
  email?: string;
}

/** A specialist of the type "1" is the company’s own, any other answers for many. */
export interface PlanContacts {
  specialist?: { specialistType?: string; name?: string; phoneNumber?: string; email?: string };
}

export type StatusVariant = 'affirmative' | 'warning' | 'danger' | 'informational' | 'neutral';
/** "--" when empty; an amount of 0 is not. */
export type TypedCellProps =
  | { type: 'statusCell'; value?: string; variant?: StatusVariant }
  | { type: 'textCell' | 'linkCell'; value?: string | number }
  | { type: 'dateCell'; value?: Day }
  | { type: 'currencyCell'; value?: number | string };

/** What may be missing of somebody whom the plan needs it of. */
export type MissingInfo = 'DATE_OF_BIRTH' | 'HIRE_DATE' | 'TERMINATION_DATE' | 'TAX_ID' | 'PAYROLL_NUMBER' | 'CLASSIFICATION';
export type EnrollmentStatus = 'ENROLLED' | 'ELIGIBLE' | 'NOT_ELIGIBLE' | 'OPTED_OUT' | 'TERMINATED';
/** A row of the people of a plan’s company. */
export interface RetirementWorker extends Linked {
  employeeNumber: number;
  /** With the employer. */
  payrollEmployeeNumber?: string;
  firstName?: string;
  lastName?: string;
  /** Left out or empty: nothing is missing. */
  missingInfo?: MissingInfo[];
  enrollmentStatus?: EnrollmentStatus;
  employmentStatus?: string;
  dateOfBirth?: Day;
  hireDate?: Day;
  terminationDate?: Day;
  /** Of their pay, in percent. */
  deferralRate?: number;
}
export interface RetirementWorkers {
  totalRetirementWorkers?: number;
  retirementWorkers?: RetirementWorker[];
}

/** A draft that changes the plan, and waits for the employer’s word. */
export interface PlanElections extends Linked {
  doesPlanHaveAmendment?: boolean;
  amendmentApprovalDeadlineDate?: Day;
  effectiveDate?: Day;
  planType?: string;
  status?: string;
  createdDate?: Day;
  retirementPlanId?: string;
  /** A sentence each. */
  planChanges?: string[];
}
