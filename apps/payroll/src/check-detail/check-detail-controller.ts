import { Action } from '@vandrel/framework/action';
import { DrawerBase, type LeaveCause } from '@vandrel/framework/drawer-base';
import { isQuiet, logAndSwallow, UserCancellationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
import { agreed, INotificationService } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { toast } from '@vandrel/framework/toasts';
import { payrollService } from '@vandrel/payroll/service';
import type { PersonView } from '@vandrel/people/drawers';
import { runInAction } from 'mobx';
import type { PayrollCheck } from '../model/payroll-check';
import type { PayrollPayee } from '../model/payroll-payee';
import type { Withholding } from '../model/withholding';
import { ACH, paymentAfter } from '../review/payment/payment-methods';
import { CheckUtility } from '../services/check-utility';
import { DeleteCheckMessage } from '../services/delete-check-message';
import { PayeeLinks } from '../services/payee-links';
import { PayrollDrawerHelper } from '../services/payroll-drawer-helper';
import { UnsavedPayMessage } from '../services/unsaved-pay-message';
import { CheckDetailStateManager } from '../state/check-detail-state-manager';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollState } from '../state/payroll-state';
import { checkDetailAnalytics } from './check-detail-analytics';
import { updateOnsiteCheckPrintFlags } from './print/print-flags';
import type { CollapsedTaxCards } from './taxes/tax-cards';
import type { TaxCardName } from './taxes/tax-rules';

/**
 * Returns the id of the drawer's message area for a payee. Messages that arrive after the user has
 * moved on are shown when they return to this payee.
 */
export const checkDetailMessageAreaOf = ({ id }: PayrollPayee) =>
  `vandrel.app.payroll.drawer.checkDetail.messages ${id}`;

/** Clears the messages. Call it before a retry, and before another check is displayed. */
function clearFailures(): void {
  const { selectedChecksItem: item } = inject(PayrollState);
  if (item)
    inject(ServerMessageService).getRegisteredClearMessagesHandler(
      checkDetailMessageAreaOf(item),
    )?.();
}

/** True for a check that is paid in addition to the regular one. */
const isBeside = (check: PayrollCheck) => check.getIsManual() || check.getIsPrecalc();

/**
 * Controls the drawer with the checks of one payee. It shows one check at a time, and has buttons
 * for the previous and next payee.
 */
export class CheckDetailController {
  readonly details = inject(CheckDetailStateManager);
  private readonly entry = inject(PayEntryStateManager);
  private readonly utility = inject(CheckUtility);
  private readonly links = inject(PayeeLinks);
  readonly drawer = new DrawerBase({ askToLeave: (cause) => this.settle(cause) });
  /** Loads the payee's checks, if pay entry hasn't loaded them yet. */
  readonly loading = new Load(async (payee: PayrollPayee) => {
    await this.entry.loadChecks([payee]);
    if (this.payee === payee && payee.checks) this.details.selectCheck(payee.checks[0]);
  });
  collapsed: CollapsedTaxCards = { federal: true, state: true, local: true };
  /**
   * True while the drawer changes to another payee or check. Typed values would go to the wrong
   * check.
   */
  isLeaving = false;
  /** True if this payroll has no direct deposits. */
  isDDBlockedOnPP = false;
  /** True if nobody accrues time off in this payroll. */
  isTOABlockedOnPP = false;
  /**
   * The running reload. It removes new checks that are still empty, so adding a check waits for it.
   */
  reloading: Promise<unknown> = Promise.resolve();
  readonly deleting = new Action(
    (check: PayrollCheck, question: VandrelMessageConfirmDelete, autoid?: string) =>
      this.deleteAfter(check, question, autoid),
    (check) => checkDetailMessageAreaOf(check.payee),
  );
  private asking: Promise<void> | undefined = undefined;

  constructor() {
    observed(this);
  }

  connect({ id }: Place) {
    void this.drawer.register(this, {
      id,
      init: this.open,
      // Drawers above this one write to the check directly, so nothing is loaded again when they
      // close.
      resume: () => undefined,
      unload: this.clear,
    });
    return this.loading.end;
  }

