/**
 * What other applications pass when they open payroll. Without a pay period, the payroll center is
 * shown.
 */
export interface LaunchContext {
  destination?: 'Payroll Center' | 'Start Payroll' | 'Review Payroll';
  /** The dashboard passes its own record, which has `payPeriodId`. */
  payPeriod?: { payPeriodId?: string | number; primaryId?: { entityKey: string } };
  source?: string;
}

/** What payroll passes to the import of hours. */
export interface ImportContext {
  launchSource?: string;
  /** True if the company uses hours and minutes, such as 7:30. */
  hasMinutesTimePreference?: boolean;
}
export interface ImportHost {
  payPeriodId: string;
  submitPayrollFn(result: ImportResult): unknown;
}
/** What the import returns: the next view, messages, and a filter and layout for the payroll. */
export interface ImportResult {
  view: string;
  messages: readonly ImportMessage[];
  tempFilterId?: string;
  tempFilterName?: string;
  tempLayoutId?: string;
}
export interface ImportMessage {
  id: string;
  severity: 'error' | 'warning' | 'info';
  title: string;
  description: string;
  /** True if the message has a button that opens its subject. */
  actionable?: boolean;
}
