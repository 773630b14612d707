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

/** What can be entered on one check, and how it stands. */
export class CheckBlockController {
  constructor(
    readonly check: PayrollCheck,
    private readonly layout: PayrollGroupedViewComponent,
    private readonly layouts = inject(EarningLayouts),
    private readonly time = inject(PayrollTimeFormatterService),
  ) {}

  /** Of a payroll that was submitted all are the same. */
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

  /** Those of the section's layout first, as it has them. */
  get lines(): PayComponent[] {
    const places = this.placesInLayout;
    return sortBy(this.check.addsToPayEarnings, [({ clientPayCompId }) => places.get(clientPayCompId) ?? places.size]);
  }
  /** Those that show on a check that is not open: the first, to be filled in, and whatever counts. */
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

  /** What was entered or, without an entry, what counts. */
  textOf(line: PayComponent, name: LineEntry): string {
    if (name === 'hours' && this.time.getMinutesPref()) return this.time.decimalToMinute(line.hours?.toString() ?? '');
    if (name === 'hours' || name === 'units') return figureText(line[name]);
    const isMasked = this.layout.payrollState.isPayMasked || (name === 'overrideRate' ? line.masked.includes('rate') : line.isTotalMasked);
    if (isMasked) return PayrollApplicationConstants.SECURITY_MASK_SIX_DOTS;
    return figureText(name === 'overrideRate' ? line.rateInForce : this.amountOf(line));
  }
  /** What every check of a payee has counts as soon as there is something else on it. */
  private amountOf(line: PayComponent): BigDecimal | undefined {
    return this.check.isCounted && isNonZero(line.total) ? line.total : line.overrideAmount;
  }

  /** What the service has found; an entry that is no figure says so itself. */
  get messages(): readonly ServerMessage[] {
    return this.check.hasFaultyEntries ? [] : this.check.messages;
  }
  /** What the service has found was about the entries as they were. */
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

  /** The service's figures are those of the check as it was saved. */
  get hasResults(): boolean {
    const { check, layout } = this;
    if (layout.payrollState.isPayMasked) return false;
    return !check.item.isVendor && !check.isNewCheck() && !check.isUIDirty() && check.netPayAmount !== undefined;
  }

  /** Whoever may not enter pay could not fill in an amount. */
  get addable(): ClientPayComponent[] {
    const { mayEnterPay } = this;
    return this.layouts.clientPayComponents.filter(
      ({ kind, recurring, payRateTypeId }) => kind === 'earning' && !recurring && (mayEnterPay || payRateTypeId !== 'AMOUNT'),
    );
  }
  /** One of each that the section's layout has stays: it would come back. */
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
