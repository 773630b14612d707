import { BigDecimal } from '@vandrel/framework/big-decimal';
import { hasHidden, withShownValues } from '@vandrel/framework/rights';
import { emptyLine } from '@vandrel/payroll/empty-line';
import {
  bigDecimalOf,
  type FigureFault,
  isNonZero,
  type Limits,
  sum,
} from '@vandrel/payroll/figures';
import type {
  AssignmentReference,
  ClientPayComponent,
  Differential,
  PartChanges,
  PayComponentRecord,
  WorkerRecord,
} from '@vandrel/payroll/records';
import { withoutFigures } from '@vandrel/payroll/service';
import { omit, pick, union } from 'es-toolkit';
import { editedRecord, type FaultyEntry, type FigureNames } from './edited-record';

/** The check that a line or a tax belongs to. `afterEdit` is called after every change. */
export interface OwningCheck {
  afterEdit(): void;
  getWorker?(): WorkerRecord | undefined;
  getClientComponent?(key: string): ClientPayComponent | undefined;
}

/** The fields with what a line is assigned to. */
const assignmentFields: readonly string[] = ['organization', 'job', 'laborAssignment'];
const isAssignmentField = (name: string): boolean => assignmentFields.includes(name);
const jointFields = [
  ['shift', 'shiftDifferential'],
  [
    'stateWithholdingStates',
    'stateWithholdingsOverriddenIndicator',
    'stateWithholdingsDefaultIndicator',
  ],
];
/** The fields of an empty line that the user can enter. The service fills in the omitted ones. */
const emptyEntries = omit(emptyLine, [
  'id',
  'correlationId',
  'displaySeq',
  'deleted',
  'masked',
  'calcAdjTypeId',
  'offeringType',
  'rate',
  'amount',
  'additionalAmount',
  'arrearsBalance',
]);
/** The figures that determine what a line pays. Removing the line replaces them. */
const payFields: readonly string[] = ['hours', 'units', 'overrideAmount'];

function adjust(
  amount: BigDecimal,
  type: PayComponentRecord['calcAdjTypeId'],
  by: BigDecimal,
): BigDecimal {
  if (type === 'SUBTRACT') return amount.minus(by);
  if (type === 'MULTIPLY') return amount.times(by);
  if (type === 'DIVIDE') return by.equals(BigDecimal.ZERO) ? amount : amount.dividedBy(by);
  return amount.plus(by);
}

/**
 * Returns what a shift adds to an hour. A fixed amount is multiplied by the overtime factor. A
 * percentage is taken of the rate, which already includes the factor.
 */
function shiftPayOf(
  shift: Differential | null,
  rate: BigDecimal,
  factor = new BigDecimal(1),
): BigDecimal {
  const { diffAmount, diffPercentage } = shift ?? {};
  const added =
    bigDecimalOf(diffAmount)?.times(factor) ??
    bigDecimalOf(diffPercentage)?.times(rate).times(new BigDecimal('0.01'));
  return added?.round(4) ?? BigDecimal.ZERO;
}

