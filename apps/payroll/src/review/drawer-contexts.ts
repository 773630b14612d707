import type { Day } from '@vandrel/core/day';
import type {
  CustomReport,
  PaymentMethod,
  PayrollHold,
  WireTransfer,
} from '@vandrel/payroll/records';
import type { Report } from './reports/report-list';
import type { ReportPreference } from './reports/report-services';

export interface ManageReportsContext {
  clientId: string;
  payPeriodPk: string;
  selectedReports: readonly Report[];
  /** The firm's reports, with all available formats. */
  accessibleReports: readonly Report[];
  /** The company's own reports that are selected. Missing if the user may not see any. */
  customReports?: readonly CustomReport[];
  checkDate: string;
  gaDimension127: string;
}
/** What the drawer returns. */
export interface ChosenReports {
  selection?: ReportPreference;
  customReports?: readonly CustomReport[];
}

/**
 * Opens the drawer for payment methods. The dashboard must set the company and pay period. The
 * review doesn't.
 */
export interface QuickPaymentOptionsContext {
  quickpaymentSelection: PaymentMethod;
  isOpenQuickPaymentOptionsTile: boolean;
  errorLoadingRtporSda?: boolean;
  isRtpDisabled?: boolean;
  isSdachDisabled?: boolean;
  defaultPaymentOptionForGA?: PaymentMethod;
  /** Set by the dashboard's tile. */
  clientId?: string;
  payPeriodId?: string;
}
/** The chosen payment method. If both flags are false, it is the standard method. */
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
