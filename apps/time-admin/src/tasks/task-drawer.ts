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
import type { CommentDrawerContext, CommentGiven } from './comment-drawer';
import { IdempotentDecision } from './idempotent-decision';
import type { TaskFacts, TaskState, TaskUsageTracker } from './task-analytics';
import { contextForDrawerBelow, type TaskData, type TaskDrawerContext } from './task-context';
import { type CurrentTaskRecord, type Decision, isOutdated, type TaskEnd, type TaskKind, taskEndOf } from './task-kind';
import type { Key } from './texts/en';

/** How a drawer is left, as the statistics know it: beside it, or by a button, which has one name for each drawer. */
export const leaveButtonText = (cause: LeaveCause | undefined, button: 'X' | 'Cancel' = 'X'): string =>
  cause === 'overlay' ? 'Negative Space' : button;

/**
 * A task in its drawer, whoever has opened it: what there is to decide, or why there is nothing. `TaskDrawerFrame` draws it. Whoever opened
 * it is told when the task is settled, and when it has turned out to be none any more.
 */
export class TaskDrawer<R, V extends object = object> implements TaskState<R> {
  record: R | undefined = undefined;
  taskEnd: TaskEnd | undefined = undefined;
  /** What the service says about it: of which company it is, for one. */
  endReason: string | undefined = undefined;
  /** How times are written. */
  preference: TimePreference | undefined = undefined;
  /** Each of its days is decided on its own. */
  isByDay = false;
  readonly edit = new EditDrawer<V, TaskDrawerContext>({
    open: () => this.open(),
    save: () => this.decide(true),
    handsBack: true,
    toast: () => this.said,
    askToLeave: async (cause) => {
      if (this.isQuick(cause)) inject(FormManager).setPristine(this.edit.formId);
    },
    onAsked: ({ cause }) => this.isQuick(cause) || this.usageTracker.trackLeavePrompt?.(leaveButtonText(cause, 'Cancel')),
    onAnswered: (stays, _context, { cause }) => this.isQuick(cause) || this.usageTracker.trackLeaveAnswer?.(stays),
    onLeft: ({ cause }) => this.leave(cause),
  });
  /** The comment, kept for another try, should the decision be refused. */
  private mgrNote = '';
  private readonly once: IdempotentDecision<R, V>;
  /** Of the decision, once it is made. */
  private said: Key | undefined = undefined;
  private company: Place['company'];

