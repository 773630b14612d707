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

/** An invoice also counts as paid when the service no longer lists it. */
const isPaid = (invoice: Invoice | null, { information }: Payment) =>
  invoice?.holdId !== information.invoicePayment.holdId || invoice.paidAt !== undefined;

/**
 * Pays invoices, each only once. The service recognizes a repeated payment by its hold, even one
 * from an earlier visit.
 */
export class InvoicePayments {
  static readonly registeredName = 'InvoicePayments';
  private readonly invoices = observable.map<string, Invoice | null>([], { deep: false });
  /**
   * Paid invoices by their hold. They are kept here because the service may still list them as
   * unpaid.
   */
  private readonly paidInvoices = new Map<string, Invoice>();
  private readonly paymentRequests = new IdempotentRequests<string, Payment, Invoice | null>({
    nameOf: (caid) => caid,
    send: async (caid, { information, bankType }) => {
      const paid = await makeInvoicePayment(caid, information, bankType);
      return { ...this.invoiceOf(caid)!, paidAt: new Date().toISOString(), ...paid };
    },
    find: readInvoice,
    hasArrived: isPaid,
    onStanding: (caid, invoice, hasArrived) => {
      if (invoice?.paidAt) this.paidInvoices.set(invoice.holdId, invoice);
      const paidInvoice = invoice && this.paidInvoices.get(invoice.holdId);
      this.invoices.set(caid, paidInvoice ?? invoice);
      if (hasArrived) tellChange('PAYROLL_HEALTH_CHANGED');
    },
  });

  invoiceOf(caid: string): Invoice | null {
    return this.invoices.get(caid) ?? null;
  }
  phaseOf(caid: string) {
    return this.paymentRequests.phaseOf(caid);
  }

  /**
   * Rejects if the service refuses the payment, or if the invoice has changed since. Nothing is
   * paid then.
   */
  async pay(caid: string, payment: Payment): Promise<void> {
    // A colleague may have paid the invoice since the page loaded it.
    await this.findOut(caid);
    const invoice = this.invoiceOf(caid);
    const { holdId, amount } = payment.information.invoicePayment;
    const isSame = invoice?.holdId === holdId && Number(invoice.amount) === Number(amount);
    if (invoice && !invoice.paidAt && !isSame) throw objection('qel.core.edit.theirsToo');
    if (!isPaid(invoice, payment)) await this.paymentRequests.send(caid, payment);
  }
  findOut(caid: string): Promise<void> {
    return this.paymentRequests.findOut(caid);
  }
}
