import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { inject } from '@vandrel/framework/injector';
import { type ServerMessage, VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
import { INotificationService } from '@vandrel/framework/notifications';
import { sortBy } from 'es-toolkit';
import { runInAction } from 'mobx';
import { PayrollApplicationConstants } from '../constants';
import { figureText } from '../figures/figure-text';
import { isNonZero } from '../model/figures';
import type { PayComponent } from '../model/pay-component';
import type { PayrollCheck } from '../model/payroll-check';
import type { ClientPayComponent } from '../remote';
import { PayrollTimeFormatterService } from '../services/payroll-time-formatter-service';
import { EarningLayouts } from '../state/earning-layouts';
import { type CheckStatus, statusOf } from './check-status';
import type { PayrollGroupedViewComponent } from './payroll-grouped-view-component';

export type LineEntry = 'hours' | 'units' | 'overrideRate' | 'overrideAmount';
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
    return this.lines.filter((line, at) => at === 0 || line.isChanged || line.hasEntry || isNonZero(this.amountOf(line)));
  }

  cellsOf(line: PayComponent, isOpen: boolean): { quantity?: Cell; rate?: Cell; amount: Cell } {
    const { enableEditState, mayEnterPay } = this;
    const payCell = (name: LineEntry, isAlwaysField = false): Cell => ({
      name,
      isField: mayEnterPay && line.masked.length === 0 && (isOpen || isAlwaysField || line.faultOf(name) !== undefined),
    });
    if (line.payRateTypeId === 'AMOUNT') return { amount: payCell('overrideAmount', !line.recurring) };
    return {
      quantity: { name: line.isPayRateTypeHours() ? 'hours' : 'units', isField: enableEditState },
      rate: payCell('overrideRate'),
      amount: payCell('overrideAmount'),
    };
  }

  /** What a field shows: the entry or, without one, the figure that applies. */
  textOf(line: PayComponent, name: LineEntry): string {
    if (name === 'hours' && this.time.getMinutesPref()) return this.time.decimalToMinute(line.hours?.toString() ?? '');
    if (name === 'hours' || name === 'units') return figureText(line[name]);
    const isMasked = this.layout.payrollState.isPayMasked || (name === 'overrideRate' ? line.masked.includes('rate') : line.isTotalMasked);
    if (isMasked) return PayrollApplicationConstants.SECURITY_MASK_SIX_DOTS;
    return figureText(name === 'overrideRate' ? line.rateInForce : this.amountOf(line));
  }
  /** Standing pay applies only once there is something else on the check. */
  private amountOf(line: PayComponent): BigDecimal | undefined {
    return this.check.isCounted && isNonZero(line.total) ? line.total : line.overrideAmount;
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
