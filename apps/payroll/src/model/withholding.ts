import type { PartChanges, WithholdingRecord } from '@vandrel/payroll/records';
import { editedRecord } from './edited-record';
import type { Owner } from './pay-component';

/** One tax of a check: how it is taken here, and what the worker's standing instructions say. */
export class Withholding extends editedRecord<WithholdingRecord>({
  id: 'value',
  name: 'value',
  regulationType: 'value',
  regulationName: 'value',
  state: 'value',
  selectedCalculationMethod: 'value',
  availableCalculationMethods: 'value',
  amount: 'figure',
  percent: 'figure',
  additionalAmount: 'figure',
  overrideAdditionalAmount: 'figure',
  additionalPercent: 'figure',
  overrideAdditionalPercent: 'figure',
  doNotWithhold: 'value',
  exempt: 'value',
  metPeriodToDateMaximum: 'value',
  isSocialSecurity: 'value',
  isMedicare: 'value',
  nonIncomeTaxState: 'value',
  resident: 'value',
  reciprocalState: 'value',
  percentOfEarningsTaxed: 'figure',
  allocation: 'figure',
  disableAmount: 'value',
  taxAmount: 'figure',
}) {
  constructor(
    record: WithholdingRecord,
    private readonly check: Owner,
  ) {
    super(record);
  }

  protected override edited() {
    this.check.edited();
  }

  toChanges(): PartChanges<WithholdingRecord> {
    return { id: this.id, changes: this.changedValues };
  }
}

/** Classes of their own, so that views can tell the taxes apart. */
export class StateWithholding extends Withholding {}
export class LocalWithholding extends Withholding {}

export interface CheckWithholdings {
  readonly federalWithholdings: readonly Withholding[];
  readonly stateWithholdings: readonly StateWithholding[];
  readonly localWithholdings: readonly LocalWithholding[];
}
