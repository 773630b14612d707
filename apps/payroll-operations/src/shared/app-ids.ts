import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';

/** What the screens of payroll's daily work open, and one another. */
export const appIds = {
  DASHBOARD_ADM: 'DASHBOARD_ADM',
  DASHBOARD_ADMINT: 'DASHBOARD_ADMINT',
  PAYROLL_HTML: 'PAYROLL_HTML',
  PAYROLL_REMEDIATION: 'PAYROLL_REMEDIATION',
  MISSING_PAY_RATES: 'MissingPayrateRemediationApp',
  BANK_CHANGES: 'OutstandingApprovalsRemediationApp',
  INVOICE: 'MakeAPaymentApp',
  REPORTS: 'REPORTING_HTML',
  COMPANY: 'COMPANY_HTML',
} as const;

/** The user can open it: there is no way to anything else. */
export const isAvailable = (id: string): boolean =>
  inject(GlobalStateService)
    .getAvailable('app')
    .some((app) => app.id === id);
