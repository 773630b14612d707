import type { Company } from '@vandrel/sandbox/world';
import { groupBy } from 'es-toolkit';
import type {
  AssignmentReference,
  CheckRecord,
  PayComponentRecord,
  PayTypeGroup,
} from '../src/records/records';
import { atLeastZero, exact, figureToSend, sumOf, zero } from './amounts';
import type { PayrollBook } from './book';
import { isRegular } from './calculate';
import { applyChargeChanges } from './changes';
import { firstCheckId, line } from './checks';
import {
  componentIdByAdjustment,
  contractWorkId,
  overtimePayId,
  payComponent,
  regularPayId,
  salaryId,
  vacationPayId,
} from './companies/catalogue';
import { chargesPay } from './companies/charge-list';
import type { Payee } from './companies/payees';
import { type KeptPayPeriod, standardHours } from './pay-periods';
import type { PayAdjustments, TimeCardPay, WorkedHours } from './time-cards';
import { enteredEarningsOf, isWage, paysWages } from './wages';

/**
 * Calculates standard pay: the salary, or approved or usual hours, plus recurring pay and
 * deductions.
 */
export class StandardPay {
  constructor(
    private readonly company: Company,
    private readonly book: PayrollBook,
  ) {}

  /** Enters standard pay on the given check. Without one, it replaces all wages of the payee. */
  pay(payPeriod: KeptPayPeriod, payee: Payee, hasWages = true, checkId?: string): CheckRecord {
    const { book } = this;
    const id =
      checkId ?? this.checkOf(payPeriod, payee)?.id.correlationId ?? firstCheckId(payPeriod, payee);
    if (!checkId) this.clearWages(payPeriod, payee, id);
    const kept = book.checksOf(payPeriod, payee).find((one) => one.id.correlationId === id);
    const check = structuredClone(kept) ?? book.newCheck(payPeriod, payee, id);
    if (isRegular(check)) this.addRecurring(payPeriod, payee, check);
    const { hours = usualHours(payPeriod), adjustments = [] } =
      book.timeCards.approvedPay(payPeriod, payee, [check]) ?? {};
    const taken = { hours: hasWages ? hours : undefined, adjustments };
    book.keepCheck(payPeriod, payee, this.fill(payPeriod, payee, check, taken));
    book.timeCards.takeOver(check, taken);
    return check;
  }
  /** Removes wages from the other checks, because standard pay covers all hours. A bonus stays. */
  private clearWages(payPeriod: KeptPayPeriod, payee: Payee, standardId: string): void {
    const { book } = this;
    for (const check of book.checksOf(payPeriod, payee)) {
      if (
        check.id.correlationId === standardId ||
        !isRegular(check) ||
        check.locallyPrintedIndicator ||
        !paysWages(check)
      )
        continue;
      const isOfTimeCard = this.timeCardLines(payee, check);
      const rest = structuredClone(check);
      rest.payComponents = rest.payComponents.filter((one) => !isWage(one) && !isOfTimeCard(one));
      book.removeCheck(payPeriod, payee, check.id.entityKey!);
      if (enteredEarningsOf(rest).length === 0) continue;
      book.calculate(payPeriod, payee, rest);
      book.keepCheck(payPeriod, payee, rest);
    }
  }

  /** Fills a check. Without a time card, it uses the usual hours. */
  fill(
    payPeriod: KeptPayPeriod,
    payee: Payee,
    check: CheckRecord,
    { hours, adjustments }: TimeCardPay = { hours: usualHours(payPeriod), adjustments: [] },
  ): CheckRecord {
    const adjusted = adjustmentLines(adjustments, payee, check);
    const isOfTimeCard = this.timeCardLines(payee, check, adjusted);
    const recurring = check.payComponents.filter(
      (one) => (one.kind !== 'earning' || one.recurring) && !isOfTimeCard(one),
    );
    const wages = hours ? this.wagesFor(payPeriod, payee, check, hours) : [];
    check.payComponents = [...wages, ...adjusted, ...recurring];
    Object.assign(check, { overdStartDate: null, overdEndDate: null });
    this.book.calculate(payPeriod, payee, check);
    return check;
  }

