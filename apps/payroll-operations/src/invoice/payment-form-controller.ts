import { latest, OVERTAKEN } from '@vandrel/core/latest';
import { ValidationError } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { M3Service } from '@vandrel/framework/server-messages';
import { Tracker } from '@vandrel/framework/tracking';
import type { Invoice } from '@vandrel/payroll/records';
import { makeAutoObservable, runInAction } from 'mobx';
import { InvoicePayments } from './invoice-payments';
import { type BankNumbers, type BankType, lookUpBankName } from './invoice-remote';

export const accountTypes = ['Checking', 'Savings'] as const;
export const formId = 'invoice-payment';

/** From which account an invoice is paid. */
export class PaymentFormController {
  bankType: BankType;
  account: BankNumbers = { accountNumber: '', routingNumber: '', accountTypeDisplayName: accountTypes[0] };
  storesAccount = false;
  /** Of the routing number that is entered: null where there is no such bank. */
  bankName: string | null | undefined = undefined;
  private readonly names = latest();

  constructor(
    private readonly caid: string,
    private readonly invoice: Invoice,
    private readonly payments = inject(InvoicePayments),
  ) {
    this.bankType = invoice.existingBankAccount ? 'existing' : 'new';
    makeAutoObservable<this, 'names'>(this, { names: false }, { autoBind: true, deep: false });
  }

  connect() {
    return this.names.end;
  }

  choose(bankType: string) {
    this.bankType = bankType as BankType;
  }
  setStoresAccount(stores: boolean) {
    this.storesAccount = stores;
  }
  setAccountNumber(accountNumber: string) {
    this.account = { ...this.account, accountNumber };
  }
  setAccountType(accountTypeDisplayName: string) {
    this.account = { ...this.account, accountTypeDisplayName };
  }
  setRoutingNumber(routingNumber: string) {
    this.account = { ...this.account, routingNumber };
    void this.nameBank(routingNumber.trim());
  }

  async pay(): Promise<void> {
    const { invoice, account, bankType } = this;
    const { clientAccountNumber, clientLegalName, amount, holdId, existingBankAccount } = invoice;
    inject(M3Service).getRegisteredClearMessagesHandler(formId)?.();
    inject(FormManager).setPristine(formId);
    const { accountNumber, routingNumber } = account;
    const newBankAccount = { ...account, accountNumber: accountNumber.trim(), routingNumber: routingNumber.trim() };
    const information = {
      invoicePayment: { clientAccountNumber, clientLegalName, amount, holdId },
      existingBankAccount,
      newBankAccount,
      storeBankInformation: bankType === 'new' && this.storesAccount,
    };
    try {
      await this.payments.pay(this.caid, { information, bankType });
    } catch (error) {
      inject(FormManager).setDirty(formId);
      inject(M3Service).showFailure(formId, error);
    }
  }

  private async nameBank(routingNumber: string) {
    this.bankName = undefined;
    try {
      const name = await this.names.take(lookUpBankName(this.caid, routingNumber));
      if (name !== OVERTAKEN && routingNumber.length >= 9) this.takeName(name);
    } catch (error) {
      // Without its name the payment goes all the same.
      if (error instanceof ValidationError) this.takeName(null);
      else Tracker.errors.log(error);
    }
  }
  private takeName(name: string | null) {
    runInAction(() => {
      this.bankName = name;
    });
  }
}
