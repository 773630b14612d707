import { onChanges, onEvent, topics } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import type { AvatarChange } from '@vandrel/framework/kit/avatar';
import { Logger } from '@vandrel/framework/logger';
import { INotificationService } from '@vandrel/framework/notifications';
import { ProgressService } from '@vandrel/framework/progress';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { userInfo } from '@vandrel/framework/user';
import type { CheckStubBlock } from '@vandrel/payroll/records';
import { payrollService } from '@vandrel/payroll/service';
import { PEOPLE } from '@vandrel/people/adding';
import {
  action,
  actionBound,
  computed,
  makeObservable,
  observableRef,
  reaction,
  runInAction,
  when,
} from 'mobx';
import { LoadAvatarImageDataHelper } from '../arrange/photos';
import { type NewJobReturn, NewJobs } from '../assignments/new-jobs';
import { PayrollApplicationConstants } from '../constants';
import { displayOptions } from '../model/payee-order';
import type { PayrollPayee, Totals } from '../model/payroll-payee';
import type { SaveOutcome } from '../services/check-processing-queue';
import { CheckUtility } from '../services/check-utility';
import { PayrollDrawerHelper } from '../services/payroll-drawer-helper';
import { PayrollMessageService } from '../services/payroll-message-service';
import { CheckDetailStateManager } from '../state/check-detail-state-manager';
import { EarningLayouts } from '../state/earning-layouts';
import { PayEntryStateManager, type Section } from '../state/pay-entry-state-manager';
import { displayOptionsOf } from '../state/payroll-preferences-service';
import { PayrollState } from '../state/payroll-state';
import { isOnLeave } from '../time-cards/time-cards';
import { ChecksInSight } from './checks-in-sight';
import { payEntryAnalytics } from './entry-analytics';
import { ImplicitSave } from './implicit-save';
import { chooseImportedLayout } from './imported-arrangement';
import {
  trackPayAll,
  trackPayEntryReady,
  trackShownTaxNumbers,
  updateGroupTotals,
} from './opened-payroll';
import { loadUnflaggedChecksText } from './unflagged-checks';

const logger = Logger.get('vandrel.app.payroll.payEntry');

export type SaveBtnState = 'enableSaveState' | 'progressSaveState' | 'successSaveState';

/** A row of a layout: a payee, or the heading of a section. */
export interface LayoutRow {
  readonly key: string;
  readonly section?: Section;
  readonly payee?: PayrollPayee;
  /** The payees of the section. Only for headings. */
  readonly payees?: readonly PayrollPayee[];
}

/** A payee to whom the view should move the focus. */
interface PayeeToFocus {
  readonly payee: PayrollPayee;
  /**
   * True if the user asked to go there. Otherwise the focus isn't taken from a field in which they
   * are typing.
   */
  readonly isRequested: boolean;
  /**
   * True if the payee should be expanded. False while the user types from payee to payee, so that
   * further fields are skipped.
   */
  readonly expands: boolean;
  /** True if the user comes from the payee below, and so starts in the last field. */
  readonly isFromBelow: boolean;
}

/**
 * The base class of all layouts of the pay-entry screen. It saves, moves between payees, and reacts
 * to the drawers above it. Each layout decides which payees it shows, and in which order.
 */
export abstract class PayrollEntryViewComponentMixin {
  readonly checkUtility = inject(CheckUtility);
  readonly payEntryStateManager = inject(PayEntryStateManager);
  readonly payrollMessageService = inject(PayrollMessageService);
  readonly payrollState = inject(PayrollState);
  protected readonly checkDetail = inject(CheckDetailStateManager);
  readonly drawers = inject(PayrollDrawerHelper);
  readonly layouts = inject(EarningLayouts);
  readonly M3_HANDLER_ID = PayrollApplicationConstants.PAYROLL_HEADER_M3_HANDLER_ID;
  /** The value of the user's preference that selects this layout. */
  abstract readonly gridLayout: string;
  /** The name under which this layout sends events. */
  protected readonly source: string = 'vandrel.app.payroll.payrollEntry';
  readonly checksInSight = new ChecksInSight();
  protected readonly implicitSave = new ImplicitSave();
  selectedPayee: PayrollPayee | undefined = undefined;
  payeeToFocus: PayeeToFocus | undefined = undefined;
  /** The company's rule that hides checks from the payees for some time after payday. */
  checkStubBlock: CheckStubBlock | undefined = undefined;
  unflaggedChecks: string | undefined = undefined;
  private openDrawers: ReadonlySet<string> = new Set();
  isRefreshing = false;
  /** True if the last refresh failed and a message says so. */
  private isRefreshLost = false;

