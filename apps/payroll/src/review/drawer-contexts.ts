import type { ReportPreference } from '../data/report-services';
import type { CustomReport, PaymentMethod, PayrollHold, WireTransfer } from '../remote';
import type { Report } from './reports/report-list';

export interface ManageReportsContext {
  clientId: string;
  payPeriodPk: string;
  selectedReports: readonly Report[];
  /** In all their forms. */
  accessibleReports: readonly Report[];
  /** Those of the company's own that have been added; left out for who may not see any. */
  customReports?: readonly CustomReport[];
  checkDate: string;
  gaDimension127: string;
}
/** What that drawer hands back. */
export interface ChosenReports {
  selection?: ReportPreference;
  customReports?: readonly CustomReport[];
}

/** From the review of a payroll; the dashboard brings company and pay period. */
export interface QuickPaymentOptionsContext {
  quickpaymentSelection: PaymentMethod;
  isOpenQuickPaymentOptionsTile: boolean;
  errorLoadingRtporSda?: boolean;
  isRtpDisabled?: boolean;
  isSdachDisabled?: boolean;
  defaultPaymentOptionForGA?: PaymentMethod;
  /** Of the intelligent payroll tile. */
  clientId?: string;
  payPeriodId?: string;
}
/** Neither is the standard way. */
export interface QuickPaymentOptions {
  rtpFlag: boolean;
  sdachFlag: boolean;
}

export interface PayrollDetailsContext {
  holds: readonly PayrollHold[];
  payPeriod: { checkDate: Date; name: string };
  clientInfo: { companyId: string; companyName: string };
}

export type WireThresholdContext = Partial<WireTransfer>;
