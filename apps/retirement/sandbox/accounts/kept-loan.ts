import { type Day, daysBetween } from '@vandrel/core/day';
import { sum } from 'es-toolkit';
import type { LoanPayment } from '../../src/shared/account-records';
import type { loanStatuses } from '../../src/shared/codes';

/** All amounts are in cents. */
interface Installment {
  number: number;
  dueDate: Day;
  amount: number;
  principal: number;
  interest: number;
  /** The remaining debt after this payment. */
  balance: number;
}

/**
 * Returns the payment schedule. All payments are equal, except for the last one, which pays the
 * rest.
 */
function installments(
  borrowed: number,
  { rate: yearlyRate, paymentsPerYear }: LoanTerms,
  dueDates: readonly Day[],
  { earlierInstallments = 0 } = {},
): Installment[] {
  const rate = yearlyRate / 100 / paymentsPerYear;
  const usualPayment = Math.round((borrowed * rate) / (1 - (1 + rate) ** -dueDates.length));
  let balance = borrowed;
  return dueDates.map((dueDate, index) => {
    const interest = Math.round(balance * rate);
    const principal = index === dueDates.length - 1 ? balance : usualPayment - interest;
    balance -= principal;
    return {
      number: earlierInstallments + index + 1,
      dueDate,
      amount: principal + interest,
      principal,
      interest,
      balance,
    };
  });
}

const interestOf = (all: readonly Installment[]) => sum(all.map(({ interest }) => interest)) / 100;

/** A loan defaults after this many days without payment. It then counts as a distribution. */
const daysToDefault = 90;

export interface LoanTerms {
  order: number;
  /** In cents. */
  borrowed: number;
  issued: Day;
  rate: number;
  paymentsPerYear: number;
  dueDates: readonly Day[];
  /** After this number of payments, the remaining debt was spread over a new schedule. */
  spreadAfter?: number;
  /** The day on which the payments stopped. */
  stops?: Day;
  /** Set if the loan is paid from a bank account instead of by payroll. */
  account?: { name?: string };
  /** Payments outside the schedule, sorted by day. */
  paidByHand?: readonly { day: Day; cents: number }[];
  /** True for paydays on which no loan payment was deducted automatically. */
  isLeftOut?(day: Day): boolean;
}

/** A loan that an employee took from their own account. */
export class KeptLoan {
  readonly schedule: readonly Installment[];
  /** The original schedule, if it was changed later. */
  private readonly originalSchedule: readonly Installment[] | undefined;
  /** The days on which installments were paid by hand, by installment number. */
  private readonly daysPaidByHand = new Map<number, Day>();

  constructor(
    readonly terms: LoanTerms,
    private readonly today: Day,
  ) {
    const { borrowed, dueDates, spreadAfter } = terms;
    const originalSchedule = installments(
      borrowed,
      terms,
      spreadAfter ? dueDates.slice(0, -spreadAfter) : dueDates,
    );
    if (!spreadAfter) this.schedule = originalSchedule;
    else {
      const unchanged = originalSchedule.slice(0, spreadAfter);
      const changed = installments(unchanged.at(-1)!.balance, terms, dueDates.slice(spreadAfter), {
        earlierInstallments: spreadAfter,
      });
      this.originalSchedule = originalSchedule;
      this.schedule = [...unchanged, ...changed];
    }
    this.assignPaymentsByHand();
  }

