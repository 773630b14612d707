import type { CheckTypeValue, Figure, PayPeriod } from './records';

/** A worker's check on the list of those that a company prints itself. Voided ones are left out: on paper they could be cashed. */
export interface CheckTotalRecord {
  checkId: string;
  workerPk: string;
  checkTypeId: CheckTypeValue;
  isPrinted?: boolean;
  /** Null for a user who may not see it. */
  totalEarningAmount: Figure | null;
}

/** A vendor's. Before a payroll is processed it names the vendor in one field, afterwards in another. */
export interface ThirdPartyCheckRecord {
  checkId: string;
  vendorId?: string;
  clientThirdPartyAgencyId?: string;
  vendorName: string;
  amount: Figure | null;
  origCheckNumber: string | null;
  origCheckDate: string | null;
  checkTypeId: string;
}

/** Of which checks a document is wanted: those of one payroll that were made ready, or that have been processed. */
export interface OnsiteChecksRequest {
  alternateIds?: readonly string[];
  checkIds?: readonly string[];
  /** Of a processed payroll: all that the service keeps of its checks, in the order in which they are printed. */
  documentIds?: readonly string[];
  /** The moment that gives the day printed on them. */
  printDate: string;
}
export interface OnsiteChecksFile {
  fileName: string;
}
export interface OnsiteChecksStatus {
  status: 'STARTED' | 'COMPLETE' | 'FAILED';
}

/** A document with checks that somebody has opened to print it. */
export interface PrintLogRecord {
  fileName: string;
  payeeNames?: readonly string[];
  /** The moment at which it was opened first, and by whom. */
  printedAt?: string;
  printedBy?: string;
}

/** Whole kinds of checks that a company prints itself. Of those that are left out nothing changes. */
export interface OnsitePrintKinds {
  negotiableChecksOnly: boolean;
  regularChecks: boolean;
  preCalculatedChecks: boolean;
  vendorChecks: boolean;
  automatedVendorChecks: boolean;
  agencyChecks: boolean;
}

export interface OnsitePrintFlagsRequest extends OnsitePrintKinds {
  clientId: string;
  payPeriod: PayPeriod;
  /** The checks themselves stay as they are. */
  flagsOnly: true;
}
