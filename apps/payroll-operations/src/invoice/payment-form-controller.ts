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

/** From which account an invoice is paid. */
export class PaymentFormController {
  bankType: BankType;
  account: BankNumbers = { accountNumber: '', routingNumber: '', accountTypeDisplayName: accountTypes[0] };
  storesAccount = false;
  /** Of the routing number that is entered: null where there is no such bank. */
  bankName: string | null | undefined = undefined;
  /** Of the form and of its messages. Another company may have an unpaid invoice, too. */
  readonly id: string;
  private readonly names = latest();
  private isThere = false;

  constructor(
    private readonly caid: string,
    private readonly payments = inject(InvoicePayments),
  ) {
    this.id = `invoice-payment ${caid}`;
    this.bankType = this.invoice?.existingBankAccount ? 'existing' : 'new';
    makeAutoObservable<this, 'names' | 'isThere'>(this, { names: false, isThere: false }, { autoBind: true, deep: false });
  }

  connect() {
    this.isThere = true;
    return [this.names.end, () => (this.isThere = false)];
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

  /** As the page shows it: it may have changed since the form was opened. */
  private get invoice(): Invoice | null {
    return this.payments.invoiceOf(this.caid);
  }

  async pay(): Promise<void> {
    const { id, invoice, account, bankType } = this;
    if (!invoice) return;
    const { clientAccountNumber, clientLegalName, amount, holdId, existingBankAccount } = invoice;
    inject(M3Service).getRegisteredClearMessagesHandler(id)?.();
    const forms = inject(FormManager);
    const wasDirty = forms.isDirty(id);
    forms.setPristine(id);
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
      inject(M3Service).tellFailure(id, error, clientLegalName);
      // It may be refused because the invoice is no longer what the page shows.
      void this.payments.findOut(this.caid).catch(() => undefined);
    }
    // Another account would have to be typed again.
    if (wasDirty && this.isThere && !this.invoice?.paidAt) forms.setDirty(id);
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
