import type { Day } from '@vandrel/core/day';
import type { BigDecimal } from '@vandrel/framework/big-decimal';
import type { Company, Person, World } from '@vandrel/sandbox/world';
import { keyBy, memoize, uniqBy } from 'es-toolkit';
import type {
  CheckKind,
  CheckRecord,
  ClientPayComponent,
  ClientPreferences,
  DistributionRecord,
  NumberOrText,
  PayEntryPreferences,
  PayPeriodWithTotalsAnswer,
  PayTypeGroup,
  SubmitPayrollAnswer,
  TotalsRecord,
} from '../src/records/records';
import { figureToSend, orZero, sumOf, zero } from './amounts';
import {
  calculate,
  collectedBy,
  deductedAmountsByLine,
  grossOf,
  hoursOf,
  isRegular,
  isVoid,
} from './calculate';
import { firstCheckId, newCheck, remainingRecurringPay } from './checks';
import { AssignmentChoices } from './companies/assignment-choices';
import {
  checkTemplates,
  earningsLayouts,
  filterGroups,
  overtimePayId,
  ownPayComponents,
  payComponents,
} from './companies/catalogue';
import { formerPayeesOf, type Payee, payeeReader } from './companies/payees';
import { PayrollHealth } from './health';
import { type HoldDecision, hasBeenPaidOut, holdsOf, type KeptHold } from './holds';
import type { KeptPayPeriod } from './pay-periods';
import {
  checkAndSubmitDates,
  isOpen,
  isReleased,
  isScheduled,
  payPeriodReader,
  periodsPerYearOf,
} from './pay-periods';
import { paydaysPerYearOf } from './schedules';
import { StandardPay } from './standard-pay';
import { taxAreasOf } from './taxes';
import { TimeCardPayBook } from './time-cards';
import { isVoidOf, voidOf } from './voids';
import { enteredEarningsOf, paysWages } from './wages';

/** Includes the preferences that the page only sends back unchanged. */
interface KeptPreferences extends PayEntryPreferences {
  EESort: { id: string } | null;
  PostPayrollSubmission: { id: string } | null;
  PostFinalization: { id: string } | null;
}

export interface CheckWithPayee {
  payPeriod: KeptPayPeriod;
  payee: Payee;
  check: CheckRecord;
}

export class PayrollBook {
  private readonly readPayPeriods: () => KeptPayPeriod[];
  readonly earningsLayouts = earningsLayouts();
  readonly filterGroups = filterGroups();
  readonly checkTemplates = checkTemplates();
  /** The company's own pay components, in addition to the common ones. */
  readonly ownPayComponents: ClientPayComponent[];
  /** The distributions that users have chosen for single checks, by correlation id. */
  readonly distributions = new Map<string, DistributionRecord>();
  /** What pay can be assigned to, such as jobs and departments. */
  readonly assignmentChoices: AssignmentChoices;
  preferences: KeptPreferences = {
    EESort: { id: '1' },
    PostPayrollSubmission: { id: '1' },
    PostFinalization: { id: '1' },
    isAutoCheckForPaySalary: true,
    isAutoCheckForPayHourly: false,
    isAutoCheckForPaySalariedContractors: false,
    isAutoCheckForPayHourlyContractors: false,
    isAutoCheckForRecurringEarnings: true,
  };
  /** The company's settings for all users who enter pay. One company uses hours and minutes. */
  clientPreferences: ClientPreferences | undefined;
  readonly timeCards: TimeCardPayBook;
  readonly health: PayrollHealth;
  readonly standardPay: StandardPay;
  readonly submissions = new Map<KeptPayPeriod, SubmitPayrollAnswer>();
  /** Decisions about a payroll's holds, by hold id. */
  readonly holdDecisionsOf = memoize((_: KeptPayPeriod) => new Map<number, HoldDecision>());
  /** When each report is ready, by report key. */
  readonly reportTimesOf = memoize((_: KeptPayPeriod) => new Map<string, number>());
  private readonly readPayees: ReturnType<typeof payeeReader>;
  /** The keys of payees that users have added to a payroll. */
  private readonly addedPayeesOf = memoize((_: KeptPayPeriod) => new Set<string>());
  private readonly checksByPayeeIn = memoize(
    (_: KeptPayPeriod) => new Map<string, readonly CheckRecord[]>(),
  );
  /**
   * The payrolls that were paid before the sample data begins. Their checks are created on request.
   */
  private readonly former: {
    readonly payPeriods: ReadonlySet<KeptPayPeriod>;
    payees?: Readonly<Record<string, Payee>>;
  };
  /** The number of payees at the start. */
  private readonly payeeCount: number;
  private lastId = 7000;
  private nextCheckNumber: number | undefined;

