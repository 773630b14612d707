import type { NumberOrText } from './records';

/** A problem that would affect the next payroll until a user solves it. */
export interface PayrollInsight {
  insightId?: string;
  type: string;
  subtype?: string;
  /** The worker that it is about. Missing if it is about the company. */
  weid?: string;
  /** `recommendation` is what others in the same job earn. Null if the user may not see it. */
  details?: { recommendation?: NumberOrText | null };
}

export interface InsightWorker {
  weid: string;
  firstName?: string;
  lastName?: string;
  job?: string;
  /** Whether the pay is per hour or per pay period. */
  payType?: 'HOURLY' | 'SALARY';
  payFrequencyId?: string;
}

/** A worker's bank account. Only the last digits of the number are included. */
export interface BankAccount {
  bankName?: string;
  accountType?: string;
  accountNumber?: string;
  percent?: NumberOrText;
}

/** A worker's request to change their bank accounts. The company has to approve it. */
export interface BankChange {
  changeRequestId: string;
  weid: string;
  /** Date and time. */
  requestedAt?: string;
  /** The current accounts. Missing if the worker gets a paper check. */
  present?: BankAccount[];
  wished?: BankAccount[];
}

export interface CompanyAccount {
  clientAccountBankAccountId: string;
  bankName?: string;
  /** Only the last digits are visible. Null if the user may not see them either. */
  accountNumber: string | null;
  routingNumber: string;
  accountTypeDisplayName: string;
  /** The file that proves that the account belongs to the company. */
  documentName?: string;
}

/** An invoice from the firm. Until it is paid, none of the company's payrolls is released. */
export interface Invoice {
  /** The id of the hold that ends with the payment. */
  holdId: string;
  number?: string;
  clientAccountNumber: string;
  clientLegalName?: string;
  amount: NumberOrText;
  /** The service's name for the method. It is sent back with the payment. */
  paymentMethod?: string | null;
  /** A date without time. */
  dueDate?: string;
  /** Date and time. */
  paidAt?: string;
  existingBankAccount?: CompanyAccount;
}
