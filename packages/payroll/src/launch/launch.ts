/** What other applications open payroll with. Without a pay period the payroll center shows. */
export interface LaunchContext {
  destination?: 'Payroll Center' | 'Start Payroll' | 'Review Payroll';
  /** The dashboard hands over a record of its own, which has `payPeriodId`. */
  payPeriod?: { payPeriodId?: string | number; primaryId?: { entityKey: string } };
  source?: string;
}

/** What the import of hours is told by the payroll that gets them. */
export interface ImportContext {
  launchSource?: string;
  /** The company writes seven and a half hours as 7:30. */
  hasMinutesTimePreference?: boolean;
}
export interface ImportHost {
  payPeriodId: string;
  submitPayrollFn(result: ImportResult): unknown;
}
/** What it hands over at its end: the payroll's next view, with messages, a filter and a layout for it. */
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
  /** A button leads to what it is about. */
  actionable?: boolean;
}
