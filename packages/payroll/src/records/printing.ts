import type { CheckTypeValue, NumberOrText, PayPeriod } from './records';

/**
 * A worker's check in the list for printing on site. Voided ones are left out, because they could
 * still be cashed.
 */
export interface CheckTotalRecord {
  checkId: string;
  workerPk: string;
  checkTypeId: CheckTypeValue;
  isPrinted?: boolean;
  /** Null if the user may not see it. */
  totalEarningAmount: NumberOrText | null;
}

/**
 * A vendor's check. The vendor's id is in one field before the payroll is processed, and in another
 * afterwards.
 */
export interface ThirdPartyCheckRecord {
  checkId: string;
  vendorId?: string;
  clientThirdPartyAgencyId?: string;
  vendorName: string;
  amount: NumberOrText | null;
  origCheckNumber: string | null;
  origCheckDate: string | null;
  checkTypeId: string;
}

/** The checks for a document: prepared ones of an open payroll, or those of a processed one. */
export interface OnsiteChecksRequest {
  alternateIds?: readonly string[];
  checkIds?: readonly string[];
  /** Only for a processed payroll: the ids of all stored documents, in the order of printing. */
  documentIds?: readonly string[];
  /** Date and time. It determines the date on the printed checks. */
  printDate: string;
}
export interface OnsiteChecksFile {
  fileName: string;
}
export interface OnsiteChecksStatus {
  status: 'STARTED' | 'COMPLETE' | 'FAILED';
}

/** A document with checks that was opened for printing. */
export interface PrintLogRecord {
  fileName: string;
  payeeNames?: readonly string[];
  /** When the document was first opened. The name of the user is below. */
  printedAt?: string;
  printedBy?: string;
}

/** The kinds of checks that a company prints on site. Kinds that are left out don't change. */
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
  /** Tells the service to change only these settings, and not the checks. */
  flagsOnly: true;
}
