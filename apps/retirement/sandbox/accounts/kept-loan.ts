import { type Day, daysBetween } from '@vandrel/core/day';
import { sum } from 'es-toolkit';
import type { LoanPayment } from '../../src/shared/account-records';
import type { loanStatuses } from '../../src/shared/codes';

/** In cents. */
interface Installment {
  number: number;
  dueDate: Day;
  amount: number;
  principal: number;
  interest: number;
  /** What is owed after it. */
  balance: number;
}

/** Each is the same but the last one, which pays whatever is left. */
function installments(
  borrowed: number,
  { rate: yearlyRate, paymentsPerYear }: LoanTerms,
  dueDates: readonly Day[],
  before = 0,
): Installment[] {
  const rate = yearlyRate / 100 / paymentsPerYear;
  const usual = Math.round((borrowed * rate) / (1 - (1 + rate) ** -dueDates.length));
  let balance = borrowed;
  return dueDates.map((dueDate, at) => {
    const interest = Math.round(balance * rate);
    const principal = at === dueDates.length - 1 ? balance : usual - interest;
    balance -= principal;
    return { number: before + at + 1, dueDate, amount: principal + interest, principal, interest, balance };
  });
}

const interestOf = (all: readonly Installment[]) => sum(all.map(({ interest }) => interest)) / 100;

/** Whoever is so far behind has no loan any more: it counts as paid out. */
const daysToDefault = 90;

export interface LoanTerms {
  order: number;
  /** In cents. */
  borrowed: number;
  issued: Day;
  rate: number;
  paymentsPerYear: number;
  dueDates: readonly Day[];
  /** After so many payments the rest was spread anew over all that remain. */
  spreadAfter?: number;
  /** From then on nothing was paid any more. */
  stops?: Day;
  /** By a bank account, and not by payroll. */
  account?: { name?: string };
  /** What was paid beside the schedule, in the order of the days. */
  paidByHand?: readonly { day: Day; cents: number }[];
  /** Paydays on which nothing was withheld by itself. */
  isLeftOut?(day: Day): boolean;
}

/** Money that somebody owes to their own account. */
export class KeptLoan {
  readonly schedule: readonly Installment[];
  /** As it was agreed on at first, where it has changed since. */
  private readonly former: readonly Installment[] | undefined;
  /** When they were paid, by their numbers. */
  private readonly byHand = new Map<number, Day>();

  constructor(
    readonly terms: LoanTerms,
    private readonly today: Day,
  ) {
    const { borrowed, dueDates, spreadAfter } = terms;
    const first = installments(borrowed, terms, spreadAfter ? dueDates.slice(0, -spreadAfter) : dueDates);
    if (!spreadAfter) this.schedule = first;
    else {
      const kept = first.slice(0, spreadAfter);
      this.former = first;
      this.schedule = [...kept, ...installments(kept.at(-1)!.balance, terms, dueDates.slice(spreadAfter), spreadAfter)];
    }
    this.settle();
  }

  /** The oldest first. What is too little for one waits for the next payment. */
  private settle(): void {
    let left = 0;
    for (const { day, cents } of this.terms.paidByHand ?? []) {
      left += cents;
      for (const one of this.schedule) {
        if (this.byHand.has(one.number) || this.isPaidAsUsual(one, day)) continue;
        if (one.amount > left) break;
        left -= one.amount;
        this.byHand.set(one.number, day);
      }
    }
  }
  private isPaidAsUsual({ dueDate }: Installment, until = this.today): boolean {
    const { stops, isLeftOut } = this.terms;
    return dueDate <= until && (!stops || dueDate < stops) && !isLeftOut?.(dueDate);
  }
  private isPaid = (one: Installment) => this.byHand.has(one.number) || this.isPaidAsUsual(one);
  get paid(): readonly Installment[] {
    return this.schedule.filter(this.isPaid);
  }
  /** In cents. */
  paidOn(day: Day): number | undefined {
    const due = this.schedule.find(({ dueDate }) => dueDate === day);
    return due && !this.byHand.has(due.number) && this.isPaidAsUsual(due) ? due.amount : undefined;
  }
  get late(): readonly Installment[] {
    return this.schedule.filter((one) => one.dueDate <= this.today && !this.isPaid(one));
  }
  /** In cents: the oldest payment that is still to come, and all of them. */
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
    const paid = this.paid.filter(({ number, dueDate }) => (this.byHand.get(number) ?? dueDate) <= day);
    return this.terms.borrowed - sum(paid.map(({ principal }) => principal));
  }
  get status(): (typeof loanStatuses)[number] {
    if (this.owed === 0) return 'paidOff';
    const [first] = this.late;
    return first && daysBetween(first.dueDate, this.today) > daysToDefault ? 'defaulted' : 'repayment';
  }

  /** Nobody waits for what is due after a default. */
  get payments(): LoanPayment[] {
    const isOver = this.status === 'defaulted';
    return this.schedule
      .filter(({ dueDate }) => !isOver || dueDate <= this.today)
      .map((one) => {
        const { number, dueDate, amount, principal, interest, balance } = one;
        const money = { amount: amount / 100, principal: principal / 100, interest: interest / 100, balance: balance / 100 };
        if (this.isPaid(one)) return { number, dueDate, paidDate: this.byHand.get(number) ?? dueDate, status: 'paid', ...money };
        return { number, dueDate, status: dueDate > this.today ? 'due' : isOver ? 'missed' : 'late', ...money };
      });
  }

  get record() {
    const { order, borrowed, issued, rate, paymentsPerYear, account } = this.terms;
    const { schedule, former, paid, late, owed, status } = this;
    const isRepaid = status === 'repayment';
    const last = schedule.at(-1)!;
    const next = schedule.find(({ dueDate }) => dueDate > this.today);
    // What it has cost since the last payment is still to come.
    const interest = isRepaid ? Math.round(((owed * rate) / 100 / paymentsPerYear) * late.length) : 0;
    return {
      order,
      status,
      ...(isRepaid && late.length > 0 && { numberOfPaymentsInArrears: late.length }),
      totalPayments: schedule.length,
      paymentsLeft: schedule.length - paid.length,
      paymentAmount: schedule.at(-2)!.amount / 100,
      payoffAmount: (owed + interest) / 100,
      outstandingBalance: owed / 100,
      paymentFrequency: paymentsPerYear === 52 ? 'weekly' : 'biweekly',
      interestRate: rate,
      estimatedFinalAmount: last.amount / 100,
      originalBalance: borrowed / 100,
      totalInterest: interestOf(schedule),
      ...(former && { oldEstimatedFinalAmount: former.at(-1)!.amount / 100, oldTotalInterest: interestOf(former) }),
      issueDate: issued,
      ...(isRepaid ? { expectedPayoffDate: last.dueDate } : { endDate: status === 'paidOff' ? last.dueDate : late[0]!.dueDate }),
      ...(isRepaid && next && { nextPaymentDate: next.dueDate }),
      repaymentMethod: account ? ('ach' as const) : ('payroll' as const),
      ...(account?.name && { collectionsBankAccount: { accountDisplayName: account.name } }),
    };
  }
}