  /**
   * Returns the check for standard pay: the one with wages or, if there is none, the first regular
   * one.
   */
  checkOf(payPeriod: KeptPayPeriod, payee: Payee): CheckRecord | undefined {
    const checks = this.book.checksOf(payPeriod, payee).filter(isRegular);
    return checks.find(paysWages) ?? checks[0];
  }
  /**
   * Returns the id of a check on which standard pay replaces nothing. If there is already a bonus,
   * it is an additional check.
   */
  freeCheckId(payPeriod: KeptPayPeriod, payee: Payee): string {
    const checks = this.book.ownChecksOf(payPeriod, payee);
    const first = firstCheckId(payPeriod, payee);
    const isFirstTaken = checks.some(({ id }) => id.correlationId === first);
    return (
      checks.find((check) => this.isFree(payee, check))?.id.correlationId ??
      (isFirstTaken ? `${first}-${crypto.randomUUID()}` : first)
    );
  }
  private isFree(payee: Payee, check: CheckRecord): boolean {
    const isOfTimeCard = this.timeCardLines(payee, check);
    return (
      isRegular(check) &&
      !check.locallyPrintedIndicator &&
      enteredEarningsOf(check).every((one) => one.recurring || isOfTimeCard(one))
    );
  }
  /**
   * Returns a function that tells whether a line came from a time card. `coming` are lines that are
   * about to be added.
   */
  private timeCardLines(
    payee: Payee,
    check: CheckRecord,
    coming: readonly PayComponentRecord[] = [],
  ) {
    const known = [
      ...adjustmentLines(this.book.timeCards.adjustmentsOn(check), payee, check),
      ...coming,
    ];
    return ({ correlationId }: PayComponentRecord) =>
      known.some((one) => one.correlationId === correlationId);
  }

  /**
   * Removes a check. Deductions that a payroll takes once, such as child support, then move to the
   * remaining wages.
   */
  removeAndSettle(payPeriod: KeptPayPeriod, payee: Payee, checkId: string): void {
    const { book } = this;
    book.removeCheck(payPeriod, payee, checkId);
    const left = book
      .checksOf(payPeriod, payee)
      .find((one) => isRegular(one) && !one.locallyPrintedIndicator && paysWages(one));
    if (!left) return;
    const check = structuredClone(left);
    this.addRecurring(payPeriod, payee, check);
    book.calculate(payPeriod, payee, check);
    book.keepCheck(payPeriod, payee, check);
  }
  /** Adds missing recurring lines. They may have been on a check that was removed. */
  private addRecurring(payPeriod: KeptPayPeriod, payee: Payee, check: CheckRecord): void {
    const { payComponents } = this.book.newCheck(payPeriod, payee, check.id.correlationId!);
    const isMissing = (one: PayComponentRecord) =>
      check.payComponents.every((other) => other.clientPayCompId !== one.clientPayCompId);
    check.payComponents.push(...payComponents.filter(isMissing));
  }