  get state() {
    return this.details.payrollState;
  }
  get check(): PayrollCheck | undefined {
    const { selectedCheck } = this.state;
    // The selected check may be gone: a reload removes new checks that are still empty.
    return selectedCheck && this.checks.includes(selectedCheck) ? selectedCheck : this.checks[0];
  }
  get payee(): PayrollPayee | undefined {
    return this.state.selectedChecksItem;
  }
  get checks(): readonly PayrollCheck[] {
    return this.payee?.checks ?? [];
  }
  get isEditable(): boolean {
    return this.check !== undefined && this.state.isEditable(this.check);
  }
  /** True for a check that voids an earlier one in an open payroll. It can still be removed. */
  get isVoidInOpenPayroll(): boolean {
    return this.state.isOpenForEntry && (this.check?.getIsVoid() ?? false);
  }
  get isSaving(): boolean {
    return this.check?._isProcessing ?? false;
  }
  /** False for the empty check that every payee has. It would be created again at once. */
  get canDelete(): boolean {
    const { check, payee } = this;
    const isWaiting =
      check?.isNewCheck() &&
      !check.isUIDirty() &&
      !isBeside(check) &&
      payee?.ownChecks?.length === 1;
    return !isWaiting && !this.isSaving && !this.deleting.isRunning;
  }

  private get payees(): readonly PayrollPayee[] {
    return this.state.checkDrawerPayeeList ?? this.state.payeeList;
  }
  /** The payee's position in the list, starting at 1. It is 0 if they aren't in the list. */
  get payeeIndex(): number {
    return this.payee ? this.payees.indexOf(this.payee) + 1 : 0;
  }
  get payeeCount(): number {
    return this.payees.length;
  }
  get hasPreviousPayee(): boolean {
    return this.payeeIndex > 1;
  }
  get hasNextPayee(): boolean {
    return this.payeeIndex > 0 && this.payeeIndex < this.payeeCount;
  }

  moveToPreviousPayee(): Promise<void> {
    checkDetailAnalytics.turnBack();
    return this.move(-1);
  }
  moveToNextPayee(): Promise<void> {
    checkDetailAnalytics.turnOn();
    return this.move(1);
  }
  selectCheck(check: PayrollCheck): Promise<void> {
    return this.leaveFor(() => this.details.selectCheck(check));
  }

  /** True if the portal has the application with the payee's record. */
  get canOpenPayee(): boolean {
    return this.payee !== undefined && this.links.canOpen(this.payee);
  }
  get notesText(): string | undefined {
    return this.payee && this.links.getWorkerNotesText(this.payee)?.noteCount;
  }
  openPayee(view?: PersonView): Promise<void> {
    return this.leaveFor(async () => {
      const { payee } = this;
      if (!payee) return;
      if (!payee.isVendor) checkDetailAnalytics.openPerson();
      await this.links.open(payee, { view, fromPayEntry: false });
    });
  }

  toggleTaxes(card: TaxCardName, isOpen: boolean): void {
    this.collapsed = { ...this.collapsed, [card]: !isOpen };
  }

  /** Resolves with true if the check was saved. If not, the check shows the reason. */
  async save(): Promise<boolean> {
    const { check } = this;
    if (!check) return false;
    if (check.isEmptied) return this.deleteEmpty(check);
    this.openFaultyTaxes(check);
    checkDetailAnalytics.beginSaving();
    const { refused } = await this.utility.saveChecks([check], {
      m3HandlerId: checkDetailMessageAreaOf(check.payee),
      isOnCheck: true,
    });
    if (refused.includes(check)) return false;
    checkDetailAnalytics.endSaving(this.checks.length);
    void toast('payroll.check.saved');
    updateOnsiteCheckPrintFlags(check, () => this.closeAfter(check)).catch(
      logAndSwallow('What the company prints itself was not brought up to date:'),
    );
    return true;
  }