  constructor(
    private readonly company: Company,
    private readonly world: World,
  ) {
    this.assignmentChoices = new AssignmentChoices(
      company,
      world,
      () => this.allPayPeriods.find(isOpen)?.startDate.day ?? '',
    );
    this.readPayees = payeeReader(company, this.assignmentChoices, (pk, payComponentId) =>
      this.collectedArrears(this.payees.get(pk)!, payComponentId),
    );
    this.payeeCount = this.payees.size;
    this.ownPayComponents = ownPayComponents(company);
    this.clientPreferences = company.caid === 'A10150' ? { minutesPreference: true } : undefined;
    this.standardPay = new StandardPay(company, this);
    this.readPayPeriods = payPeriodReader(company, world);
    this.timeCards = new TimeCardPayBook(company, world, () => this.allPayPeriods);
    this.former = { payPeriods: new Set(this.allPayPeriods.filter(isReleased)) };
    for (const payPeriod of this.former.payPeriods)
      payPeriod.checkCount = this.readPayees().regulars.length;
    this.health = new PayrollHealth(company, this, world);
  }

  /** Everybody whom the company ever pays. For a single payroll, use `payeesOf`. */
  get payees(): ReadonlyMap<string, Payee> {
    return this.readPayees().all;
  }

  get paydaysPerYear(): number {
    return paydaysPerYearOf(this.company);
  }

  get taxAreas() {
    return taxAreasOf(this.company, this.world.book('company', this.company).places.states);
  }

  private get allPayPeriods(): KeptPayPeriod[] {
    return this.readPayPeriods();
  }
  /** The pay periods, with their current status. */
  get payPeriods(): KeptPayPeriod[] {
    for (const one of this.allPayPeriods) {
      const status = one.payPeriodStatusType;
      if (status.id === 'SUBMITTED' && hasBeenPaidOut(this, one, this.world.now()))
        status.id = 'RELEASED';
    }
    return this.allPayPeriods;
  }

  payPeriod(id: string): KeptPayPeriod | undefined {
    return this.payPeriods.find((one) => one.primaryId.entityKey === id);
  }

  get payComponents(): readonly ClientPayComponent[] {
    return [...payComponents, ...this.ownPayComponents];
  }
  payComponent(id: string): ClientPayComponent | undefined {
    return this.payComponents.find((one) => one.clientPayComponentId.entityKey === id);
  }

  holdsOn(payPeriod: KeptPayPeriod): readonly KeptHold[] {
    return holdsOf(this, payPeriod, this.world.now()).payrollHolds;
  }

  decideHold(payPeriod: KeptPayPeriod, hold: number, decision: HoldDecision): void {
    const decided = this.holdDecisionsOf(payPeriod);
    decided.set(hold, { ...decided.get(hold), ...decision });
  }

  /** Changes a pay period. Everything that depends on the check date is updated. */
  changePayPeriod(
    payPeriod: KeptPayPeriod,
    {
      checkDate,
      ...change
    }: Pick<KeptPayPeriod, 'description' | 'startDate' | 'endDate' | 'checkDate'>,
  ) {
    const isStartMoved = payPeriod.startDate.day !== change.startDate.day;
    const isPaydayMoved = payPeriod.checkDate.day !== checkDate.day;
    payPeriod.isScheduledStartDateModified ||= isScheduled(payPeriod) && isStartMoved;
    payPeriod.isScheduledCheckDateModified ||= isScheduled(payPeriod) && isPaydayMoved;
    Object.assign(payPeriod, change, checkAndSubmitDates(checkDate.getDate(), this.company));
    this.allPayPeriods.sort(
      (one, other) => one.checkDate.getDate().getTime() - other.checkDate.getDate().getTime(),
    );
    if (!isPaydayMoved) return;
    // Taxes depend on what was paid earlier in the year, so the checks are calculated again.
    for (const { payee, check } of this.allChecks(payPeriod))
      if (payee.worker && !isVoid(check)) this.calculate(payPeriod, payee, check);
  }

