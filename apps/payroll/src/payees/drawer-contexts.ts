import type { PayPeriod } from '@vandrel/payroll/records';
import type { PayrollPayee } from '../model/payroll-payee';

export interface AddPayeesContext {
  /** The worker who is selected at the start. */
  workerId?: string;
}
/** The added payees. They are already in `PayrollState`. */
export interface AddPayeesAnswer {
  payees: readonly PayrollPayee[];
}

export interface PayAllContext {
  /**
   * The keys of all payees who match the filter, on all pages. Empty means everybody. If nobody
   * matches, don't open this drawer.
   */
  workerPK: readonly string[];
  payPeriod: PayPeriod;
  gridLayout: string;
}
/** What the drawer returns; undefined if nobody was paid. */
export interface PayAllAnswer {
  success: true;
}
