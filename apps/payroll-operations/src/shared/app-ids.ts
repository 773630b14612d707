import { ApplicationConstants } from '@vandrel/framework/application-constants';

export const appIds = {
  DASHBOARD_ADM: 'DASHBOARD_ADM',
  DASHBOARD_ADMINT: 'DASHBOARD_ADMINT',
  PAYROLL_HTML: 'PAYROLL_HTML',
  PAYROLL_REMEDIATION: 'PAYROLL_REMEDIATION',
  MISSING_PAY_RATES: 'MissingPayrateRemediationApp',
  BANK_CHANGES: 'OutstandingApprovalsRemediationApp',
  INVOICE: 'MakeAPaymentApp',
  VOID_CHECK: 'VoidCheckStubApp',
  OWN_CHECK_STUBS: 'CHECK_STUBS_EMP',
  REPORTS: ApplicationConstants.HTML_REPORTING_APP_CODE,
  COMPANY: 'COMPANY_HTML',
} as const;