  constructor(
    private readonly kind: TaskKind<R, V>,
    private readonly usageTrackerOf: NoInfer<(state: TaskState<R>) => TaskUsageTracker<R, V>>,
  ) {
    this.once = new IdempotentDecision(kind);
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
  /** What there is only to read: it was decided, or its reader may not. */
  get settled(): R | undefined {
    const { recordToDecide, settledRecord } = this.once.currentRecord;
    return recordToDecide && this.context.canDecide !== false ? undefined : settledRecord;
  }
  get facts(): TaskFacts {
    const { selectedTab } = this.context;
    return {
      ...pick(this.context, ['taskListTotal', 'totalApprovals', 'totalActionItems', 'colorOfRequest', 'isTOMRequestHistoryDrawer']),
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
    return this.edit.send(
      () => this.decide(false),
      () => this.said,
    );
  }

  /** The way of each decision, from the press to the service. `isApproved`: by the primary button, whatever that says. */
  private async decide(isApproved: boolean): Promise<object | undefined> {
    const { kind, usageTracker, account, task, record, edit, isByDay } = this;
    const decision = { account, task, record: record!, entered: edit.value!, isApproved, isByDay, comment: '' };
    usageTracker.trackDecisionPress?.(decision);
    await this.mustBeMeant(decision, usageTracker);
    if (kind.comment) decision.comment = await this.askForComment(kind.comment(decision), usageTracker.commentTracker);

    const sent = trackOutcome(this.once.send(decision), (isDone) => usageTracker.trackDecision?.(decision, isDone));
    this.said = await sent.catch(this.explain);
    this.refresh();
    // With that the drawer goes.
    return contextForDrawerBelow(this.context);
  }

  /** Something of it was changed in a drawer over this one, or by somebody else. There may be nothing left to decide. */
  async reload(): Promise<void> {
    try {
      this.take(...(await Promise.all([this.once.read(this), this.account.preference()])));
    } catch (error) {
      const end = taskEndOf(error);
      if (!end) throw error;
      this.finish(end, refusalTextOf(error));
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
      this.refresh();
      throw error;
    }
    const { record, kind, usageTracker } = this;
    usageTracker.trackOpening?.(record !== undefined);
    if (record && kind.isProposed) inject(FormManager).setDirty(this.edit.formId);
    return (record && kind.initialValues?.(record)) ?? ({} as V);
  }

  private take({ recordToDecide }: CurrentTaskRecord<R>, preference: TimePreference) {
    const { canDecide, isSettled } = this.context;
    this.record = canDecide === false ? undefined : recordToDecide;
    this.preference = preference;
    const isExpected = this.settled && (isSettled || canDecide === false);
    if (!this.record) this.finish(isExpected ? undefined : 'taskNoLongerValid');
  }

  /** Whoever would rather not decide it goes back. */
  private async mustBeMeant(decision: Decision<R, V>, reports: TaskUsageTracker<R, V>): Promise<void> {
    const { conflict, overtime } = (decision.isApproved && this.kind.warnings?.(decision)) || {};
    if (!conflict && !overtime) return;
    if (overtime) reports.trackWarning?.(overtime);
    const labels = { yes: 'vandrel.app.time.admin.tasks.approve', no: 'qel.core.label.cancel' } as const;
    const warning = compact([conflict, overtime]).join(' ');
    const isMeant = await agreed(new YesNoMessage(warning, 'vandrel.app.time.admin.tasks.approveAnyway' satisfies Key, labels));
    if (overtime) reports.trackWarningAnswer?.(overtime, isMeant);
    if (!isMeant) throw new UserCancellationError('Nothing was decided.');
  }

  /** What the administrator says about it, if anything. Whoever goes back decides nothing. */
  private async askForComment(decision: CommentDrawerContext['decision'], reports: CommentDrawerContext['reports']): Promise<string> {
    const given: CommentGiven | undefined = await this.edit.ask('vandrel.app.time.admin.drawers.TaskDrawers.AddComment', {
      decision,
      reports,
      affectedUserName: this.task.TaskTypeObject.affectedUserName,
      mgrNote: this.mgrNote,
    });
    if (!given) throw new UserCancellationError('Nothing was decided.');
    this.mgrNote = given.mgrNote;
    return given.mgrNote;
  }

  /** Nothing was decided. */
  private async explain(error: unknown): Promise<never> {
    if (isOutdated(error)) {
      await explainIfOutdated(error);
      // The change may have been that a colleague has settled it.
      await this.reload();
      throw new UserCancellationError('It is to be decided anew.');
    }
    const end = taskEndOf(error);
    // What the service explains can be put right here: the time of a punch, say, has another one already.
    if (!end || refusalTextOf(error)) throw error;
    this.finish(end);
    throw new UserCancellationError('There is nothing to decide any more.');
  }

  /** Without `end`, nobody has expected that there is something to decide. */
  private finish(end: TaskEnd | undefined, why?: string) {
    this.record = undefined;
    this.taskEnd = end;
    this.endReason = why;
    // Nobody can save it any more.
    inject(FormManager).setPristine(this.edit.formId);
    if (end) this.refresh();
  }

  /** Some count as changed from the start. Whoever cancels one before they have changed anything is not asked. */
  private isQuick(cause: LeaveCause | undefined): boolean {
    return cause === 'cancel' && !this.edit.isDirty();
  }

  private refresh() {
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
    // Whoever has only looked a request up has changed nothing.
    if (cause !== 'stateChange' && this.context.canDecide === undefined) this.refresh();
  }
}

/** For the end of a chain: a colleague has changed the record meanwhile, and the user is told so. Any other failure goes on. */
export async function explainIfOutdated(error: unknown): Promise<false> {
  if (!isOutdated(error)) throw error;
  await showMessage(new HashVarianceAlertPrompt());
  return false;
}