  payeesOf(payPeriod: KeptPayPeriod): readonly Payee[] {
    return this.currentPayees.filter((payee) => this.isInPayroll(payPeriod, payee));
  }
  /** Returns undefined if the payee isn't in this payroll. */
  payeeOf(payPeriod: KeptPayPeriod, pk: string): Payee | undefined {
    const payee = this.payees.get(pk);
    return payee && this.isInPayroll(payPeriod, payee) ? payee : undefined;
  }
  addablePayeesFor(payPeriod: KeptPayPeriod): Payee[] {
    return this.currentPayees.filter((payee) => !this.isInPayroll(payPeriod, payee));
  }
  /**
   * Returns the payees without a check. Workers who have left since the pay period come first. They
   * aren't in the payroll until they are added.
   */
  payeesWithoutCheck(payPeriod: KeptPayPeriod): Payee[] {
    const formerWorkers = this.addablePayeesFor(payPeriod).filter((payee) =>
      this.hasLeftSince(payPeriod, payee),
    );
    const unpaidPayees = this.payeesOf(payPeriod).filter(
      (payee) => this.ownChecksOf(payPeriod, payee).length === 0,
    );
    return [...formerWorkers, ...unpaidPayees];
  }
  addPayees(payPeriod: KeptPayPeriod, pks: readonly string[]): void {
    for (const pk of pks) this.addedPayeesOf(payPeriod).add(pk);
  }
  private get currentPayees(): Payee[] {
    const { regulars, others } = this.readPayees();
    return [...regulars, ...others];
  }
  /**
   * True if the payee started by the last day of the pay period, was added, or already has a check
   * in it.
   */
  private isInPayroll(payPeriod: KeptPayPeriod, payee: Payee): boolean {
    const { firstDay, status } = payee.person ?? {};
    const isRegularPayee =
      !this.readPayees().others.has(payee) || (status === 'to begin' && firstDay !== undefined);
    const hasStarted = !firstDay || firstDay <= payPeriod.endDate.day;
    if (isRegularPayee && hasStarted) return true;
    return (
      this.addedPayeesOf(payPeriod).has(payee.pk) || this.checksOf(payPeriod, payee).length > 0
    );
  }

  /**
   * True for workers who have left during this pay period, or during the last one without getting
   * paid. Payrolls outside the schedule don't pay for hours.
   */
  private hasLeftSince(payPeriod: KeptPayPeriod, payee: Payee): boolean {
    const { person } = payee;
    if (!person || !isScheduled(payPeriod)) return false;
    const { hireDate = '', lastDay = '' } = this.world.book('people', this.company).factsOf(person);
    const previous = this.previousPayPeriod(payPeriod);
    const isPreviousUnpaid =
      previous !== undefined &&
      !this.former.payPeriods.has(previous) &&
      (this.ownChecksOf(previous, payee).length === 0 || this.timeCards.isOwed(payee));
    const firstUnpaid = isPreviousUnpaid ? previous : payPeriod;
    return hireDate <= payPeriod.endDate.day && lastDay >= firstUnpaid.startDate.day;
  }
  /** Returns the previous payroll, if this is the next one due. */
  private previousPayPeriod(payPeriod: KeptPayPeriod): KeptPayPeriod | undefined {
    const scheduled = this.allPayPeriods.filter(isScheduled);
    const isNextDue = payPeriod === scheduled.find(isOpen);
    return isNextDue ? scheduled.findLast((one) => !isOpen(one)) : undefined;
  }

