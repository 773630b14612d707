import type { Figure } from './records';

/** Somebody who has been paid: a vendor, a company that works for this one, or a person. */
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

/** Who pays out a Solvetta check says how far it is. */
export type SolvettaStatus = 'OUTSTANDING' | 'CASHED';

interface ProcessedCheckRecord {
  checkNbr?: string | number | null;
  solvettaStatus?: SolvettaStatus | null;
  /** Null for a user who may not see it. */
  netPayAmount?: Figure | null;
}
/** A worker's checks, by pay period. */
export interface ProcessedPayPeriodRecord {
  payPeriodID: number;
  /** "2026-12-31", as below. */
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

/** A pay period where only its check date matters. */
export interface PayPeriodOnDay {
  payPeriodId: number;
  checkDate?: string;
}

/** Which check is taken back, why, and with which payroll. Sent again, it takes back nothing more. */
export interface VoidCheckRequest {
  payeeId: string;
  stubId: string;
  payPeriodId: string;
  voidPayPeriodId: string;
  voidReasonCode: string;
  voidSubReasonCode?: string;
}

/** VOIDED: it has been taken back. VOID: it is what takes back another one, and its figures are negative. */
type CheckStubStatus = 'PAID' | 'VOIDED' | 'VOID';
export type CheckStubKind = 'DIRECT_DEPOSIT' | 'CHECK' | 'SOLVETTA';

export interface CheckStubRecord {
  id: string;
  payPeriodPk?: string;
  payee?: PaidPayeeRecord | null;
  /** Of one that takes back another, that one's. */
  checkNumber?: string | null;
  checkDate?: string | null;
  startDate?: string | null;
  endDate?: string | null;
  kind?: CheckStubKind | null;
  status?: CheckStubStatus | null;
  isVoidable?: boolean | null;
  /** Null for a user who may not see it, as are all amounts below. */
  netPayAmount?: Figure | null;
}
/** With what it has been in the year up to then. */
export interface CheckStubLine {
  name?: string | null;
  hours?: Figure | null;
  amount?: Figure | null;
  yearToDate?: Figure | null;
}
export interface CheckStubDetails extends CheckStubRecord {
  grossAmount?: Figure | null;
  taxAmount?: Figure | null;
  deductionAmount?: Figure | null;
  earnings?: CheckStubLine[] | null;
  taxes?: CheckStubLine[] | null;
  deductions?: CheckStubLine[] | null;
  /** There are some, but none that can be shown: the list is empty then. */
  allEarningsAreInvalid?: boolean;
  allWitholdingsAreInvalid?: boolean;
  allDeductionsAreInvalid?: boolean;
}

/** The latest ones, as the dashboard shows them. The service may leave out any of it. */
export interface CheckStubPreview {
  id?: string | null;
  netPayAmount?: Figure | null;
  checkDate?: string | null;
  payPeriodPk?: string | null;
}
