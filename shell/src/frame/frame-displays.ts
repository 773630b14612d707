/** Payroll's own flows bring their navigation with them. */
export const KVX_APPS: readonly string[] = ['PAYROLL_REMEDIATION'];
export const KVX_APPS_WITH_CLT_SELECTOR: readonly string[] = ['PAYROLL_REMEDIATION'];

/** They follow the company in the header; the registry says so of all others by `globalClientSelector`. */
export const COMPANY_SELECTOR_APPS: readonly string[] = ['DASHBOARD_ADM', 'DASHBOARD_ADMINT', 'DASHBOARD_EMP'];
