import type { NumberOrText } from './records';

/** A payee who has been paid: a vendor, a contractor company, or a person. */
export interface PaidPayeeRecord {
  isVendor?: boolean;
  vendorId?: string;
  vendorName?: string;
  workerId?: string;
  workerRefNbr?: string;
  indepContractorCompanyName?: string;
  preferredLastName?: string;
  workerNameLast?: string;
  workerNickname?: string;
  workerNameFirst?: string;
  workerNameMiddleInitial?: string;
  photoId?: string;
}

/** The status of a Solvetta check. It comes from the company that pays it out. */
export type SolvettaStatus = 'OUTSTANDING' | 'CASHED';

interface ProcessedCheckRecord {
  checkNbr?: string | number | null;
  solvettaStatus?: SolvettaStatus | null;
  /** Null if the user may not see it. */
  netPayAmount?: NumberOrText | null;
}
export interface ProcessedPayPeriodRecord {
  payPeriodID: number;
  /** In the format "2026-12-31", like the dates below. */
  checkDate?: string;
  workers?: { workerID?: string; checks?: ProcessedWorkerCheckRecord[] }[];
}
interface ProcessedWorkerCheckRecord extends ProcessedCheckRecord {
  workerPeriodCheckID: number;
  isSolvetta?: boolean;
  isDirectDeposit?: boolean;
}
export interface ProcessedVendorCheckRecord extends ProcessedCheckRecord {
  payPeriodId: number;
  checkId: number;
  checkDate?: string;
  solvettaIndicator?: boolean;
}

export interface PayPeriodOnDay {
  payPeriodId: number;
  checkDate?: string;
}

/** Voids a check. A repeated request has no further effect. */
export interface VoidCheckRequest {
  payeeId: string;
  stubId: string;
  payPeriodId: string;
  voidPayPeriodId: string;
  voidReasonCode: string;
  voidSubReasonCode?: string;
}

/**
 * VOIDED means that the check was voided. VOID means that it voids another check, and has negative
 * figures.
 */
type CheckStubStatus = 'PAID' | 'VOIDED' | 'VOID';
export type CheckStubKind = 'DIRECT_DEPOSIT' | 'CHECK' | 'SOLVETTA';

export interface CheckStubRecord {
  id: string;
  payPeriodPk?: string;
  payee?: PaidPayeeRecord | null;
  /** For a voiding check, this is the number of the voided one. */
  checkNumber?: string | null;
  checkDate?: string | null;
  startDate?: string | null;
  endDate?: string | null;
  kind?: CheckStubKind | null;
  status?: CheckStubStatus | null;
  isVoidable?: boolean | null;
  /** Null if the user may not see it. This applies to all amounts below. */
  netPayAmount?: NumberOrText | null;
}
/** A line of a check stub, with its total for the year so far. */
export interface CheckStubLine {
  name?: string | null;
  hours?: NumberOrText | null;
  amount?: NumberOrText | null;
  yearToDate?: NumberOrText | null;
}
export interface CheckStubDetails extends CheckStubRecord {
  grossAmount?: NumberOrText | null;
  taxAmount?: NumberOrText | null;
  deductionAmount?: NumberOrText | null;
  earnings?: CheckStubLine[] | null;
  taxes?: CheckStubLine[] | null;
  deductions?: CheckStubLine[] | null;
  /** True if there are earnings, but none can be displayed. The list is empty then. */
  allEarningsAreInvalid?: boolean;
  allWitholdingsAreInvalid?: boolean;
  allDeductionsAreInvalid?: boolean;
}

/** One of the latest checks, as the dashboard shows them. The service may omit any field. */
export interface CheckStubPreview {
  id?: string | null;
  netPayAmount?: NumberOrText | null;
  checkDate?: string | null;
  payPeriodPk?: string | null;
}
