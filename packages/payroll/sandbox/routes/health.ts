import { markSandboxOnly, type Routes, refuse } from '@vandrel/sandbox/area';
import { banks } from '@vandrel/sandbox/banks';
import type { Invoice } from '../../src/records/records';
import type { BankChangeDecision } from '../health';
import { message, refuseWith } from '../messages';
import { canSeePay, mayPayInvoice } from '../rights';
import { type AreaRequest, change, contentAnswer } from './requests';

const largestFileSize = 5 * 1024 * 1024;

/** For requests that solve a problem. Staff can only look at problems. */
const changeUnlessStaff = (work: (asked: AreaRequest) => unknown) =>
  change((asked) => (asked.user.kind === 'staff' ? refuse(403) : work(asked)));

const withInvoice =
  (work: (invoice: Invoice, asked: AreaRequest) => unknown) => (asked: AreaRequest) => {
    const { invoice } = asked.book.health;
    return invoice ? work(invoice, asked) : refuse(404);
  };

function shownInvoice(invoice: Invoice | undefined) {
  if (!invoice) return contentAnswer({ invoice: null });
  const { existingBankAccount: account } = invoice;
  const existingBankAccount = account && markSandboxOnly(account, 'documentName');
  return contentAnswer({ invoice: markSandboxOnly({ ...invoice, existingBankAccount }, 'paidAt') });
}

const decisionByOperation: Readonly<Record<string, BankChangeDecision>> = {
  approveDirectDeposit: 'APPROVE',
  declineDirectDeposit: 'DECLINE',
};

export const payrollHealthRoutes: Routes<'payroll'> = {
  'GET /intelligentpayroll-rem/insights/:caid': (asked) => {
    const insights = asked.book.health.insights();
    return contentAnswer({
      insights: canSeePay(asked) ? insights : insights.map((one) => ({ ...one, details: {} })),
    });
  },
  'GET /intelligentpayroll-rem/insights/:caid/workers': ({ book }) =>
    contentAnswer({
      workers: book.health
        .workers()
        .map((one) => markSandboxOnly(one, 'job', 'payType', 'payFrequencyId')),
    }),

  'POST /people-rem/do/json/payRateRemote/savePayRate': changeUnlessStaff((asked) => {
    if (!canSeePay(asked)) return refuse(403);
    const { weid, payRate } = asked.body;
    const { amount, timePeriodType } = payRate;
    const refusal = asked.book.health.enterRate(
      weid,
      timePeriodType.id === 'PAY_PERIOD' ? 'SALARY' : 'HOURLY',
      amount,
    );
    return refusal ? refuseWith(refusal, asked) : null;
  }),

  'GET /intelligentpayroll-rem/bankchanges/:caid': ({ book }) =>
    contentAnswer({
      changes: book.health.bankChanges.map((one) =>
        markSandboxOnly(one, 'requestedAt', 'present', 'wished'),
      ),
    }),
  'POST /approvals-rem/do/json/DirectDepositRemote/:operation': changeUnlessStaff((asked) => {
    const { body, parameters, language, book, user } = asked;
    const decision = decisionByOperation[parameters['operation'] ?? ''];
    if (!decision || !book.health.heldChangeOf(body.changeRequestId)) return refuse(404);
    const refusal = book.health.decide(body.changeRequestId, decision, user);
    return refusal ? refuseWith(refusal, { language }) : null;
  }),

  'GET /intelligentpayroll-rem/invoicepayment/:caid': ({ book }) =>
    shownInvoice(book.health.invoice),
  'POST /intelligentpayroll-rem/invoicepayment/:caid': changeUnlessStaff(
    withInvoice((invoice, asked) => {
      if (!mayPayInvoice(asked.user)) return refuse(403);
      const { holdId, accountNumber, routingNumber } = asked.body;
      if (holdId !== invoice.holdId) return refuse(404);
      const isKnown =
        accountNumber === invoice.existingBankAccount?.accountNumber ||
        /^\d{4,17}$/.test(accountNumber);
      if (!isKnown || !banks[routingNumber]) return refuseWith('INVOICE114', asked);
      invoice.paidAt = asked.world.now().toISOString();
      return shownInvoice(invoice);
    }),
  ),
  'GET /intelligentpayroll-rem/bankname/:caid': ({
    parameters: { routingnumber = '' },
    language,
  }) => {
    const bankName = banks[routingnumber];
    return bankName
      ? contentAnswer({ banks: [{ bankName }] })
      : contentAnswer(null, [message({ id: 'INVOICE114' }, language)]);
  },
  'POST /paymentoptions-rem/clientaccounts/:caid/bankaccounts/:clientAccountBankAccountId/uploaddocument':
    changeUnlessStaff(
      withInvoice(async ({ existingBankAccount }, { request, parameters, language }) => {
        const form = await request.formData();
        const file = form.get('file');
        const accountId = parameters['clientAccountBankAccountId'];
        if (!existingBankAccount || existingBankAccount.clientAccountBankAccountId !== accountId)
          return refuse(404);
        if (
          !(file instanceof File) ||
          file.size > largestFileSize ||
          !/\.(pdf|png|jpe?g)$/i.test(file.name)
        ) {
          const fault = message({ id: 'FILE115' }, language);
          return Response.json({ errors: [fault], messages: [fault] }, { status: 422 });
        }
        // The standard test text for virus scanners.
        const text = await file.text();
        if (text.includes('EICAR-STANDARD-ANTIVIRUS-TEST-FILE')) {
          return Response.json({}, { status: 422, headers: { 'x-virus-id': 'EICAR' } });
        }
        existingBankAccount.documentName = file.name;
        return { documentName: file.name };
      }),
    ),
};
