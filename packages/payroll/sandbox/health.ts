import { rateText } from '@vandrel/framework/money';
import { peopleAndStartersOf } from '@vandrel/sandbox/companies';
import type { Books, Company, Person, User, World } from '@vandrel/sandbox/world';
import type {
  BankAccount,
  BankChange,
  CheckRecord,
  InsightWorker,
  Invoice,
  NumberOrText,
  PayrollInsight,
} from '../src/records/records';
import { decimalOf, equalPartOf, figureToSend, sumOf } from './amounts';
import type { PayrollBook } from './book';
import { newLine } from './checks';
import { bankChangesOf } from './companies/bank-changes';
import { salaryId } from './companies/catalogue';
import { invoiceOf } from './companies/invoice';
import type { Payee } from './companies/payees';
import type { Refusal } from './messages';
import type { KeptPayPeriod } from './pay-periods';
import { isOpen, isScheduled } from './pay-periods';
import { mayRunPayroll } from './rights';
import { minimumWage } from './taxes';

type PayType = InsightWorker['payType'];
const decisions = { APPROVE: 'APPROVED', DECLINE: 'DECLINED' } as const;
export type BankChangeDecision = keyof typeof decisions;
type HeldChange = ReturnType<Books['approvals']['hold']>;

/** Returns a text such as "Harbor Savings •••• 4212, 80%". */
const accountsText = (accounts: readonly BankAccount[] = []) =>
  accounts
    .map(
      ({ bankName = '', accountNumber = '', percent }) =>
        `${bankName} ${accountNumber}, ${percent}%`,
    )
    .join('; ');

/**
 * Finds problems of a company's next payroll. The list is calculated on each request, so solved
 * problems disappear from it.
 */
export class PayrollHealth {
  readonly invoice: Invoice | undefined;
  /** The changed bank accounts, among all changes that wait for approval. */
  private readonly changes: readonly { change: BankChange; held: HeldChange }[];

  constructor(
    private readonly company: Company,
    private readonly book: PayrollBook,
    private readonly world: World,
  ) {
    this.invoice = invoiceOf(company, world);
    this.changes = bankChangesOf(company, world.now()).map((change) => ({
      change,
      held: this.holdForApproval(change),
    }));
  }

  /** True if an unpaid invoice puts the company's payrolls on hold. */
  get hasUnpaidInvoice(): boolean {
    return this.invoice !== undefined && !this.invoice.paidAt;
  }
  get bankChanges(): BankChange[] {
    const pending = this.changes.filter(({ held }) => held.status === 'PENDING');
    return pending.map(({ change }) => change);
  }

  insights(): PayrollInsight[] {
    const { invoice, bankChanges } = this;
    return [
      ...(invoice && this.hasUnpaidInvoice
        ? [{ insightId: `invoice-${invoice.holdId}`, type: 'UNPAID_INVOICE', details: {} }]
        : []),
      ...this.payeesWithoutRate().map((payee) => ({
        insightId: `rate-${payee.pk}`,
        type: 'MISSING_PAY_RATE',
        weid: payee.person!.weid,
        details: { recommendation: this.usualRateOf(payee) },
      })),
      ...bankChanges.map(({ changeRequestId, weid }) => ({
        insightId: `bank-${changeRequestId}`,
        type: 'DIRECT_DEPOSIT_APPROVAL',
        weid,
        details: {},
      })),
    ];
  }

  workers(): InsightWorker[] {
    const scheduledPayPeriod = this.book.payPeriods.find(isScheduled);
    const payFrequencyId = scheduledPayPeriod?.frequencyType?.id;
    return peopleAndStartersOf(this.company)
      .filter(({ pay }) => pay.type !== 'contractor')
      .map(({ weid, firstName, lastName, job, pay }) => ({
        weid,
        firstName,
        lastName,
        job,
        payFrequencyId,
        payType: pay.type === 'salary' ? 'SALARY' : 'HOURLY',
      }));
  }

  /** Sets a worker's missing rate. Hours that are already entered use it as well. */
  enterRate(weid: string, payType: PayType, rate: NumberOrText): Refusal | undefined {
    const payee = this.payeeOf(weid);
    if (!payee?.person) return { id: 'CHECK104' };
    const amount = decimalOf(rate);
    const isPossible =
      amount.isGreaterThan(decimalOf(0)) && !amount.isGreaterThan(decimalOf(999_999));
    if (!isPossible) return { id: 'RATE121', args: [rateText(amount)] };
    const leastRate = payee.state && minimumWage(payee.state);
    if (payType === 'HOURLY' && leastRate && amount.isLessThan(leastRate))
      return { id: 'RATE102', args: [rateText(amount), rateText(leastRate)] };
    payee.person.pay = {
      type: payType === 'HOURLY' ? 'hourly' : 'salary',
      rate: amount.toString(),
    };
    this.updateRates(payee);
    return undefined;
  }

  /** True if the worker has been paid before. A raise then needs its own start date. */
  hasPaid({ weid }: Person): boolean {
    const payee = this.payeeOf(weid);
    if (!payee) return false;
    return this.book.submittedPayPeriods.some(
      (payPeriod) => this.book.ownChecksOf(payPeriod, payee).length > 0,
    );
  }
  /** Corrects a worker's pay. Entries with the old pay are updated. */
  correctPay(person: Person, pay: Person['pay']): void {
    const formerPay = person.pay;
    person.pay = pay;
    const payee = this.payeeOf(person.weid);
    if (!payee) return;
    this.updateRates(payee, formerPay);
    // Hours can't be converted to a salary, or the reverse.
    if (formerPay.type !== pay.type) this.replaceWages(payee);
  }

