import { type Routes, refuse } from '@vandrel/sandbox/area';
import type { Invoice } from '../src/records/records';
import { message, type Refusal } from './messages';
import { type Asked, change } from './requests';
import { seesPay } from './rights';

const banks: Readonly<Record<string, string>> = {
  '011000015': 'Harbor Savings',
  '021000021': 'First Orchard Bank',
  '111000025': 'Lakeside Credit Union',
};
const largest = 5 * 1024 * 1024;

const answer = (content: unknown) => ({ content, messages: [] });
const settled = ({ language }: Asked, refusal: Refusal | undefined, content: unknown) =>
  refusal ? refuse(409, [message(refusal, language)]) : answer(content);

const withInvoice = (work: (invoice: Invoice, asked: Asked) => unknown) => (asked: Asked) => {
  const { invoice } = asked.book.health;
  return invoice ? work(invoice, asked) : refuse(404);
};

/** What would go wrong with the next payroll, and what settles it. */
export const health: Routes<'payroll'> = {
  'GET /intelligentpayroll-rem/insights/:caid': (asked) => {
    const insights = asked.book.health.insights();
    return answer({ insights: seesPay(asked) ? insights : insights.map((one) => ({ ...one, details: {} })) });
  },
  'GET /intelligentpayroll-rem/insights/:caid/workers': ({ book }) => answer({ workers: book.health.workers() }),

  'POST /people-rem/do/json/payRateRemote/savePayRate': change((asked) => {
    if (!seesPay(asked)) return refuse(403);
    const { weid, payRate } = asked.body;
    const { amount, timePeriodType } = payRate;
    const refusal = asked.book.health.enterRate(weid, timePeriodType.id === 'PAY_PERIOD' ? 'SALARY' : 'HOURLY', amount);
    return refusal ? refuse(409, [message(refusal, asked.language)]) : null;
  }),

  'GET /intelligentpayroll-rem/bankchanges/:caid': ({ book }) => answer({ changes: book.health.bankChanges }),
  'POST /approvals-rem/do/json/DirectDepositRemote/:operation': change((asked) => {
    const { body, parameters, language, book } = asked;
    const decision = { approveDirectDeposit: 'APPROVE', declineDirectDeposit: 'DECLINE' }[parameters['operation'] ?? ''];
    if (!decision) return refuse(404);
    const refusal = book.health.decide(body.changeRequestId, decision as 'APPROVE' | 'DECLINE');
    return refusal ? refuse(409, [message(refusal, language)]) : null;
  }),

  'GET /intelligentpayroll-rem/invoicepayment/:caid': ({ book }) => answer({ invoice: book.health.invoice ?? null }),
  'POST /intelligentpayroll-rem/invoicepayment/:caid': change(
    withInvoice((invoice, asked) => {
      const { holdId, paymentAmount, accountNumber, routingNumber } = asked.body;
      if (holdId !== invoice.holdId) return refuse(409, [message({ id: 'INVOICE113' }, asked.language)]);
      // Paid once, however often it is sent.
      if (invoice.paidAt) return answer({ invoice });
      const isKnown = accountNumber === invoice.existingBankAccount?.accountNumber || /^\d{4,17}$/.test(accountNumber);
      const refusal: Refusal | undefined =
        Number(paymentAmount) !== Number(invoice.amount)
          ? { id: 'INVOICE113' }
          : isKnown && banks[routingNumber]
            ? undefined
            : { id: 'INVOICE114' };
      if (!refusal) invoice.paidAt = asked.world.now().toISOString();
      return settled(asked, refusal, { invoice });
    }),
  ),
  'GET /intelligentpayroll-rem/bankname/:caid': ({ parameters: { routingnumber = '' }, language }) => {
    const bankName = banks[routingnumber];
    return bankName ? answer({ banks: [{ bankName }] }) : { content: null, messages: [message({ id: 'INVOICE114' }, language)] };
  },
  'POST /paymentoptions-rem/clientaccounts/:caid/bankaccounts/:clientAccountBankAccountId/uploaddocument': change(
    withInvoice(async ({ existingBankAccount }, { request, parameters, language }) => {
      const file = (await request.formData()).get('file');
      if (!existingBankAccount || existingBankAccount.clientAccountBankAccountId !== parameters['clientAccountBankAccountId'])
        return refuse(404);
      if (!(file instanceof File) || file.size > largest || !/\.(pdf|png|jpe?g)$/i.test(file.name)) {
        const fault = message({ id: 'FILE115' }, language);
        return Response.json({ errors: [fault], messages: [fault] }, { status: 422 });
      }
      // The text that scanners are tried with.
      if ((await file.text()).includes('EICAR-STANDARD-ANTIVIRUS-TEST-FILE')) {
        return Response.json({}, { status: 422, headers: { 'x-virus-id': 'EICAR' } });
      }
      existingBankAccount.documentName = file.name;
      return { documentName: file.name };
    }),
  ),
};
