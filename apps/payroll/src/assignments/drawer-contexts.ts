import type { PayrollCheck } from '../model/payroll-check';

export interface AutoDistributionContext {
  selectedCheck: PayrollCheck;
  /** It was opened from the details of the check. */
  fromDrawer: boolean;
  isGrid: boolean;
}

export interface AssignmentsContext {
  check: PayrollCheck;
}
