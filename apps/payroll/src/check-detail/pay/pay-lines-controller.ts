import { inject } from '@vandrel/framework/injector';
import { INotificationService } from '@vandrel/framework/notifications';
import { ProgressService } from '@vandrel/framework/progress';
import { M3Service } from '@vandrel/framework/server-messages';
import { FeatureSwitchService } from '@vandrel/framework/switches';
import type { ClientPayComponent, PayComponentKind } from '@vandrel/payroll/records';
import { partition } from 'es-toolkit';
import { makeObservable, observableRef, reaction, runInAction } from 'mobx';
import { QuickPayService } from '../../data/pay-entry-services';
import type { PayComponent } from '../../model/pay-component';
import type { PayrollCheck } from '../../model/payroll-check';
import { type Cell, CheckEntries } from '../../pay-entry/check-entries';
import type { LineEntry } from '../../pay-entry/columns';
import { PayrollAnalytics } from '../../services/payroll-analytics';
import { PayEntryStateManager } from '../../state/pay-entry-state-manager';
import { PayrollState } from '../../state/payroll-state';
import { type CheckDetailController, clearFailures, messagesOf } from '../check-detail-controller';
import { type AdditionalEntry, mayEnterQuantity } from './descriptions';
import {
  addableTo,
  getCurrentCheckType,
  grossedUp,
  isNetPayAmountDisabled,
  setGrossUpToCheckEarning,
  showDirectDepositDeductionWarning,
} from './pay-rules';
import { PayStandardPromptMessage } from './pay-standard-message';

export const autoId = 'vandrel.app.payroll.drawer.checkDetail';

/** What one check pays and takes off, while somebody works on it. */
export class PayLinesController extends CheckEntries {
  isPaying = false;
  /** The line that somebody has just added, and is about to fill in. */
  added: PayComponent | undefined = undefined;
  /** It has just been saved, or paid at standard. */
  private isSettled = false;

  constructor(
    check: PayrollCheck,
    readonly details: Pick<CheckDetailController, 'drawer'>,
    private readonly entry = inject(PayEntryStateManager),
    private readonly quickPay = inject(QuickPayService),
    private readonly analytics = inject(PayrollAnalytics),
    private readonly switches = inject(FeatureSwitchService),
  ) {
    super(check);
    makeObservable<this, 'isSettled'>(this, { isPaying: observableRef, added: observableRef, isSettled: observableRef });
  }

  connect() {
    return reaction(
      () => this.check._isProcessing,
      (isSaving) => {
        if (!isSaving) this.settle();
      },
    );
  }

  get kind() {
    return getCurrentCheckType(this.check);
  }
  get isNetPayAmountDisabled(): boolean {
    return !this.enableEditState || isNetPayAmountDisabled(this.check, this.state.payrollSecurity);
  }
  enterNetPay(text: string): void {
    this.change(() => this.check.enter('netPayAmount', text));
  }

  linesOf(kind: PayComponentKind): PayComponent[] {
    if (kind === 'deduction') return this.check.getAllDeductions();
    if (kind === 'otherItem') return this.check.getAllOtherItemEarnings();
    const [grossed, others] = partition(this.check.getAllAddsToPayEarningsIncludingBlocked(), (line) => line.grossUpToEarningIndicator);
    return [...this.inOrder(others), ...grossed];
  }
  addableTo(kind: PayComponentKind): ClientPayComponent[] {
    const { check, layouts, switches } = this;
    return addableTo(check, kind, layouts.clientPayComponents, (name) => switches.isActive(name));
  }
  showAddPayComponent(kind: PayComponentKind): boolean {
    return !this.isNetPayAmountDisabled && this.addableTo(kind).length > 0;
  }
  add(component: ClientPayComponent): void {
    this.analytics.trackCheckDrawerPayComponentAction('Add', component.name);
    this.change(() => {
      this.added = this.check.addPayComponent(component);
    });
  }
  /** What makes up the gross pay is chosen beside the net pay. */
  override canRemove(line: PayComponent): boolean {
    return !line.grossUpToEarningIndicator && super.canRemove(line);
  }
  override remove(line: PayComponent): void {
    this.analytics.trackCheckDrawerPayComponentAction('Remove', line.name);
    super.remove(line);
  }
  /** A standing line cannot be removed: the next check has it again. */
  canLeaveOut(line: PayComponent): boolean {
    return line.recurring && this.mayEnterPay;
  }
  toggleLeftOut(line: PayComponent): void {
    this.change(() => {
      line.blocked = !line.blocked;
    });
  }

