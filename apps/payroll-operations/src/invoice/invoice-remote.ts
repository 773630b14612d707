import { withoutGaps, withoutNulls } from '@vandrel/framework/answers';
import type { OperationResponse } from '@vandrel/framework/data-operations';
import { RemoteOperationError, ValidationError } from '@vandrel/framework/errors';
import { type ServerMessage, statusOf, type VandrelMessageGroup } from '@vandrel/framework/messages';
import { get, post, restService } from '@vandrel/framework/rest-service';
import { checkFiles, sayFault, uploadFault } from '@vandrel/framework/upload';
import type { Figure, Invoice } from '@vandrel/payroll/records';
import { isEmptyObject, mapValues, memoize } from 'es-toolkit';
import { answerIn, kvx, kvxOptions, noAnswer } from '../shared/kvx';

export interface BankNumbers {
  accountNumber: string;
  routingNumber: string;
  accountTypeDisplayName: string;
}
export interface PaymentInformation {
  invoicePayment: { clientAccountNumber: string; clientLegalName?: string; amount: Figure; holdId: string; paymentMethod?: string };
  existingBankAccount?: BankNumbers;
  newBankAccount: BankNumbers;
  storeBankInformation: boolean;
}
export type BankType = 'existing' | 'new';

type InvoiceAnswer = { invoice: Invoice | null };

/** Its messages are what it has against the request, also where the answer counts as one. They name no account. */
const refusing = (message: string, isFault: (one: ServerMessage) => boolean) => (response: OperationResponse) => {
  const { content, messages } = answerIn(response, withoutGaps);
  // An invoice that is null says that there is none, and one that is left out says nothing.
  if (!messages?.some(isFault)) return content ? mapValues(content, (one) => one && withoutNulls(one)) : null;
  throw Object.defineProperty(new ValidationError(message), 'messageGroup', { value: { messages }, writable: true });
};

const invoices = restService(
  kvx,
  {
    invoice: get<InvoiceAnswer | null>()('/invoicepayment/:caid', { timeout: 60_000, retryCount: 1 }),
    pay: post<Partial<InvoiceAnswer> | null, object>()('/invoicepayment/:caid', { timeout: 60_000, changesClient: true }),
  },
  { ...kvxOptions, read: refusing('The payment is refused.', (one) => statusOf(one) === 'ERROR') },
);
const banks = restService(
  kvx,
  { name: get<{ banks?: { bankName: string }[] } | null>()('/bankname/:caid?routingnumber=:routingnumber', { timeout: 20_000 }) },
  { ...kvxOptions, read: refusing('Bank name lookup error', () => true) },
);

export async function readInvoice(caid: string): Promise<Invoice | null> {
  const answer = await invoices.invoice({ caid });
  if (!answer?.invoice) {
    if (answer && answer.invoice === undefined) throw noAnswer();
    return null;
  }
  const { existingBankAccount: account, ...invoice } = answer.invoice;
  // Nobody pays what they cannot see, nor from half an account.
  if (!invoice.holdId || invoice.amount === undefined) throw noAnswer();
  const isWhole = account?.accountNumber && account.routingNumber && account.accountTypeDisplayName;
  return { ...invoice, ...(isWhole && { existingBankAccount: account }) };
}

/** What the service says once it has accepted it. Sent again for the same hold, it is the same payment. */
export function makeInvoicePayment(
  caid: string,
  information: PaymentInformation,
  bankType: BankType,
): Promise<Partial<InvoiceAnswer> | null> {
  const { invoicePayment, existingBankAccount, newBankAccount, storeBankInformation } = information;
  const account = (bankType === 'existing' && existingBankAccount) || newBankAccount;
  return invoices.pay(
    { caid },
    {
      clientAcctNbr: invoicePayment.clientAccountNumber,
      paymentAmount: invoicePayment.amount,
      holdId: invoicePayment.holdId,
      accountNumber: account.accountNumber,
      routingNumber: account.routingNumber,
      accountType: account.accountTypeDisplayName.toUpperCase(),
      storeBankInformation,
      paymentMethod: invoicePayment.paymentMethod ?? 'ACH',
    },
  );
}

/** Null where there is none, or not enough to look for. */
export async function lookUpBankName(caid: string | undefined, routingnumber: string): Promise<string | null> {
  if (!caid || routingnumber.length < 9) return null;
  const answer = await banks.name({ caid, routingnumber });
  return answer?.banks?.[0]?.bankName ?? null;
}

const documentsOf = memoize((prefix: string) =>
  restService(
    'tovlik.paymentoptions.remote.url',
    {
      upload: post<OperationResponse, FormData>()(
        '/paymentoptions-rem/clientaccounts/:caid/bankaccounts/:clientAccountBankAccountId/uploaddocument',
        { withCredentials: false, changesClient: true },
      ),
    },
    {
      headers: () => ({ ...kvxOptions.headers(), 'X-vndl-bizpn': `${prefix}_uploadAccountDocument`, 'X-Requested-With': 'html5' }),
      read(response) {
        if (isEmptyObject(response.data) || /^\s*</.test(response.data)) throw noAnswer();
        return response;
      },
    },
  ),
);

/** Of a document that shows whose an account is. */
export const documentLimits = { accept: '.pdf,.png,.jpg,.jpeg', maxSizeMb: 5 };

/** Resolves with the service's whole response. `errors` is what it has against the document. */
export async function uploadAccountDocument(caid: string, clientAccountBankAccountId: string, file: File, prefix: string) {
  const form = new FormData();
  form.append('file', file);
  const fault = checkFiles([file], documentLimits).get(file);
  if (fault) throw notSaved(caid, undefined, [], sayFault(fault));
  try {
    return await documentsOf(prefix).upload({ caid, clientAccountBankAccountId }, form);
  } catch (cause) {
    const { causedBy, messageGroup } = cause as RemoteOperationError;
    const errors = Array.isArray(causedBy?.data?.errors) ? causedBy.data.errors : [];
    const found = uploadFault(cause);
    const said = errors.length > 0 ? { messages: errors } : found && sayFault(found);
    throw notSaved(caid, cause, errors, messageGroup ?? said);
  }
}

/** Errors are tracked field by field, and messages may name somebody. */
const notSaved = (qelCaid: string, cause: unknown, errors: ServerMessage[], messageGroup?: VandrelMessageGroup) =>
  Object.defineProperties(new RemoteOperationError('Failed to save file', { cause, qelCaid }), {
    errors: { value: errors },
    messageGroup: { value: messageGroup, writable: true },
  });
