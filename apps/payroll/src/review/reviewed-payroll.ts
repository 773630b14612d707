import { inject } from '@vandrel/framework/injector';
import { format } from 'date-fns';
import type { PayrollKey } from '../data/payroll-data-service';
import { PayrollState } from '../state/payroll-state';

/** The payroll that a review is about. A snapshot: late answers still belong to it when another payroll has been opened. */
export interface ReviewedPayroll {
  key: PayrollKey;
  caid: string;
  companyName: string;
  checkDate: Date;
  /** "2026-12-31". */
  checkDay: string;
  userGuid: string;
}

export function reviewedPayroll({ key, client, selectedPayPeriod, clientHelper } = inject(PayrollState)): ReviewedPayroll {
  const checkDate = selectedPayPeriod!.checkDate.getDate();
  return {
    key,
    caid: client!.caid,
    companyName: client!.displayName,
    checkDate,
    checkDay: format(checkDate, 'yyyy-MM-dd'),
    userGuid: clientHelper.userInfoHelper.getUserInfo().guid,
  };
}
