import type { Figure } from './records';

/** Something that would go wrong with the next payroll, until somebody settles it. */
export interface PayrollInsight {
  insightId?: string;
  type: string;
  subtype?: string;
  /** Of the person that it is about; some are about the company. */
  weid?: string;
  /** What others in the same job get; null for a user who may not see it. */
  details?: { recommendation?: Figure | null };
}

export interface InsightWorker {
  weid: string;
  firstName?: string;
  lastName?: string;
  job?: string;
  /** By the hour, or by the pay period. */
  payType?: 'HOURLY' | 'SALARY';
  /** The company's. */
  payFrequencyId?: string;
}

/** Where somebody's pay goes; of the account number only the last digits. */
export interface BankAccount {
  bankName?: string;
  accountType?: string;
  accountNumber?: string;
  percent?: Figure;
}

/** Somebody wants their pay on other accounts, and the company has to agree. */
export interface BankChange {
  changeRequestId: string;
  weid: string;
  /** A moment. */
  requestedAt?: string;
  /** None yet: a paper check. */
  present?: BankAccount[];
  wished?: BankAccount[];
}

/** An account that the company pays the firm from. */
export interface CompanyAccount {
  clientAccountBankAccountId: string;
  bankName?: string;
  /** All but the last digits hidden; null for a user who may not see these either. */
  accountNumber: string | null;
  routingNumber: string;
  accountTypeDisplayName: string;
  /** What the company has sent to show that the account is its own. */
  documentName?: string;
}

/** As long as it isn't paid, no payroll of the company is released. */
export interface Invoice {
  /** Of the hold that ends with the payment. */
  holdId: string;
  number?: string;
  clientAccountNumber: string;
  clientLegalName?: string;
  amount: Figure;
  /** As the service names it: it goes back with the payment. */
  paymentMethod?: string | null;
  /** A calendar day. */
  dueDate?: string;
  /** A moment. */
  paidAt?: string;
  existingBankAccount?: CompanyAccount;
}
