import { objection } from '@vandrel/framework/errors';
import { tellChange } from '@vandrel/framework/eventing';
import { IdempotentRequests } from '@vandrel/framework/idempotent-requests';
import { readInvoice } from '@vandrel/payroll/invoice';
import type { Invoice } from '@vandrel/payroll/records';
import { observable } from 'mobx';
import { type BankType, makeInvoicePayment, type PaymentInformation } from './invoice-remote';

interface Payment {
  information: PaymentInformation;
  bankType: BankType;
}

/** One that is no longer asked for is paid, too. */
const isPaid = (invoice: Invoice | null, { information }: Payment) =>
  invoice?.holdId !== information.invoicePayment.holdId || invoice.paidAt !== undefined;

/** Pays invoices, each once. By its hold the service knows a payment again, also one of an earlier visit. */
export class InvoicePayments {
  static readonly registeredName = 'InvoicePayments';
  private readonly invoices = observable.map<string, Invoice | null>([], { deep: false });
  /** By their holds. A service may go on listing them, and not say that they are paid. */
  private readonly paid = new Map<string, Invoice>();
  private readonly sent = new IdempotentRequests<string, Payment, Invoice | null>({
    nameOf: (caid) => caid,
    send: async (caid, { information, bankType }) => {
      const paid = await makeInvoicePayment(caid, information, bankType);
      return { ...this.invoiceOf(caid)!, paidAt: new Date().toISOString(), ...paid };
    },
    find: readInvoice,
    hasArrived: isPaid,
    onStanding: (caid, invoice, hasArrived) => {
      if (invoice?.paidAt) this.paid.set(invoice.holdId, invoice);
      this.invoices.set(caid, (invoice && this.paid.get(invoice.holdId)) ?? invoice);
      if (hasArrived) tellChange('PAYROLL_HEALTH_CHANGED');
    },
  });

  /** As it is known to stand. */
  invoiceOf(caid: string): Invoice | null {
    return this.invoices.get(caid) ?? null;
  }
  phaseOf(caid: string) {
    return this.sent.phaseOf(caid);
  }

  /** Rejects when the service refuses it, or there is something else to pay by now: then nothing is paid. */
  async pay(caid: string, payment: Payment): Promise<void> {
    // A colleague may have paid it since it was shown here.
    await this.findOut(caid);
    const invoice = this.invoiceOf(caid);
    const { holdId, amount } = payment.information.invoicePayment;
    if (invoice && !invoice.paidAt && (invoice.holdId !== holdId || Number(invoice.amount) !== Number(amount)))
      throw objection('qel.core.edit.theirsToo');
    if (!isPaid(invoice, payment)) await this.sent.send(caid, payment);
  }
  findOut(caid: string): Promise<void> {
    return this.sent.findOut(caid);
  }
}
