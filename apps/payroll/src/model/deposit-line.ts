import { hasSame } from '@vandrel/framework/rights';
import { type Limits, limits } from '@vandrel/payroll/figures';
import type { DepositInstruction } from '@vandrel/payroll/records';
import { isNil } from 'es-toolkit';
import { editedRecord, type FigureNames } from './edited-record';
import type { OwningCheck } from './pay-component';

const entries: Record<FigureNames<DepositInstruction>, Limits> = {
  depositPercent: limits('0', '100', 4),
  depositAmount: limits('0', '999999999.99', 2),
};

/** Older ones have 0 for the one that they don’t say. */
const kindOf = ({ depositPercent: percent, depositAmount: amount }: DepositInstruction) =>
  isNil(percent) || (Number(percent) === 0 && Number(amount) > 0) ? 'depositAmount' : 'depositPercent';

/** What one of somebody's accounts gets of a check. The accounts themselves are theirs to choose. */
export class DepositLine extends editedRecord<DepositInstruction>({
  name: 'value',
  depositPercent: 'figure',
  depositAmount: 'figure',
}) {
  /** Which of the two it says: a share of the net pay, or the same amount each time. */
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
    return entries[name];
  }
  /** Without a figure nobody could say where the money is to go. */
  override get hasFaults(): boolean {
    return super.hasFaults || (this.isChanged && this[this.kind] === undefined);
  }
  protected override edited() {
    this.check.edited();
  }
  /** Whoever changes what one account gets sends what all of them get. */
  protected override get replaced(): readonly string[] {
    return [this.kind];
  }
}
