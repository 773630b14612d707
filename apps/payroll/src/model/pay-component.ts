import { BigDecimal } from '@vandrel/framework/big-decimal';
import { hasHidden, withShownValues } from '@vandrel/framework/rights';
import { emptyLine } from '@vandrel/payroll/empty-line';
import { bigDecimalOf, type FigureFault, isNonZero, type Limits, sum } from '@vandrel/payroll/figures';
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

/** The check that a line or a tax belongs to: it is told of every edit. */
export interface OwningCheck {
  edited(): void;
  getWorker?(): WorkerRecord | undefined;
  /** What the company pays under this key. */
  getClientComponent?(key: string): ClientPayComponent | undefined;
}

/** What a line is charged to. */
const charges: readonly string[] = ['organization', 'job', 'laborAssignment'];
const isCharge = (name: string): boolean => charges.includes(name);
const jointFields = [
  ['shift', 'shiftDifferential'],
  ['stateWithholdingStates', 'stateWithholdingsOverriddenIndicator', 'stateWithholdingsDefaultIndicator'],
];
/** What can be entered on a line, where nothing is. The rest the service says. */
const unentered = omit(emptyLine, [
  ...(['id', 'correlationId', 'displaySeq', 'deleted', 'masked', 'calcAdjTypeId', 'offeringType'] as const),
  ...(['rate', 'amount', 'additionalAmount', 'arrearsBalance'] as const),
]);
/** What it pays: whoever removes it replaces that. */
const paid: readonly string[] = ['hours', 'units', 'overrideAmount'];

function adjust(amount: BigDecimal, type: PayComponentRecord['calcAdjTypeId'], by: BigDecimal): BigDecimal {
  if (type === 'SUBTRACT') return amount.minus(by);
  if (type === 'MULTIPLY') return amount.times(by);
  if (type === 'DIVIDE') return by.equals(BigDecimal.ZERO) ? amount : amount.dividedBy(by);
  return amount.plus(by);
}

