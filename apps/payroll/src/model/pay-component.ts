import { BigDecimal } from '@vandrel/framework/big-decimal';
import type { ClientPayComponent, PartChanges, PayComponentRecord, WorkerRecord } from '@vandrel/payroll/records';
import { editedRecord } from './edited-record';
import { figureOf, isNonZero } from './figures';

/** The check that a line or a tax belongs to: it is told of every edit. */
export interface Owner {
  edited(): void;
}

function adjust(amount: BigDecimal, type: PayComponentRecord['calcAdjTypeId'], by: BigDecimal): BigDecimal {
  if (type === 'SUBTRACT') return amount.minus(by);
  if (type === 'MULTIPLY') return amount.times(by);
  if (type === 'DIVIDE') return by.equals(BigDecimal.ZERO) ? amount : amount.dividedBy(by);
  return amount.plus(by);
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
  classCode: 'value',
  offeringType: 'value',
  grossUpToEarningIndicator: 'value',
  hours: 'figure',
  units: 'figure',
  rate: 'figure',
  overrideRate: 'figure',
  overtimeFactor: 'figure',
  overrideOvertimeFactor: 'figure',
  shift: 'value',
  amount: 'figure',
  overrideAmount: 'figure',
  percent: 'figure',
  additionalRate: 'figure',
  additionalAmount: 'figure',
  additionalAmountOverride: 'figure',
  stateWithholdingStates: 'value',
  stateWithholdingsOverriddenIndicator: 'value',
  stateWithholdingsDefaultIndicator: 'value',
  masked: 'value',
}) {
  /** `isOffered`: an empty line of the layout, there to be filled in. Until then it does not count and is not sent. */
  constructor(
    record: PayComponentRecord,
    private readonly check: Owner,
    readonly isOffered = false,
  ) {
    super(record);
  }

  protected override edited() {
    this.check.edited();
  }

  isNewPayComp(): boolean {
    return this.id === null;
  }
  isPayRateTypeHours(): boolean {
    return this.payRateTypeId === 'HOUR';
  }

  /** A standing `amount` counts as an entry only once the line has been saved. */
  get hasEntry(): boolean {
    const entries = [this.hours, this.units, this.overrideAmount, this.isNewPayComp() ? undefined : this.amount];
    return !this.deleted && entries.some(isNonZero);
  }

  /** The rate that is paid. None where an amount has been entered in its place, or the hours are only noted. */
  get rateInForce(): BigDecimal | undefined {
    if (this.memoOnly || this.overrideAmount) return undefined;
    const rate = this.overrideRate ?? this.ownRate;
    return rate && this.additionalRate ? rate.plus(this.additionalRate) : rate;
  }

  private get ownRate(): BigDecimal | undefined {
    const { rate, overtimeFactor: usual, overrideOvertimeFactor: factor } = this;
    return rate && factor && isNonZero(usual) ? rate.dividedBy(usual).times(factor).round(4) : rate;
  }

  /** What the line pays. Rounded to the cent, as the service rounds each line, so that sums agree. */
  get total(): BigDecimal {
    if (this.deleted || this.blocked || this.memoOnly) return BigDecimal.ZERO;
    const [quantity, rate] = [this.isPayRateTypeHours() ? this.hours : this.units, this.rateInForce];
    const isProduct = this.payRateTypeId !== 'AMOUNT' && isNonZero(quantity) && isNonZero(rate);
    const amount = isProduct ? quantity.times(rate) : (this.overrideAmount ?? this.amount ?? BigDecimal.ZERO);
    const additional = this.additionalAmountOverride ?? this.additionalAmount;
    return (additional ? adjust(amount, this.calcAdjTypeId, additional) : amount).round(2);
  }

  /** The service has hidden a figure that the total is made of. */
  get isTotalMasked(): boolean {
    return !this.deleted && !this.blocked && !this.memoOnly && this.masked.length > 0;
  }

  get mustBeSent(): boolean {
    return this.isChanged || (this.isNewPayComp() && !this.isOffered && !this.recurring);
  }

  /** For a new line the service also has to be told which pay component it is. */
  toChanges(): PartChanges<PayComponentRecord> {
    const { id, correlationId, clientPayCompId, displaySeq } = this;
    return { id, correlationId, changes: { ...(this.isNewPayComp() && { clientPayCompId, displaySeq }), ...this.changedValues } };
  }
}

/** The record of a new, empty line. */
export function newPayComponent(
  { clientPayComponentId, overtimeFactor, directDepositIndicator: _direct, ...kind }: ClientPayComponent,
  correlationId: string,
  worker: WorkerRecord | undefined,
  displaySeq = 0,
): PayComponentRecord {
  const [own, factor] = [figureOf(worker?.allPayRates?.[kind.payRateTypeId]), figureOf(overtimeFactor)];
  const hasRate = kind.payRateTypeId !== 'AMOUNT';
  return {
    ...kind,
    id: null,
    correlationId,
    clientPayCompId: clientPayComponentId.entityKey,
    displaySeq,
    deleted: false,
    blocked: false,
    memoOnly: false,
    lineDate: null,
    calcAdjTypeId: null,
    classCode: null,
    offeringType: null,
    grossUpToEarningIndicator: false,
    hours: null,
    units: null,
    rate: hasRate && own && factor ? own.times(factor).round(4).toString() : null,
    overrideRate: null,
    overtimeFactor,
    overrideOvertimeFactor: null,
    shift: (hasRate && worker?.shift) || null,
    amount: null,
    overrideAmount: null,
    percent: null,
    additionalRate: null,
    additionalAmount: null,
    additionalAmountOverride: null,
    stateWithholdingStates: null,
    stateWithholdingsOverriddenIndicator: false,
    stateWithholdingsDefaultIndicator: true,
    masked: hasRate && worker?.allPayRates === null ? ['rate'] : [],
  };
}
