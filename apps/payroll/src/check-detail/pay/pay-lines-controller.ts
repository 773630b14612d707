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

export class PayLinesController extends CheckEntries {
  private readonly entry = inject(PayEntryStateManager);
  private readonly quickPay = inject(QuickPayService);
  readonly payStandard = new Action(
    () => this.enterStandard(),
    () => ({
      id: checkDetailMessageAreaOf(this.check.payee),
      about: this.check.payee.getFullNameV2({ isFirstNameFirst: true }),
    }),
  );
  /** True right after the check was saved or got its standard pay. */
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
    const [grossUpLines, otherLines] = partition(
      this.check.getAllAddsToPayEarningsIncludingBlocked(),
      (line) => line.grossUpToEarningIndicator,
    );
    return [...this.inLayoutOrder(otherLines), ...grossUpLines];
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
  /**
   * True if the line can be skipped on this check. Recurring lines can't be removed, because the
   * next check has them again.
   */
  canSkip(line: PayComponent): boolean {
    return line.recurring && this.mayEnterPay;
  }
  toggleSkipped(line: PayComponent): void {
    this.change(() => {
      line.blocked = !line.blocked;
    });
  }

  override cellOf(
    line: PayComponent,
    column: readonly EntryColumnName[],
    isOpen: boolean,
  ): Cell | undefined {
    const cell = super.cellOf(line, column, isOpen);
    if (!cell?.isField) return cell;
    const { name } = cell;
    const isQuantity = name === 'hours' || name === 'units';
    return { name, isField: !line.blocked && (!isQuantity || mayEnterQuantity(line)) };
  }
  enterAdditionalFigure(line: PayComponent, name: AdditionalEntry, text: string): void {
    this.change(() => line.enter(name, text));
  }
  protected override get autoId() {
    return autoId;
  }

  get grossUpToEarning(): PayComponent | undefined {
    return grossUpLineOf(this.check);
  }
  /**
   * On a saved check, the gross-up earning can't be changed, because the service has used it to
   * calculate the gross pay.
   */
  get grossUpToDisabled(): boolean {
    return this.isNetPayAmountDisabled || !this.check.isNewCheck();
  }
  chooseGrossUp(component: ClientPayComponent): void {
    this.change(() => setGrossUpToCheckEarning(this.check, component));
  }

  /**
   * A net-to-gross check can only be calculated with a net pay and an earning that makes up the
   * difference.
   */
  get isCalculateDisabled(): boolean {
    const { check, kind } = this;
    const isIncomplete = kind === 'NET_TO_GROSS' && !(check.netPayAmount && this.grossUpToEarning);
    return (
      !kind ||
      check.invalidDateError ||
      this.isNetPayAmountDisabled ||
      check.hasFaultyEntries ||
      isIncomplete
    );
  }
  /** Shows the calculated check without saving it. */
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
    return (
      check._isProcessing ||
      (this.isSettled && !check.isUIDirty() && !check.payee.isTimeCardChanged)
    );
  }
  /** The question before standard pay replaces the entries on the check. */
  private get payStandardQuestion() {
    const { check } = this;
    if (check.hasHidden && !check.isNewCheck()) return hiddenPayQuestion;
    if (check.isUIDirty()) return unsavedPayQuestion;
    return this.hasExtraPay ? extraPayQuestion : undefined;
  }
  /**
   * True if the check has a bonus or similar pay, which standard pay would not restore. A salary is
   * an amount as well, but doesn't count.
   */
  private get hasExtraPay(): boolean {
    const { addsToPayEarnings, payee } = this.check;
    const salary =
      payee.workerPayType === 'SALARY' && bigDecimalOf(payee.worker?.allPayRates?.AMOUNT);
    const isSalary = ({ total }: PayComponent) => Boolean(salary && total?.equals(salary));
    return addsToPayEarnings.some(
      (line) =>
        line.payRateTypeId === 'AMOUNT' && !line.recurring && line.hasEntry && !isSalary(line),
    );
  }
  private async enterStandard() {
    const { check, state } = this;
    const { selectedPayPeriod: payPeriod, isImplicitSave, key } = state;
    if (!payPeriod) return;
    const question = this.payStandardQuestion;
    const isConfirmed = !question || (await agreed(question, { autoid: 'payStandard' }));
    if (!isConfirmed) return;
    checkDetailAnalytics.beginStandardPay();
    checkDetailAnalytics.payStandard(payPeriod.checkCount);
    const { processing, saving } = inject(ProgressService);
    const requestPay = async () => {
      await this.entry.mustHaveSeenPayOf(check);
      const { correlationId: checkId } = check.id;
      return this.quickPay.payStandard(payPeriod, [check.payee.id], { checkId });
    };
    const paying = requestPay();
    void (isImplicitSave ? processing : saving).registerActivity('PayStandard', paying);
    // Blocks saving and deleting this check until the standard pay has arrived.
    this.setProcessing({ isProcessing: true });
    try {
      const answer = await paying;
      // The user has opened another payroll meanwhile, which may have the same payees.
      if (!state.isOpen(key)) return;
      // The entries are discarded only now, so that they are kept if the service refuses.
      check.discardChanges();
      // Some services don't return the checks. They are loaded then.
      await this.entry.receivePaidPayees(answer);
    } finally {
      this.setProcessing({ isProcessing: false });
    }
    this.settle();
    checkDetailAnalytics.endStandardPay();
  }

  private setProcessing({ isProcessing }: { isProcessing: boolean }) {
    this.check._isProcessing = isProcessing;
    // A successful save settles the check. If it failed, the user can try again.
    this.isSettled = false;
  }
  private settle() {
    this.isSettled = !this.check.isUIDirty();
  }
}
