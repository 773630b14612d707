import type { Day } from '@vandrel/core/day';
import { inject } from '@vandrel/framework/injector';
import { userInfo } from '@vandrel/framework/user';
import type { PayrollKey } from '@vandrel/payroll/service';
import { PayrollState } from '../state/payroll-state';

/** The payroll that a review is about. Late answers still belong to it when another payroll has been opened. */
export interface ReviewedPayroll {
  key: PayrollKey;
  caid: string;
  companyName: string;
  /** Empty where nobody has said. */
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
    /** A colleague may move it while somebody reviews. */
    get checkDay() {
      const payPeriod = state.isOpen(key) ? state.selectedPayPeriod : selectedPayPeriod;
      return payPeriod?.checkDate?.day ?? '';
    },
    userGuid: userInfo().guid,
  };
}