  checksOf(payPeriod: KeptPayPeriod, payee: Payee): readonly CheckRecord[] {
    const isFormer = this.former.payPeriods.has(payPeriod);
    const checks =
      this.checksByPayeeIn(payPeriod).get(payee.pk) ??
      (isFormer ? this.createFormerChecks(payPeriod, payee) : []);
    if (isReleased(payPeriod))
      for (const check of checks) this.setCheckNumber(payPeriod, payee, check);
    return checks;
  }
  allChecks(payPeriod: KeptPayPeriod, payees = this.payeesOf(payPeriod)): CheckWithPayee[] {
    return payees.flatMap((payee) =>
      this.checksOf(payPeriod, payee).map((check) => ({ payPeriod, payee, check })),
    );
  }
  /** Returns the checks that pay the payee, without those that void earlier ones. */
  ownChecksOf(payPeriod: KeptPayPeriod, payee: Payee): readonly CheckRecord[] {
    return this.checksOf(payPeriod, payee).filter((check) => !isVoid(check));
  }
  /** True if the payee's salary or hours aren't paid yet. */
  hasOnlyExtraPay(payPeriod: KeptPayPeriod, payee: Payee): boolean {
    const checks = this.ownChecksOf(payPeriod, payee);
    const hasPay = checks.some((check) => enteredEarningsOf(check).length > 0);
    return (
      isScheduled(payPeriod) && payee.person !== undefined && hasPay && !checks.some(paysWages)
    );
  }
  /** Returns a new check to fill in. `drafts` are checks that are saved together with it. */
  newCheck(
    payPeriod: KeptPayPeriod,
    payee: Payee,
    checkId: string,
    kind?: CheckKind,
    drafts?: readonly CheckRecord[],
  ): CheckRecord {
    return newCheck(
      payee,
      checkId,
      kind,
      this.recurringFiguresOn(payPeriod, payee, checkId, drafts),
    );
  }
  private recurringFiguresOn(
    payPeriod: KeptPayPeriod,
    payee: Payee,
    checkId?: string,
    drafts?: readonly CheckRecord[],
  ): Payee['recurringFigures'] {
    const otherChecks = this.otherChecksOf(payPeriod, payee, checkId, drafts);
    return remainingRecurringPay(
      payee.recurringFigures,
      isScheduled(payPeriod) ? otherChecks.filter(isRegular) : undefined,
    );
  }
  /**
   * Returns the payee's other checks. `drafts` replace the stored ones, because they are about to
   * be saved.
   */
  private otherChecksOf(
    payPeriod: KeptPayPeriod,
    payee: Payee,
    checkId = '',
    drafts: readonly CheckRecord[] = [],
  ): CheckRecord[] {
    const storedChecks = this.checksByPayeeIn(payPeriod).get(payee.pk) ?? [];
    const checks = uniqBy([...drafts, ...storedChecks], ({ id }) => id.correlationId);
    return checks.filter(({ id }) => id.correlationId !== checkId);
  }

  /** The payrolls that can't be changed any more, latest first. Some may not be paid yet. */
  get submittedPayPeriods(): readonly KeptPayPeriod[] {
    return this.payPeriods.filter((one) => !isOpen(one)).toReversed();
  }
  /** The paid payrolls, latest first. */
  get releasedPayPeriods(): readonly KeptPayPeriod[] {
    return this.payPeriods.filter(isReleased).toReversed();
  }

  /** True if overtime of these days was already paid, so that it can't be taken as time off. */
  hasPaidOvertime({ workerId }: Person, from: Day, to: Day): boolean {
    const payee = this.payees.get(workerId);
    if (!payee) return false;
    const payPeriods = this.submittedPayPeriods.filter(
      (one) => isScheduled(one) && one.startDate.day <= to && from <= one.endDate.day,
    );
    const lines = this.validChecksOf(payee, payPeriods).flatMap((check) => check.payComponents);
    return lines.some(
      ({ clientPayCompId, hours }) =>
        clientPayCompId === overtimePayId && zero.isLessThan(orZero(hours)),
    );
  }

  /** Returns the payroll in which a check was voided. */
  voidingPayPeriodOf(payee: Payee, check: CheckRecord): KeptPayPeriod | undefined {
    return this.allPayPeriods.find((payPeriod) => {
      const checks = this.checksByPayeeIn(payPeriod).get(payee.pk);
      return checks?.some((other) => isVoidOf(check, other));
    });
  }
  /** Returns the check itself or, for a voiding check, the one that it voids. */
  paidCheckOf({ payee, check }: CheckWithPayee): CheckRecord {
    if (!isVoid(check)) return check;
    const paidChecks = this.releasedPayPeriods.flatMap((payPeriod) =>
      this.checksOf(payPeriod, payee),
    );
    return paidChecks.find((paidCheck) => isVoidOf(paidCheck, check)) ?? check;
  }
  voidCheck(payPeriod: KeptPayPeriod, payee: Payee, check: CheckRecord): void {
    this.storeCheck(payPeriod, payee, voidOf(check));
  }

