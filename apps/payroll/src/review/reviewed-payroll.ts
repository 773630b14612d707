import type { Day } from '@vandrel/core/day';
import { inject } from '@vandrel/framework/injector';
import { userInfo } from '@vandrel/framework/user';
import type { PayrollKey } from '@vandrel/payroll/service';
import { PayrollState } from '../state/payroll-state';

/**
 * The payroll under review. Late responses can still be matched to it after another payroll was
 * opened.
 */
export interface ReviewedPayroll {
  key: PayrollKey;
  caid: string;
  companyName: string;
  /** Empty if there is no check date. */
  checkDay: Day;
  userGuid: string;
}

export function reviewedPayroll(): ReviewedPayroll {
  const state = inject(PayrollState);
  const { key, client, selectedPayPeriod } = state;
  return {
    key,
    caid: client!.caid,
    companyName: client!.displayName,
    /** Read from the state, because a colleague may change the check date during the review. */
    get checkDay() {
      const payPeriod = state.isOpen(key) ? state.selectedPayPeriod : selectedPayPeriod;
      return payPeriod?.checkDate?.day ?? '';
    },
    userGuid: userInfo().guid,
  };
}
