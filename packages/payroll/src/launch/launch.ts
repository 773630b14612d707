/** What other applications open payroll with. Without a pay period the payroll center shows. */
export interface LaunchContext {
  destination?: 'Payroll Center' | 'Start Payroll' | 'Review Payroll';
  /** The dashboard hands over a record of its own, which has `payPeriodId`. */
  payPeriod?: { payPeriodId?: string | number; primaryId?: { entityKey: string } };
  source?: string;
}