  constructor() {
    makeObservable<this, 'openDrawers' | 'payeesById'>(this, {
      selectedPayee: observableRef,
      payeeToFocus: observableRef,
      openDrawers: observableRef,
      isRefreshing: observableRef,
      checkStubBlock: observableRef,
      unflaggedChecks: observableRef,
      payeesById: computed,
      needingAttention: computed,
      paidCount: computed,
      unpaidPayees: computed,
      select: actionBound,
      closeEditor: action,
    });
  }

  /** The rows to render, from top to bottom. */
  abstract get rows(): readonly LayoutRow[];
  /** The displayed payees. In layouts with pages, those of the current page. */
  abstract get shownPayees(): readonly PayrollPayee[];
  /** The payees who match the search and filter, on all pages. The check drawer uses this order. */
  abstract get foundPayees(): readonly PayrollPayee[];
  /** All payees in the same order, including those who don't match. */
  abstract get allPayees(): readonly PayrollPayee[];
  /** True if a search or filter may hide some payees. */
  abstract get isFiltered(): boolean;
  /**
   * Makes a payee visible by changing the page or clearing the search. Resolves with false if the
   * user chooses to stay.
   */
  protected abstract bringIntoView(payee: PayrollPayee): Promise<boolean>;
  /** Called when the view renders these payees. */
  abstract onPayeesDrawn(payees: readonly PayrollPayee[]): void;

  connect(): (() => void)[] {
    payEntryAnalytics.open();
    this.checkUtility.saveAllChecksSuccess = false;
    chooseImportedLayout();
    // The previous layout may have offered other earnings.
    this.layouts.offerEarnings(this.payrollState.payeeList);
    void updateGroupTotals(this.gridLayout);
    void this.getCheckStubBlockData();
    void inject(LoadAvatarImageDataHelper).loadAvatarImages(
      this.payrollState.key.clientId,
      this.source,
    );
    const offerEarnings = () => this.layouts.offerEarnings(this.payrollState.payeeList);
    return [
      ...this._setupDrawerCheckHandling(),
      // A worker's rate may have changed.
      onChanges(PEOPLE, () => void this.refresh()),
      onEvent<NewJobReturn | undefined>('ADD_NEW_JOB_EVENT', (back) => this.onAddingNewJob(back)),
      onEvent<AvatarChange | undefined>(topics.QEL_AVATAR_CHANGE, (change) =>
        this.onAvatarChange(change),
      ),
      () => this.payrollMessageService.clearAllMessages(),
      this.checksInSight.connect(),
      when(() => this.checksInSight.isReady, this.checksLoaded),
      when(() => this.canRevealFirstPayee, this.revealFirstPayee),
      reaction(() => this.checkUtility.lastOutcome, this.revealFirstRefused),
      reaction(() => this.checkUtility.lastOutcome, this.refreshIfSubmitted),
      // Reloads only once if the totals differ, because a service may calculate its totals
      // differently.
      reaction(
        () => this.isOutdated && !this.payEntryStateManager.isInDoubt,
        (hasOthersChanges) => hasOthersChanges && void this.showChangesOfOthers(),
        { fireImmediately: true },
      ),
      reaction(() => (this.showsTaxNumbers ? this.shownPayees : []), trackShownTaxNumbers, {
        fireImmediately: true,
      }),
      PayrollState.EVENTS.LAYOUT_CHANGED.subscribe(offerEarnings).dispose,
      PayrollState.EVENTS.CUSTOM_LAYOUT_MODIFIED.subscribe(offerEarnings).dispose,
    ];
  }

  private readonly checksLoaded = () => {
    // The message recommends the spreadsheet, so it isn't needed there.
    if (this.gridLayout !== PayrollApplicationConstants.GRID_LAYOUT_GRID)
      void this.getUnflaggedChecks();
    trackPayEntryReady(this.gridLayout);
  };

