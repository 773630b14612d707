import type { Day } from '@vandrel/core/day';
import type { HiddenData } from './pay-figures';

/**
 * `rel` has to match exactly. Only the path of `href` is used, with the address of the portal's own
 * service.
 */
export interface Link {
  rel: string;
  href: string;
  /** The first one has the HTTP method. */
  operations?: { operation: string }[];
}
/** A record with links, such as a company, an employee or a loan. */
export interface Linked {
  links?: readonly Link[];
  /**
   * The kinds of data that are hidden from the user. The page adds them, as the service doesn't
   * send them: see `client.ts`.
   */
  hidden?: readonly HiddenData[];
}

export interface PlanCompany extends Linked {
  companyId: number;
  companyName: string;
  branch?: string;
  clientPrNumber?: string;
  isParent?: boolean;
  /** These properties decide which functions are available. */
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
  /** The plan's number for the employee. */
  employeeNumber: number;
  /** The employer's number for the employee. */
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

/** The specialist type "1" belongs to this company. All others are shared contacts. */
export interface PlanContacts {
  specialist?: { specialistType?: string; name?: string; phoneNumber?: string; email?: string };
}

export type StatusVariant = 'affirmative' | 'warning' | 'danger' | 'informational' | 'neutral';
/** An empty value is shown as "--", but an amount of 0 isn't empty. */
export type TypedCellProps =
  | { type: 'statusCell'; value?: string; variant?: StatusVariant }
  | { type: 'textCell' | 'linkCell'; value?: string | number }
  | { type: 'dateCell'; value?: Day }
  | { type: 'currencyCell'; value?: number | string };

/** The data that the plan needs, but that an employee lacks. */
export type MissingInfo =
  | 'DATE_OF_BIRTH'
  | 'HIRE_DATE'
  | 'TERMINATION_DATE'
  | 'TAX_ID'
  | 'PAYROLL_NUMBER'
  | 'CLASSIFICATION';
export type EnrollmentStatus =
  'ENROLLED' | 'ELIGIBLE' | 'NOT_ELIGIBLE' | 'OPTED_OUT' | 'TERMINATED';
/** An employee in the list of a plan's company. */
export interface RetirementWorker extends Linked {
  employeeNumber: number;
  /** The employer's number for the employee. */
  payrollEmployeeNumber?: string;
  firstName?: string;
  lastName?: string;
  /** Missing or empty if the data is complete. */
  missingInfo?: MissingInfo[];
  enrollmentStatus?: EnrollmentStatus;
  employmentStatus?: string;
  dateOfBirth?: Day;
  hireDate?: Day;
  terminationDate?: Day;
  /** The contribution as a percentage of pay. */
  deferralRate?: number;
}
export interface RetirementWorkers {
  totalRetirementWorkers?: number;
  retirementWorkers?: RetirementWorker[];
}

/** An amendment of the plan that the employer has to approve. */
export interface PlanElections extends Linked {
  doesPlanHaveAmendment?: boolean;
  amendmentApprovalDeadlineDate?: Day;
  effectiveDate?: Day;
  planType?: string;
  status?: string;
  createdDate?: Day;
  retirementPlanId?: string;
  /** Each change is one sentence. */
  planChanges?: string[];
}
