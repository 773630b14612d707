import type { CalendarDate } from '@vandrel/framework/calendar-date';
import type { ServerMessage } from '@vandrel/framework/messages';
import type { NumberOrText, PayPeriod } from './records';

/** Standard direct deposit, same-day direct deposit, or real-time payment. */
export type PaymentMethod = 'ACH' | 'SDACH' | 'RTP';

interface HoursTotal {
  payComponentName?: string | null;
  hours?: NumberOrText | null;
  /** True if the hours aren't paid. */
  isMemoHours?: boolean | null;
}
/** The total of an earning that isn't paid by the hour. */
interface MiscellaneousTotal {
  payComponentName?: string | null;
  amount?: NumberOrText | null;
}

/**
 * The totals of a payroll. Those that the user may not see are null here, and missing in
 * `checkTotals`.
 */
export interface PayrollTotalsRecord {
  checkTotals: {
    totalChecks?: number | null;
    hours?: HoursTotal[] | null;
    totalHours?: NumberOrText | null;
    /** Includes `miscellaneous`. The rest is the pay for hours. */
    totalEarnings?: NumberOrText | null;
    miscellaneous?: MiscellaneousTotal[] | null;
    totalMiscellaneous?: NumberOrText | null;
  };
  payrollTotal?: { earningsDecimal?: NumberOrText | null } | null;
  hasVendors?: boolean | null;
  vendorTotalDecimal?: NumberOrText | null;
}

export interface ClientPayrollProduct {
  id: string;
  configurationOptions: number[];
}

export interface PayrollOverride {
  productComponentId: number;
  isBlocked: boolean;
}

/** Exceptions for one pay period, such as another payment method. */
export interface PayrollOverrides {
  payrollOverrides?: PayrollOverride[];
  isDirectDepositBlocked?: boolean;
  /** True if no time off is accrued, or if the company doesn't track it. */
  isTOABlocked?: boolean;
  isTOAAndTimeTakenBlocked?: boolean;
}

/** The method is available if there are no errors. */
export interface Eligibility {
  validationErrors?: string[] | null;
}

export interface ClientHoliday {
  /** True if banks are closed on this day as well. */
  StandardHolidayIndicator?: boolean | null;
  clientHolidayObservedDate?: { month: number; date: number; year: number } | null;
}

export type WireTransferTypeName =
  | 'CLIENT_INIT_CORE'
  | 'CLIENT_INIT_ASO'
  | 'CLIENT_INIT_PEO_NON_KDS_WIRE'
  | 'CLIENT_INIT_PEO_KDS_WIRE'
  | 'VNDL_INIT_CORE'
  | 'VNDL_INIT_ASO'
  | 'VNDL_INIT_PEO_KDS';

export interface WireTransfer {
  /** The type may be in `value`, with a description in `name`. */
  wireTransferType?: { value?: string; name?: WireTransferTypeName | (string & {}) | null } | null;
  /** The date by which the money must arrive. */
  wireTransferDate?: CalendarDate | null;
  wireTransferAmount?: NumberOrText | null;
  /** The account to which the company sends the money. */
  account?: {
    bankName?: string | null;
    routingNumber?: string | null;
    accountNumber?: string | null;
    reference?: string | null;
  } | null;
}

export interface PayrollHold {
  /** -1 means that the service has no name for the hold. */
  id?: number | null;
  message?: string | null;
}
export const staffReviewHoldId = 5;

/** What delays the payment of a payroll. Also available before it is submitted. */
export interface PayrollHoldsAnswer {
  payrollHolds?: PayrollHold[] | null;
  wireTransfer?: WireTransfer | null;
}

export interface SubmitPayrollAnswer {
  /**
   * Created by the page. A repeated request with the same id is still one submission. Some services
   * don't return it.
   */
  submissionId?: string;
  submittedAt?: string | null;
  submittedBy?: string | null;
  paymentMethod?: PaymentMethod | null;
  submitPayrollResponse?: WireTransfer | null;
  messages?: ServerMessage[] | null;
  /** Messages about amounts that the company has to pay to others itself. */
  responsibilityToRemitMessages?: ServerMessage[] | null;
}

/** The state of a payroll's submission, whoever submitted it. */
export interface SubmissionState {
  payPeriod: PayPeriod;
  holds?: PayrollHoldsAnswer | null;
  submission?: SubmitPayrollAnswer | null;
}

export interface SubmitPayrollRequest {
  submissionId: string;
  paymentOverride?: PaymentMethod;
  /** The id of the submission that this one replaces, to change the payment method. */
  replaces?: string;
}

export type ReportFormat = 'PDF' | 'CSV' | 'XLSX';
export type ReportStatus = 'INIT' | 'STARTED' | 'COMPLETE';

export interface DeliveryInfoAnswer {
  preprocessingReportsResponse?: {
    preProcReportItems?:
      | {
          id: string;
          reportPreferences?: { csvAvailable?: boolean; excelAvailable?: boolean } | null;
        }[]
      | null;
  } | null;
  isPreviewComplete?: boolean | null;
}

/** The status of each report, by report key, such as "PYRJRN_PDF". */
export interface ProcessingStatusAnswer {
  reports?: { report: string; status: 'STARTED' | 'COMPLETE' | 'FAILED' }[] | null;
}

/** A report that the company has created itself. */
export interface CustomReport {
  reportId: string;
  reportName?: string | null;
  formats?: ReportFormat[] | null;
}

/** A rule that hides checks from workers until a certain day. */
export interface CheckStubBlock {
  checkStubRuleId: string;
  checkStubRuleName?: string | null;
}