  /** Stores a check. It replaces the one with the same id, so a repeated save changes nothing. */
  storeCheck(payPeriod: KeptPayPeriod, payee: Payee, check: CheckRecord): CheckRecord {
    const checks = [...this.checksOf(payPeriod, payee)];
    const index = checks.findIndex((other) => other.id.correlationId === check.id.correlationId);
    this.setMissingIds(check, checks);
    if (index >= 0) checks[index] = check;
    // The first regular check has the wages, and the page offers standard pay there. So this check
    // is inserted before a bonus.
    else if (check.id.correlationId?.startsWith(firstCheckId(payPeriod, payee)))
      checks.unshift(check);
    else checks.push(check);
    this.storeChecks(payPeriod, payee, checks);
    const { payPeriodStatusType } = payPeriod;
    if (payPeriodStatusType.id === 'INITIAL') payPeriodStatusType.id = 'ENTRY';
    return check;
  }

  removeCheck(payPeriod: KeptPayPeriod, payee: Payee, checkId: string): void {
    this.timeCards.forget(checkId);
    const others = this.checksOf(payPeriod, payee).filter(
      (check) => check.id.entityKey !== checkId,
    );
    this.storeChecks(payPeriod, payee, others);
  }
  calculate(
    payPeriod: KeptPayPeriod,
    payee: Payee,
    check: CheckRecord,
    drafts?: readonly CheckRecord[],
  ): void {
    const { correlationId } = check.id;
    const recurring = this.recurringFiguresOn(payPeriod, payee, correlationId, drafts);
    // Taxes with a yearly limit are counted over all checks of the payee.
    const isEarlier = ({ checkSequenceNumber }: CheckRecord) =>
      !check.checkSequenceNumber || checkSequenceNumber < check.checkSequenceNumber;
    const earlierChecks = this.otherChecksOf(payPeriod, payee, correlationId, drafts).filter(
      (other) => !isVoid(other) && isEarlier(other),
    );
    const yearToDate = this.grossPaidEarlierInYear(payPeriod, payee).plus(
      sumOf(earlierChecks.map(({ grossAmount }) => grossAmount)),
    );
    calculate(
      check,
      { recurringFigures: recurring, arrears: payee.arrears },
      { periodsPerYear: periodsPerYearOf(payPeriod), yearToDate },
    );
  }

  payStandard: StandardPay['pay'] = (...args) => this.standardPay.pay(...args);

  /** Also used by reports. */
  readonly deductionsOf = deductedAmountsByLine;

  totalsOf(payPeriod: KeptPayPeriod, payees = this.payeesOf(payPeriod)): TotalsRecord {
    const checks = payees.flatMap((payee) => this.checksOf(payPeriod, payee));
    return {
      amount: figureToSend(sumOf(checks.map(grossOf))),
      hours: figureToSend(sumOf(checks.map(hoursOf))),
      checkCount: checks.filter((check) => !isVoid(check)).length,
    };
  }

  payPeriodWithTotalsOf(payPeriod: KeptPayPeriod): PayPeriodWithTotalsAnswer {
    const payees = this.payeesOf(payPeriod);
    const totalsOfGroup = (group: PayTypeGroup) =>
      this.totalsOf(
        payPeriod,
        payees.filter(({ workerPayType }) => workerPayType === group),
      );
    return {
      payPeriod,
      totals: {
        HOURLY: totalsOfGroup('HOURLY'),
        SALARY: totalsOfGroup('SALARY'),
        OTHER: totalsOfGroup('OTHER'),
        VENDOR: totalsOfGroup('VENDOR'),
      },
    };
  }

  private createFormerChecks(payPeriod: KeptPayPeriod, { pk }: Payee): readonly CheckRecord[] {
    this.former.payees ??= keyBy(
      formerPayeesOf(this.company, this.assignmentChoices),
      (payee) => payee.pk,
    );
    const payee = this.former.payees[pk];
    const checks = payee ? [this.createFormerCheck(payPeriod, payee)] : [];
    this.checksByPayeeIn(payPeriod).set(pk, checks);
    return checks;
  }
  private createFormerCheck(payPeriod: KeptPayPeriod, payee: Payee): CheckRecord {
    const emptyCheck = newCheck(payee, firstCheckId(payPeriod, payee));
    const check = payee.worker
      ? this.standardPay.fill(payPeriod, payee, emptyCheck)
      : paidToVendor(payee, emptyCheck);
    this.setMissingIds(check, []);
    return check;
  }