  override cellOf(line: PayComponent, column: readonly LineEntry[], isOpen: boolean): Cell | undefined {
    const cell = super.cellOf(line, column, isOpen);
    if (!cell?.isField) return cell;
    const { name } = cell;
    const isQuantity = name === 'hours' || name === 'units';
    return { name, isField: !line.blocked && !line.grossUpToEarningIndicator && (!isQuantity || mayEnterQuantity(line)) };
  }
  enterMore(line: PayComponent, name: AdditionalEntry, text: string): void {
    this.change(() => line.enter(name, text));
  }
  hidesPayOf(line: PayComponent): boolean {
    return this.state.isPayMasked || line.masked.length > 0;
  }
  override autoIdOf(line: PayComponent, name: string): string {
    const part = name === 'hours' || name === 'units' ? 'hoursUnits' : name;
    return `${autoId}.${this.check.checkSequenceNumber}.${part}.${line.name}`;
  }

  get grossUpToEarning(): PayComponent | undefined {
    return grossedUp(this.check);
  }
  /** The service has worked the check out from it. */
  get grossUpToDisabled(): boolean {
    return this.isNetPayAmountDisabled || !this.check.isNewCheck();
  }
  chooseGrossUp(component: ClientPayComponent): void {
    this.change(() => setGrossUpToCheckEarning(this.check, component));
  }

  /** Until it is known what to work out, and from what. */
  get isCalculateDisabled(): boolean {
    const { check, kind } = this;
    const lacksWish = kind === 'NET_TO_GROSS' && !(check.netPayAmount && this.grossUpToEarning);
    return !kind || check.invalidDateError || this.isNetPayAmountDisabled || check.hasFaultyEntries || lacksWish;
  }
  /** Shows what the check comes to, and saves nothing. */
  calculate(): void {
    void this.details.drawer.open('vandrel.app.payroll.drawer.checkPreview', { check: this.check });
  }

  get showDirectDepositDeductionWarning(): boolean {
    return showDirectDepositDeductionWarning(this.check, this.layouts.clientPayComponents);
  }

  /** Standard pay stands on the first regular check, whichever is open. */
  get hasPayStandard(): boolean {
    const { check, enableEditState } = this;
    return enableEditState && check.item.payPeriodChecks.find(({ checkType }) => checkType.value === 'REGULAR') === check;
  }
  get isPayStandardDisabled(): boolean {
    return this.check._isProcessing || (this.isSettled && !this.check.isUIDirty());
  }
  /** The prompt is part of it: a second press asks nothing more. */
  async payStandard(): Promise<void> {
    if (this.isPaying) return;
    this.isPaying = true;
    try {
      if (!this.check.isUIDirty() || (await this.givesUpChanges())) await this.payStandardCheckAndReload();
    } finally {
      runInAction(() => {
        this.isPaying = false;
      });
    }
  }
  private async givesUpChanges(): Promise<boolean> {
    const request = { message: new PayStandardPromptMessage(), options: { autoid: 'payStandard' } };
    const { value } = await inject(INotificationService).displaySingleMessage(request);
    return value === PayStandardPromptMessage.YES;
  }
  private async payStandardCheckAndReload() {
    const { check, state, analytics } = this;
    const { selectedPayPeriod: payPeriod, isImplicitSave, key } = state;
    if (!payPeriod) return;
    clearFailures();
    analytics.payStandardStart();
    analytics.payStandardDetail(payPeriod.checkCount);
    const { processing, saving } = inject(ProgressService);
    const asked = this.quickPay.payStandard(payPeriod, [check.item.id]);
    void (isImplicitSave ? processing : saving).registerActivity('PayStandard', asked);
    // Until it is there, nobody saves or deletes what it takes the place of.
    this.mark(true);
    const tell = (error: unknown) => inject(M3Service).tellFailure(messagesOf(check.item), error, check.item.getFullNameV2(true));
    const answer = await asked.catch(tell).finally(() => this.mark(false));
    // Another payroll has the same people.
    if (!answer || !state.isOpen(key)) return;
    // Only now: a refusal takes nothing from what has been entered.
    check.discardChanges();
    this.entry.receivePaidPayees(answer);
    this.settle();
    analytics.payStandardEndDrawer();
    PayrollState.EVENTS.WORKER_CHECKS_SAVED.onNext({ workerPKs: [check.item.id] });
  }

  private mark(isProcessing: boolean) {
    runInAction(() => {
      this.check._isProcessing = isProcessing;
    });
  }
  private settle() {
    runInAction(() => {
      this.isSettled = !this.check.isUIDirty();
    });
  }
}
