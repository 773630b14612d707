import { optionalRecord } from '@vandrel/framework/answers';
import { get, restService } from '@vandrel/framework/rest-service';
import { asSeen, canSeeLastDigits, type Guards, rightCodes, rightsOrNone } from '@vandrel/framework/rights';
import { isEmptyObject } from 'es-toolkit';
import { kvxServiceAddress, kvxServiceOptions } from '../kvx/kvx';
import type { Invoice } from '../records/records';
import { noAnswer, requiredAnswer } from '../service/service';

/** What is to be paid may stand in a member of its own, beside the account, as it does where a payment is sent. */
type Told = Invoice & { invoicePayment?: Partial<Invoice> };

const invoices = restService(
  kvxServiceAddress,
  {
    invoice: optionalRecord(requiredAnswer(get<Told & { invoice?: Told }>()('/invoicepayment/:caid', { timeout: 60_000, retryCount: 1 }))),
  },
  kvxServiceOptions,
);

const guards: Guards<Invoice, 'companyAccounts'> = {
  existingBankAccount: { accountNumber: (number, { companyAccounts }) => (canSeeLastDigits(companyAccounts) ? number : null) },
};

/** What a company has to pay the firm before any of its payrolls is paid; the last one stays for a while once it is paid. */
export async function readInvoice(caid: string): Promise<Invoice | null> {
  const found = await invoices.invoice({ caid });
  if (!found || isEmptyObject(found)) return null;
  const { existingBankAccount: account, invoicePayment, ...beside } = found.invoice ?? found;
  const invoice = { ...beside, ...invoicePayment };
  // Nobody pays what they cannot see, nor from half an account.
  if (!invoice.holdId || invoice.amount === undefined) throw noAnswer();
  const isWhole = account?.accountNumber && account.routingNumber && account.accountTypeDisplayName;
  return isWhole ? asSeen(await rightsOrNone(caid, rightCodes), guards, { ...invoice, existingBankAccount: account }) : invoice;
}
