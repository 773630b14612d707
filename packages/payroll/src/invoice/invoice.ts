import { optionalRecord } from '@vandrel/framework/answers';
import { get, restService } from '@vandrel/framework/rest-service';
import {
  asSeen,
  canSeeLastDigits,
  type Guards,
  rightCodes,
  rightsOrNone,
} from '@vandrel/framework/rights';
import { isEmptyObject } from 'es-toolkit';
import { kvxServiceAddress, kvxServiceOptions } from '../kvx/kvx';
import type { Invoice } from '../records/records';
import { noAnswer, requiredAnswer } from '../service/service';

/** The service may put some of the invoice's fields into a separate member. */
type SentInvoice = Invoice & { invoicePayment?: Partial<Invoice> };

const invoices = restService(
  kvxServiceAddress,
  {
    invoice: optionalRecord(
      requiredAnswer(
        get<SentInvoice & { invoice?: SentInvoice }>()('/invoicepayment/:caid', {
          timeout: 60_000,
          retryCount: 1,
        }),
      ),
    ),
  },
  kvxServiceOptions,
);

const guards: Guards<Invoice, 'companyAccounts'> = {
  existingBankAccount: {
    accountNumber: (number, { companyAccounts }) =>
      canSeeLastDigits(companyAccounts) ? number : null,
  },
};

/**
 * Loads the invoice that the company must pay before its payrolls are released. A paid invoice is
 * still returned for a while.
 */
export async function readInvoice(caid: string): Promise<Invoice | null> {
  const answer = await invoices.invoice({ caid });
  if (!answer || isEmptyObject(answer)) return null;
  const { existingBankAccount, invoicePayment, ...fields } = answer.invoice ?? answer;
  const invoice = { ...fields, ...invoicePayment };
  // An invoice without these fields can't be paid, so it is treated as an invalid response.
  if (!invoice.holdId || invoice.amount === undefined) throw noAnswer();
  const isAccountComplete =
    existingBankAccount?.accountNumber &&
    existingBankAccount.routingNumber &&
    existingBankAccount.accountTypeDisplayName;
  if (!isAccountComplete) return invoice;
  const rights = await rightsOrNone(caid, rightCodes);
  return asSeen(rights, guards, { ...invoice, existingBankAccount });
}
