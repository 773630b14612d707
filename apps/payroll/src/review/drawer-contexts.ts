import type { Day } from '@vandrel/core/day';
import type { CustomReport, PaymentMethod, PayrollHold, WireTransfer } from '@vandrel/payroll/records';
import type { Report } from './reports/report-list';
import type { ReportPreference } from './reports/report-services';

export interface ManageReportsContext {
  clientId: string;
  payPeriodPk: string;
  selectedReports: readonly Report[];
  /** With all available formats. */
  accessibleReports: readonly Report[];
  /** The company's own reports that have been chosen. Left out for users who may not see any. */
  customReports?: readonly CustomReport[];
  checkDate: string;
  gaDimension127: string;
}
/** What that drawer hands back. */
export interface ChosenReports {
  selection?: ReportPreference;
  customReports?: readonly CustomReport[];
}

/** The review leaves out company and pay period; the dashboard has to give them. */
export interface QuickPaymentOptionsContext {
  quickpaymentSelection: PaymentMethod;
  isOpenQuickPaymentOptionsTile: boolean;
  errorLoadingRtporSda?: boolean;
  isRtpDisabled?: boolean;
  isSdachDisabled?: boolean;
  defaultPaymentOptionForGA?: PaymentMethod;
  /** Given by the dashboard's tile. */
  clientId?: string;
  payPeriodId?: string;
}
/** With neither flag, the standard way. */
export interface QuickPaymentOptions {
  rtpFlag: boolean;
  sdachFlag: boolean;
}

export interface PayrollDetailsContext {
  holds: readonly PayrollHold[];
  payPeriod: { checkDate: Day; name: string };
  clientInfo: { companyId: string; companyName: string };
}

export type WireThresholdContext = Partial<WireTransfer>;
