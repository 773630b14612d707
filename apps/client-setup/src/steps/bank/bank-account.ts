import { digitsIn } from '@vandrel/company/account-numbers';
import type { WorkingCompany } from '@vandrel/company/identity';
import { companyProfile, type StoredBankAccount } from '@vandrel/company/profile';
import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { KnownRecord } from '@vandrel/framework/known-record';
import { observed } from '@vandrel/framework/observed';
import { Tracker } from '@vandrel/framework/tracking';
import { isEqual } from 'es-toolkit';

export interface NewBankAccount {
  routingNumber: string;
  bankAccountNumber: string;
  nextCheckNumber: string;
  /**
   * "yes" if the account sends payments to other countries or receives them from there, else "no".
   * Empty until the user has answered.
   */
  isInternational: string;
}
export const newBankAccount: NewBankAccount = {
  routingNumber: '',
  bankAccountNumber: '',
  nextCheckNumber: '',
  isInternational: '',
};

type Company = Pick<WorkingCompany, 'caid' | 'cltAcctNbr' | 'userGuid'>;

export const loadAccounts = async ({ caid, cltAcctNbr }: Company): Promise<StoredBankAccount[]> => {
  const bankAccounts = await companyProfile.bankAccounts({ caid, cltAcctNbr });
  return bankAccounts.map((account) => ({
    ...account.banks?.[0],
    ...account,
  }));
};

/** Returns the last 4 digits. The other digits of an account number are never shown. */
export const lastDigits = (accountNumber = ''): string => digitsIn(accountNumber).slice(-4);

/**
 * Saves the account from which the company will pay. Only one is created, even if several users or
 * windows save at the same time.
 */
export class BankAccountEditor {
  /** The bank that has the entered routing number. */
  bankName: string | undefined = undefined;
  private readonly lookUps = latestCallGuard();
  private readonly knownAccount = new KnownRecord<NewBankAccount | undefined>(undefined);

  constructor(private readonly company: Company) {
    observed(this);
  }

  connect() {
    return this.lookUps.end;
  }

  async lookUp(routingNumber: string): Promise<void> {
    this.bankName = undefined;
    try {
      const name = await this.lookUps.take(this.bankNameOf(routingNumber));
      if (name !== OVERTAKEN) this.bankName = name;
    } catch (error) {
      Tracker.errors.log(error);
    }
  }

  /**
   * Saves the account. `isOurs` is false if another user has entered a different account in the
   * meantime.
   */
  async save(account: NewBankAccount): Promise<{ isOurs: boolean }> {
    let storedAccount: StoredBankAccount | undefined;
    const hasAccount = async () => {
      [storedAccount] = await loadAccounts(this.company);
      return storedAccount !== undefined;
    };
    const hadAccount = await hasAccount();
    const wasSentBefore = this.knownAccount.possible.some((sent) => isEqual(sent, account));
    if (!hadAccount)
      await new IdempotentRequest().send(
        () => this.knownAccount.send(account, () => this.add(account)),
        hasAccount,
      );
    if (!storedAccount) return { isOurs: true };
    return { isOurs: isSameAccount(storedAccount, account) ?? (!hadAccount || wasSentBefore) };
  }

  private add({ isInternational, ...numbers }: NewBankAccount) {
    const { caid, cltAcctNbr } = this.company;
    return companyProfile.addBankAccount(
      { caid, cltAcctNbr },
      {
        ...numbers,
        accountTypeDisplayName: 'Checking',
        cltAcctNbr,
        internationalACHTrans: isInternational === 'yes',
      },
    );
  }

  private async bankNameOf(routingNumber: string): Promise<string | undefined> {
    if (routingNumber.length < 9) return undefined;
    const { caid, cltAcctNbr, userGuid: guid } = this.company;
    const [bank] = await companyProfile.bank({ caid, cltAcctNbr, guid, rte: routingNumber });
    return bank?.bankName;
  }
}

/** Undefined if the service doesn't return the account's numbers. */
function isSameAccount(
  storedAccount: StoredBankAccount,
  { routingNumber, bankAccountNumber }: NewBankAccount,
): boolean | undefined {
  if (!storedAccount.routingNumber || !storedAccount.bankAccountNumber) return undefined;
  return (
    storedAccount.routingNumber === routingNumber &&
    lastDigits(storedAccount.bankAccountNumber) === lastDigits(bankAccountNumber)
  );
}
