import { hasSame } from '@vandrel/framework/rights';
import { type Limits, limits } from '@vandrel/payroll/figures';
import type { DepositInstruction } from '@vandrel/payroll/records';
import { isNil } from 'es-toolkit';
import { editedRecord, type FigureNames } from './edited-record';
import type { OwningCheck } from './pay-component';

const limitsByField: Record<FigureNames<DepositInstruction>, Limits> = {
  depositPercent: limits('0', '100', 4),
  depositAmount: limits('0', '999999999.99', 2),
};

/** Returns which of the two fields is used. Older records have 0 in the unused one. */
const kindOf = ({ depositPercent: percent, depositAmount: amount }: DepositInstruction) =>
  isNil(percent) || (Number(percent) === 0 && Number(amount) > 0)
    ? 'depositAmount'
    : 'depositPercent';

/** The part of a check that one account gets. Workers choose the accounts themselves. */
export class DepositLine extends editedRecord<DepositInstruction>({
  name: 'value',
  depositPercent: 'figure',
  depositAmount: 'figure',
}) {
  /** Whether the account gets a percentage of the net pay, or a fixed amount. */
  readonly kind: FigureNames<DepositInstruction>;

  constructor(
    record: DepositInstruction,
    private readonly check: OwningCheck,
  ) {
    super(record);
    this.kind = kindOf(record);
  }
  isOf(record: DepositInstruction): boolean {
    return hasSame('name', record, this.toRecord()) && kindOf(record) === this.kind;
  }

  override limitsOf(name: FigureNames<DepositInstruction>): Limits {
    return limitsByField[name];
  }
  /**
   * A changed account without a figure is an error, because it wouldn't be clear where the money
   * goes.
   */
  override get hasFaults(): boolean {
    return super.hasFaults || (this.isChanged && this[this.kind] === undefined);
  }
  protected override afterEdit() {
    this.check.afterEdit();
  }
  /** The accounts are saved together, so every change also replaces this account's figure. */
  protected override get replacedFields(): readonly string[] {
    return [this.kind];
  }
}