  /** True once the payees are loaded that may include the first one to pay. */
  private get canRevealFirstPayee(): boolean {
    const payees = this.payrollState.payeeToFocus?.workerId ? this.allPayees : this.shownPayees;
    return payees.length > 0;
  }
  /** Moves to the payee for whom the payroll was opened, or else to the first one. */
  private readonly revealFirstPayee = () => {
    const { payrollState } = this;
    const { payeeToFocus } = payrollState;
    if (!payeeToFocus) return;
    payrollState.payeeToFocus = undefined;
    const { workerId } = payeeToFocus;
    const idOf = ({ id, worker }: PayrollPayee) => (worker ? worker.workerID?.entityKey : id);
    const payee = workerId
      ? this.allPayees.find((payee) => idOf(payee) === workerId)
      : this.shownPayees[0];
    // A former employee isn't in the payroll until the user adds them.
    if (workerId && !payee) void this.drawers.openAddPayeesDrawer({ workerId });
    else void this.reveal(payee, { expands: workerId !== undefined });
  };

  /**
   * Settles unsaved pay before the review, and shows the messages that were held back while the
   * user typed.
   */
  readonly settleBeforeReview = async (): Promise<void> => {
    await this.checkUtility.navigateCheck();
    await inject(INotificationService).showUnasked();
  };

  private get showsTaxNumbers(): boolean {
    const { primary, secondary, tertiary } = displayOptionsOf(this.payrollState.payrollPreferences);
    return (
      this.payrollState.showsTaxNumbers &&
      [primary, secondary, tertiary].includes(displayOptions.SSNFEIN.id)
    );
  }

  /** The payees by id. A cached map, because thousands of photos may arrive at once. */
  private get payeesById(): ReadonlyMap<string, PayrollPayee> {
    return new Map(this.payrollState.payeeList.map((payee) => [payee.id, payee]));
  }
  /** The payees that the totals include. */
  get countedPayees(): readonly PayrollPayee[] {
    return this.payrollState.payeeList;
  }
  get totals(): Totals {
    return this.payEntryStateManager.payPeriodTotals;
  }
  /** True if the company has no earnings for which hours or amounts could be entered here. */
  get hasNothingToEnter(): boolean {
    return (
      this.layouts.areEmpty &&
      this.payrollState.isOpenForEntry &&
      this.countedPayees.some((payee) => !payee.isVendor)
    );
  }
  get paidCount(): number {
    return this.countedPayees.filter((payee) => payee.totals.checkCount > 0).length;
  }
  /**
   * The payees without regular pay, from top to bottom. A bonus alone doesn't count as regular pay.
   * Empty until the first payee has pay.
   */
  get unpaidPayees(): readonly PayrollPayee[] {
    if (this.paidCount === 0) return [];
    const counted = new Set(this.countedPayees);
    return this.allPayees.filter(
      (payee) => payee.isUnpaid && !isOnLeave(payee.worker) && counted.has(payee),
    );
  }
  /** The payees with errors or warnings, from top to bottom. */
  get needingAttention(): readonly PayrollPayee[] {
    return this.allPayees.filter((payee) => payee.needsAttention);
  }
  /**
   * True if another user has changed the payroll: nothing is unsaved here, but the service has
   * other totals.
   */
  get isOutdated(): boolean {
    const isBusy =
      this.payrollState.checksAreDirty() ||
      this.checkUtility.checkProcessingQueue.isCheckProcessing;
    return !isBusy && !this.payEntryStateManager.areTotalsConfirmed;
  }

  select(payee: PayrollPayee | undefined) {
    this.selectedPayee = payee;
    this.checkDetail.selectCheck(payee?.checks?.[0]);
  }
  closeEditor() {
    this.selectedPayee = undefined;
  }

  /** Saves the payee's checks after the user has moved on, if automatic saving is on. */
  saveLeftPayee({ checks = [] }: PayrollPayee): void {
    if (this.payrollState.isImplicitSave)
      for (const check of checks) this.implicitSave.saveLeftCheck(check);
  }

