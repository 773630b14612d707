import { EventingService, topics } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import type { AvatarChange } from '@vandrel/framework/kit/avatar';
import { Logger } from '@vandrel/framework/logger';
import { ProgressService } from '@vandrel/framework/progress';
import type { Remover } from '@vandrel/framework/remover';
import { M3Service } from '@vandrel/framework/server-messages';
import type { CheckStubBlock } from '@vandrel/payroll/records';
import { payrollService } from '@vandrel/payroll/service';
import { makeObservable, observableRef, runInAction } from 'mobx';
import { PayrollApplicationConstants } from '../constants';
import type { ChecksItem } from '../model/checks-item';
import type { SaveOutcome } from '../services/check-processing-queue';
import { CheckUtility } from '../services/check-utility';
import { PayrollDrawerHelper } from '../services/payroll-drawer-helper';
import { PayrollMessageService } from '../services/payroll-message-service';
import { CheckDetailStateManager } from '../state/check-detail-state-manager';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollState } from '../state/payroll-state';

const logger = Logger.get('vandrel.app.payroll.payEntry');

export type SaveBtnState = 'enableSaveState' | 'progressSaveState' | 'successSaveState';

/** What the drawer for new jobs announces when it closes. */
interface NewJobReturn {
  /** The user has discarded what was typed there. */
  isDirtyPromptLeave?: boolean;
  newJob?: unknown;
}

/** What all layouts of the pay-entry screen do: save, and follow the drawers that open over them. */
export abstract class PayrollEntryViewComponentMixin {
  readonly M3_HANDLER_ID = PayrollApplicationConstants.PAYROLL_HEADER_M3_HANDLER_ID;
  /** The company's rule that hides the checks of this payroll from their payees for a while. */
  checkStubBlock: CheckStubBlock | undefined = undefined;
  /** A job that was just created: the check drawer is opened with it. */
  newJob: unknown = undefined;
  private openDrawers: ReadonlySet<string> = new Set();

  constructor(
    readonly checkUtility = inject(CheckUtility),
    readonly payEntryStateManager = inject(PayEntryStateManager),
    readonly payrollMessageService = inject(PayrollMessageService),
    readonly payrollState = inject(PayrollState),
    protected readonly checkDetail = inject(CheckDetailStateManager),
    protected readonly drawers = inject(PayrollDrawerHelper),
  ) {
    makeObservable<this, 'openDrawers'>(this, {
      newJob: observableRef,
      openDrawers: observableRef,
      checkStubBlock: observableRef,
    });
  }

  /** A save removes the empty checks of these payees. */
  protected abstract get payees(): readonly ChecksItem[];
  protected abstract refreshAfterPayAll(): Promise<void>;
  abstract closeEditor(): void;

  connect(): (() => void)[] {
    runInAction(() => {
      this.checkUtility.saveAllChecksSuccess = false;
    });
    void this.getCheckStubBlockData();
    const eventing = inject(EventingService);
    return [
      ...this._setupDrawerCheckHandling(),
      eventing.subscribe<NewJobReturn | undefined>('ADD_NEW_JOB_EVENT', ({ payload }) => this.onAddingNewJob(payload)),
      eventing.subscribe<AvatarChange | undefined>(topics.QEL_AVATAR_CHANGE, ({ payload }) => this.onAvatarChange(payload)),
      () => this.payrollMessageService.clearAllMessages(),
    ];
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
  closeCheckStubBlockNotification(): void {
    runInAction(() => {
      this.payrollState.userClosedCheckStubBlockNotification = true;
    });
  }
  /** A failure is only logged: pay can be entered without it. */
  private async getCheckStubBlockData(): Promise<void> {
    const { key, clientHelper } = this.payrollState;
    try {
      const { guid: userGuid } = clientHelper.userInfoHelper.getUserInfo();
      const [rule] = await payrollService.checkStubBlocks({ ...key, userGuid });
      runInAction(() => {
        this.checkStubBlock = rule;
      });
    } catch (error) {
      logger.error('Error getting CheckStubBlocks. ', error);
    }
  }

  saveChecks(): Promise<SaveOutcome> {
    this.checkUtility.removeEmptyChecksFromWorkers(this.payees);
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
      .reloadPayeesChecks([check.item])
      .catch(inject(M3Service).createDefaultHandler(this.M3_HANDLER_ID));
    await inject(ProgressService).saving.registerActivity('CheckDetailDrawerControllerReloadChecks', reload);
  }

  private _setupDrawerCheckHandling(): Remover[] {
    const { drawers } = this;
    const change = (work: (open: Set<string>) => void) => {
      const open = new Set(this.openDrawers);
      work(open);
      runInAction(() => {
        this.openDrawers = open;
      });
    };
    const covering = [drawers.CHECK_DETAILS_DRAWER_ID, drawers.MORE_OPTIONS_DRAWER_ID, drawers.CHECK_PREVIEW_ID];
    return [
      ...covering.flatMap((id) => [
        drawers.onDrawerOpen(id, () => {
          change((open) => open.add(id));
          this.closeEditor();
        }),
        drawers.onDrawerClosed(id, () => change((open) => open.delete(id))),
      ]),
      drawers.onDrawerClosed(drawers.PAYALL_DRAWER_ID, ({ payload }) => {
        if (payload.outgoingDrawerContext?.success === true) void this.refreshAfterPayAll();
      }),
    ];
  }

  private onAddingNewJob({ isDirtyPromptLeave, newJob }: NewJobReturn = {}) {
    const { selectedCheck } = this.payrollState;
    if (isDirtyPromptLeave && selectedCheck?.isNewCheck()) selectedCheck.item.removeCheck(selectedCheck);
    if (isDirtyPromptLeave) void this.clearChanges();
    if (newJob) {
      runInAction(() => {
        this.newJob = newJob;
      });
    }
  }

  /** The photo itself changes by itself. The payee has to know it, too, for when its row is drawn again. */
  private onAvatarChange({ key, action, id }: Partial<AvatarChange> = {}) {
    const item = key ? this.payrollState.payeeList.find((one) => one.id === key) : undefined;
    const workerImgGuid = action === 'update' ? id : undefined;
    if (!item?.worker || !(workerImgGuid || action === 'remove')) return;
    const worker = { ...item.worker, workerImgGuid };
    runInAction(() => {
      item.worker = worker;
    });
  }
}
