import type { PayrollCheck } from '../model/payroll-check';

export interface AutoDistributionContext {
  selectedCheck: PayrollCheck;
  /** True if the drawer was opened from the check details. */
  fromDrawer: boolean;
  isGrid: boolean;
}

export interface AssignmentsContext {
  check: PayrollCheck;
}