/** An hour of overtime pays a multiple of what the shift adds, too. In the rate, of which others add a part, that is there already. */
function differentialOf(shift: Differential | null, rate: BigDecimal, factor = new BigDecimal(1)): BigDecimal {
  const { diffAmount, diffPercentage } = shift ?? {};
  const added = bigDecimalOf(diffAmount)?.times(factor) ?? bigDecimalOf(diffPercentage)?.times(rate).times(new BigDecimal('0.01'));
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
   * `isOffered`: an empty line of the layout, there to be filled in. Until then it does not count and is not sent.
   * `chosen`: what has been chosen for its row before; the service is told of it with the first entry.
   */
  constructor(
    record: PayComponentRecord,
    private readonly check: OwningCheck,
    readonly isOffered = false,
    public chosen?: Partial<PayComponentRecord>,
  ) {
    super(plain(chosen ? { ...record, ...chosen } : record, check));
    if (chosen) this.unchosen = record;
  }
  /** As it was before. */
  private unchosen?: PayComponentRecord;

  protected override edited() {
    const { hasHidden, changedValues } = this;
    // Whoever may not see what a shift adds changes it only with the shift. Left over, it would go to one that somebody else has chosen since.
    if (hasHidden && 'shiftDifferential' in changedValues && !('shift' in changedValues)) this.restore('shiftDifferential');
    else this.check.edited();
  }
  override accept(saved: PayComponentRecord, sent?: object): void {
    super.accept(plain(saved, this.check), sent);
  }
  override restore(name: string): void {
    super.restore(name);
    // Whoever chooses a job takes the line out of the usual distribution.
    if (isCharge(name)) super.restore('useAutoDistribution');
  }

  override write<K extends keyof PayComponentRecord>(name: K, value: PayComponentRecord[K], faulty?: FaultyEntry): void {
    const write = () => super.write(name, value, faulty);
    if (name === 'overrideOvertimeFactor') this.changeFactor(write);
    else write();
  }

  /** Nobody pays back more than they owe. */
  override limitsOf(name: FigureNames<PayComponentRecord>): Limits {
    const usual = super.limitsOf(name);
    return name === 'shortfallCollectionAmount' ? { ...usual, max: this.arrearsBalance ?? BigDecimal.ZERO } : usual;
  }

  /** Whoever empties what is taken of the arrears wants none taken: else the service would take its usual part. */
  override enter(name: FigureNames<PayComponentRecord>, text: string): FigureFault | undefined {
    const fault = super.enter(name, text);
    if (name === 'shortfallCollectionAmount') this.blockArrearsCollectionIndicator = !fault && !isNonZero(this.shortfallCollectionAmount);
    return fault;
  }

  /**
   * An amount stands in place of hours and units: whoever enters these has to know of one that somebody else has typed. Not of a
   * change to one that was there before and that they may not see: it stays as it is.
   */
  protected override get replaced(): readonly string[] {
    if (this.deleted) return paid;
    const names = super.replaced;
    const isPaidByHours = !this.hasUnseen('overrideAmount') && (names.includes('hours') || names.includes('units'));
    return isPaidByHours ? union(names, ['overrideAmount']) : names;
  }

  protected override get jointFields() {
    return jointFields;
  }

  /** It has hours or units that pay nothing: an amount stands in their place, which the user may not see. */
  get isPaidOtherwise(): boolean {
    if (!this.isPaid || !this.hasUnseen('overrideAmount')) return false;
    return this.payRateTypeId !== 'AMOUNT' && (isNonZero(this.hours) || isNonZero(this.units));
  }

  isNewPayComp(): boolean {
    return this.id === null;
  }
  /** The service takes nothing else of it. */
  get isOnlyAmount(): boolean {
    return this.calcTypeId === 'VALUE_OF_EXCESS_GROUP_TERM_LIFE_INSURANCE' || this.calcTypeId === 'PREVAILING_WAGE_OVERTIME';
  }
  isPayRateTypeHours(): boolean {
    return this.payRateTypeId === 'HOUR';
  }

  /** Within a pay period in which the worker's pay has changed, whether the line pays the new one; undefined in any other. */
  isNewPay(worker: Pick<WorkerRecord, 'defaultSplitPayRate'> | undefined): boolean | undefined {
    const former = worker?.defaultSplitPayRate;
    if (former?.payRateTypeId !== this.payRateTypeId) return undefined;
    const paid = this.payRateTypeId === 'AMOUNT' ? (this.overrideAmount ?? this.amount) : this.rate;
    return paid ? !paid.equals(bigDecimalOf(former.rate)!) : undefined;
  }

  /** It was offered, and nobody has filled it in. */
  get isUnused(): boolean {
    return this.isOffered && this.isNewPayComp() && !this.isChanged;
  }
  /** A standing amount counts as an entry only once the line has been saved. */
  get hasEntry(): boolean {
    const entries = [this.hours, this.units, this.overrideAmount, this.isNewPayComp() ? undefined : this.amount];
    return !this.deleted && entries.some(isNonZero);
  }
  /** The same of the line as it is stored. */
  get hasStoredEntry(): boolean {
    const { hours, units, overrideAmount, amount } = this.saved;
    return !this.isNewPayComp() && [hours, units, overrideAmount, amount].some((figure) => isNonZero(bigDecimalOf(figure)));
  }

  /** The rate that is paid. None where an amount has been entered in its place, or the hours are only noted. */
  get rateInForce(): BigDecimal | null | undefined {
    if (this.rate === null) return null;
    if (this.memoOnly || this.overrideAmount) return undefined;
    const rate = this.overrideRate ?? this.ownRate;
    const factor = this.overrideOvertimeFactor ?? this.overtimeFactor;
    return rate && sum([rate, this.additionalRate ?? BigDecimal.ZERO, differentialOf(this.shiftDifferential, rate, factor ?? undefined)]);
  }

  /** As long as no rate is entered. Another department may pay another one. */
  private get ownRate(): BigDecimal | null | undefined {
    const { chosen, changedValues, overtimeFactor: usual, overrideOvertimeFactor: factor } = this;
    const isOther = 'organization' in changedValues || (chosen && 'organization' in chosen && this.isNewPayComp());
    const rate = isOther ? bigDecimalOf(payRateOf(this.check.getWorker?.(), this.toRecord(), this.organization)) : this.rate;
    return rate && factor && isNonZero(usual) ? rate.dividedBy(usual).times(factor).round(4) : rate;
  }

  private get isPaid(): boolean {
    return !this.deleted && !this.blocked && !this.memoOnly;
  }
  get isTotalHidden(): boolean {
    return this.isPaid && this.hasHidden;
  }
  /** What the line pays. Rounded to the cent, as the service rounds each line, so that sums agree. */
  get total(): BigDecimal | null {
    if (!this.isPaid) return BigDecimal.ZERO;
    if (this.hasHidden) return null;
    const quantity = this.isPayRateTypeHours() ? this.hours : this.units;
    const rate = this.rateInForce;
    const isProduct = this.payRateTypeId !== 'AMOUNT' && isNonZero(quantity) && isNonZero(rate);
    const amount = isProduct ? quantity.times(rate) : (this.overrideAmount ?? this.amount ?? BigDecimal.ZERO);
    const additional = this.additionalAmountOverride ?? this.additionalAmount;
    return (additional ? adjust(amount, this.calcAdjTypeId, additional) : amount).round(2);
  }

  /** By which an hour or a unit of it could be paid, at its factor: the worker's usual one, and those of departments. */
  get workerRates(): readonly (string | null)[] {
    const worker = this.check.getWorker?.();
    const { payRateTypeId, overtimeFactor, overrideOvertimeFactor } = this.toRecord();
    const kind = { payRateTypeId, overtimeFactor: overrideOvertimeFactor ?? overtimeFactor };
    return [undefined, ...(worker?.organizationRates ?? [])].map((one) => payRateOf(worker, kind, one?.organization));
  }
  /** One of these that was chosen goes with the factor. */
  private changeFactor(change: () => void): void {
    const { overrideRate, workerRates } = this;
    const at = workerRates.findIndex((rate) => overrideRate && bigDecimalOf(rate)?.equals(overrideRate));
    change();
    const rate = this.workerRates[at];
    if (isNonZero(bigDecimalOf(rate))) this.choose({ overrideRate: rate });
  }

  override get needsSending(): boolean {
    return this.isChanged || (this.isNewPayComp() && !this.isOffered && !this.recurring);
  }
  /** It has nothing of its own to be saved, but goes with what else is saved of its check. */
  get goesAlong(): boolean {
    return this.recurring && this.isNewPayComp() && this.chosen !== undefined;
  }

  /** Makes a choice for it. While nothing has been entered, that is no unsaved work. */
  choose(choice: Partial<PayComponentRecord>): void {
    if (this.needsSending || !this.isNewPayComp()) {
      Object.assign(this, choice);
    } else {
      const take = () => {
        this.unchosen ??= this.toRecord();
        this.chosen = { ...this.chosen, ...choice };
        this.accept({ ...this.toRecord(), ...choice });
      };
      if ('overrideOvertimeFactor' in choice) this.changeFactor(take);
      else take();
    }
  }
  override discardChanges(): void {
    super.discardChanges();
    if (!this.unchosen || !this.isNewPayComp()) return;
    this.chosen = undefined;
    this.accept(this.unchosen);
  }

  /** A new line with all that has been entered on this one, also before: somebody else has deleted it. */
  renewed(): PayComponent {
    const record = this.toRecord();
    super.discardChanges();
    const worker = this.check.getWorker?.();
    const hasRate = record.payRateTypeId !== 'AMOUNT';
    // A salary stands there without having been entered.
    if (record.kind === 'earning' && !hasRate) record.overrideAmount ??= record.amount;
    const usual = { ...unentered, ...usualAssignments(worker), shift: (hasRate && worker?.shift) || null };
    const line = new PayComponent({ ...record, ...usual, id: null, correlationId: crypto.randomUUID() }, this.check);
    return Object.assign(line, pick(record, Object.keys(usual) as (keyof typeof usual)[]));
  }

  /** For a new line the service also has to be told which pay component it is. */
  toChanges(): PartChanges<PayComponentRecord> {
    const { id, correlationId, clientPayCompId, displaySeq } = this;
    return {
      id,
      correlationId,
      changes: { ...(this.isNewPayComp() && { clientPayCompId, displaySeq, ...this.chosen }), ...this.changedValues },
    };
  }
}

