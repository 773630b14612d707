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

/** One check in the list: its status, its lines, and its actions. */
export class CheckBlockController extends CheckEntries {
  constructor(
    check: PayrollCheck,
    private readonly layout: PayrollEntryViewComponentMixin,
  ) {
    super(check);
  }

  /**
   * The status of the check. After the payroll is submitted there is none, because all checks are
   * ready then.
   */
  get status(): CheckStatus {
    return this.state.isOpenForEntry || this.check.isUIDirty() ? checkStatusOf(this.check) : 'none';
  }

  /**
   * The lines that are visible while the check is collapsed: the first one, and those with an
   * entry. Hourly workers always have a field for hours.
   */
  get mainLines(): PayComponent[] {
    const { lines, check } = this;
    const isHourly = check.payee.workerPayType === 'HOURLY';
    const lineWithHours = isHourly ? lines.find((line) => line.isPayRateTypeHours()) : undefined;
    return lines.filter((line, index) => {
      const isAlwaysVisible = index === 0 || line === lineWithHours;
      return (
        isAlwaysVisible ||
        line.isChanged ||
        line.hasEntry ||
        isNonZero(columns.overrideAmount.figureOf(line, check))
      );
    });
  }

  /**
   * True for amounts besides the regular pay, such as a bonus, and for lines on an additional
   * check.
   */
  isAside(line: PayComponent): boolean {
    const [regularPay] = this.mainLines;
    const isExtraAmount = line !== regularPay && line.payRateTypeId === 'AMOUNT' && line.hasEntry;
    return this.check.isExtraCheck || isExtraAmount;
  }

  /** Returns the deductions to display. Recurring ones are shown only in the check details. */
  deductionsOf(isOpen: boolean): PayComponent[] {
    return this.check.deductions.filter(
      (line) => !line.recurring && (isOpen || line.isChanged || line.hasEntry),
    );
  }
  /** Users who may not enter pay can't add components that need an amount. */
  override addableTo(kind: PayComponentKind): ClientPayComponent[] {
    return super
      .addableTo(kind)
      .filter(({ payRateTypeId }) => this.mayEnterPay || payRateTypeId !== 'AMOUNT');
  }

  /** Enters a text into the first field of the collapsed check. */
  enterFirst(text: string): void {
    if (this.check.payee.isVendor) {
      this.enterAmount(text);
      return;
    }
    for (const line of this.mainLines) {
      for (const column of columnGroups) {
        const cell = this.cellOf(line, column, false);
        if (!cell?.isField) continue;
        this.enter(line, cell.name, text);
        return;
      }
    }
  }

  /**
   * True if the calculated figures can be displayed. They are hidden while the check has unsaved
   * changes.
   */
  get hasResults(): boolean {
    const { check } = this;
    return (
      !check.payee.isVendor &&
      !check.isNewCheck() &&
      !check.isUIDirty() &&
      Boolean(check.netPayAmount)
    );
  }

  get canDelete(): boolean {
    const { check, enableEditState, state } = this;
    // A voiding check can only be removed.
    const mayDelete = enableEditState || (state.isOpenForEntry && check.getIsVoid());
    // Each payee keeps a first check for new entries.
    const isNeeded = check.isNewCheck() && check.arrayIndex <= 0;
    return mayDelete && !isNeeded;
  }
  async delete(): Promise<void> {
    const { check, layout } = this;
    const needsConfirmation = !check.isNewCheck() || !check.isEmpty;
    if (needsConfirmation && !(await agreed(new DeleteCheckMessage(check)))) return;
    await layout.checkUtility.deletePayPeriodCheck(check, layout.M3_HANDLER_ID);
  }
  discard(): Promise<void> {
    return this.layout.clearChanges(this.check);
  }
}