  /**
   * Sets the check number. It doesn't depend on the order of requests. Voiding checks get no
   * number.
   */
  private setCheckNumber(payPeriod: KeptPayPeriod, { position }: Payee, check: CheckRecord) {
    if (check.checkNumber !== null || isVoid(check)) return;
    if (this.company.isNew) {
      this.setNumbersOfNewClient();
      return;
    }
    const mostChecksPerPayee = 4;
    const payPeriodIndex = this.allPayPeriods.indexOf(payPeriod);
    // Payees who were added later get the numbers after all others.
    const isAddedLater = position >= this.payeeCount;
    const payeesBefore = isAddedLater
      ? position * this.allPayPeriods.length + payPeriodIndex
      : payPeriodIndex * this.payeeCount + position;
    check.checkNumber = `${10_000 + payeesBefore * mostChecksPerPayee + check.checkSequenceNumber}`;
  }

  /** Sets the check numbers of a new client. It has chosen the first number itself. */
  private setNumbersOfNewClient() {
    const [account] = this.world.book('company', this.company).profile.bankAccounts;
    this.nextCheckNumber ??= Number(account?.nextCheckNumber ?? 1001);
    for (const payPeriod of this.allPayPeriods.filter(isReleased)) {
      const checksByPayee = this.checksByPayeeIn(payPeriod);
      const checks = [...this.payees.keys()].flatMap((pk) => checksByPayee.get(pk) ?? []);
      for (const check of checks) {
        if (check.checkNumber !== null || isVoid(check)) continue;
        check.checkNumber = `${this.nextCheckNumber}`;
        this.nextCheckNumber += 1;
      }
    }
  }

  /**
   * Returns how much of the payee's arrears was collected since the sample data begins. Voided
   * checks don't count.
   */
  private collectedArrears(payee: Payee, payComponentId: string): BigDecimal {
    const submitted = this.allPayPeriods.filter(
      (one) => !isOpen(one) && !this.former.payPeriods.has(one),
    );
    const checks = this.validChecksOf(payee, submitted);
    return sumOf(checks.map((check) => collectedBy(check, payComponentId)));
  }
  /** Returns the payee's checks without the voided ones. */
  private validChecksOf(payee: Payee, payPeriods: readonly KeptPayPeriod[]): CheckRecord[] {
    return payPeriods
      .flatMap((one) => this.ownChecksOf(one, payee))
      .filter((check) => !this.voidingPayPeriodOf(payee, check));
  }

  private grossPaidEarlierInYear(payPeriod: KeptPayPeriod, payee: Payee): BigDecimal {
    // Several payrolls may have the same check date, so their order in the list counts.
    const earlierPayPeriods = this.allPayPeriods
      .slice(0, this.allPayPeriods.indexOf(payPeriod))
      .filter(({ checkDate }) => checkDate.year === payPeriod.checkDate.year);
    const checks = earlierPayPeriods.flatMap((earlier) => this.checksOf(earlier, payee));
    return sumOf(checks.map(({ grossAmount }) => grossAmount));
  }

  private setMissingIds(check: CheckRecord, others: readonly CheckRecord[]) {
    check.id.entityKey ??= this.newId();
    check.alternateID ??= `ECS-${check.id.entityKey}`;
    check.checkSequenceNumber ||=
      Math.max(0, ...others.map((other) => other.checkSequenceNumber)) + 1;
    for (const line of check.payComponents) line.id ??= this.newId();
  }
  private storeChecks(payPeriod: KeptPayPeriod, payee: Payee, checks: readonly CheckRecord[]) {
    payPeriod.checkCount += checks.length - this.checksOf(payPeriod, payee).length;
    this.checksByPayeeIn(payPeriod).set(payee.pk, checks);
  }

  private newId() {
    this.lastId += 1;
    return `${this.lastId}`;
  }
}

const amountByAgencyType: Readonly<Record<string, NumberOrText>> = {
  Garnishment: 240,
  Union: 95,
  'Savings plan': 410,
};
function paidToVendor({ agencyInfo }: Payee, check: CheckRecord): CheckRecord {
  const amount = amountByAgencyType[agencyInfo!.agencyType]!;
  return { ...check, amount, grossAmount: amount, netPayAmount: amount };
}
