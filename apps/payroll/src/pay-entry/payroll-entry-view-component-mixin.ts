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
import { action, actionBound, computed, makeObservable, observableRef, reaction, runInAction, when } from 'mobx';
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
import { trackPayAll, trackPayEntryReady, trackShownTaxNumbers, updateGroupTotals } from './opened-payroll';
import { loadUnflaggedChecksText } from './unflagged-checks';

const logger = Logger.get('vandrel.app.payroll.payEntry');

export type SaveBtnState = 'enableSaveState' | 'progressSaveState' | 'successSaveState';

/** A line of a layout: a payee or, without one, the head of a section. */
export interface LayoutRow {
  readonly key: string;
  readonly section?: Section;
  readonly payee?: PayrollPayee;
  /** Of a section's head: whom it stands above. */
  readonly payees?: readonly PayrollPayee[];
}

interface Wanted {
  readonly payee: PayrollPayee;
  /** The user has asked to be led there; otherwise nobody who is typing is taken away from their field. */
  readonly isAsked: boolean;
  /** Whoever goes on typing is led from payee to payee, past what an open one has besides. */
  readonly isToOpen: boolean;
  /** The user comes from the payee below, and begins at this one's last field. */
  readonly isFromBelow: boolean;
}

/**
 * What all layouts of the pay-entry screen do: save, lead from payee to payee, and follow the drawers that open over them.
 * Whom it shows, and in which order, is for each layout to say.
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
  /** The value of the user's preference for which it is shown. */
  abstract readonly gridLayout: string;
  /** Under which others hear from it. */
  protected readonly source: string = 'vandrel.app.payroll.payrollEntry';
  readonly checksInSight = new ChecksInSight();
  protected readonly implicitSave = new ImplicitSave();
  /** The payee whose checks are open. */
  selectedPayee: PayrollPayee | undefined = undefined;
  payeeToFocus: Wanted | undefined = undefined;
  /** The company's rule that hides the checks of this payroll from their payees for a while. */
  checkStubBlock: CheckStubBlock | undefined = undefined;
  unflaggedChecks: string | undefined = undefined;
  private openDrawers: ReadonlySet<string> = new Set();
  isRefreshing = false;
  /** The last refresh has failed, and a message tells so. */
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

  /** What the view draws, from the top down. */
  abstract get rows(): readonly LayoutRow[];
  /** The payees among them: of a layout in pages, those of the page. */
  abstract get shownPayees(): readonly PayrollPayee[];
  /** Whom a search or a filter has found, on all pages: the check drawer goes through them in this order. */
  abstract get foundPayees(): readonly PayrollPayee[];
  /** In the same order, also those that were not found. */
  abstract get everybody(): readonly PayrollPayee[];
  /** Whether `foundPayees` may be fewer than all. */
  abstract get isNarrowed(): boolean;
  /** Has a payee shown who is not: turns the page, or ends the search. Resolves with false when the user stays where they are. */
  protected abstract bringIntoView(item: PayrollPayee): Promise<boolean>;
  /** The view has drawn these payees, or is about to. */
  abstract onPayeesDrawn(payees: readonly PayrollPayee[]): void;

  connect(): (() => void)[] {
    payEntryAnalytics.open();
    this.checkUtility.saveAllChecksSuccess = false;
    chooseImportedLayout();
    // Another layout may have offered other earnings.
    this.layouts.offerEarnings(this.payrollState.payeeList);
    void updateGroupTotals(this.gridLayout);
    void this.getCheckStubBlockData();
    void inject(LoadAvatarImageDataHelper).loadAvatarImages(this.payrollState.key.clientId, this.source);
    return [
      ...this._setupDrawerCheckHandling(),
      // Somebody’s rate may be another one by now.
      onChanges(PEOPLE, () => void this.refresh()),
      onEvent<NewJobReturn | undefined>('ADD_NEW_JOB_EVENT', (back) => this.onAddingNewJob(back)),
      onEvent<AvatarChange | undefined>(topics.QEL_AVATAR_CHANGE, (change) => this.onAvatarChange(change)),
      () => this.payrollMessageService.clearAllMessages(),
      this.checksInSight.connect(),
      when(() => this.checksInSight.isReady, this.checksLoaded),
      when(() => (this.payrollState.toPay?.workerId ? this.everybody : this.shownPayees).length > 0, this.showFirst),
      reaction(() => this.checkUtility.lastOutcome, this.leadToRefused),
      reaction(() => this.checkUtility.lastOutcome, this.showSubmitted),
      // Once, as a service may count its totals in a way of its own.
      reaction(
        () => this.isOutdated && !this.payEntryStateManager.isInDoubt,
        (isOthers) => isOthers && void this.showOthers(),
        { fireImmediately: true },
      ),
      reaction(() => (this.showsTaxNumbers ? this.shownPayees : []), trackShownTaxNumbers, { fireImmediately: true }),
      ...[PayrollState.EVENTS.LAYOUT_CHANGED, PayrollState.EVENTS.CUSTOM_LAYOUT_MODIFIED].map(
        (subject) => subject.subscribe(() => this.layouts.offerEarnings(this.payrollState.payeeList)).dispose,
      ),
    ];
  }

  private readonly checksLoaded = () => {
    // It says to choose the spreadsheet.
    if (this.gridLayout !== PayrollApplicationConstants.GRID_LAYOUT_GRID) void this.getUnflaggedChecks();
    trackPayEntryReady(this.gridLayout);
  };

  private readonly showFirst = () => {
    const { payrollState } = this;
    const { toPay } = payrollState;
    if (!toPay) return;
    payrollState.toPay = undefined;
    const { workerId } = toPay;
    const item = workerId
      ? this.everybody.find(({ id, worker }) => (worker ? worker.workerID?.entityKey : id) === workerId)
      : this.shownPayees[0];
    // Whoever has left isn't in the payroll until somebody adds them.
    if (workerId && !item) void this.drawers.openAddPayeesDrawer({ workerId });
    else void this.reveal(item, { isToOpen: workerId !== undefined });
  };

  /** Before the review unsaved pay is settled, and whatever waited until nobody types is told. */
  readonly settleBeforeReview = async (): Promise<void> => {
    await this.checkUtility.navigateCheck();
    await inject(INotificationService).showUnasked();
  };

  private get showsTaxNumbers(): boolean {
    const { primary, secondary, tertiary } = displayOptionsOf(this.payrollState.payrollPreferences);
    return this.payrollState.showsTaxNumbers && [primary, secondary, tertiary].includes(displayOptions.SSNFEIN.id);
  }

  /** Kept as a map: thousands of photos may be announced at once. */
  private get payeesById(): ReadonlyMap<string, PayrollPayee> {
    return new Map(this.payrollState.payeeList.map((item) => [item.id, item]));
  }
  /** Whom the totals are about. */
  get countedPayees(): readonly PayrollPayee[] {
    return this.payrollState.payeeList;
  }
  get totals(): Totals {
    return this.payEntryStateManager.payPeriodTotals;
  }
  /** The company pays its people by nothing that hours or amounts could be entered for here. */
  get hasNothingToEnter(): boolean {
    return this.layouts.areEmpty && this.payrollState.isOpenForEntry && this.countedPayees.some((item) => !item.isVendor);
  }
  /** How many of them get something. */
  get paidCount(): number {
    return this.countedPayees.filter((item) => item.totals.checkCount > 0).length;
  }
  /** From the top down, as soon as somebody gets something. A bonus alone is not their pay. */
  get unpaidPayees(): readonly PayrollPayee[] {
    if (this.paidCount === 0) return [];
    const counted = new Set(this.countedPayees);
    return this.everybody.filter((item) => item.isUnpaid && !isOnLeave(item.worker) && counted.has(item));
  }
  /** From the top down. */
  get needingAttention(): readonly PayrollPayee[] {
    return this.everybody.filter((item) => item.needsAttention);
  }
  /** Somebody else has changed the payroll: nothing is unsaved here, and still the service has other totals. */
  get isOutdated(): boolean {
    const isBusy = this.payrollState.checksAreDirty() || this.checkUtility.checkProcessingQueue.isCheckProcessing;
    return !isBusy && !this.payEntryStateManager.areTotalsConfirmed;
  }

  select(item: PayrollPayee | undefined) {
    this.selectedPayee = item;
    this.checkDetail.selectCheck(item?.checks?.[0]);
  }
  closeEditor() {
    this.selectedPayee = undefined;
  }

  /** Somebody has gone on to another payee, or elsewhere. */
  saveLeftPayee({ checks = [] }: PayrollPayee): void {
    if (this.payrollState.isImplicitSave) for (const check of checks) this.implicitSave.saveLeftCheck(check);
  }

  /** From the last field of one payee to the next payee or, with -1, from the first field to the last one of the payee before. */
  selectNext(item: PayrollPayee, step: 1 | -1): Promise<boolean> | undefined {
    const payees = this.foundPayees;
    const next = payees[payees.indexOf(item) + step];
    return next && this.reveal(next, { isToOpen: false, isFromBelow: step < 0 });
  }

  /** Also when the checks were saved on the way out. A drawer over the list tells by itself what was refused. */
  private readonly leadToRefused = (outcome: SaveOutcome | undefined) => {
    if (!outcome || outcome.failure || this.hideGridSaveBtn) return;
    const payees = new Set(outcome.refused.flatMap(({ payee, messages }) => (messages.length > 0 ? payee : [])));
    const first = this.everybody.find((item) => payees.has(item));
    if (first) void this.reveal(first, { isAsked: false });
  };

  /** A colleague has submitted the payroll before this save: theirs is the pay to show. What was typed here stays on top of it. */
  private readonly showSubmitted = (outcome: SaveOutcome | undefined) => {
    if (outcome?.failure && this.payrollState.isSelectedPayPeriodReleased()) void this.refresh();
  };

  /** Has the view scroll to a payee, wherever they are; false when the user stays. The view calls it without one when it is there. */
  async reveal(item: PayrollPayee | undefined, { isAsked = true, isToOpen = true, isFromBelow = false } = {}): Promise<boolean> {
    if (item && !this.shownPayees.includes(item) && !(await this.bringIntoView(item))) return false;
    this.payeeToFocus = item && { payee: item, isAsked, isToOpen, isFromBelow };
    return true;
  }
  /** Goes through some of the payees, from the last to the first again. */
  revealNext(all = this.needingAttention) {
    void this.reveal(all[(all.indexOf(this.selectedPayee!) + 1) % all.length]);
  }

  /** What a colleague has saved. */
  private async showOthers(): Promise<void> {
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
  /** Drawers that lie over the layout have a save button of their own. */
  get hideGridSaveBtn(): boolean {
    return this.openDrawers.size > 0;
  }

  get showCheckStubBlockNotification(): boolean {
    return this.checkStubBlock !== undefined && !this.payrollState.userClosedCheckStubBlockNotification;
  }
  /** Which checks the company could print itself, and does not. */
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
  /** A failure is only logged: pay can be entered without it. */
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

  /** Discards what is unsaved on a check, and loads it again. */
  async clearChanges(check = this.payrollState.selectedCheck): Promise<void> {
    if (!check) return;
    // A save that is under way cannot be taken back: discarding first would make its answer look like a change.
    await this.checkUtility.checkProcessingQueue.processingDeferred;
    check.discardChanges();
    const reload = this.payEntryStateManager
      .reloadPayeesChecks([check.payee])
      .catch(inject(ServerMessageService).createDefaultHandler(this.M3_HANDLER_ID));
    await inject(ProgressService).saving.registerActivity('CheckDetailDrawerControllerReloadChecks', reload);
  }

  private _setupDrawerCheckHandling(): (() => void)[] {
    const { drawers } = this;
    const change = (work: (open: Set<string>) => void) => {
      const open = new Set(this.openDrawers);
      work(open);
      this.openDrawers = open;
    };
    /** To whom somebody has gone on there: they find themselves with the same one here. */
    let lastShown: PayrollPayee | undefined;
    const covering = [drawers.CHECK_DETAILS_DRAWER_ID, drawers.MORE_OPTIONS_DRAWER_ID, drawers.CHECK_PREVIEW_ID];
    return [
      ...covering.flatMap((id) => [
        drawers.onDrawerOpen(id, () => {
          change((open) => open.add(id));
          this.closeEditor();
        }),
        drawers.onDrawerClosed(id, () => {
          change((open) => open.delete(id));
          if (id !== drawers.CHECK_DETAILS_DRAWER_ID || !lastShown) return;
          void this.reveal(lastShown, { isToOpen: false });
          lastShown = undefined;
        }),
      ]),
      PayrollState.EVENTS.CHECK_DRAWER_NAVIGATION.subscribe(({ newPayeeIndex }) => {
        lastShown = this.payrollState.checkDrawerPayeeList?.[newPayeeIndex - 1];
      }).dispose,
      drawers.onDrawerClosed(drawers.PAYALL_DRAWER_ID, ({ payload }) => {
        if (payload.outgoingDrawerContext?.success === true) trackPayAll(this.gridLayout);
      }),
    ];
  }

  private onAddingNewJob({ isDirtyPromptLeave, newJob }: NewJobReturn = {}) {
    const { selectedCheck } = this.payrollState;
    if (isDirtyPromptLeave && selectedCheck?.isNewCheck()) selectedCheck.payee.removeCheck(selectedCheck);
    if (isDirtyPromptLeave) void this.clearChanges();
    if (newJob) inject(NewJobs).receive(newJob);
  }

  /** `QelAvatar` on the page follows by itself. The payee's record is for rows that are drawn later. */
  private onAvatarChange({ key, action, id }: Partial<AvatarChange> = {}) {
    const item = key ? this.payeesById.get(key) : undefined;
    const workerImgGuid = action === 'update' ? id : undefined;
    if (!item?.worker || !(workerImgGuid || action === 'remove')) return;
    // Silently: of thousands, each would else have all totals worked out anew.
    item.worker.workerImgGuid = workerImgGuid;
  }
}
