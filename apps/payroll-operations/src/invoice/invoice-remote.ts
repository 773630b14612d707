import { failureDataOf, recordWithEnvelope, textsInUserLanguage } from '@vandrel/framework/answers';
import type { OperationResponse } from '@vandrel/framework/data-operations';
import { RemoteOperationError } from '@vandrel/framework/errors';
import {
  messageStatusOf,
  type ServerMessage,
  type VandrelMessageGroup,
} from '@vandrel/framework/messages';
import { get, post, restService } from '@vandrel/framework/rest-service';
import { pickWithHidden } from '@vandrel/framework/rights';
import { checkFiles, faultMessagesOf, uploadFault } from '@vandrel/framework/upload';
import { kvxServiceAddress, kvxServiceOptions, withHeaders } from '@vandrel/payroll/kvx';
import type { CompanyAccount, Invoice, NumberOrText } from '@vandrel/payroll/records';
import { answerMessagesOf, noAnswer, requiredAnswer } from '@vandrel/payroll/service';
import { isEmptyObject, memoize } from 'es-toolkit';
import { mustHaveNoMessages } from '../shared/must-have-no-messages';

export interface BankNumbers {
  accountNumber: string;
  routingNumber: string;
  accountTypeDisplayName: string;
}
export interface PaymentInformation {
  invoicePayment: Pick<
    Invoice,
    'clientAccountNumber' | 'clientLegalName' | 'amount' | 'holdId' | 'paymentMethod'
  >;
  existingBankAccount?: CompanyAccount;
  newBankAccount: BankNumbers;
  storeBankInformation: boolean;
}
export type BankType = 'existing' | 'new';
interface InvoicePayment {
  clientAcctNbr: string;
  paymentAmount: NumberOrText;
  holdId: string;
  accountNumber: string | null;
  routingNumber: string;
  accountType: string;
  storeBankInformation: boolean;
  paymentMethod: string;
}

interface AnswerMessages {
  messages?: ServerMessage[];
}

const invoices = restService(
  kvxServiceAddress,
  {
    pay: recordWithEnvelope(
      requiredAnswer(
        post<{ invoice?: Invoice } & AnswerMessages, InvoicePayment>()('/invoicepayment/:caid', {
          timeout: 60_000,
          changesClient: true,
        }),
      ),
    ),
    bankName: recordWithEnvelope(
      get<{ banks?: { bankName: string }[] } & AnswerMessages>()(
        '/bankname/:caid?routingnumber=:routingnumber',
        { timeout: 20_000 },
      ),
    ),
  },
  kvxServiceOptions,
);

/**
 * Pays an invoice. Resolves with the paid invoice if the service returns it. It is safe to send
 * this again, as the service accepts only one payment for each hold.
 */
export async function makeInvoicePayment(
  caid: string,
  information: PaymentInformation,
  bankType: BankType,
): Promise<Invoice | undefined> {
  const { invoicePayment, existingBankAccount, newBankAccount, storeBankInformation } = information;
  const account = (bankType === 'existing' && existingBankAccount) || newBankAccount;
  const { invoice, messages } = await invoices.pay(
    { caid },
    {
      clientAcctNbr: invoicePayment.clientAccountNumber,
      paymentAmount: invoicePayment.amount,
      holdId: invoicePayment.holdId,
      ...pickWithHidden(account, ['accountNumber', 'routingNumber']),
      accountType: account.accountTypeDisplayName.toUpperCase(),
      storeBankInformation,
      paymentMethod: invoicePayment.paymentMethod || 'ACH',
    },
  );
  const errors = messages?.filter((message) => messageStatusOf(message) === 'ERROR');
  mustHaveNoMessages('The payment is refused.', errors);
  return invoice;
}

export const routingNumberLength = 9;

/** Resolves with `null` if no bank has this routing number, or the number is not complete. */
export async function lookUpBankName(
  caid: string | undefined,
  routingnumber: string,
): Promise<string | null> {
  if (!caid || routingnumber.length < routingNumberLength) return null;
  const { banks, ...answer } = await invoices.bankName({ caid, routingnumber });
  mustHaveNoMessages('Bank name lookup error', answerMessagesOf(answer));
  return banks?.[0]?.bankName ?? null;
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
    withHeaders(
      { 'X-vndl-bizpn': `${prefix}_uploadAccountDocument`, 'X-Requested-With': 'html5' },
      {
        ...textsInUserLanguage,
        read(response) {
          if (isEmptyObject(response.data) || /^\s*</.test(response.data)) throw noAnswer();
          return response;
        },
      },
    ),
  ),
);

/** Limits for a document that proves whose account it is. */
export const documentLimits = { accept: '.pdf,.png,.jpg,.jpeg', maxSizeMb: 5 };

/** Resolves with the service's whole response. Its `errors` say what is wrong with the document. */
export async function uploadAccountDocument(
  caid: string,
  clientAccountBankAccountId: string,
  file: File,
  prefix: string,
) {
  const form = new FormData();
  form.append('file', file);
  const [fault] = checkFiles([file], documentLimits).get(file) ?? [];
  if (fault) throw notSavedError({ qelCaid: caid, messageGroup: faultMessagesOf(fault) });
  try {
    return await documentsOf(prefix).upload({ caid, clientAccountBankAccountId }, form);
  } catch (cause) {
    const { errors = [] } = failureDataOf<{ errors: ServerMessage[] }>(cause);
    const messageGroup = (cause as RemoteOperationError).messageGroup ?? messagesOf(cause, errors);
    throw notSavedError({ qelCaid: caid, cause, errors, messageGroup });
  }
}

function messagesOf(cause: unknown, errors: ServerMessage[]): VandrelMessageGroup | undefined {
  if (errors.length > 0) return { messages: errors };
  const fault = uploadFault(cause);
  return fault && faultMessagesOf(fault);
}

interface NotSaved {
  qelCaid: string;
  cause?: unknown;
  errors?: ServerMessage[];
  messageGroup: VandrelMessageGroup | undefined;
}

/**
 * Errors are sent to analytics with their enumerable fields. These fields aren't enumerable, as
 * messages may contain names.
 */
const notSavedError = ({ qelCaid, cause, errors = [], messageGroup }: NotSaved) =>
  Object.defineProperties(new RemoteOperationError('Failed to save file', { cause, qelCaid }), {
    errors: { value: errors },
    messageGroup: { value: messageGroup, writable: true },
  });