type Kind = Pick<PayComponentRecord, 'payRateTypeId' | 'overtimeFactor'>;

/** What the worker is paid for an hour or a unit. Some departments have rates of their own. */
function payRateOf(worker: WorkerRecord | undefined, { payRateTypeId, overtimeFactor }: Kind, department?: AssignmentReference | null) {
  const ofDepartment = worker?.organizationRates?.find(({ organization }) => organization.id === department?.id);
  const rates = { ...worker?.allPayRates, ...ofDepartment?.rates };
  const own = bigDecimalOf(rates[payRateTypeId]);
  const factor = bigDecimalOf(overtimeFactor);
  return payRateTypeId !== 'AMOUNT' && own ? (factor ? own.times(factor) : own).round(4).toString() : null;
}

/**
 * A line as it is read from here on: its hours or units are paid by its `rate`, and its `amount` stands for itself. Services may leave out the
 * rate, tell its factor only of the pay component, and tell as the amount what the hours have come to, or what somebody has entered.
 */
function plain(sent: PayComponentRecord, check: OwningCheck): PayComponentRecord {
  if (hasHidden(sent)) return sent;
  const [told, amount, entered, hours, units] = [sent.rate, sent.amount, sent.overrideAmount, sent.hours, sent.units].map(bigDecimalOf);
  const quantity = { HOUR: hours, UNIT: units, AMOUNT: undefined }[sent.payRateTypeId];
  const overtimeFactor = sent.overtimeFactor ?? check.getClientComponent?.(sent.clientPayCompId)?.overtimeFactor ?? null;
  const line = { ...sent, overtimeFactor };
  const own = told ?? bigDecimalOf(payRateOf(check.getWorker?.(), line, line.organization));
  const isUntold = isNonZero(quantity) && isNonZero(amount) && !isNonZero(told);
  const rate = isUntold ? rateBehind(amount, quantity, own, line, check) : own;
  const isStanding = !isNonZero(quantity) && (sent.recurring || !entered || !amount?.equals(entered));
  return withShownValues(line, { rate: rate?.toString(), ...(!isStanding && { amount: undefined }) });
}

