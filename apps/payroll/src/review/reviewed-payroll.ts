import type { Day } from '@vandrel/core/day';
import { inject } from '@vandrel/framework/injector';
import type { PayrollKey } from '@vandrel/payroll/service';
import { PayrollState } from '../state/payroll-state';

/** The payroll that a review is about. A snapshot: late answers still belong to it when another payroll has been opened. */
export interface ReviewedPayroll {
  key: PayrollKey;
  caid: string;
  companyName: string;
  /** Empty where nobody has said. */
  checkDay: Day;
  userGuid: string;
}

export function reviewedPayroll({ key, client, selectedPayPeriod, clientHelper } = inject(PayrollState)): ReviewedPayroll {
  return {
    key,
    caid: client!.caid,
    companyName: client!.displayName,
    checkDay: selectedPayPeriod!.checkDate?.day ?? '',
    userGuid: clientHelper.userInfoHelper.getUserInfo().guid,
  };
}
