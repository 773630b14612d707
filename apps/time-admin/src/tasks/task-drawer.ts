import { trackOutcome } from '@vandrel/framework/analytics';
import type { LeaveCause } from '@vandrel/framework/drawer-base';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { UserCancellationError } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { agreed, showMessage } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { refusalTextOf, type TimeAccount, timeAccount } from '@vandrel/time/account';
import { HashVarianceAlertPrompt, YesNoMessage } from '@vandrel/time/messages';
import type { TimePreference } from '@vandrel/time/records';
import { compact, pick } from 'es-toolkit';
import type { CommentDrawerContext, CommentResult } from './comment-drawer';
import { IdempotentDecision } from './idempotent-decision';
import type { TaskFacts, TaskState, TaskUsageTracker } from './task-analytics';
import { contextForDrawerBelow, type TaskData, type TaskDrawerContext } from './task-context';
import {
  type CurrentTaskRecord,
  type Decision,
  isOutdated,
  type TaskEnd,
  type TaskKind,
  taskEndOf,
} from './task-kind';
import type { Key } from './texts/en';

/**
 * Returns how the user closed the drawer, for analytics. A click beside the drawer is "Negative
 * Space".
 */
export const leaveButtonText = (
  cause: LeaveCause | undefined,
  button: 'X' | 'Cancel' = 'X',
): string => (cause === 'overlay' ? 'Negative Space' : button);

/**
 * The state of a task drawer. It loads the task and sends the decision, and `TaskDrawerFrame` shows
 * it. The component that opened the drawer is notified when the task is settled or no longer valid.
 */
export class TaskDrawer<R, V extends object = object> implements TaskState<R> {
  record: R | undefined = undefined;
  taskEnd: TaskEnd | undefined = undefined;
  /** The service's own explanation, for example which company the task belongs to. */
  endReason: string | undefined = undefined;
  preference: TimePreference | undefined = undefined;
  /** True if each day of the request is decided separately. */
  isByDay = false;
  readonly edit = new EditDrawer<V, TaskDrawerContext>({
    open: () => this.open(),
    save: () => this.decide({ isApproved: true }),
    returnsResult: true,
    toast: () => this.confirmation,
    askToLeave: async (cause) => {
      if (this.cancelsUnchanged(cause)) inject(FormManager).setPristine(this.edit.formId);
    },
    onLeaveQuestion: ({ cause }) => {
      if (this.cancelsUnchanged(cause)) return;
      this.usageTracker.trackLeavePrompt?.(leaveButtonText(cause, 'Cancel'));
    },
    onLeaveAnswer: (stays, _context, { cause }) => {
      if (this.cancelsUnchanged(cause)) return;
      this.usageTracker.trackLeaveAnswer?.(stays);
    },
    onLeave: ({ cause }) => this.leave(cause),
  });
  /** The comment, kept in case the decision is refused and the user tries again. */
  private mgrNote = '';
  private readonly idempotentDecision: IdempotentDecision<R, V>;
  /** The text that confirms the decision, once it is saved. */
  private confirmation: Key | undefined = undefined;
  private company: Place['company'];

  constructor(
    private readonly kind: TaskKind<R, V>,
    private readonly usageTrackerOf: NoInfer<(state: TaskState<R>) => TaskUsageTracker<R, V>>,
  ) {
    this.idempotentDecision = new IdempotentDecision(kind);
    observed(this);
  }

  connect(place: Place): void {
    this.company = place.company;
    this.edit.connect(place);
  }

  get account(): TimeAccount {
    return timeAccount(this.company);
  }
  get context(): TaskDrawerContext {
    return this.edit.context!;
  }
  get task(): TaskData {
    return this.context.taskData;
  }
  /**
   * The record to read if there is nothing to decide: the task is already decided, or the user may
   * not decide it.
   */
  get settledRecord(): R | undefined {
    const { recordToDecide, settledRecord } = this.idempotentDecision.currentRecord;
    const canDecide = recordToDecide && this.context.canDecide !== false;
    return canDecide ? undefined : settledRecord;
  }
  get facts(): TaskFacts {
    const { selectedTab } = this.context;
    return {
      ...pick(this.context, [
        'taskListTotal',
        'totalApprovals',
        'totalActionItems',
        'colorOfRequest',
        'isTOMRequestHistoryDrawer',
      ]),
      dueInDays: this.task.DueInDays,
      statusOfRequest: this.task.Status,
      guid: this.account.userGuid,
      openedFrom: selectedTab === undefined ? 'TASK' : 'REQUEST',
    };
  }

  toggleByDay(): void {
    this.isByDay = !this.isByDay;
  }

  deny(): Promise<void> {
    return this.edit.send(() => this.decide({ isApproved: false }), {
      toast: () => this.confirmation,
    });
  }

  /**
   * Goes through all steps of a decision, from the warning to the request. `isApproved` is true for
   * the primary button, whatever its text is.
   */
  private async decide({ isApproved }: { isApproved: boolean }): Promise<object | undefined> {
    const { kind, usageTracker, account, task, record, edit, isByDay } = this;
    const decision = {
      account,
      task,
      record: record!,
      entered: edit.value!,
      isApproved,
      isByDay,
      comment: '',
    };
    usageTracker.trackDecisionPress?.(decision);
    await this.confirmDespiteWarnings(decision, usageTracker);
    if (kind.comment)
      decision.comment = await this.askForComment(
        kind.comment(decision),
        usageTracker.commentTracker,
      );

    const sending = trackOutcome(this.idempotentDecision.send(decision), (isDone) =>
      usageTracker.trackDecision?.(decision, isDone),
    );
    this.confirmation = await sending.catch(this.explain);
    this.refreshOpener();
    // Returning this closes the drawer.
    return contextForDrawerBelow(this.context);
  }

