import { inject } from '@vandrel/framework/injector';
import { PayrollApplicationConstants } from '../constants';
import type { PayrollCheck } from '../model/payroll-check';
import { PayrollState } from '../state/payroll-state';

export class RestCheckHelper {
  static readonly registeredName = 'restCheckHelper';
  constructor(private readonly state = inject(PayrollState)) {}

  /** For displays that take a number: it is added up exactly before. The mask where the user may not see a part of it. */
  getUICalculatedCheckTotal(check: PayrollCheck): number | string {
    return check.isTotalMasked || !this.state.payrollSecurity ? PayrollApplicationConstants.SECURITY_MASK_SIX_DOTS : check.total.asNumber();
  }

  /** Whether the net pay may not be entered. */
  isNetPayAmountDisabled(check: PayrollCheck): boolean {
    const { payrollSecurity: security } = this.state;
    if (!security?.payrollOverridesPermissions.enabled || security.payrollOverridesPermissions.masked) return true;
    if (check.getIsManual()) return false;
    return security.earningDeductionsPermissions.masked || security.payRateSalaryAmountsPermissions.masked;
  }
}