/** One earning, deduction or other item of a check. */
export class PayComponent extends editedRecord<PayComponentRecord>({
  id: 'value',
  correlationId: 'value',
  clientPayCompId: 'value',
  kind: 'value',
  name: 'value',
  reportCode: 'value',
  displaySeq: 'value',
  recurring: 'value',
  deleted: 'value',
  blocked: 'value',
  memoOnly: 'value',
  lineDate: 'value',
  payRateTypeId: 'value',
  calcTypeId: 'value',
  calcAdjTypeId: 'value',
  classCode: 'choice',
  offeringType: 'value',
  grossUpToEarningIndicator: 'value',
  hours: 'figure',
  units: 'figure',
  rate: 'figure',
  overrideRate: 'figure',
  overtimeFactor: 'figure',
  overrideOvertimeFactor: 'figure',
  shift: 'choice',
  amount: 'figure',
  overrideAmount: 'figure',
  percent: 'figure',
  additionalRate: 'figure',
  additionalAmount: 'figure',
  additionalAmountOverride: 'figure',
  stateWithholdingStates: 'choice',
  stateWithholdingsOverriddenIndicator: 'value',
  stateWithholdingsDefaultIndicator: 'value',
  masked: 'value',
  shiftDifferential: 'value',
  organization: 'choice',
  job: 'choice',
  laborAssignment: 'choice',
  useAutoDistribution: 'value',
  localTaxes: 'choice',
  arrearsBalance: 'figure',
  shortfallCollectionAmount: 'figure',
  blockArrearsCollectionIndicator: 'value',
}) {
  /**
   * `isOffered`: an empty line that the layout provides. It isn't counted or sent until it is
   * filled in. `rowChoice`: what was chosen for its row before. It is sent with the first entry.
   */
  constructor(
    record: PayComponentRecord,
    private readonly check: OwningCheck,
    readonly isOffered = false,
    public rowChoice?: Partial<PayComponentRecord>,
  ) {
    super(normalizeRecord(rowChoice ? { ...record, ...rowChoice } : record, check));
    if (rowChoice) this.recordBeforeChoice = record;
  }
  /** The record before `rowChoice` was applied. */
  private recordBeforeChoice?: PayComponentRecord;

  protected override afterEdit() {
    const { hasHidden, changedValues } = this;
    // A user who may not see the shift's extra pay can change it only by choosing a shift. Without
    // the shift, the change would later apply to a shift that another user chose.
    if (hasHidden && 'shiftDifferential' in changedValues && !('shift' in changedValues))
      this.restore('shiftDifferential');
    else this.check.afterEdit();
  }
  override accept(saved: PayComponentRecord, sent?: object): void {
    super.accept(normalizeRecord(saved, this.check), sent);
  }
  override restore(name: string): void {
    super.restore(name);
    // Choosing a job excludes the line from automatic distribution.
    if (isAssignmentField(name)) super.restore('useAutoDistribution');
  }

  override write<K extends keyof PayComponentRecord>(
    name: K,
    value: PayComponentRecord[K],
    faulty?: FaultyEntry,
  ): void {
    const write = () => super.write(name, value, faulty);
    if (name === 'overrideOvertimeFactor') this.changeFactor(write);
    else write();
  }

  /** The collected amount can't exceed the debt. */
  override limitsOf(name: FigureNames<PayComponentRecord>): Limits {
    const usualLimits = super.limitsOf(name);
    return name === 'shortfallCollectionAmount'
      ? { ...usualLimits, max: this.arrearsBalance ?? BigDecimal.ZERO }
      : usualLimits;
  }

  /**
   * Clearing the amount to collect means that nothing is collected. Otherwise the service would
   * collect its default amount.
   */
  override enter(name: FigureNames<PayComponentRecord>, text: string): FigureFault | undefined {
    const fault = super.enter(name, text);
    if (name === 'shortfallCollectionAmount')
      this.blockArrearsCollectionIndicator = !fault && !isNonZero(this.shortfallCollectionAmount);
    return fault;
  }

  /**
   * A typed amount replaces hours and units. So a user who enters hours must be warned if another
   * user typed an amount meanwhile. An amount that was there before, and that the user may not see,
   * stays as it is.
   */
  protected override get replacedFields(): readonly string[] {
    if (this.deleted) return payFields;
    const names = super.replacedFields;
    const isPaidByHours =
      !this.hasUnseen('overrideAmount') && (names.includes('hours') || names.includes('units'));
    return isPaidByHours ? union(names, ['overrideAmount']) : names;
  }

  protected override get jointFields() {
    return jointFields;
  }

  /**
   * True if the hours or units have no effect, because the line has an amount instead that the user
   * may not see.
   */
  get isPaidByHiddenAmount(): boolean {
    if (!this.isPaid || !this.hasUnseen('overrideAmount')) return false;
    return this.payRateTypeId !== 'AMOUNT' && (isNonZero(this.hours) || isNonZero(this.units));
  }

  isNewPayComp(): boolean {
    return this.id === null;
  }
  /** True if the service accepts only an amount for this line. */
  get isOnlyAmount(): boolean {
    return (
      this.calcTypeId === 'VALUE_OF_EXCESS_GROUP_TERM_LIFE_INSURANCE' ||
      this.calcTypeId === 'PREVAILING_WAGE_OVERTIME'
    );
  }
  isPayRateTypeHours(): boolean {
    return this.payRateTypeId === 'HOUR';
  }

  /**
   * True if the line pays the worker's new rate. Undefined if the worker's pay didn't change in
   * this pay period.
   */
  isNewPay(worker: Pick<WorkerRecord, 'defaultSplitPayRate'> | undefined): boolean | undefined {
    const formerPay = worker?.defaultSplitPayRate;
    if (formerPay?.payRateTypeId !== this.payRateTypeId) return undefined;
    const pay = this.payRateTypeId === 'AMOUNT' ? (this.overrideAmount ?? this.amount) : this.rate;
    return pay ? !pay.equals(bigDecimalOf(formerPay.rate)!) : undefined;
  }

  /** True if the line was offered and is still empty. */
  get isUnused(): boolean {
    return this.isOffered && this.isNewPayComp() && !this.isChanged;
  }
  /** True if the line pays something. A recurring amount counts only once the line is saved. */
  get hasEntry(): boolean {
    const savedAmount = this.isNewPayComp() ? undefined : this.amount;
    const entries = [this.hours, this.units, this.overrideAmount, savedAmount];
    return !this.deleted && entries.some(isNonZero);
  }
  get hasStoredEntry(): boolean {
    const { hours, units, overrideAmount, amount } = this.savedRecord;
    return (
      !this.isNewPayComp() &&
      [hours, units, overrideAmount, amount].some((figure) => isNonZero(bigDecimalOf(figure)))
    );
  }

  /**
   * The rate that is paid. Undefined if an amount was entered instead, or if the hours aren't paid.
   */
  get rateInForce(): BigDecimal | null | undefined {
    if (this.rate === null) return null;
    if (this.memoOnly || this.overrideAmount) return undefined;
    const rate = this.overrideRate ?? this.usualRate;
    if (!rate) return rate;
    const factor = this.overrideOvertimeFactor ?? this.overtimeFactor ?? undefined;
    const shiftPay = shiftPayOf(this.shiftDifferential, rate, factor);
    return sum([rate, this.additionalRate ?? BigDecimal.ZERO, shiftPay]);
  }

  /** The rate that applies until another one is entered. It may depend on the department. */
  private get usualRate(): BigDecimal | null | undefined {
    const { rowChoice, changedValues, overtimeFactor, overrideOvertimeFactor } = this;
    const hasOtherDepartment =
      'organization' in changedValues ||
      (rowChoice && 'organization' in rowChoice && this.isNewPayComp());
    const rate = hasOtherDepartment
      ? bigDecimalOf(payRateOf(this.check.getWorker?.(), this.toRecord(), this.organization))
      : this.rate;
    if (!rate || !overrideOvertimeFactor || !isNonZero(overtimeFactor)) return rate;
    return rate.dividedBy(overtimeFactor).times(overrideOvertimeFactor).round(4);
  }

  private get isPaid(): boolean {
    return !this.deleted && !this.blocked && !this.memoOnly;
  }
  get isTotalHidden(): boolean {
    return this.isPaid && this.hasHidden;
  }
  /**
   * What the line pays. Rounded to the cent like each line of the service, so that the sums agree.
   */
  get total(): BigDecimal | null {
    if (!this.isPaid) return BigDecimal.ZERO;
    if (this.hasHidden) return null;
    const quantity = this.isPayRateTypeHours() ? this.hours : this.units;
    const rate = this.rateInForce;
    const isPaidByRate = this.payRateTypeId !== 'AMOUNT' && isNonZero(quantity) && isNonZero(rate);
    const amount = isPaidByRate
      ? quantity.times(rate)
      : (this.overrideAmount ?? this.amount ?? BigDecimal.ZERO);
    const additional = this.additionalAmountOverride ?? this.additionalAmount;
    return (additional ? adjust(amount, this.calcAdjTypeId, additional) : amount).round(2);
  }

  /**
   * The rates that could apply to an hour or unit, including the overtime factor: first the
   * worker's usual rate, then those of the departments.
   */
  get workerRates(): readonly (string | null)[] {
    const worker = this.check.getWorker?.();
    const { payRateTypeId, overtimeFactor, overrideOvertimeFactor } = this.toRecord();
    const line = { payRateTypeId, overtimeFactor: overrideOvertimeFactor ?? overtimeFactor };
    const departments = worker?.organizationRates?.map(({ organization }) => organization) ?? [];
    return [undefined, ...departments].map((department) => payRateOf(worker, line, department));
  }
  /**
   * Changes the overtime factor. If one of the worker's rates was chosen, it changes with the
   * factor.
   */
  private changeFactor(change: () => void): void {
    const { overrideRate, workerRates } = this;
    const chosenIndex = workerRates.findIndex(
      (rate) => overrideRate && bigDecimalOf(rate)?.equals(overrideRate),
    );
    change();
    const rate = this.workerRates[chosenIndex];
    if (isNonZero(bigDecimalOf(rate))) this.choose({ overrideRate: rate });
  }

  override get needsSending(): boolean {
    return this.isChanged || (this.isNewPayComp() && !this.isOffered && !this.recurring);
  }
  /** True if the line has no changes to save itself, but is sent whenever the check is saved. */
  get isSentWithCheck(): boolean {
    return this.recurring && this.isNewPayComp() && this.rowChoice !== undefined;
  }

  /** Applies a choice. On an empty line it doesn't count as an unsaved change. */
  choose(choice: Partial<PayComponentRecord>): void {
    if (this.needsSending || !this.isNewPayComp()) {
      Object.assign(this, choice);
      return;
    }
    const applyToEmptyLine = () => {
      this.recordBeforeChoice ??= this.toRecord();
      this.rowChoice = { ...this.rowChoice, ...choice };
      this.accept({ ...this.toRecord(), ...choice });
    };
    if ('overrideOvertimeFactor' in choice) this.changeFactor(applyToEmptyLine);
    else applyToEmptyLine();
  }
  override discardChanges(): void {
    super.discardChanges();
    if (!this.recordBeforeChoice || !this.isNewPayComp()) return;
    this.rowChoice = undefined;
    this.accept(this.recordBeforeChoice);
  }

  /**
   * Creates a new line with everything that was entered on this one. Needed if another user has
   * deleted the line.
   */
  toNewLine(): PayComponent {
    const record = this.toRecord();
    super.discardChanges();
    const worker = this.check.getWorker?.();
    const hasRate = record.payRateTypeId !== 'AMOUNT';
    // A salary is paid without an entry, so its amount has to be copied.
    if (record.kind === 'earning' && !hasRate) record.overrideAmount ??= record.amount;
    const initialValues = {
      ...emptyEntries,
      ...usualAssignments(worker),
      shift: (hasRate && worker?.shift) || null,
    };
    const line = new PayComponent(
      { ...record, ...initialValues, id: null, correlationId: crypto.randomUUID() },
      this.check,
    );
    const enteredNames = Object.keys(initialValues) as (keyof typeof initialValues)[];
    return Object.assign(line, pick(record, enteredNames));
  }

  /** Returns the changes to send. New lines need their pay component as well. */
  toChanges(): PartChanges<PayComponentRecord> {
    const { id, correlationId, clientPayCompId, displaySeq } = this;
    return {
      id,
      correlationId,
      changes: {
        ...(this.isNewPayComp() && { clientPayCompId, displaySeq, ...this.rowChoice }),
        ...this.changedValues,
      },
    };
  }
}