  /**
   * Moves from the last field of a payee to the next payee, or with -1 from the first field to the
   * last one of the previous payee.
   */
  selectNext(payee: PayrollPayee, step: 1 | -1): Promise<boolean> | undefined {
    const payees = this.foundPayees;
    const next = payees[payees.indexOf(payee) + step];
    return next && this.reveal(next, { expands: false, isFromBelow: step < 0 });
  }

  /**
   * Shows the first refused check, even if it was saved while the user was leaving. A drawer above
   * the list shows refusals itself.
   */
  private readonly revealFirstRefused = (outcome: SaveOutcome | undefined) => {
    if (!outcome || outcome.failure || this.hideGridSaveBtn) return;
    const refused = outcome.refusedChecks.filter(({ messages }) => messages.length > 0);
    const payees = new Set(refused.map(({ payee }) => payee));
    const first = this.allPayees.find((payee) => payees.has(payee));
    if (first) void this.reveal(first, { isRequested: false });
  };

  /**
   * A colleague submitted the payroll before this save. So their pay is loaded, and the user's
   * entries stay on top of it.
   */
  private readonly refreshIfSubmitted = (outcome: SaveOutcome | undefined) => {
    if (outcome?.failure && this.payrollState.isSelectedPayPeriodReleased()) void this.refresh();
  };

  /**
   * Scrolls to a payee, on whichever page they are. Resolves with false if the user chooses to
   * stay.
   */
  async reveal(
    payee: PayrollPayee | undefined,
    { isRequested = true, expands = true, isFromBelow = false } = {},
  ): Promise<boolean> {
    if (payee && !this.shownPayees.includes(payee)) {
      const isShown = await this.bringIntoView(payee);
      if (!isShown) return false;
    }
    this.payeeToFocus = payee && { payee, isRequested, expands, isFromBelow };
    return true;
  }
  /** Called by the view once it has arrived at the payee. */
  stopRevealing(): void {
    this.payeeToFocus = undefined;
  }
  /** Shows the next of these payees. After the last one, it starts again with the first. */
  revealNext(payees = this.needingAttention) {
    const next = payees.indexOf(this.selectedPayee!) + 1;
    void this.reveal(payees[next] ?? payees[0]);
  }

  /** Loads what a colleague has saved. */
  private async showChangesOfOthers(): Promise<void> {
    await this.payEntryStateManager.waitForChecks();
    if (this.isOutdated) await this.refresh();
  }

  async refresh(): Promise<void> {
    const messages = inject(ServerMessageService);
    if (this.isRefreshLost) messages.areas.clear(this.M3_HANDLER_ID);
    this.isRefreshLost = false;
    this.isRefreshing = true;
    try {
      await this.payEntryStateManager.reload();
    } catch (error) {
      messages.createDefaultHandler(this.M3_HANDLER_ID)(error);
      this.isRefreshLost = true;
    } finally {
      this.isRefreshing = false;
    }
  }

  get saveBtnState(): SaveBtnState | undefined {
    const { checkProcessingQueue, saveAllChecksSuccess } = this.checkUtility;
    if (checkProcessingQueue.isCheckProcessing) return 'progressSaveState';
    if (this.payrollState.checksAreDirty()) return 'enableSaveState';
    return saveAllChecksSuccess ? 'successSaveState' : undefined;
  }
  /** True while a drawer covers the layout, because it has its own save button. */
  get hideGridSaveBtn(): boolean {
    return this.openDrawers.size > 0;
  }

  get showCheckStubBlockNotification(): boolean {
    return (
      this.checkStubBlock !== undefined && !this.payrollState.userClosedCheckStubBlockNotification
    );
  }
  /** Loads the text about checks that the company could print itself, but doesn't. */
  private async getUnflaggedChecks(): Promise<void> {
    const text = await loadUnflaggedChecksText();
    this.unflaggedChecks = text;
  }
  closeUnflaggedChecks(): void {
    runInAction(() => {
      this.payrollState.userClosedUnflaggedChecks = true;
      this.unflaggedChecks = undefined;
    });
  }
  closeCheckStubBlockNotification(): void {
    this.payrollState.userClosedCheckStubBlockNotification = true;
  }
  /**
   * Loads the rule that hides check stubs. A failure is only logged, because pay can be entered
   * without it.
   */
  private async getCheckStubBlockData(): Promise<void> {
    const { key } = this.payrollState;
    try {
      const [rule] = await payrollService.checkStubBlocks({ ...key, userGuid: userInfo().guid });
      this.checkStubBlock = rule;
    } catch (error) {
      logger.error('Error getting CheckStubBlocks. ', error);
    }
  }

