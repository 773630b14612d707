import type { LeaveCause } from '@vandrel/framework/drawer-base';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { UserCancellationError } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { criticalTransaction, measured } from '@vandrel/framework/measured';
import { agreed } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { isRefusal } from '@vandrel/framework/sent-once';
import { Tracker } from '@vandrel/framework/tracking';
import { type TimeAccount, TimeRefusal, timeAccount, wordsIn } from '@vandrel/time/account';
import { statusCodes } from '@vandrel/time/codes';
import { HashVarianceAlertPrompt } from '@vandrel/time/messages';
import type { TimePreference } from '@vandrel/time/records';
import type { CommentContext, CommentGiven } from './comment-drawer';
import type { TaskReport } from './task-analytics';
import { handedBack, type TaskData, type TaskDrawerContext } from './task-context';
import { endIn, type TaskEnd } from './task-end';

/** What somebody has decided, as far as the service tells. */
export interface Decided {
  /** A `TimeOffStatus`, which some services write with blanks. */
  status?: string;
  by?: string | null;
  on?: string | null;
  mgrNote?: string | null;
}

/** For the calls of a measured step. */
export interface Step {
  transaction: string;
  txid: string;
}
interface Measure {
  name: string;
  tag: string;
  transaction: string;
}
export function during<T>({ name, tag, transaction }: Measure, work: (step: Step) => Promise<T>): Promise<T> {
  const step = { transaction, txid: Tracker.generateUUID() };
  const record = { category: 'TimeApp', tags: ['admin', tag], criticalTransaction: criticalTransaction(transaction, step.txid) };
  return measured(name, record, () => work(step));
}

export interface TaskOptions<R, V extends object> {
  measure: Measure;
  /** What there is to decide; nothing once that is done. */
  open(task: TaskDrawer<R, V>, step: Step): Promise<R | undefined>;
  /** What can be entered for it. */
  begin?(record: R): V;
  /** What the primary button does. */
  save(task: TaskDrawer<R, V>, value: V): Promise<unknown>;
  toast?(task: TaskDrawer<R, V>): string | undefined;
  /** There is something to decide, or there was. */
  onOpened?(task: TaskDrawer<R, V>): void;
  /** It could not be loaded, and may be tried again. */
  onFailed?(task: TaskDrawer<R, V>): void;
  /** Without a decision. */
  onClosed?(task: TaskDrawer<R, V>, way: string, cause: LeaveCause | undefined): void;
  onAsked?(task: TaskDrawer<R, V>, way: string): void;
  /** `wasDirty`: somebody was asked about what they had entered. */
  onLeft?(task: TaskDrawer<R, V>, wasDirty: boolean): void;
  onStayed?(task: TaskDrawer<R, V>): void;
}

/** How a drawer is left, as the statistics know it: beside it, or by a button, which has one name for each drawer. */
export const wayOf = (cause: LeaveCause | undefined, button: 'X' | 'Cancel' = 'X'): string =>
  cause === 'overlay' ? 'Negative Space' : button;

/**
 * A task in its drawer, whoever has opened it: what there is to decide, or why there is nothing. `TaskFrame` draws it. Whoever opened
 * it is told when the task is settled, and when it has turned out to be none any more.
 */
export class TaskDrawer<R, V extends object = object> {
  record: R | undefined = undefined;
  display: TaskEnd | undefined = undefined;
  /** What the service says about it: of which company it is, for one. */
  why: string | undefined = undefined;
  /** What there is only to read: it was decided, or its reader may not. */
  settled: R | undefined = undefined;
  /** How times are written. */
  preference: TimePreference | undefined = undefined;
  readonly edit: EditDrawer<V, TaskDrawerContext>;
  /** Kept for another try, should the decision be refused. */
  private mgrNote = '';
  private company: Place['company'];