/** Returns the worker's pay for an hour or unit. Some departments have their own rates. */
function payRateOf(
  worker: WorkerRecord | undefined,
  line: Pick<PayComponentRecord, 'payRateTypeId' | 'overtimeFactor'>,
  department?: AssignmentReference | null,
): string | null {
  const { payRateTypeId, overtimeFactor } = line;
  const departmentRates = worker?.organizationRates?.find(
    ({ organization }) => organization.id === department?.id,
  );
  const rates = { ...worker?.allPayRates, ...departmentRates?.rates };
  const rate = bigDecimalOf(rates[payRateTypeId]);
  if (payRateTypeId === 'AMOUNT' || !rate) return null;
  const factor = bigDecimalOf(overtimeFactor);
  const rateWithFactor = factor ? rate.times(factor) : rate;
  return rateWithFactor.round(4).toString();
}

/**
 * Normalizes a line: its `rate` applies to hours or units, and its `amount` is independent. Some
 * services omit the rate, or send the overtime factor only with the pay component. Others send the
 * calculated pay or the entered amount as `amount`.
 */
function normalizeRecord(record: PayComponentRecord, check: OwningCheck): PayComponentRecord {
  if (hasHidden(record)) return record;
  const overtimeFactor =
    record.overtimeFactor ??
    check.getClientComponent?.(record.clientPayCompId)?.overtimeFactor ??
    null;
  const line = { ...record, overtimeFactor };
  const amount = bigDecimalOf(line.amount);
  const enteredAmount = bigDecimalOf(line.overrideAmount);
  const quantities = { HOUR: line.hours, UNIT: line.units, AMOUNT: undefined };
  const quantity = bigDecimalOf(quantities[line.payRateTypeId]);

  const sentRate = bigDecimalOf(line.rate);
  const knownRate =
    sentRate ?? bigDecimalOf(payRateOf(check.getWorker?.(), line, line.organization));
  const isRateMissing = isNonZero(quantity) && isNonZero(amount) && !isNonZero(sentRate);
  const rate = isRateMissing
    ? rateFromAmount({ amount, quantity, knownRate, line, check })
    : knownRate;

  const isCalculated =
    isNonZero(quantity) ||
    (!line.recurring && enteredAmount !== undefined && amount?.equals(enteredAmount) === true);
  return withShownValues(line, {
    rate: rate?.toString(),
    ...(isCalculated && { amount: undefined }),
  });
}