/** Somebody may be paid by another rate than their own. What an hour comes to grows evenly with the rate, so what it would be by theirs tells it. */
function rateBehind(amount: BigDecimal, quantity: BigDecimal, own: BigDecimal | undefined, line: PayComponentRecord, check: OwningCheck) {
  const paid = amount.dividedBy(quantity);
  const tried = isNonZero(own) ? own : paid;
  const [least, most] = [BigDecimal.ZERO, tried].map(
    (rate) => new PayComponent({ ...line, amount: null, rate: `${rate}` }, check).rateInForce,
  );
  // Another rate or an amount is entered in its place.
  if (!least || !most || most.equals(least)) return own;
  return most.times(quantity).round(2).equals(amount) ? tried : tried.times(paid.minus(least)).dividedBy(most.minus(least));
}

/** What pay is charged to as long as nobody says otherwise. */
export const usualAssignments = (worker: WorkerRecord | undefined) => ({
  organization: worker?.homeOrganization ?? null,
  job: worker?.homeJob ?? null,
  laborAssignment: worker?.homeLaborAssignment ?? null,
  useAutoDistribution: worker?.hasAutoDist ?? false,
  localTaxes: null,
});

/** The record of a new, empty line. */
export function newPayComponent(
  { clientPayComponentId, overtimeFactor, directDepositIndicator: _direct, ...kind }: ClientPayComponent,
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