  constructor(private readonly options: TaskOptions<R, V>) {
    const { save, toast, onAsked, onStayed } = options;
    this.edit = new EditDrawer<V, TaskDrawerContext>({
      open: () => this.open(),
      save: (value) => this.settle(() => save(this, value)),
      handsBack: true,
      toast: () => toast?.(this),
      settle: async (cause) => {
        if (this.isQuick(cause)) inject(FormManager).setPristine(this.edit.form);
      },
      onAsked: ({ cause }) => this.isQuick(cause) || onAsked?.(this, wayOf(cause, 'Cancel')),
      onStayed: () => onStayed?.(this),
      onLeft: ({ cause, wasDirty }) => this.leave(cause, wasDirty && !this.isQuick(cause)),
    });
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
  get report(): TaskReport {
    const { taskListTotal, totalApprovals, totalActionItems, colorOfRequest, selectedTab, isTOMRequestHistoryDrawer } = this.context;
    return {
      taskListTotal,
      totalApprovals,
      totalActionItems,
      colorOfRequest,
      isTOMRequestHistoryDrawer,
      dueInDays: this.task.DueInDays,
      statusOfRequest: this.task.Status,
      guid: this.account.userGuid,
      openedFrom: selectedTab === undefined ? 'TASK' : 'REQUEST',
    };
  }

  /** Whatever else the task is settled by than its primary button. */
  settleBy(work: () => Promise<unknown>, toast: string): Promise<void> {
    return this.edit.send(() => this.settle(work), toast);
  }

  /** What the administrator says about the decision, if anything. Whoever goes back decides nothing. */
  async comment(about: Pick<CommentContext, 'decision' | 'reports'>): Promise<string> {
    const given: CommentGiven | undefined = await this.edit.ask('vandrel.app.time.admin.drawers.TaskDrawers.AddComment', {
      ...about,
      affectedUserName: this.task.TaskTypeObject.affectedUserName,
      mgrNote: this.mgrNote,
    });
    if (!given) throw new UserCancellationError('Nothing was decided.');
    this.mgrNote = given.mgrNote;
    return given.mgrNote;
  }

  /** For `open`, which has found nothing to decide. */
  onlyShow(settled: R | undefined): undefined {
    this.settled = settled;
  }

  /** Something of it was changed in a drawer over this one. */
  async reload(): Promise<void> {
    this.take(...(await Promise.all([this.now(), this.account.preference()])));
  }
  /** What there is to decide now, whatever is shown. */
  now(): Promise<R | undefined> {
    const { measure, open } = this.options;
    return during(measure, (step) => open(this, step));
  }

  private async open(): Promise<V> {
    const { begin, onOpened, onFailed } = this.options;
    try {
      await this.reload();
    } catch (error) {
      const end = endIn(error);
      if (!end) {
        onFailed?.(this);
        this.refresh();
        throw error;
      }
      this.finish(end, wordsIn(error));
    }
    onOpened?.(this);
    return (this.record && begin?.(this.record)) ?? ({} as V);
  }

  private take(record: R | undefined, preference: TimePreference) {
    this.record = record;
    this.preference = preference;
    const { canDecide, isSettled } = this.context;
    const isExpected = this.settled && (isSettled || canDecide === false);
    if (!record) this.finish(isExpected ? undefined : 'taskNoLongerValid');
  }

  private async settle(work: () => Promise<unknown>) {
    try {
      await work();
    } catch (error) {
      const isLost = !(error instanceof UserCancellationError || isRefusal(error));
      if (!isLost || !(await this.isSettled())) await this.explain(error);
    }
    this.refresh();
    return handedBack(this.context);
  }

  /** Of a decision whose answer was lost: whether it has arrived all the same. */
  private async isSettled(): Promise<boolean> {
    try {
      return !(await this.now());
    } catch (error) {
      return endIn(error) === 'taskNoLongerValid';
    }
  }

  /** Nothing was decided. */
  private async explain(error: unknown): Promise<never> {
    if (isOutdated(error)) {
      await askToReload(error);
      // The change may have been that a colleague has settled it.
      await this.reload().catch((failure) => this.explain(failure));
      throw new UserCancellationError('It is to be decided anew.');
    }
    const end = endIn(error);
    // What the service explains can be put right here: the time of a punch, say, has another one already.
    if (!end || wordsIn(error)) throw error;
    this.finish(end);
    throw new UserCancellationError('There is nothing to decide any more.');
  }

  /** Without `end`, nobody has expected that there is something to decide. */
  private finish(end: TaskEnd | undefined, why?: string) {
    this.record = undefined;
    this.display = end;
    this.why = why;
    // Nobody can save it any more.
    inject(FormManager).setPristine(this.edit.form);
    if (end) this.refresh();
  }

  /** Some count as changed from the start. Whoever cancels one before they have changed anything is not asked. */
  private isQuick(cause: LeaveCause | undefined): boolean {
    return cause === 'cancel' && !this.edit.differs();
  }

  private refresh() {
    this.context.gridRefreshFunction?.();
  }

  private leave(cause: LeaveCause | undefined, wasDirty: boolean) {
    const { scrollNearFunction, scrollIndex } = this.context;
    if (cause === 'saved') {
      if (scrollIndex !== undefined) scrollNearFunction?.(scrollIndex);
      return;
    }
    const { onLeft, onClosed } = this.options;
    onLeft?.(this, wasDirty);
    if (this.record) onClosed?.(this, wayOf(cause), cause);
    // Whoever has only looked a request up has changed nothing.
    if (cause !== 'stateChange' && this.context.canDecide === undefined) this.refresh();
  }
}

const isOutdated = (error: unknown) => error instanceof TimeRefusal && error.statusCode === statusCodes.FAILED_HASH_CHECK;
/** For the end of a chain: a colleague has changed the record meanwhile, and the user is told so. Any other failure goes on. */
export async function askToReload(error: unknown): Promise<false> {
  if (!isOutdated(error)) throw error;
  await agreed(new HashVarianceAlertPrompt());
  return false;
}