/**
 * Calculates the hourly rate from an amount, as a worker may be paid at another rate than their
 * own. The pay rises evenly with the rate, so two sample calculations are enough.
 */
function rateFromAmount({
  amount,
  quantity,
  knownRate,
  line,
  check,
}: {
  amount: BigDecimal;
  quantity: BigDecimal;
  knownRate: BigDecimal | undefined;
  line: PayComponentRecord;
  check: OwningCheck;
}): BigDecimal | undefined {
  const paidPerUnit = amount.dividedBy(quantity);
  const sampleRate = isNonZero(knownRate) ? knownRate : paidPerUnit;
  const rateInForceFor = (rate: BigDecimal) =>
    new PayComponent({ ...line, amount: null, rate: `${rate}` }, check).rateInForce;
  const lowest = rateInForceFor(BigDecimal.ZERO);
  const sample = rateInForceFor(sampleRate);
  // The rate has no effect, because another rate or an amount was entered.
  if (!lowest || !sample || sample.equals(lowest)) return knownRate;
  if (sample.times(quantity).round(2).equals(amount)) return sampleRate;
  return sampleRate.times(paidPerUnit.minus(lowest)).dividedBy(sample.minus(lowest));
}

export const usualAssignments = (worker: WorkerRecord | undefined) => ({
  organization: worker?.homeOrganization ?? null,
  job: worker?.homeJob ?? null,
  laborAssignment: worker?.homeLaborAssignment ?? null,
  useAutoDistribution: worker?.hasAutoDist ?? false,
  localTaxes: null,
});

/** Creates the record of an empty line, with the worker's usual rate and assignments. */
export function newPayComponent(
  {
    clientPayComponentId,
    overtimeFactor,
    directDepositIndicator: _omitted,
    ...kind
  }: ClientPayComponent,
  correlationId: string,
  worker: WorkerRecord | undefined,
  displaySeq = 0,
): PayComponentRecord {
  const hasRate = kind.payRateTypeId !== 'AMOUNT';
  const assignments = usualAssignments(worker);
  const masked = hasRate && worker?.allPayRates === null ? ['rate'] : [];
  const record: PayComponentRecord = {
    ...emptyLine,
    ...kind,
    ...assignments,
    correlationId,
    clientPayCompId: clientPayComponentId.entityKey,
    displaySeq,
    overtimeFactor,
    rate: payRateOf(worker, { ...kind, overtimeFactor }, assignments.organization),
    shift: (hasRate && worker?.shift) || null,
    masked,
  };
  return masked.length > 0 ? withoutFigures(record, masked) : record;
}
