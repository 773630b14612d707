import type { ServerMessage } from '@vandrel/framework/messages';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { type Routes, refuse } from '@vandrel/sandbox/area';
import type { SubmissionStanding, SubmitPayrollRequest } from '../../src/records/records';
import { sumOf, zero } from '../amounts';
import type { Book } from '../book';
import { deductionsOf } from '../calculate';
import { childSupport } from '../companies/catalogue';
import { nameOf } from '../companies/payees';
import { holdsOf } from '../holds';
import { message, type Refusal, refuseWith } from '../messages';
import { hidden } from '../other-forms';
import type { KeptPayPeriod } from '../pay-periods';
import { describedIn, isOpen } from '../pay-periods';
import { maySubmit, seenBy, seesPay } from '../rights';
import { type Asked, answer, change, payPeriodOf, withPayPeriod } from './requests';
import { takesTooMuch } from './review';

/** Payrolls are handed in, as often as somebody does. Whoever has lost the answer can ask what became of it. */
export const submission: Routes<'payroll'> = {
  'GET /payroll-rem/payrollsubmissions/:payPeriodId': withPayPeriod(submissionStanding),
  'POST /payroll-rem/payrollsubmissions/:payPeriodId': change((asked) => {
    const { book, world, user, language } = asked;
    if (!maySubmit(user)) return refuse(403);
    const payPeriod = payPeriodOf(asked) ?? refuse(404);
    const request: SubmitPayrollRequest = asked.body;
    const refusal = refusalOf(book, payPeriod, request);
    if (refusal) return refuseWith(refusal, { language });
    const { submissionId, paymentOverride: paymentMethod = 'ACH' } = request;
    book.submissions.set(payPeriod, {
      submissionId,
      submittedAt: world.now().toISOString(),
      submittedBy: `${user.firstName} ${user.lastName}`,
      paymentMethod,
      submitPayrollResponse: {},
      messages: [],
      responsibilityToRemitMessages: [],
    });
    if (isOpen(payPeriod))
      for (const payee of book.payeesOf(payPeriod)) book.timeCards.settle(payPeriod, payee, book.ownChecksOf(payPeriod, payee));
    payPeriod.payPeriodStatusType.id = 'SUBMITTED';
    // The faster ways begin on the day of the check.
    payPeriod.hasTimeDelay = paymentMethod !== 'ACH';
    return answer(submissionStanding(payPeriod, asked));
  }),
};

function refusalOf(book: Book, payPeriod: KeptPayPeriod, { paymentOverride }: SubmitPayrollRequest): Refusal | undefined {
  if (payPeriod.checkCount === 0) return { id: 'SUBMIT166' };
  return paymentOverride === 'RTP' && takesTooMuch(book, payPeriod) ? { id: 'SUBMIT167' } : undefined;
}

function submissionStanding(payPeriod: KeptPayPeriod, asked: Asked): SubmissionStanding {
  const { book, world, language } = asked;
  const holds = holdsOf(book, payPeriod, world.now(), language);
  if (holds.wireTransfer && !seesPay(asked)) holds.wireTransfer.wireTransferAmount = hidden;
  const kept = book.submissions.get(payPeriod);
  const submitted = kept && {
    ...kept,
    submitPayrollResponse: { ...holds.wireTransfer },
    responsibilityToRemitMessages: remittancesOf(asked, payPeriod),
  };
  return { payPeriod: describedIn(language, payPeriod), holds, submission: submitted ?? null };
}

/** What is taken from somebody's pay for a court stays with the company, which has to pass it on. */
function remittancesOf(asked: Asked, payPeriod: KeptPayPeriod): ServerMessage[] {
  const { book, language } = asked;
  return book.payeesOf(payPeriod).flatMap((payee): ServerMessage[] => {
    // What was left out of a check, or found nothing to be taken of, is in none.
    const lines = book.checksOf(payPeriod, payee).flatMap((check) => [...deductionsOf(check)]);
    const taken = sumOf(lines.map(([{ clientPayCompId }, amount]) => (clientPayCompId === childSupport ? amount : zero)));
    if (!taken.isGreaterThan(zero)) return [];
    const refusal = seenBy(asked).refusal({ id: 'REMIT301', args: [nameOf(payee), qelBigDecimalToCurrency(taken)] });
    return [{ ...message(refusal, language), messageStatus: 'INFORMATION' }];
  });
}
