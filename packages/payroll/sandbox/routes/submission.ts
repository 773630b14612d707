import type { ServerMessage } from '@vandrel/framework/messages';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { type Routes, refuse } from '@vandrel/sandbox/area';
import type { SubmissionState, SubmitPayrollRequest } from '../../src/records/records';
import { sumOf, zero } from '../amounts';
import type { PayrollBook } from '../book';
import { deductedAmountsByLine } from '../calculate';
import { childSupportId } from '../companies/catalogue';
import { nameOf } from '../companies/payees';
import { holdsOf } from '../holds';
import { message, type Refusal, refuseWith } from '../messages';
import { hiddenFigure } from '../other-forms';
import type { KeptPayPeriod } from '../pay-periods';
import { describedIn, isOpen } from '../pay-periods';
import { canSeePay, maySubmit, redactorsFor } from '../rights';
import { type AreaRequest, answer, change, payPeriodOf, withPayPeriod } from './requests';
import { isOverRealTimeLimit } from './review';

/**
 * Submits payrolls. A payroll can be submitted several times. If a response was lost, the page can
 * ask for the result.
 */
export const submissionRoutes: Routes<'payroll'> = {
  'GET /payroll-rem/payrollsubmissions/:payPeriodId': withPayPeriod(submissionStateOf),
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
      for (const payee of book.payeesOf(payPeriod))
        book.timeCards.markHoursAsPaid(payPeriod, payee, book.ownChecksOf(payPeriod, payee));
    payPeriod.payPeriodStatusType.id = 'SUBMITTED';
    // Faster payments start on the check date.
    payPeriod.hasTimeDelay = paymentMethod !== 'ACH';
    return answer(submissionStateOf(payPeriod, asked));
  }),
};

function refusalOf(
  book: PayrollBook,
  payPeriod: KeptPayPeriod,
  { paymentOverride }: SubmitPayrollRequest,
): Refusal | undefined {
  if (payPeriod.checkCount === 0) return { id: 'SUBMIT166' };
  return paymentOverride === 'RTP' && isOverRealTimeLimit(book, payPeriod)
    ? { id: 'SUBMIT167' }
    : undefined;
}

function submissionStateOf(payPeriod: KeptPayPeriod, asked: AreaRequest): SubmissionState {
  const { book, world, language } = asked;
  const holds = holdsOf(book, payPeriod, world.now(), language);
  if (holds.wireTransfer && !canSeePay(asked)) holds.wireTransfer.wireTransferAmount = hiddenFigure;
  const submission = book.submissions.get(payPeriod);
  return {
    payPeriod: describedIn(language, payPeriod),
    holds,
    submission: submission
      ? {
          ...submission,
          submitPayrollResponse: { ...holds.wireTransfer },
          responsibilityToRemitMessages: remittancesOf(asked, payPeriod),
        }
      : null,
  };
}

/** Returns messages about court-ordered deductions that the company has to pay itself. */
function remittancesOf(asked: AreaRequest, payPeriod: KeptPayPeriod): ServerMessage[] {
  const { book, language } = asked;
  return book.payeesOf(payPeriod).flatMap((payee): ServerMessage[] => {
    const deductions = book
      .checksOf(payPeriod, payee)
      .flatMap((check) => [...deductedAmountsByLine(check)]);
    const childSupport = deductions.filter(
      ([{ clientPayCompId }]) => clientPayCompId === childSupportId,
    );
    const total = sumOf(childSupport.map(([, amount]) => amount));
    if (!total.isGreaterThan(zero)) return [];
    const refusal = redactorsFor(asked).refusal({
      id: 'REMIT301',
      args: [nameOf(payee), qelBigDecimalToCurrency(total)],
    });
    return [{ ...message(refusal, language), messageStatus: 'INFORMATION' }];
  });
}