  /**
   * Loads the task again after a change in another drawer, or by another user. The task may already
   * be decided by then.
   */
  async reload(): Promise<void> {
    try {
      const [currentRecord, preference] = await Promise.all([
        this.idempotentDecision.read(this),
        this.account.preference(),
      ]);
      this.showRecord(currentRecord, preference);
    } catch (error) {
      const end = taskEndOf(error);
      if (!end) throw error;
      this.endTask(end, refusalTextOf(error));
    }
  }

  private get usageTracker(): TaskUsageTracker<R, V> {
    return this.usageTrackerOf(this);
  }

  private async open(): Promise<V> {
    try {
      await this.reload();
    } catch (error) {
      this.usageTracker.trackLoadFailure?.();
      this.refreshOpener();
      throw error;
    }
    const { record, kind, usageTracker } = this;
    usageTracker.trackOpening?.(record !== undefined);
    if (record && kind.isProposed) inject(FormManager).setDirty(this.edit.formId);
    return (record && kind.initialValues?.(record)) ?? ({} as V);
  }

  private showRecord({ recordToDecide }: CurrentTaskRecord<R>, preference: TimePreference) {
    const { canDecide, isSettled } = this.context;
    this.record = canDecide === false ? undefined : recordToDecide;
    this.preference = preference;
    if (this.record) return;
    const isOnlyForReading = this.settledRecord && (isSettled || canDecide === false);
    this.endTask(isOnlyForReading ? undefined : 'taskNoLongerValid');
  }

  /**
   * Asks whether the user wants to approve despite a conflict or overtime. Rejects if they don't.
   */
  private async confirmDespiteWarnings(
    decision: Decision<R, V>,
    usageTracker: TaskUsageTracker<R, V>,
  ): Promise<void> {
    if (!decision.isApproved) return;
    const { conflict, overtime } = this.kind.warnings?.(decision) ?? {};
    if (!conflict && !overtime) return;
    if (overtime) usageTracker.trackWarning?.(overtime);
    const warning = compact([conflict, overtime]).join(' ');
    const header: Key = 'vandrel.app.time.admin.tasks.approveAnyway';
    const labels = {
      yes: 'vandrel.app.time.admin.tasks.approve',
      no: 'qel.core.label.cancel',
    } as const;
    const isConfirmed = await agreed(new YesNoMessage(warning, header, labels));
    if (overtime) usageTracker.trackWarningAnswer?.(overtime, isConfirmed);
    if (!isConfirmed) throw new UserCancellationError('Nothing was decided.');
  }

  /** Asks for an optional comment. Rejects if the user goes back. Nothing is decided then. */
  private async askForComment(
    decision: CommentDrawerContext['decision'],
    usageTracker: CommentDrawerContext['usageTracker'],
  ): Promise<string> {
    const commentResult: CommentResult | undefined = await this.edit.openDrawer(
      'vandrel.app.time.admin.drawers.TaskDrawers.AddComment',
      {
        decision,
        usageTracker,
        affectedUserName: this.task.TaskTypeObject.affectedUserName,
        mgrNote: this.mgrNote,
      },
    );
    if (!commentResult) throw new UserCancellationError('Nothing was decided.');
    this.mgrNote = commentResult.mgrNote;
    return commentResult.mgrNote;
  }

  /** Called if the decision failed. Shows the reason, and always rejects. */
  private async explain(error: unknown): Promise<never> {
    if (isOutdated(error)) {
      await explainIfOutdated(error);
      // The change may be that a colleague has decided the task.
      await this.reload();
      throw new UserCancellationError('It is to be decided anew.');
    }
    const end = taskEndOf(error);
    // If the service gives a reason, the user can correct their entry here, for example the time of
    // a punch. So the drawer stays open.
    if (!end || refusalTextOf(error)) throw error;
    this.endTask(end);
    throw new UserCancellationError('There is nothing to decide any more.');
  }

  /**
   * Shows the task without a decision. `end` is the reason. It is missing if the user expected only
   * to read.
   */
  private endTask(end: TaskEnd | undefined, reason?: string) {
    this.record = undefined;
    this.taskEnd = end;
    this.endReason = reason;
    // The entry can't be saved any more, so there are no unsaved changes.
    inject(FormManager).setPristine(this.edit.formId);
    if (end) this.refreshOpener();
  }

  /**
   * True if the user cancels without having changed anything. Some forms count as changed from the
   * start, but there is no question in this case.
   */
  private cancelsUnchanged(cause: LeaveCause | undefined): boolean {
    return cause === 'cancel' && !this.edit.isDirty();
  }

  /** Reloads the list or the page from which the drawer was opened. */
  private refreshOpener() {
    this.context.gridRefreshFunction?.();
  }

  private leave(cause: LeaveCause | undefined) {
    const { scrollNearFunction, scrollIndex } = this.context;
    if (cause === 'saved') {
      if (scrollIndex !== undefined) scrollNearFunction?.(scrollIndex);
      return;
    }
    const { usageTracker, record } = this;
    if (record) usageTracker.trackClosing?.(leaveButtonText(cause), cause);
    // If the user has only read a request, the list doesn't have to reload.
    if (cause !== 'stateChange' && this.context.canDecide === undefined) this.refreshOpener();
  }
}

/**
 * Use this in a `catch`. If a colleague has changed the record in the meantime, it tells the user
 * and resolves with `false`. It throws any other error again.
 */
export async function explainIfOutdated(error: unknown): Promise<false> {
  if (!isOutdated(error)) throw error;
  await showMessage(new HashVarianceAlertPrompt());
  return false;
}
