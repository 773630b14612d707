import { inject } from '@vandrel/framework/injector';
import { format } from 'date-fns';
import type { PayrollKey } from '../data/payroll-data-service';
import { PayrollState } from '../state/payroll-state';

/** Which payroll a review is about: as long as it is open it is the same one, whatever the application does meanwhile. */
export interface ReviewedPayroll {
  key: PayrollKey;
  caid: string;
  companyName: string;
  checkDate: Date;
  /** "2026-12-31". */
  checkDay: string;
  userGuid: string;
}

export function reviewedPayroll({ client, selectedPayPeriod, clientHelper } = inject(PayrollState)): ReviewedPayroll {
  const checkDate = selectedPayPeriod!.checkDate.getDate();
  return {
    key: { clientId: client!.displayId, payPeriodId: selectedPayPeriod!.primaryId.entityKey },
    caid: client!.caid,
    companyName: client!.displayName,
    checkDate,
    checkDay: format(checkDate, 'yyyy-MM-dd'),
    userGuid: clientHelper.userInfoHelper.getUserInfo().guid,
  };
}