  /** Returns the lines for a salary or for hours. Each is assigned to where it was earned. */
  private wagesFor(
    payPeriod: KeptPayPeriod,
    payee: Payee,
    { id: { correlationId } }: CheckRecord,
    hours: WorkedHours,
  ): PayComponentRecord[] {
    const elsewhere = chargesPay(this.company) ? hours.elsewhere : [];
    const here = (of: 'regular' | 'overtime') =>
      atLeastZero(exact(hours[of]).minus(sumOf(elsewhere.map((one) => one[of])))).asNumber();
    const worked: [id: string, values: Partial<PayComponentRecord>][] = [
      [regularPayId, { hours: here('regular'), additionalAmount: hours.ofOtherRates || null }],
      [overtimePayId, { hours: here('overtime') }],
      [vacationPayId, { hours: hours.timeOff }],
    ];
    const pay = {
      HOURLY: worked.filter(([id, { hours }]) => id === regularPayId || hours),
      SALARY: [[salaryId, { amount: payee.worker?.rate }] as const],
      OTHER: [[contractWorkId, { units: 1 }] as const],
    }[payee.workerPayType as Exclude<PayTypeGroup, 'VENDOR'>];
    const lines = pay.map(([id, values]) =>
      line(payComponent(id)!, payee, `${correlationId}-${id}`, values),
    );
    return [
      ...lines.map((one) => this.chargedInTime(payPeriod, payee, one)),
      ...elsewhere.flatMap((one, index) =>
        this.chargedElsewhere(payPeriod, payee, one, correlationId, index + 1),
      ),
    ];
  }

  /**
   * Removes the assignment to a job that has ended. If it ended within the pay period, the user has
   * to assign the job's hours themselves.
   */
  private chargedInTime(
    { endDate }: KeptPayPeriod,
    { worker }: Payee,
    one: PayComponentRecord,
  ): PayComponentRecord {
    const isOver = (charge: AssignmentReference | null) =>
      this.book.chargeList.endsBefore(charge, endDate.getDate());
    const { shares } = this.book.chargeList.usualDistribution(worker);
    return {
      ...one,
      job: isOver(one.job) ? null : one.job,
      laborAssignment: isOver(one.laborAssignment) ? null : one.laborAssignment,
      useAutoDistribution: one.useAutoDistribution && !shares.some(({ to }) => isOver(to)),
    };
  }

  /** Returns the lines for hours in another department or job, with its rate and assignment. */
  private chargedElsewhere(
    payPeriod: KeptPayPeriod,
    payee: Payee,
    where: WorkedHours['elsewhere'][number],
    checkId: string | undefined,
    displaySeq: number,
  ) {
    const { departments } = this.book.chargeList;
    const known = (id = '') =>
      (this.book.chargeList.find(id) ?? departments.find((one) => one.id === id))
        ? { id, name: '' }
        : undefined;
    const charges = {
      organization: known(where.organization),
      job: known(where.job),
      laborAssignment: known(where.laborAssignment),
    };
    return Object.entries({
      [regularPayId]: where.regular,
      [overtimePayId]: where.overtime,
    }).flatMap(([id, hours]) => {
      if (!hours) return [];
      const own = line(payComponent(id)!, payee, `${checkId}-${id}-${displaySeq}`, {
        hours,
        displaySeq,
        useAutoDistribution: false,
      });
      applyChargeChanges(own, charges, payee, this.book, payPeriod);
      return own;
    });
  }
}

/** Returns one line for each kind of pay adjustment on a time card. */
function adjustmentLines(
  adjustments: PayAdjustments,
  payee: Payee,
  { id: { correlationId } }: CheckRecord,
): PayComponentRecord[] {
  const byComponent = groupBy(
    adjustments,
    ({ PayAdjustmentID }) => componentIdByAdjustment[PayAdjustmentID]!,
  );
  return Object.entries(byComponent).map(([id, some]) => {
    const component = payComponent(id)!;
    const sum = sumOf(some.map(({ Amount }) => Amount ?? 0));
    const amount =
      component.kind === 'deduction'
        ? { overrideAmount: figureToSend(zero.minus(sum)) }
        : { amount: figureToSend(sum) };
    return line(component, payee, `${correlationId}-${id}`, amount);
  });
}

/** Returns the usual hours. They apply if there is no approved time card. */
const usualHours = (payPeriod: KeptPayPeriod): WorkedHours => ({
  regular: standardHours(payPeriod),
  overtime: 0,
  timeOff: 0,
  ofOtherRates: 0,
  elsewhere: [],
});
