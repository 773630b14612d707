import type { PayPeriod } from '@vandrel/payroll/records';
import type { PayrollPayee } from '../model/payroll-payee';

export interface AddPayeesContext {
  /** Who is chosen already. */
  workerId?: string;
}
/** They are in the payroll's state already. */
export interface AddPayeesAnswer {
  payees: readonly PayrollPayee[];
}

export interface PayAllContext {
  /** Whom the layout shows, on all pages. None: everybody. Where nobody is found, this drawer has nothing to do. */
  workerPK: readonly string[];
  payPeriod: PayPeriod;
  gridLayout: string;
}
/** Nothing when nobody has been paid. */
export interface PayAllAnswer {
  success: true;
}
