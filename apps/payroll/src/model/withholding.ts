import { findGeoArea, StateGeoAreaType } from '@vandrel/company/geo-areas';
import { type Limits, limits } from '@vandrel/payroll/figures';
import type {
  KeyOrEntry,
  RegulationType,
  TaxChanges,
  TaxMethodType,
  WithholdingRecord,
} from '@vandrel/payroll/records';
import { editedRecord, type FigureNames } from './edited-record';
import type { OwningCheck } from './pay-component';

export const percentLimits = limits('0', '100', 4);
/** The limits for the figures that can be entered on a tax. */
const limitsByField: Partial<Record<FigureNames<WithholdingRecord>, Limits>> = {
  percent: percentLimits,
  overrideAdditionalAmount: limits('0', '9999999.99', 2),
  overrideAdditionalPercent: percentLimits,
  allocation: percentLimits,
  percentOfEarningsTaxed: percentLimits,
};
const amounts = {
  custom: limits('0.01', '9999999.99', 2),
  /** The tax on a manual check. It may be zero, or negative for a refund. */
  manual: limits('-9999999.99', '9999999.99', 2),
  manualLocal: limits('0', '9999999.99', 2),
};

/** The fields that together define the method of a tax. */
const methodFields: readonly string[] = [
  'doNotWithhold',
  'selectedCalculationMethod',
  'amount',
  'percent',
];
export const isMethodField = (name: string): boolean => methodFields.includes(name);

/** Returns the key, in whichever form the service sends it. The record itself keeps its form. */
export const keyOf = <Key extends string>(
  entry: KeyOrEntry<Key> | null | undefined,
): Key | undefined =>
  typeof entry === 'string'
    ? entry
    : (entry?.value ?? ((entry?.name ?? entry?.id) as Key | undefined));

/** One tax of a check: how it is calculated here, and the worker's recurring instructions. */
export class Withholding extends editedRecord<WithholdingRecord>({
  id: 'value',
  name: 'value',
  regulationType: 'value',
  regulationName: 'value',
  state: 'value',
  selectedCalculationMethod: 'choice',
  availableCalculationMethods: 'value',
  amount: 'figure',
  percent: 'figure',
  additionalAmount: 'figure',
  overrideAdditionalAmount: 'figure',
  additionalPercent: 'figure',
  overrideAdditionalPercent: 'figure',
  doNotWithhold: 'choice',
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
    private readonly check: OwningCheck & { getIsManual(): boolean },
  ) {
    super(record);
  }

  override limitsOf(name: FigureNames<WithholdingRecord>): Limits {
    return (
      limitsByField[name] ?? (this.check.getIsManual() ? this.manualAmountLimits : amounts.custom)
    );
  }
  protected get manualAmountLimits(): Limits {
    return amounts.manual;
  }

  /** The name of the state that the tax rules use. The service may send its code. */
  get area(): string | undefined {
    return findGeoArea(StateGeoAreaType, this.state)?.value;
  }
  get kind(): RegulationType | undefined {
    return keyOf(this.regulationType);
  }
  get method(): TaxMethodType | undefined {
    return keyOf(this.selectedCalculationMethod?.type);
  }
  /** True if the tax isn't withheld, for whatever reason. */
  isWithholdingBlocked(): boolean {
    return this.doNotWithhold || this.exempt || this.metPeriodToDateMaximum;
  }
  /** True if a custom tax has no figure yet. The service would treat it as zero. */
  get lacksFigure(): boolean {
    const isCustom = this.method === 'OVERRIDE' && !this.isWithholdingBlocked();
    return isCustom && this.amount === undefined && this.percent === undefined;
  }
  override get hasFaults(): boolean {
    return super.hasFaults || (this.isChanged && this.lacksFigure);
  }

  protected override afterEdit() {
    this.check.afterEdit();
  }
  protected override get jointFields() {
    return [methodFields];
  }

  toChanges(): TaxChanges {
    const { id, name, state, changedValues: changes } = this;
    return { id, name, state, changes };
  }
}

/** Separate classes, so that views can distinguish the taxes. */
export class StateWithholding extends Withholding {}
export class LocalWithholding extends Withholding {
  protected override get manualAmountLimits(): Limits {
    return amounts.manualLocal;
  }
}

export interface CheckWithholdings {
  readonly federalWithholdings: readonly Withholding[];
  readonly stateWithholdings: readonly StateWithholding[];
  readonly localWithholdings: readonly LocalWithholding[];
}
