import { inject } from '@vandrel/framework/injector';
import { type ServerMessage, VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
import { figureText } from '@vandrel/framework/money';
import { INotificationService } from '@vandrel/framework/notifications';
import type { ClientPayComponent } from '@vandrel/payroll/records';
import { sortBy } from 'es-toolkit';
import { runInAction } from 'mobx';
import { isNonZero } from '../model/figures';
import type { PayComponent } from '../model/pay-component';
import type { PayrollCheck } from '../model/payroll-check';
import { PayrollTimeFormatterService } from '../services/payroll-time-formatter-service';
import { EarningLayouts } from '../state/earning-layouts';
import { type CheckStatus, statusOf } from './check-status';
import { columnOf, columns, type LineEntry } from './columns';
import type { PayrollGroupedViewComponent } from './payroll-grouped-view-component';

/** A figure of a line, and whether it can be written over. */
export interface Cell {
  name: LineEntry;
  isField: boolean;
}

/** One check in the list: its status, its lines, and what can be entered on them. */
export class CheckBlockController {
  constructor(
    readonly check: PayrollCheck,
    private readonly layout: PayrollGroupedViewComponent,
    private readonly layouts = inject(EarningLayouts),
    private readonly time = inject(PayrollTimeFormatterService),
  ) {}

  /** None once the payroll has been submitted: all checks are ready then. */
  get status(): CheckStatus {
    return this.layout.payrollState.isOpenForEntry ? statusOf(this.check) : 'none';
  }
  get enableEditState(): boolean {
    return this.layout.payrollState.isOpenForEntry && !this.check.getIsOtherCheck() && !this.check.locallyPrintedIndicator;
  }
  private get mayEnterPay(): boolean {
    const { payrollSecurity: security, isPayMasked } = this.layout.payrollState;
    if (!security || isPayMasked || !this.enableEditState) return false;
    return security.isEnabled(security.payRateSalaryAmountsPermissions);
  }

  /** Those of the section's layout first, in its order. */
  get lines(): PayComponent[] {
    const places = this.placesInLayout;
    return sortBy(this.check.addsToPayEarnings, [({ clientPayCompId }) => places.get(clientPayCompId) ?? places.size]);
  }
  /** The lines that show while the check is closed: the first, to be filled in, and those that have something on them. */
  get mainLines(): PayComponent[] {
    return this.lines.filter(
      (line, at) => at === 0 || line.isChanged || line.hasEntry || isNonZero(columns.overrideAmount.figureOf(line, this.check)),
    );
  }

  /** What the line has in a column, which may be nothing. */
  cellOf(line: PayComponent, column: readonly LineEntry[], isOpen: boolean): Cell | undefined {
    const name = column.find((entry) => columnOf(entry).isOn(line));
    if (!name) return undefined;
    const { isPay, isAtHand } = columnOf(name);
    const mayEnter = isPay ? this.mayEnterPay && line.masked.length === 0 : this.enableEditState;
    return { name, isField: mayEnter && (isOpen || isAtHand(line) || line.faultOf(name) !== undefined) };
  }

  /** What a field shows; undefined where the user may not see it. */
  textOf(line: PayComponent, name: LineEntry): string | undefined {
    const { isPay, isMasked, figureOf } = columnOf(name);
    if (isMasked(line) || (isPay && this.layout.payrollState.isPayMasked)) return undefined;
    const figure = figureOf(line, this.check);
    return name === 'hours' && this.time.getMinutesPref() ? this.time.decimalToMinute(figure?.toString() ?? '') : figureText(figure);
  }

  /** Not while an entry is faulty: its field says so itself. */
  get messages(): readonly ServerMessage[] {
    return this.check.hasFaultyEntries ? [] : this.check.messages;
  }
  /** Messages go at the next edit: they were about the former entries. */
  enter(line: PayComponent, name: LineEntry, text: string): void {
    runInAction(() => {
      this.forgetMessages();
      line.enter(name, name === 'hours' ? this.time.minuteToDecimal(text) : text);
    });
  }
  enterAmount(text: string): void {
    runInAction(() => {
      this.forgetMessages();
      this.check.enter('amount', text);
    });
  }

  /** The service's figures are shown only while they are those of the check on the screen. */
  get hasResults(): boolean {
    const { check, layout } = this;
    if (layout.payrollState.isPayMasked) return false;
    return !check.item.isVendor && !check.isNewCheck() && !check.isUIDirty() && check.netPayAmount !== undefined;
  }

  /** The earnings that can be added. Whoever may not enter pay is not offered those that take an amount. */
  get addable(): ClientPayComponent[] {
    const { mayEnterPay } = this;
    return this.layouts.clientPayComponents.filter(
      ({ kind, recurring, payRateTypeId }) => kind === 'earning' && !recurring && (mayEnterPay || payRateTypeId !== 'AMOUNT'),
    );
  }
  /** The last line of an earning in the section's layout stays: it would come back. */
  canRemove(line: PayComponent): boolean {
    const isAlone = !this.lines.some((other) => other !== line && other.clientPayCompId === line.clientPayCompId);
    return this.enableEditState && !line.recurring && !(isAlone && this.placesInLayout.has(line.clientPayCompId));
  }

  get canDelete(): boolean {
    return this.enableEditState && (!this.check.isNewCheck() || this.check.arrayIndex > 0);
  }
  async delete(): Promise<void> {
    const { check, layout } = this;
    if (!check.isNewCheck() || !check.isEmpty) {
      const question = new VandrelMessageConfirmDelete(undefined, 'payroll.entry.deleteText', 'payroll.entry.deleteHeader');
      question.messageArgs = check.item.getFullNameV2(true);
      const { value } = await inject(INotificationService).displaySingleMessage({ message: question });
      if (value !== VandrelMessageConfirmDelete.DELETE) return;
    }
    if (await layout.checkUtility.deletePayPeriodCheck(check, layout.M3_HANDLER_ID)) await layout.inSight.load();
  }
  discard(): Promise<void> {
    return this.layout.clearChanges(this.check);
  }

  private forgetMessages() {
    if (this.check.messages.length > 0) this.check.messages = [];
  }
  private get placesInLayout(): ReadonlyMap<string, number> {
    const layout = this.layouts.getSelectedLayout(this.check.item.workerPayType);
    return new Map(layout?.pay_components.map(({ pk }, at) => [pk, at]));
  }
}