  /**
   * Uses payments by hand for the oldest open installments. An amount that is too small for one is
   * kept for the next payment.
   */
  private assignPaymentsByHand(): void {
    let unusedCents = 0;
    for (const { day, cents } of this.terms.paidByHand ?? []) {
      unusedCents += cents;
      for (const one of this.schedule) {
        if (this.daysPaidByHand.has(one.number) || this.isPaidAsUsual(one, day)) continue;
        if (one.amount > unusedCents) break;
        unusedCents -= one.amount;
        this.daysPaidByHand.set(one.number, day);
      }
    }
  }
  private isPaidAsUsual({ dueDate }: Installment, until = this.today): boolean {
    const { stops, isLeftOut } = this.terms;
    return dueDate <= until && (!stops || dueDate < stops) && !isLeftOut?.(dueDate);
  }
  private isPaid = (one: Installment) =>
    this.daysPaidByHand.has(one.number) || this.isPaidAsUsual(one);
  get paidInstallments(): readonly Installment[] {
    return this.schedule.filter(this.isPaid);
  }
  /** Returns the amount that was deducted on that payday, in cents. */
  paidOn(day: Day): number | undefined {
    const due = this.schedule.find(({ dueDate }) => dueDate === day);
    return due && !this.daysPaidByHand.has(due.number) && this.isPaidAsUsual(due)
      ? due.amount
      : undefined;
  }
  get lateInstallments(): readonly Installment[] {
    return this.schedule.filter((one) => one.dueDate <= this.today && !this.isPaid(one));
  }
  /** The amount of the oldest open installment, in cents. */
  get nextAmount(): number {
    return this.schedule.find((one) => !this.isPaid(one))?.amount ?? 0;
  }
  get amountLeftToPay(): number {
    return sum(this.schedule.map((one) => (this.isPaid(one) ? 0 : one.amount)));
  }
  get owed(): number {
    return this.owedOn(this.today);
  }
  owedOn(day: Day): number {
    const paid = this.paidInstallments.filter(
      ({ number, dueDate }) => (this.daysPaidByHand.get(number) ?? dueDate) <= day,
    );
    return this.terms.borrowed - sum(paid.map(({ principal }) => principal));
  }
  get status(): (typeof loanStatuses)[number] {
    if (this.owed === 0) return 'paidOff';
    const [first] = this.lateInstallments;
    return first && daysBetween(first.dueDate, this.today) > daysToDefault
      ? 'defaulted'
      : 'repayment';
  }

  /**
   * The scheduled payments. After a default, future ones are left out, as nobody expects them any
   * more.
   */
  get payments(): LoanPayment[] {
    const isOver = this.status === 'defaulted';
    return this.schedule
      .filter(({ dueDate }) => !isOver || dueDate <= this.today)
      .map((one) => {
        const { number, dueDate, amount, principal, interest, balance } = one;
        const money = {
          amount: amount / 100,
          principal: principal / 100,
          interest: interest / 100,
          balance: balance / 100,
        };
        if (this.isPaid(one))
          return {
            number,
            dueDate,
            paidDate: this.daysPaidByHand.get(number) ?? dueDate,
            status: 'paid',
            ...money,
          };
        const statusIfOpen = isOver ? 'missed' : 'late';
        const status = dueDate > this.today ? 'due' : statusIfOpen;
        return { number, dueDate, status, ...money };
      });
  }

  get record() {
    const { order, borrowed, issued, rate, paymentsPerYear, account } = this.terms;
    const { schedule, originalSchedule, paidInstallments, lateInstallments, owed, status } = this;
    const isRepaid = status === 'repayment';
    const lastPayment = schedule.at(-1)!;
    const nextPayment = schedule.find(({ dueDate }) => dueDate > this.today);
    // The interest since the last payment is still to be paid.
    const interest = isRepaid
      ? Math.round(((owed * rate) / 100 / paymentsPerYear) * lateInstallments.length)
      : 0;
    return {
      order,
      status,
      ...(isRepaid &&
        lateInstallments.length > 0 && { numberOfPaymentsInArrears: lateInstallments.length }),
      totalPayments: schedule.length,
      paymentsLeft: schedule.length - paidInstallments.length,
      paymentAmount: schedule.at(-2)!.amount / 100,
      payoffAmount: (owed + interest) / 100,
      outstandingBalance: owed / 100,
      paymentFrequency: paymentsPerYear === 52 ? 'weekly' : 'biweekly',
      interestRate: rate,
      estimatedFinalAmount: lastPayment.amount / 100,
      originalBalance: borrowed / 100,
      totalInterest: interestOf(schedule),
      ...(originalSchedule && {
        oldEstimatedFinalAmount: originalSchedule.at(-1)!.amount / 100,
        oldTotalInterest: interestOf(originalSchedule),
      }),
      issueDate: issued,
      ...(isRepaid
        ? { expectedPayoffDate: lastPayment.dueDate }
        : { endDate: status === 'paidOff' ? lastPayment.dueDate : lateInstallments[0]!.dueDate }),
      ...(isRepaid && nextPayment && { nextPaymentDate: nextPayment.dueDate }),
      repaymentMethod: account ? ('ach' as const) : ('payroll' as const),
      ...(account?.name && { collectionsBankAccount: { accountDisplayName: account.name } }),
    };
  }
}