  saveChecks(): Promise<SaveOutcome> {
    this.checkUtility.removeEmptyChecksFromWorkers(this.payrollState.payeeList);
    return this.checkUtility.saveChecks(undefined, {
      m3HandlerId: this.M3_HANDLER_ID,
      registerActivityName: 'GridViewControllerSaveCheck',
    });
  }

  /** Discards the unsaved changes of a check, and loads it again. */
  async clearChanges(check = this.payrollState.selectedCheck): Promise<void> {
    if (!check) return;
    // A running save can't be cancelled. If the changes were discarded first, its response would
    // look like new changes.
    await this.checkUtility.checkProcessingQueue.processingDeferred;
    check.discardChanges();
    const reload = this.payEntryStateManager
      .reloadPayeesChecks([check.payee])
      .catch(inject(ServerMessageService).createDefaultHandler(this.M3_HANDLER_ID));
    await inject(ProgressService).saving.registerActivity(
      'CheckDetailDrawerControllerReloadChecks',
      reload,
    );
  }

  private _setupDrawerCheckHandling(): (() => void)[] {
    const { drawers } = this;
    /**
     * The last payee shown in the drawer with the check details. The layout moves to them when the
     * drawer closes.
     */
    let lastShown: PayrollPayee | undefined;
    const onDrawerOpened = (id: string) => {
      this.openDrawers = new Set([...this.openDrawers, id]);
      this.closeEditor();
    };
    const onDrawerClosed = (id: string) => {
      this.openDrawers = new Set([...this.openDrawers].filter((open) => open !== id));
      if (id !== drawers.CHECK_DETAILS_DRAWER_ID || !lastShown) return;
      void this.reveal(lastShown, { expands: false });
      lastShown = undefined;
    };
    const coveringDrawers = [
      drawers.CHECK_DETAILS_DRAWER_ID,
      drawers.MORE_OPTIONS_DRAWER_ID,
      drawers.CHECK_PREVIEW_ID,
    ];
    return [
      ...coveringDrawers.map((id) => drawers.onDrawerOpen(id, () => onDrawerOpened(id))),
      ...coveringDrawers.map((id) => drawers.onDrawerClosed(id, () => onDrawerClosed(id))),
      PayrollState.EVENTS.CHECK_DRAWER_NAVIGATION.subscribe(({ newPayeeIndex }) => {
        lastShown = this.payrollState.checkDrawerPayeeList?.[newPayeeIndex - 1];
      }).dispose,
      drawers.onDrawerClosed(drawers.PAYALL_DRAWER_ID, ({ payload }) => {
        if (payload.outgoingDrawerContext?.success === true) trackPayAll(this.gridLayout);
      }),
    ];
  }

  private onAddingNewJob({ isDirtyPromptLeave, newJob }: NewJobReturn = {}) {
    if (isDirtyPromptLeave) {
      const { selectedCheck } = this.payrollState;
      if (selectedCheck?.isNewCheck()) selectedCheck.payee.removeCheck(selectedCheck);
      void this.clearChanges();
    }
    if (newJob) inject(NewJobs).receive(newJob);
  }

  /**
   * Updates the photo in the payee's record, for rows that are rendered later. Displayed photos
   * update themselves.
   */
  private onAvatarChange({ key, action, id }: Partial<AvatarChange> = {}) {
    const payee = key ? this.payeesById.get(key) : undefined;
    const isUpdated = action === 'update' && Boolean(id);
    const isRemoved = action === 'remove';
    if (!payee?.worker || !(isUpdated || isRemoved)) return;
    // Set without notifying observers. With thousands of photos, each would cause all totals to be
    // calculated again.
    payee.worker.workerImgGuid = isUpdated ? id : undefined;
  }
}
