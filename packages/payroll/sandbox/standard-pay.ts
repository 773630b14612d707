import type { Company } from '@vandrel/sandbox/world';
import { groupBy } from 'es-toolkit';
import type {
  AssignmentReference,
  CheckRecord,
  PayComponentRecord,
  PayTypeGroup,
} from '../src/records/records';
import { atLeastZero, decimalOf, figureToSend, sumOf, zero } from './amounts';
import type { PayrollBook } from './book';
import { isRegular } from './calculate';
import { applyAssignmentChanges } from './changes';
import { firstCheckId, newLine } from './checks';
import { hasJobsOrLabor } from './companies/assignment-choices';
import {
  componentIdByAdjustment,
  contractWorkId,
  overtimePayId,
  payComponent,
  regularPayId,
  salaryId,
  vacationPayId,
} from './companies/catalogue';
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

  /**
   * Enters standard pay on a check. Without a `checkId`, it replaces all wages of the payee. If
   * `hasWages` is false, only recurring pay and adjustments are entered.
   */
  pay(
    payPeriod: KeptPayPeriod,
    payee: Payee,
    { checkId, hasWages = true }: { checkId?: string; hasWages?: boolean } = {},
  ): CheckRecord {
    const { book } = this;
    const id =
      checkId ?? this.checkOf(payPeriod, payee)?.id.correlationId ?? firstCheckId(payPeriod, payee);
    if (!checkId) this.clearWages(payPeriod, payee, id);
    const storedCheck = book
      .checksOf(payPeriod, payee)
      .find(({ id: { correlationId } }) => correlationId === id);
    const check = structuredClone(storedCheck) ?? book.newCheck(payPeriod, payee, id);
    if (isRegular(check)) this.addRecurring(payPeriod, payee, check);
    const { hours = usualHours(payPeriod), adjustments = [] } =
      book.timeCards.approvedPay(payPeriod, payee, [check]) ?? {};
    const timeCardPay = { hours: hasWages ? hours : undefined, adjustments };
    this.fill(payPeriod, payee, check, timeCardPay);
    book.storeCheck(payPeriod, payee, check);
    book.timeCards.recordTakenPay(check, timeCardPay);
    return check;
  }
  /** Removes wages from the other checks, because standard pay covers all hours. A bonus stays. */
  private clearWages(payPeriod: KeptPayPeriod, payee: Payee, standardId: string): void {
    const { book } = this;
    const checksWithWages = book
      .checksOf(payPeriod, payee)
      .filter(
        (check) =>
          check.id.correlationId !== standardId &&
          isRegular(check) &&
          !check.locallyPrintedIndicator &&
          paysWages(check),
      );
    for (const check of checksWithWages) {
      const isFromTimeCard = this.timeCardLineMatcher(payee, check);
      const remainingCheck = structuredClone(check);
      remainingCheck.payComponents = remainingCheck.payComponents.filter(
        (line) => !isWage(line) && !isFromTimeCard(line),
      );
      book.removeCheck(payPeriod, payee, check.id.entityKey!);
      if (enteredEarningsOf(remainingCheck).length === 0) continue;
      book.calculate(payPeriod, payee, remainingCheck);
      book.storeCheck(payPeriod, payee, remainingCheck);
    }
  }

  /** Fills a check. Without a time card, it uses the usual hours. */
  fill(
    payPeriod: KeptPayPeriod,
    payee: Payee,
    check: CheckRecord,
    { hours, adjustments }: TimeCardPay = { hours: usualHours(payPeriod), adjustments: [] },
  ): CheckRecord {
    const adjustmentLines = adjustmentLinesFor(adjustments, payee, check);
    const isFromTimeCard = this.timeCardLineMatcher(payee, check, adjustmentLines);
    const recurring = check.payComponents.filter(
      (line) => (line.kind !== 'earning' || line.recurring) && !isFromTimeCard(line),
    );
    const wages = hours ? this.wagesFor(payPeriod, payee, check, hours) : [];
    check.payComponents = [...wages, ...adjustmentLines, ...recurring];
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
    const freeCheck = checks.find((check) => this.isFree(payee, check));
    if (freeCheck?.id.correlationId) return freeCheck.id.correlationId;
    const firstId = firstCheckId(payPeriod, payee);
    const isFirstIdTaken = checks.some(({ id }) => id.correlationId === firstId);
    return isFirstIdTaken ? `${firstId}-${crypto.randomUUID()}` : firstId;
  }
  private isFree(payee: Payee, check: CheckRecord): boolean {
    const isFromTimeCard = this.timeCardLineMatcher(payee, check);
    return (
      isRegular(check) &&
      !check.locallyPrintedIndicator &&
      enteredEarningsOf(check).every((line) => line.recurring || isFromTimeCard(line))
    );
  }
  /**
   * Returns a function that tells whether a line came from a time card. `newLines` are about to be
   * added.
   */
  private timeCardLineMatcher(
    payee: Payee,
    check: CheckRecord,
    newLines: readonly PayComponentRecord[] = [],
  ) {
    const adjustments = this.book.timeCards.adjustmentsOn(check);
    const timeCardLines = [...adjustmentLinesFor(adjustments, payee, check), ...newLines];
    const ids = new Set(timeCardLines.map(({ correlationId }) => correlationId));
    return ({ correlationId }: PayComponentRecord) => ids.has(correlationId);
  }

  /**
   * Removes a check. Deductions that a payroll takes once, such as child support, then move to the
   * remaining wages.
   */
  removeAndSettle(payPeriod: KeptPayPeriod, payee: Payee, checkId: string): void {
    const { book } = this;
    book.removeCheck(payPeriod, payee, checkId);
    const checkWithWages = book
      .checksOf(payPeriod, payee)
      .find((check) => isRegular(check) && !check.locallyPrintedIndicator && paysWages(check));
    if (!checkWithWages) return;
    const check = structuredClone(checkWithWages);
    this.addRecurring(payPeriod, payee, check);
    book.calculate(payPeriod, payee, check);
    book.storeCheck(payPeriod, payee, check);
  }
  /** Adds missing recurring lines. They may have been on a check that was removed. */
  private addRecurring(payPeriod: KeptPayPeriod, payee: Payee, check: CheckRecord): void {
    const newCheck = this.book.newCheck(payPeriod, payee, check.id.correlationId!);
    const presentIds = check.payComponents.map(({ clientPayCompId }) => clientPayCompId);
    const missingLines = newCheck.payComponents.filter(
      ({ clientPayCompId }) => !presentIds.includes(clientPayCompId),
    );
    check.payComponents.push(...missingLines);
  }

  /** Returns the lines for a salary or for hours. Each is assigned to where it was earned. */
  private wagesFor(
    payPeriod: KeptPayPeriod,
    payee: Payee,
    { id: { correlationId } }: CheckRecord,
    hours: WorkedHours,
  ): PayComponentRecord[] {
    const elsewhere = hasJobsOrLabor(this.company) ? hours.elsewhere : [];
    const atOwnJob = (kind: 'regular' | 'overtime') => {
      const hoursElsewhere = sumOf(elsewhere.map((place) => place[kind]));
      return atLeastZero(decimalOf(hours[kind]).minus(hoursElsewhere)).asNumber();
    };
    const linesOf = (figures: Record<string, Partial<PayComponentRecord>>) =>
      Object.entries(figures).map(([id, values]) =>
        newLine(payComponent(id)!, payee, `${correlationId}-${id}`, values),
      );
    const createLines: Record<Exclude<PayTypeGroup, 'VENDOR'>, () => PayComponentRecord[]> = {
      HOURLY: () =>
        linesOf({
          [regularPayId]: {
            hours: atOwnJob('regular'),
            additionalAmount: hours.ofOtherRates || null,
          },
          [overtimePayId]: { hours: atOwnJob('overtime') },
          [vacationPayId]: { hours: hours.timeOff },
        }).filter((line) => line.clientPayCompId === regularPayId || line.hours),
      SALARY: () => linesOf({ [salaryId]: { amount: payee.worker?.rate } }),
      OTHER: () => linesOf({ [contractWorkId]: { units: 1 } }),
    };
    const lines = createLines[payee.workerPayType as Exclude<PayTypeGroup, 'VENDOR'>]();
    return [
      ...lines.map((line) => this.withoutEndedJobs(payPeriod, payee, line)),
      ...elsewhere.flatMap((place, index) =>
        this.linesForOtherPlace(payPeriod, payee, place, correlationId, index + 1),
      ),
    ];
  }

  /**
   * Removes the assignment to a job that has ended. If it ended within the pay period, the user has
   * to assign the job's hours themselves.
   */
  private withoutEndedJobs(
    { endDate }: KeptPayPeriod,
    { worker }: Payee,
    line: PayComponentRecord,
  ): PayComponentRecord {
    const { assignmentChoices } = this.book;
    const hasEnded = (assignment: AssignmentReference | null) =>
      assignmentChoices.endsBefore(assignment, endDate.getDate());
    const { shares } = assignmentChoices.usualDistribution(worker);
    return {
      ...line,
      job: hasEnded(line.job) ? null : line.job,
      laborAssignment: hasEnded(line.laborAssignment) ? null : line.laborAssignment,
      useAutoDistribution: line.useAutoDistribution && !shares.some(({ to }) => hasEnded(to)),
    };
  }

  /** Returns the lines for hours in another department or job, with its rate and assignment. */
  private linesForOtherPlace(
    payPeriod: KeptPayPeriod,
    payee: Payee,
    place: WorkedHours['elsewhere'][number],
    checkId: string | undefined,
    displaySeq: number,
  ): PayComponentRecord[] {
    const { assignmentChoices } = this.book;
    const referenceTo = (id = '') => {
      const isKnown =
        assignmentChoices.find(id) ?? assignmentChoices.departments.find((one) => one.id === id);
      return isKnown ? { id, name: '' } : undefined;
    };
    const assignments = {
      organization: referenceTo(place.organization),
      job: referenceTo(place.job),
      laborAssignment: referenceTo(place.laborAssignment),
    };
    const hoursById = { [regularPayId]: place.regular, [overtimePayId]: place.overtime };
    return Object.entries(hoursById).flatMap(([id, hours]) => {
      if (!hours) return [];
      const line = newLine(payComponent(id)!, payee, `${checkId}-${id}-${displaySeq}`, {
        hours,
        displaySeq,
        useAutoDistribution: false,
      });
      applyAssignmentChanges(line, assignments, payee, this.book, payPeriod);
      return line;
    });
  }
}

/** Returns one line for each kind of pay adjustment on a time card. */
function adjustmentLinesFor(
  adjustments: PayAdjustments,
  payee: Payee,
  { id: { correlationId } }: CheckRecord,
): PayComponentRecord[] {
  const adjustmentsById = groupBy(
    adjustments,
    ({ PayAdjustmentID }) => componentIdByAdjustment[PayAdjustmentID]!,
  );
  return Object.entries(adjustmentsById).map(([id, sameKind]) => {
    const component = payComponent(id)!;
    const sum = sumOf(sameKind.map(({ Amount }) => Amount ?? 0));
    const values =
      component.kind === 'deduction'
        ? { overrideAmount: figureToSend(zero.minus(sum)) }
        : { amount: figureToSend(sum) };
    return newLine(component, payee, `${correlationId}-${id}`, values);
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
