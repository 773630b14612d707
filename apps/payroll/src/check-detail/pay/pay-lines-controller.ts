import { Action } from '@vandrel/framework/action';
import { inject } from '@vandrel/framework/injector';
import { agreed } from '@vandrel/framework/notifications';
import { ProgressService } from '@vandrel/framework/progress';
import { bigDecimalOf } from '@vandrel/payroll/figures';
import type { ClientPayComponent, PayComponentKind } from '@vandrel/payroll/records';
import { partition } from 'es-toolkit';
import { makeObservable, observableRef, reaction } from 'mobx';
import type { PayComponent } from '../../model/pay-component';
import type { PayrollCheck } from '../../model/payroll-check';
import { type Cell, CheckEntries } from '../../pay-entry/check-entries';
import type { EntryColumnName } from '../../pay-entry/columns';
import { QuickPayService } from '../../services/pay-entry-services';
import { PayEntryStateManager } from '../../state/pay-entry-state-manager';
import { checkDetailAnalytics } from '../check-detail-analytics';
import { type CheckDetailController, checkDetailMessageAreaOf } from '../check-detail-controller';
import { type AdditionalEntry, mayEnterQuantity } from './descriptions';
import {
  getCurrentCheckType,
  grossUpLineOf,
  isNetPayAmountDisabled,
  setGrossUpToCheckEarning,
  showDirectDepositDeductionWarning,
} from './pay-rules';
import { extraPayQuestion, hiddenPayQuestion, unsavedPayQuestion } from './pay-standard-message';

export const autoId = 'vandrel.app.payroll.drawer.checkDetail';

/** What one check pays and takes off, while somebody works on it. */
export class PayLinesController extends CheckEntries {
  private readonly entry = inject(PayEntryStateManager);
  private readonly quickPay = inject(QuickPayService);
  readonly payStandard = new Action(
    () => this.enterStandard(),
    () => ({ id: checkDetailMessageAreaOf(this.check.payee), about: this.check.payee.getFullNameV2(true) }),
  );
  /** The check has just been saved or paid at standard. */
  private isSettled = false;

  constructor(
    check: PayrollCheck,
    readonly details: Pick<CheckDetailController, 'drawer'>,
  ) {
    super(check);
    makeObservable<this, 'isSettled'>(this, { isSettled: observableRef });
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
  showAddPayComponent(kind: PayComponentKind): boolean {
    return !this.isNetPayAmountDisabled && this.addableTo(kind).length > 0;
  }
  override add(component: ClientPayComponent): void {
    checkDetailAnalytics.changeLines('Add', component.name);
    super.add(component);
  }
  override remove(line: PayComponent): void {
    checkDetailAnalytics.changeLines('Remove', line.name);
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

  override cellOf(line: PayComponent, column: readonly EntryColumnName[], isOpen: boolean): Cell | undefined {
    const cell = super.cellOf(line, column, isOpen);
    if (!cell?.isField) return cell;
    const { name } = cell;
    const isQuantity = name === 'hours' || name === 'units';
    return { name, isField: !line.blocked && (!isQuantity || mayEnterQuantity(line)) };
  }
  enterMore(line: PayComponent, name: AdditionalEntry, text: string): void {
    this.change(() => line.enter(name, text));
  }
  protected override get autoId() {
    return autoId;
  }

  get grossUpToEarning(): PayComponent | undefined {
    return grossUpLineOf(this.check);
  }
  /** On a saved check the earning stays: the service has worked out the gross pay with it. */
  get grossUpToDisabled(): boolean {
    return this.isNetPayAmountDisabled || !this.check.isNewCheck();
  }
  chooseGrossUp(component: ClientPayComponent): void {
    this.change(() => setGrossUpToCheckEarning(this.check, component));
  }

  /** For a check from net to gross, a net pay and the earning that makes up the difference have to be there first. */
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

  get hasPayStandard(): boolean {
    return this.enableEditState && this.check.takesStandardPay;
  }
  get isPayStandardDisabled(): boolean {
    const { check } = this;
    return check._isProcessing || (this.isSettled && !check.isUIDirty() && !check.payee.isTimeCardChanged);
  }
  /** What to ask before standard pay takes the place of what the check has. */
  private get payStandardQuestion() {
    const { check } = this;
    if (check.hasHidden && !check.isNewCheck()) return hiddenPayQuestion;
    if (check.isUIDirty()) return unsavedPayQuestion;
    return this.hasExtraPay ? extraPayQuestion : undefined;
  }
  /** A bonus or the like, which standard pay doesn’t bring again. A salary is an amount, too. */
  private get hasExtraPay(): boolean {
    const { addsToPayEarnings, payee } = this.check;
    const salary = payee.workerPayType === 'SALARY' && bigDecimalOf(payee.worker?.allPayRates?.AMOUNT);
    const isSalary = ({ total }: PayComponent) => Boolean(salary && total?.equals(salary));
    return addsToPayEarnings.some((line) => line.payRateTypeId === 'AMOUNT' && !line.recurring && line.hasEntry && !isSalary(line));
  }
  private async enterStandard() {
    const { check, state } = this;
    const { selectedPayPeriod: payPeriod, isImplicitSave, key } = state;
    if (!payPeriod) return;
    const question = this.payStandardQuestion;
    if (question && !(await agreed(question, { autoid: 'payStandard' }))) return;
    checkDetailAnalytics.beginStandardPay();
    checkDetailAnalytics.payStandard(payPeriod.checkCount);
    const { processing, saving } = inject(ProgressService);
    const fill = () => this.quickPay.payStandard(payPeriod, [check.payee.id], { checkId: check.id.correlationId });
    const asked = this.entry.mustHaveSeenPayOf(check).then(fill);
    void (isImplicitSave ? processing : saving).registerActivity('PayStandard', asked);
    // Until it is there, nobody saves or deletes what it takes the place of.
    this.mark(true);
    try {
      const answer = await asked;
      // Another payroll has the same people.
      if (!state.isOpen(key)) return;
      // Only now: a refusal takes nothing from what has been entered.
      check.discardChanges();
      // Some services don’t send the checks along: then they are loaded.
      await this.entry.receivePaidPayees(answer);
    } finally {
      this.mark(false);
    }
    this.settle();
    checkDetailAnalytics.endStandardPay();
  }

  private mark(isProcessing: boolean) {
    this.check._isProcessing = isProcessing;
    // The end of a save settles the check. This may have failed: then they can try again.
    this.isSettled = false;
  }
  private settle() {
    this.isSettled = !this.check.isUIDirty();
  }
}
