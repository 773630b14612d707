import type {
  PayPeriod,
  PayrollHold,
  PayrollHoldsAnswer,
  SubmissionStanding,
  SubmitPayrollAnswer,
  SubmitPayrollRequest,
  WireTransfer,
} from '@vandrel/app-payroll/remote';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import type { ServerMessage } from '@vandrel/framework/messages';
import type { World } from '../../world';
import { exact, orZero, sumOf, wire } from './amounts';
import type { Book } from './book';
import { grossOf } from './calculate';
import { childSupport } from './catalogue';
import { bankingDayBefore } from './holidays';
import { message, type Refusal } from './messages';
import { type Asked, answer, isOpen, type PayrollService, refuse, withPayPeriod } from './requests';
import { takesTooMuch } from './review';

/** Above this, the money has to come by wire before anybody is paid. */
const wireThreshold = exact(100_000);
/** The firm calls before it pays somebody more than this. */
const unusualPay = exact(25_000);

const submissionsOf = (world: World) => world.part<Map<PayPeriod, SubmitPayrollAnswer>>('payroll-submissions', () => new Map());

/**
 * A payroll is handed in once. The page gives each submission an id: whoever sends it again is told what became of the first,
 * and whoever has lost the answer can ask. Afterwards only the way of payment can change, until the money has gone.
 */
export function submission(service: PayrollService) {
  const address = '/payrollsubmissions/:payPeriodId';
  service.get(address, withPayPeriod(submissionStanding));
  service.post(address, async (context) => {
    const payPeriod = context.var.book.payPeriod(context.req.param('payPeriodId'));
    if (!payPeriod) return refuse(context, 404);
    const { world, session, language } = context.var;
    const request = await context.req.json<SubmitPayrollRequest>();
    const submissions = submissionsOf(world);
    const former = submissions.get(payPeriod);
    if (former?.submissionId !== request.submissionId) {
      const refusal = refusalOf(context, payPeriod, request, former);
      if (refusal) return refuse(context, 409, [message(refusal, language)]);
      const { firstName, lastName } = session.user;
      const { submissionId, paymentOverride: paymentMethod = 'ACH' } = request;
      submissions.set(payPeriod, {
        submissionId,
        submittedAt: new Date().toISOString(),
        submittedBy: `${firstName} ${lastName}`,
        paymentMethod,
        submitPayrollResponse: {},
        messages: [],
        responsibilityToRemitMessages: [],
      });
      payPeriod.payPeriodStatusType.id = 'SUBMITTED';
      // The faster ways begin on the day of the check.
      payPeriod.hasTimeDelay = paymentMethod !== 'ACH';
    }
    return context.json(answer(submissionStanding(payPeriod, context)));
  });
}

function refusalOf(
  { var: { book } }: Asked,
  payPeriod: PayPeriod,
  { payrollVersion, paymentOverride, replaces }: SubmitPayrollRequest,
  former: SubmitPayrollAnswer | undefined,
): Refusal | undefined {
  const hasGone = payPeriod.payPeriodStatusType.id === 'RELEASED';
  if (!isOpen(payPeriod) && (hasGone || replaces !== former?.submissionId)) return { id: 'STATUS164' };
  if (payPeriod.checkCount === 0) return { id: 'SUBMIT166' };
  if (payrollVersion !== book.versionOf(payPeriod)) return { id: 'SUBMIT165' };
  return paymentOverride === 'RTP' && takesTooMuch(book, payPeriod) ? { id: 'SUBMIT167' } : undefined;
}

function submissionStanding(payPeriod: PayPeriod, context: Asked): SubmissionStanding {
  const { book, world, seesPay, language } = context.var;
  const holds = holdsOf(book, payPeriod, language);
  if (holds.wireTransfer && !seesPay) holds.wireTransfer.wireTransferAmount = null;
  const kept = submissionsOf(world).get(payPeriod);
  const submitted = kept && {
    ...kept,
    submitPayrollResponse: { ...holds.wireTransfer },
    responsibilityToRemitMessages: remittancesOf(book, payPeriod, language),
  };
  return { payPeriod, holds, submission: submitted ?? null };
}

function holdsOf(book: Book, payPeriod: PayPeriod, language?: string): PayrollHoldsAnswer {
  if (payPeriod.payPeriodStatusType.id === 'RELEASED') return { payrollHolds: [] };
  const checks = [...book.payees.values()].flatMap((payee) => book.checksOf(payPeriod, payee));
  const total = sumOf(checks.map(grossOf));
  const hold = (id: number, refusal: Refusal): PayrollHold => ({ id, message: message(refusal, language).messageText });
  const payrollHolds = [
    ...(new Date(payPeriod.submitDateTime) < new Date() ? [hold(1, { id: 'HOLD201' })] : []),
    ...(checks.some((check) => orZero(check.grossAmount).isGreaterThan(unusualPay)) ? [hold(2, { id: 'HOLD202' })] : []),
  ];
  if (!total.isGreaterThan(wireThreshold)) return { payrollHolds };
  const wireTransfer: WireTransfer = {
    wireTransferType: { name: 'CLIENT_INIT_CORE' },
    wireTransferDate: CalendarDate.from(bankingDayBefore(payPeriod.checkDate.getDate())),
    wireTransferAmount: wire(total),
    account: { bankName: 'Harbor Savings', routingNumber: '011000015', accountNumber: '7004418', reference: payPeriod.payPeriodGUID },
  };
  return { payrollHolds, wireTransfer };
}

/** What is taken from somebody's pay for a court stays with the company, which has to pass it on. */
function remittancesOf(book: Book, payPeriod: PayPeriod, language?: string): ServerMessage[] {
  const checks = [...book.payees.values()].flatMap((payee) => book.checksOf(payPeriod, payee));
  const isTaken = checks.some(({ payComponents }) =>
    payComponents.some((one) => one.clientPayCompId === childSupport && orZero(one.overrideAmount ?? one.amount).asNumber() > 0),
  );
  return isTaken ? [{ ...message({ id: 'REMIT301' }, language), messageStatus: 'INFORMATION' }] : [];
}