  heldChangeOf(changeRequestId: string): HeldChange | undefined {
    const found = this.changes.find(
      ({ change }) => change.changeRequestId === `${changeRequestId}`,
    );
    return found && this.payeeOf(found.change.weid) && found.held;
  }
  decide(changeRequestId: string, decision: BankChangeDecision, user: User): Refusal | undefined {
    const held = this.heldChangeOf(changeRequestId)!;
    const approvals = this.world.book('approvals', this.company);
    if (!approvals.mayDecide(held, user)) return { id: 'BANK113' };
    approvals.decide(held, user, decisions[decision]);
    return undefined;
  }

  private holdForApproval({
    changeRequestId,
    weid,
    requestedAt,
    present,
    wished,
  }: BankChange): HeldChange {
    const { company, world } = this;
    const about = company.people.find((person) => person.weid === weid)!;
    return world.book('approvals', company).hold({
      id: changeRequestId,
      changeType: 'DIRECT_DEPOSIT',
      about,
      requestedAt: requestedAt ?? world.now().toISOString(),
      requestedBy: {
        guid: world.users.find((user) => user.weid === weid)?.guid,
        name: `${about.firstName} ${about.lastName}`,
      },
      changes: [
        { name: 'bankAccount', before: accountsText(present), after: accountsText(wished) },
      ],
      mayDecide: (user) => user.kind !== 'staff' && mayRunPayroll(user, company),
      carryOut: () => this.replaceAccounts(weid, wished),
    });
  }
  private replaceAccounts(weid: string, accounts: readonly BankAccount[] = []) {
    const payee = this.payeeOf(weid);
    if (!payee) return;
    payee.deposits = accounts.map(({ accountNumber = '', percent = 0 }) => ({
      name: accountNumber,
      depositPercent: percent,
      depositAmount: null,
    }));
    this.eachOpenCheck(payee, (check) => {
      if (check.checkType.value === 'REGULAR') check.depositInstructions = payee.deposits;
    });
  }

  private payeeOf(weid: string): Payee | undefined {
    return [...this.book.payees.values()].find(({ person }) => person?.weid === weid);
  }
  private payeesWithoutRate(): Payee[] {
    return [...this.book.payees.values()].filter((payee) => payee.person && !hasRate(payee));
  }

  /** Returns the average pay of others in the same job. */
  private usualRateOf({ person }: Payee): NumberOrText | undefined {
    const { job, pay } = person!;
    const colleagues = this.company.people.filter(
      (other) => other.job === job && other.pay.type === pay.type && other.pay.rate,
    );
    if (colleagues.length === 0) return undefined;
    const total = sumOf(colleagues.map((colleague) => colleague.pay.rate));
    return figureToSend(equalPartOf(total, colleagues.length));
  }

  /** Updates the rates and the salary on all open checks. */
  private updateRates(payee: Payee, formerPay?: Person['pay']): void {
    const { rate } = payee.person!.pay;
    this.eachOpenCheck(payee, (check, payPeriod) => {
      for (const line of check.payComponents) {
        const component = this.book.payComponent(line.clientPayCompId);
        if (component) line.rate = newLine(component, payee, line.correlationId).rate;
        const isFormerSalary =
          line.clientPayCompId === salaryId && `${line.amount}` === formerPay?.rate;
        if (isFormerSalary) line.amount = rate;
      }
      this.book.calculate(payPeriod, payee, check);
    });
  }

  /** Enters standard pay again on all open checks for wages. Amounts such as a bonus stay. */
  private replaceWages(payee: Payee): void {
    const { book } = this;
    const openPayPeriods = book.payPeriods.filter((one) => isOpen(one) && isScheduled(one));
    for (const payPeriod of openPayPeriods) {
      const formerCheck = book.standardPay.checkOf(payPeriod, payee);
      if (!formerCheck || formerCheck.locallyPrintedIndicator) continue;
      const check = structuredClone(book.payStandard(payPeriod, payee));
      const standardLineIds = check.payComponents.map(({ correlationId }) => correlationId);
      const enteredAmounts = formerCheck.payComponents.filter(
        ({ kind, payRateTypeId, clientPayCompId, correlationId }) =>
          kind === 'earning' &&
          payRateTypeId === 'AMOUNT' &&
          clientPayCompId !== salaryId &&
          !standardLineIds.includes(correlationId),
      );
      check.payComponents.push(...enteredAmounts);
      book.calculate(payPeriod, payee, check);
      book.storeCheck(payPeriod, payee, check);
    }
  }

  /** Applies a change to each open check. Printed checks stay unchanged. */
  private eachOpenCheck(
    payee: Payee,
    change: (check: CheckRecord, payPeriod: KeptPayPeriod) => void,
  ): void {
    for (const payPeriod of this.book.payPeriods.filter(isOpen)) {
      for (const storedCheck of this.book.ownChecksOf(payPeriod, payee)) {
        if (storedCheck.locallyPrintedIndicator) continue;
        const check = structuredClone(storedCheck);
        change(check, payPeriod);
        this.book.storeCheck(payPeriod, payee, check);
      }
    }
  }
}

/** True if the payee has a rate. Without one, their hours would pay nothing. */
export const hasRate = ({ person }: Payee) => Boolean(person?.pay.rate);