  /**
   * Closes the drawer some time after a save. It stays open if the user has changed to another
   * check, typed again, or opened another drawer above.
   */
  private async closeAfter(check: PayrollCheck) {
    if (this.check === check && !check.isUIDirty()) await this.drawer.goBack();
  }

  /**
   * Sends the distributions that failed when their checks were saved. Skips those that a colleague
   * has changed meanwhile.
   */
  async retryAssignmentSave(): Promise<void> {
    const m3HandlerId = this.payee && checkDetailMessageAreaOf(this.payee);
    const { refused } = await this.utility.saveChecks(this.state.checksForRetry, {
      m3HandlerId,
      isOnCheck: true,
    });
    if (refused.length === 0) void toast('qel.payroll.app.assignmentSaveToastNotification');
  }

  /** Opens the tax cards with errors, so that the user sees what prevents the save. */
  private openFaultyTaxes({ checkWithholdings: taxes }: PayrollCheck) {
    const isFaulty = (of: readonly Withholding[] = []) => of.some((tax) => tax.hasFaults);
    const { federal, state, local } = this.collapsed;
    this.collapsed = {
      federal: federal && !isFaulty(taxes?.federalWithholdings),
      state: state && !isFaulty(taxes?.stateWithholdings),
      local: local && !isFaulty(taxes?.localWithholdings),
    };
  }

  async delete(): Promise<void> {
    if (this.check) await this.deleting.run(this.check, new DeleteCheckMessage(this.check));
  }
  /** Deletes a check from which all pay was removed. Resolves with true if it is deleted. */
  private async deleteEmpty(check: PayrollCheck): Promise<boolean> {
    const name = check.payee.getFullNameV2({ isFirstNameFirst: true });
    const question = new VandrelMessageConfirmDelete(
      undefined,
      'payroll.check.empty.text',
      'payroll.check.empty.header',
      name,
    );
    await this.deleting.run(check, question, 'save.check');
    return check.arrayIndex < 0;
  }
  private async deleteAfter(
    check: PayrollCheck,
    question: VandrelMessageConfirmDelete,
    autoid?: string,
  ) {
    const { payee } = check;
    if (
      !(await agreed(question, { autoid })) ||
      !(await this.utility.deletePayPeriodCheck(check, checkDetailMessageAreaOf(payee)))
    )
      return;
    checkDetailAnalytics.deleteCheck(this.checks.length);
    if (this.payee === payee) await this.show(payee);
    // If the user has moved on meanwhile, the payee still needs an empty check.
    else if (!payee.checks) void this.reload(payee);
  }

  private async show(item: PayrollPayee) {
    runInAction(() => {
      this.state.selectedChecksItem = item;
      this.state.selectedCheck = item.checks?.[0];
    });
    if (!item.checks) await this.loading.run(item);
  }

  /** Loads the next payees' checks in advance, so that the user doesn't wait for each. */
  private loadAhead() {
    const next = this.payees.slice(this.payeeIndex, this.payeeIndex + 20);
    if (next.slice(0, 10).every((item) => item.checks)) return;
    this.entry
      .loadChecks(next)
      .catch(logAndSwallow('The checks of the next payees were not loaded:'));
  }

  private async open() {
    const { payee, check } = this;
    this.getOverrides().catch(logAndSwallow('What is blocked in this payroll was not loaded:'));
    if (payee && !check) await this.show(payee);
  }
  private async getOverrides() {
    const { payrollOverrides = [], ...blocked } = await payrollService.payrollOverrides(
      this.state.key,
    );
    runInAction(() => {
      this.isDDBlockedOnPP =
        blocked.isDirectDepositBlocked ||
        paymentAfter(payrollOverrides, ACH).isDirectDepositBlocked;
      this.isTOABlockedOnPP = Boolean(blocked.isTOAAndTimeTakenBlocked || blocked.isTOABlocked);
    });
  }
  private clear() {
    const { payee } = this;
    if (payee) void this.removeLeftOvers(payee);
    this.details.selectCheck(undefined);
  }
  /**
   * Removes added checks that are still empty. If one had replaced the payee's regular check, that
   * one is loaded again.
   */
  async removeLeftOvers(item: PayrollPayee): Promise<void> {
    this.utility.removeEmptyChecksFromWorkers([item]);
    const [first, ...others] = item.ownChecks ?? [];
    const isLeftOver =
      first && others.length === 0 && isBeside(first) && first.isNewCheck() && !first.isUIDirty();
    if (isLeftOver) await this.reload(item);
  }

