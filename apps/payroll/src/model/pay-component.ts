import { BigDecimal } from '@vandrel/framework/big-decimal';
import type { ClientPayComponent, PartChanges, PayComponentRecord, WorkerRecord } from '../remote';
import { editedRecord } from './edited-record';
import { figureOf, isNonZero } from './figures';

/** Who is told of every edit. */
export interface Owner {
  edited(): void;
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
  amount: 'figure',
  overrideAmount: 'figure',
  percent: 'figure',
  additionalRate: 'figure',
  additionalAmount: 'figure',
  additionalAmountOverride: 'figure',
  masked: 'value',
}) {
  /** `isOffered`: it stands there to be filled in, and is nothing until it is. */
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

  /** A standing amount is an entry only where a check has been made of it. */
  get hasEntry(): boolean {
    const entries = [this.hours, this.units, this.overrideAmount, this.isNewPayComp() ? undefined : this.amount];
    return !this.deleted && entries.some(isNonZero);
  }

  /** None where an amount has been entered, or only a note of the hours. */
  get rateInForce(): BigDecimal | undefined {
    if (this.memoOnly || this.overrideAmount) return undefined;
    const rate = this.overrideRate ?? this.rate;
    return rate && this.additionalRate ? rate.plus(this.additionalRate) : rate;
  }

  /** What it comes to, to the cent: the service rounds each line too, so sums agree. */
  get total(): BigDecimal {
    if (this.deleted || this.blocked || this.memoOnly) return BigDecimal.ZERO;
    const [quantity, rate] = [this.isPayRateTypeHours() ? this.hours : this.units, this.rateInForce];
    const isProduct = this.payRateTypeId !== 'AMOUNT' && isNonZero(quantity) && isNonZero(rate);
    const amount = isProduct ? quantity.times(rate) : (this.overrideAmount ?? this.amount ?? BigDecimal.ZERO);
    const additional = this.additionalAmountOverride ?? this.additionalAmount ?? BigDecimal.ZERO;
    return (this.calcAdjTypeId === 'SUBTRACT' ? amount.minus(additional) : amount.plus(additional)).round(2);
  }

  /** Whether the service has kept back something that its total is made of. */
  get isTotalMasked(): boolean {
    return !this.deleted && !this.blocked && !this.memoOnly && this.masked.length > 0;
  }

  get mustBeSent(): boolean {
    return this.isChanged || (this.isNewPayComp() && !this.isOffered && !this.recurring);
  }

  /** Of a new one the service has to learn what it is. */
  toChanges(): PartChanges<PayComponentRecord> {
    const { id, correlationId, clientPayCompId, displaySeq } = this;
    return { id, correlationId, changes: { ...(this.isNewPayComp() && { clientPayCompId, displaySeq }), ...this.changedValues } };
  }
}

/** A line that is not on any check yet. */
export function newPayComponent(
  { clientPayComponentId, overtimeFactor, directDepositIndicator: _direct, ...kind }: ClientPayComponent,
  correlationId: string,
  worker: WorkerRecord | undefined,
  displaySeq = 0,
): PayComponentRecord {
  const [own, factor] = [figureOf(worker?.rate), figureOf(overtimeFactor)];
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
    calcAdjTypeId: null,
    classCode: null,
    offeringType: null,
    grossUpToEarningIndicator: false,
    hours: null,
    units: null,
    rate: hasRate && own && factor ? own.times(factor).round(4).toString() : null,
    overrideRate: null,
    amount: null,
    overrideAmount: null,
    percent: null,
    additionalRate: null,
    additionalAmount: null,
    additionalAmountOverride: null,
    masked: hasRate && worker?.rate === null ? ['rate'] : [],
  };
}
