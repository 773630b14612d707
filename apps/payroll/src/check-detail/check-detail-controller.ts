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
  const { selectedChecksItem: payee } = inject(PayrollState);
  if (!payee) return;
  const areaId = checkDetailMessageAreaOf(payee);
  inject(ServerMessageService).getRegisteredClearMessagesHandler(areaId)?.();
}

/** True for a check that is paid in addition to the regular one. */
const isAdditional = (check: PayrollCheck) => check.getIsManual() || check.getIsPrecalc();

/**
 * Controls the drawer with the checks of one payee. It shows one check at a time, and has buttons
 * for the previous and next payee.
 */
export class CheckDetailController {
  readonly stateManager = inject(CheckDetailStateManager);
  private readonly entry = inject(PayEntryStateManager);
  private readonly utility = inject(CheckUtility);
  private readonly links = inject(PayeeLinks);
  readonly drawer = new DrawerBase({ askToLeave: (cause) => this.askToLeave(cause) });
  /** Loads the payee's checks, if pay entry hasn't loaded them yet. */
  readonly loading = new Load(async (payee: PayrollPayee) => {
    await this.entry.loadChecks([payee]);
    if (this.payee === payee && payee.checks) this.stateManager.selectCheck(payee.checks[0]);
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
      this.deleteIfConfirmed(check, question, autoid),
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
    return this.stateManager.payrollState;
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
    const isUsualEmptyCheck =
      check?.isNewCheck() &&
      !check.isUIDirty() &&
      !isAdditional(check) &&
      payee?.ownChecks?.length === 1;
    return !isUsualEmptyCheck && !this.isSaving && !this.deleting.isRunning;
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
    return this.leaveFor(() => this.stateManager.selectCheck(check));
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
    const { refusedChecks } = await this.utility.saveChecks([check], {
      m3HandlerId: checkDetailMessageAreaOf(check.payee),
      isOnCheck: true,
    });
    if (refusedChecks.includes(check)) return false;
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
    const { refusedChecks } = await this.utility.saveChecks(this.state.checksForRetry, {
      m3HandlerId,
      isOnCheck: true,
    });
    if (refusedChecks.length === 0) void toast('qel.payroll.app.assignmentSaveToastNotification');
  }

  /** Opens the tax cards with errors, so that the user sees what prevents the save. */
  private openFaultyTaxes({ checkWithholdings: taxes }: PayrollCheck) {
    const hasFaults = (cardTaxes: readonly Withholding[] = []) =>
      cardTaxes.some((tax) => tax.hasFaults);
    const { federal, state, local } = this.collapsed;
    this.collapsed = {
      federal: federal && !hasFaults(taxes?.federalWithholdings),
      state: state && !hasFaults(taxes?.stateWithholdings),
      local: local && !hasFaults(taxes?.localWithholdings),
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
  private async deleteIfConfirmed(
    check: PayrollCheck,
    question: VandrelMessageConfirmDelete,
    autoid?: string,
  ) {
    const { payee } = check;
    const isConfirmed = await agreed(question, { autoid });
    if (!isConfirmed) return;
    const messageArea = checkDetailMessageAreaOf(payee);
    const isDeleted = await this.utility.deletePayPeriodCheck(check, messageArea);
    if (!isDeleted) return;
    checkDetailAnalytics.deleteCheck(this.checks.length);
    if (this.payee === payee) await this.showPayee(payee);
    // If the user has moved on meanwhile, the payee still needs an empty check.
    else if (!payee.checks) void this.reload(payee);
  }

  private async showPayee(payee: PayrollPayee) {
    runInAction(() => {
      this.state.selectedChecksItem = payee;
      this.state.selectedCheck = payee.checks?.[0];
    });
    if (!payee.checks) await this.loading.clearAndLoad(payee);
  }

  /** Loads the next payees' checks in advance, so that the user doesn't wait for each. */
  private loadAhead() {
    const nextPayees = this.payees.slice(this.payeeIndex, this.payeeIndex + 20);
    const areNextTenLoaded = nextPayees.slice(0, 10).every((payee) => payee.checks);
    if (areNextTenLoaded) return;
    this.entry
      .loadChecks(nextPayees)
      .catch(logAndSwallow('The checks of the next payees were not loaded:'));
  }

  private async open() {
    const { payee, check } = this;
    this.getOverrides().catch(logAndSwallow('What is blocked in this payroll was not loaded:'));
    if (payee && !check) await this.showPayee(payee);
  }
  private async getOverrides() {
    const overrides = await payrollService.payrollOverrides(this.state.key);
    const { payrollOverrides = [], isTOAAndTimeTakenBlocked, isTOABlocked } = overrides;
    runInAction(() => {
      this.isDDBlockedOnPP =
        overrides.isDirectDepositBlocked ||
        paymentAfter(payrollOverrides, ACH).isDirectDepositBlocked;
      this.isTOABlockedOnPP = Boolean(isTOAAndTimeTakenBlocked || isTOABlocked);
    });
  }
  private clear() {
    const { payee } = this;
    if (payee) void this.removeLeftOvers(payee);
    this.stateManager.selectCheck(undefined);
  }
  /**
   * Removes added checks that are still empty. If one had replaced the payee's regular check, that
   * one is loaded again.
   */
  async removeLeftOvers(payee: PayrollPayee): Promise<void> {
    this.utility.removeEmptyChecksFromWorkers([payee]);
    const [check, ...otherChecks] = payee.ownChecks ?? [];
    if (!check || otherChecks.length > 0) return;
    const isLeftOver = isAdditional(check) && check.isNewCheck() && !check.isUIDirty();
    if (isLeftOver) await this.reload(payee);
  }

  private move(step: 1 | -1) {
    const nextPayee = this.payees[this.payeeIndex - 1 + step];
    return this.leaveFor(async () => {
      if (!nextPayee) return;
      checkDetailAnalytics.beginTurning();
      const { payeeIndex } = this;
      PayrollState.EVENTS.CHECK_DRAWER_NAVIGATION.onNext({
        oldPayeeIndex: payeeIndex,
        newPayeeIndex: payeeIndex + step,
      });
      if (this.payee) void this.removeLeftOvers(this.payee);
      await this.showPayee(nextPayee);
      this.loadAhead();
      const lines = nextPayee.checks?.flatMap((check) => check.payComponents) ?? [];
      checkDetailAnalytics.endTurning(lines.length);
    });
  }
  /** Asks about unsaved changes, and then runs the next step. Does nothing if the user stays. */
  async leaveFor(nextStep: () => unknown) {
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
    await nextStep();
  }

  /**
   * Asks about unsaved changes before the check is left. Several causes at the same time lead to
   * one question only.
   */
  private askToLeave(cause: LeaveCause | undefined): Promise<void> {
    // When the user leaves the application, one question covers all unsaved pay, including this
    // check.
    if (cause === 'stateChange' || inject(PayrollDrawerHelper).isCovering) return Promise.resolve();
    this.asking ??= this.settleUnsavedCheck().finally(() => {
      this.asking = undefined;
    });
    return this.asking;
  }

  /** Saves or resets the displayed check before it is left, or keeps the user on it. */
  private async settleUnsavedCheck() {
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
      const answer = await this.askAboutUnsaved();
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
    const isAddedCheck = check.isNewCheck() && check.arrayIndex > 0;
    if (isAddedCheck) check.payee.removeCheck(check);
    if (isAddedCheck && !unansweredSave) return;
    // Loads the check again. A colleague may have changed or deleted it, or an earlier save without
    // a response may have arrived.
    void this.reload(check.payee).then(() => checkDetailAnalytics.endDiscarding());
  }
  /** Loads a payee's checks again. A failure is only logged, and the old checks stay. */
  private async reload(payee: PayrollPayee): Promise<void> {
    // The user has left the payroll.
    if (!this.state.payeeList.includes(payee)) return;
    const reloaded = this.entry
      .reloadPayeesChecks([payee])
      .catch(logAndSwallow('The checks of a payee were not loaded again:'));
    this.reloading = Promise.all([this.reloading, reloaded]);
    await reloaded;
  }
  private async askAboutUnsaved() {
    const { value } = await inject(INotificationService).displayDirtyMessage({
      message: new UnsavedPayMessage(1),
    });
    return value;
  }
}