  private move(step: 1 | -1) {
    const next = this.payees[this.payeeIndex - 1 + step];
    return this.leaveFor(async () => {
      if (!next) return;
      checkDetailAnalytics.beginTurning();
      const { payeeIndex } = this;
      PayrollState.EVENTS.CHECK_DRAWER_NAVIGATION.onNext({
        oldPayeeIndex: payeeIndex,
        newPayeeIndex: payeeIndex + step,
      });
      if (this.payee) void this.removeLeftOvers(this.payee);
      await this.show(next);
      this.loadAhead();
      checkDetailAnalytics.endTurning(
        next.checks?.flatMap((check) => check.payComponents).length ?? 0,
      );
    });
  }
  async leaveFor(work: () => unknown) {
    this.isLeaving = true;
    try {
      await this.drawer.mayLeave();
    } catch (reason) {
      if (isQuiet(reason)) return;
      throw reason;
    } finally {
      this.isLeaving = false;
    }
    clearFailures();
    await work();
  }

  /**
   * Asks about unsaved changes before the check is left. Several causes at the same time lead to
   * one question only.
   */
  private settle(cause: LeaveCause | undefined): Promise<void> {
    // When the user leaves the application, one question covers all unsaved pay, including this
    // check.
    if (cause === 'stateChange' || inject(PayrollDrawerHelper).isCovering) return Promise.resolve();
    this.asking ??= this.settleCheck().finally(() => {
      this.asking = undefined;
    });
    return this.asking;
  }

  /** Saves or resets the displayed check before it is left, or keeps the user on it. */
  private async settleCheck() {
    const { check, utility } = this;
    await utility.checkProcessingQueue.processingDeferred;
    if (!check?.isUIDirty()) return;
    const { isImplicitSave } = this.state;
    const wasRefused = check.messages.length > 0;
    if (isImplicitSave) await this.save();
    // If the service refuses the check again, for example because a colleague deleted it, the user
    // can discard the changes.
    if (!isImplicitSave || (wasRefused && check.isUIDirty())) {
      const { SAVE, LEAVE } = UnsavedPayMessage;
      const answer = await this.ask();
      if (answer === SAVE) await this.save();
      if (answer === LEAVE) this.clearChanges(check);
    }
    if (this.state.unsavedChecks.has(check))
      throw new UserCancellationError('The user stays with the check.');
  }
  private clearChanges(check: PayrollCheck) {
    checkDetailAnalytics.beginDiscarding();
    const { unansweredSave } = check;
    check.discardChanges();
    const isFurther = check.isNewCheck() && check.arrayIndex > 0;
    if (isFurther) check.payee.removeCheck(check);
    if (isFurther && !unansweredSave) return;
    // Loads the check again. A colleague may have changed or deleted it, or an earlier save without
    // a response may have arrived.
    void this.reload(check.payee).then(() => checkDetailAnalytics.endDiscarding());
  }
  /** Loads a payee's checks again. A failure is only logged, and the old checks stay. */
  private async reload(item: PayrollPayee): Promise<void> {
    // The user has left the payroll.
    if (!this.state.payeeList.includes(item)) return;
    const reloaded = this.entry
      .reloadPayeesChecks([item])
      .catch(logAndSwallow('The checks of a payee were not loaded again:'));
    this.reloading = Promise.all([this.reloading, reloaded]);
    await reloaded;
  }
  private async ask() {
    const { value } = await inject(INotificationService).displayDirtyMessage({
      message: new UnsavedPayMessage(1),
    });
    return value;
  }
}
