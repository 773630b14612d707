import type { CalendarDate } from '@vandrel/framework/calendar-date';
import type { ServerMessage } from '@vandrel/framework/messages';
import type { Figure, PayPeriod } from './records';

/** Standard direct deposit, same-day direct deposit, real-time payment. */
export type PaymentMethod = 'ACH' | 'SDACH' | 'RTP';

interface HoursTotal {
  payComponentName?: string | null;
  hours?: Figure | null;
  /** They are noted, not paid. */
  isMemoHours?: boolean | null;
}
/** What is paid otherwise than by the hour. */
interface MiscellaneousTotal {
  payComponentName?: string | null;
  amount?: Figure | null;
}

/** A total that the user may not see is null here, and absent from `checkTotals`. */
export interface PayrollTotalsRecord {
  checkTotals: {
    totalChecks?: number | null;
    hours?: HoursTotal[] | null;
    totalHours?: Figure | null;
    /** With what is in `miscellaneous`: the rest is what the hours are paid with. */
    totalEarnings?: Figure | null;
    miscellaneous?: MiscellaneousTotal[] | null;
    totalMiscellaneous?: Figure | null;
  };
  payrollTotal?: { earningsDecimal?: Figure | null } | null;
  hasVendors?: boolean | null;
  vendorTotalDecimal?: Figure | null;
}

export interface ClientPayrollProduct {
  id: string;
  configurationOptions: number[];
}

export interface PayrollOverride {
  productComponentId: number;
  isBlocked: boolean;
}

/** The exceptions that are made for one pay period. */
export interface PayrollOverrides {
  payrollOverrides?: PayrollOverride[];
  isDirectDepositBlocked?: boolean;
  /** No time off builds up, or none is counted at all. */
  isTOABlocked?: boolean;
  isTOAAndTimeTakenBlocked?: boolean;
}

/** Allowed when there are no errors. */
export interface Eligibility {
  validationErrors?: string[] | null;
}

export interface ClientHoliday {
  /** The banks are closed as well. */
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
  /** Its name for us may be its `value`, and `name` one for people. */
  wireTransferType?: { value?: string; name?: WireTransferTypeName | (string & {}) | null } | null;
  /** The money has to be there by then. */
  wireTransferDate?: CalendarDate | null;
  wireTransferAmount?: Figure | null;
  /** Where a company sends it. */
  account?: { bankName?: string | null; routingNumber?: string | null; accountNumber?: string | null; reference?: string | null } | null;
}

export interface PayrollHold {
  /** -1: one that the service has no name for. */
  id?: number | null;
  message?: string | null;
}
export const staffReviewHoldId = 5;

/** What holds up the payment of a payroll. Known before it is submitted, too. */
export interface PayrollHoldsAnswer {
  payrollHolds?: PayrollHold[] | null;
  wireTransfer?: WireTransfer | null;
}

export interface SubmitPayrollAnswer {
  /** Chosen by the page. What is sent again under the same id is still one submission. Not every service tells it. */
  submissionId?: string;
  submittedAt?: string | null;
  submittedBy?: string | null;
  paymentMethod?: PaymentMethod | null;
  submitPayrollResponse?: WireTransfer | null;
  messages?: ServerMessage[] | null;
  /** What the company has to pay to others itself. */
  responsibilityToRemitMessages?: ServerMessage[] | null;
}

/** How it stands with the submission of a payroll, whoever asks and when. */
export interface SubmissionStanding {
  payPeriod: PayPeriod;
  holds?: PayrollHoldsAnswer | null;
  submission?: SubmitPayrollAnswer | null;
}

export interface SubmitPayrollRequest {
  submissionId: string;
  /** In place of the company's usual way to pay. */
  paymentOverride?: PaymentMethod;
  /** The submission that this one changes: the same payroll, paid another way. */
  replaces?: string;
}

export type ReportFormat = 'PDF' | 'CSV' | 'XLSX';
export type ReportStatus = 'INIT' | 'STARTED' | 'COMPLETE';

export interface DeliveryInfoAnswer {
  preprocessingReportsResponse?: {
    preProcReportItems?: { id: string; reportPreferences?: { csvAvailable?: boolean; excelAvailable?: boolean } | null }[] | null;
  } | null;
  isPreviewComplete?: boolean | null;
}

/** By report key: "PYRJRN_PDF". */
export interface ProcessingStatusAnswer {
  reports?: { report: string; status: 'STARTED' | 'COMPLETE' | 'FAILED' }[] | null;
}

/** A report that the company has put together for itself. */
export interface CustomReport {
  reportId: string;
  reportName?: string | null;
  formats?: ReportFormat[] | null;
}

/** A rule by which people see their checks only from a day on. */
export interface CheckStubBlock {
  checkStubRuleId: string;
  checkStubRuleName?: string | null;
}
