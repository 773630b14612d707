import { CalendarDate } from '@vandrel/framework/calendar-date';
import { addDays, max } from 'date-fns';
import {
  type PayrollHold,
  type PayrollHoldsAnswer,
  staffReviewHoldId,
  type WireTransfer,
} from '../src/records/records';
import { decimalOf, figureToSend, orZero } from './amounts';
import type { PayrollBook } from './book';
import { bankingDayBefore } from './holidays';
import { message, type Refusal } from './messages';
import type { KeptPayPeriod } from './pay-periods';
import { isReleased } from './pay-periods';
import { cashBreakdownFor } from './totals';

/** Above this total, the money must arrive by wire transfer before anybody is paid. */
const wireThreshold = decimalOf(100_000);
/** The firm calls the company before it pays one person more than this. */
const unusualPay = decimalOf(25_000);

/** The ids of the holds. */
export const holdIds = {
  late: 1,
  unusualPay: 2,
  unpaidInvoice: 3,
  waitsForRelease: 4,
  staffReview: staffReviewHoldId,
} as const;

export interface KeptHold extends PayrollHold {
  id: number;
  message: string;
}
/**
 * What the firm's staff have decided about a hold: whether it is active, and the message to the
 * company.
 */
export interface HoldDecision {
  isOn?: boolean;
  text?: string;
}
interface KeptHolds extends PayrollHoldsAnswer {
  payrollHolds: KeptHold[];
  wireTransfer?: WireTransfer & { wireTransferDate: CalendarDate };
}

/** Returns what delays the payment of a payroll, submitted or not. */
export function holdsOf(
  book: PayrollBook,
  payPeriod: KeptPayPeriod,
  now: Date,
  language = '',
): KeptHolds {
  if (isReleased(payPeriod)) return { payrollHolds: [] };
  const hasUnusualPay = book
    .allChecks(payPeriod)
    .some(({ check }) => orZero(check.grossAmount).isGreaterThan(unusualPay));
  const decisions = book.holdDecisionsOf(payPeriod);
  const isUnderStaffReview = decisions.get(holdIds.staffReview)?.isOn;
  const reasons: { id: number; applies: boolean | undefined; refusal: Refusal }[] = [
    { id: holdIds.late, applies: isLate(book, payPeriod, now), refusal: { id: 'HOLD201' } },
    { id: holdIds.unusualPay, applies: hasUnusualPay, refusal: { id: 'HOLD202' } },
    {
      id: holdIds.unpaidInvoice,
      applies: book.health.hasUnpaidInvoice,
      refusal: { id: 'HOLD203' },
    },
    {
      id: holdIds.waitsForRelease,
      applies: waitsForRelease(book, payPeriod),
      refusal: { id: 'HOLD204' },
    },
    { id: holdIds.staffReview, applies: isUnderStaffReview, refusal: { id: 'HOLD206' } },
  ];
  const payrollHolds = reasons
    .filter(({ id, applies }) => applies && decisions.get(id)?.isOn !== false)
    .map(({ id, refusal }): KeptHold => {
      const texts = [message(refusal, language).messageText, decisions.get(id)?.text];
      return { id, message: texts.filter(Boolean).join(' ') };
    });
  const total = orZero(book.totalsOf(payPeriod).amount);
  if (!total.isGreaterThan(wireThreshold)) return { payrollHolds };
  const wireTransfer = {
    wireTransferType: { name: 'CLIENT_INIT_CORE' as const },
    wireTransferDate: CalendarDate.from(bankingDayBefore(payPeriod.checkDate.getDate())),
    wireTransferAmount: figureToSend(cashBreakdownFor(book, payPeriod).total),
    account: {
      bankName: 'Harbor Savings',
      routingNumber: '011000015',
      accountNumber: '7004418',
      reference: payPeriod.payPeriodGUID,
    },
  };
  return { payrollHolds, wireTransfer };
}

/**
 * True if the payroll was submitted too late. The deadline for faster payment methods is the check
 * date.
 */
function isLate(book: PayrollBook, payPeriod: KeptPayPeriod, now: Date): boolean {
  const { paymentMethod = 'ACH' } = book.submissions.get(payPeriod) ?? {};
  const deadline =
    paymentMethod === 'ACH' ? new Date(payPeriod.submitDateTime) : payPeriod.checkDate.getDate();
  return deadline < (submissionTimeOf(book, payPeriod) ?? now);
}

function submissionTimeOf(book: PayrollBook, payPeriod: KeptPayPeriod): Date | undefined {
  const submission = book.submissions.get(payPeriod);
  return submission?.submittedAt ? new Date(submission.submittedAt) : undefined;
}

/**
 * True if the payroll was on hold because of an invoice that is now paid. The company then has to
 * release the payroll itself.
 */
export function waitsForRelease(book: PayrollBook, payPeriod: KeptPayPeriod): boolean {
  const { paidAt } = book.health.invoice ?? {};
  const submissionTime = submissionTimeOf(book, payPeriod);
  return paidAt !== undefined && submissionTime !== undefined && submissionTime < new Date(paidAt);
}

/**
 * True once the payroll is paid. The firm pays at the deadline, but payrolls on hold only a day
 * after the submission, and those with a wire transfer once it is due.
 */
export function hasBeenPaidOut(book: PayrollBook, payPeriod: KeptPayPeriod, now: Date): boolean {
  const submissionTime = submissionTimeOf(book, payPeriod);
  const deadline = new Date(payPeriod.submitDateTime);
  if (
    !submissionTime ||
    now < deadline ||
    book.health.hasUnpaidInvoice ||
    waitsForRelease(book, payPeriod)
  )
    return false;
  const { payrollHolds, wireTransfer } = holdsOf(book, payPeriod, now);
  const isOnHold = payrollHolds.length > 0;
  const paidAt = max([
    deadline,
    isOnHold ? addDays(submissionTime, 1) : deadline,
    wireTransfer?.wireTransferDate.getDate() ?? deadline,
  ]);
  return now >= paidAt;
}
