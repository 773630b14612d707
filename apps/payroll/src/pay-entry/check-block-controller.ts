import { agreed } from '@vandrel/framework/notifications';
import { isNonZero } from '@vandrel/payroll/figures';
import type { ClientPayComponent, PayComponentKind } from '@vandrel/payroll/records';
import type { PayComponent } from '../model/pay-component';
import type { PayrollCheck } from '../model/payroll-check';
import { DeleteCheckMessage } from '../services/delete-check-message';
import { CheckEntries } from './check-entries';
import { type CheckStatus, checkStatusOf } from './check-status';
import { columnGroups, columns } from './columns';
import type { PayrollEntryViewComponentMixin } from './payroll-entry-view-component-mixin';

/** One check in the list: its status, its lines, and what can be done with it. */
export class CheckBlockController extends CheckEntries {
  constructor(
    check: PayrollCheck,
    private readonly layout: PayrollEntryViewComponentMixin,
  ) {
    super(check);
  }

  /** None once the payroll has been submitted: all checks are ready then. */
  get status(): CheckStatus {
    return this.state.isOpenForEntry || this.check.isUIDirty() ? checkStatusOf(this.check) : 'none';
  }

  /**
   * The lines that show while the check is closed: the first, to be filled in, and those that have something on them. Whoever is paid by
   * the hour always has a field for that.
   */
  get mainLines(): PayComponent[] {
    const { lines, check } = this;
    const hourly = check.payee.workerPayType === 'HOURLY' ? lines.find((line) => line.isPayRateTypeHours()) : undefined;
    return lines.filter(
      (line, at) =>
        at === 0 || line === hourly || line.isChanged || line.hasEntry || isNonZero(columns.overrideAmount.figureOf(line, this.check)),
    );
  }

  /** It has its amount beside the hours or the salary, as a bonus has, or stands on a further check that has. */
  isAside(line: PayComponent): boolean {
    return this.check.isExtraCheck || (line !== this.mainLines[0] && line.payRateTypeId === 'AMOUNT' && line.hasEntry);
  }

  /** Standing ones are taken by themselves: they stand among the details. */
  deductionsOf(isOpen: boolean): PayComponent[] {
    return this.check.deductions.filter((line) => !line.recurring && (isOpen || line.isChanged || line.hasEntry));
  }
  /** Whoever may not enter pay is not offered what takes an amount. */
  override addableTo(kind: PayComponentKind): ClientPayComponent[] {
    return super.addableTo(kind).filter(({ payRateTypeId }) => this.mayEnterPay || payRateTypeId !== 'AMOUNT');
  }

  /** As if somebody had typed it into the first field of the closed check. */
  enterFirst(text: string): void {
    const cells = this.mainLines.flatMap((line) => columnGroups.map((column) => ({ line, cell: this.cellOf(line, column, false) })));
    const first = cells.find(({ cell }) => cell?.isField);
    if (this.check.payee.isVendor) this.enterAmount(text);
    else if (first) this.enter(first.line, first.cell!.name, text);
  }

  /** The service's figures are shown only while they are those of the check on the screen. */
  get hasResults(): boolean {
    const { check } = this;
    return !check.payee.isVendor && !check.isNewCheck() && !check.isUIDirty() && Boolean(check.netPayAmount);
  }

  get canDelete(): boolean {
    const { check, enableEditState, state } = this;
    // What takes back an earlier check can only be taken out again.
    return (enableEditState || (state.isOpenForEntry && check.getIsVoid())) && (!check.isNewCheck() || check.arrayIndex > 0);
  }
  async delete(): Promise<void> {
    const { check, layout } = this;
    const isAsked = !check.isNewCheck() || !check.isEmpty;
    if (isAsked && !(await agreed(new DeleteCheckMessage(check)))) return;
    await layout.checkUtility.deletePayPeriodCheck(check, layout.M3_HANDLER_ID);
  }
  discard(): Promise<void> {
    return this.layout.clearChanges(this.check);
  }
}
