import { isMissing } from '@vandrel/framework/errors';
import { VandrelMessage } from '@vandrel/framework/messages';
import { type TimeAccount, TimeRefusal } from '@vandrel/time/account';
import { statusCodes } from '@vandrel/time/codes';
import { type MeasuredStep, measureStep } from '@vandrel/time/step';
import type { TaskData } from './task-context';
import type { Key } from './texts/en';

type Measure = readonly [what: string, tag: string, transaction: string];
/** Not everything is measured. */
export function measureTaskStep<T>(
  verb: 'Load' | 'Action',
  measure: Measure | undefined,
  work: (step?: MeasuredStep) => Promise<T>,
): Promise<T> {
  if (!measure) return work();
  const [what, tag, transaction] = measure;
  return measureStep(`${verb} [TimeApp AdminTaskDrawer] ${what}`, transaction, ['admin', tag], work);
}

/** How a task stands by now. */
export interface CurrentTaskRecord<R> {
  /** What there is to decide; nothing once that is done. */
  recordToDecide?: R;
  /** What there is to read where nothing is left to decide, or where its reader may not. */
  settledRecord?: R;
}

/** A decision, with all that it is about. */
export interface Decision<R, V> {
  account: TimeAccount;
  task: TaskData;
  /** As it was read. */
  record: R;
  entered: V;
  /** By the primary button, whatever that says; else it was denied. */
  isApproved: boolean;
  /** Of several days, each has an answer of its own. */
  isByDay: boolean;
  /** What the administrator says about it, if anything. */
  comment: string;
}

/** One kind of task: what is read of it, what can be entered, and how a decision goes to the service. */
export interface TaskKind<R, V extends object = object> {
  reading: Measure;
  read(asked: Pick<Decision<R, V>, 'account' | 'task'>, step?: MeasuredStep): Promise<CurrentTaskRecord<R>>;
  /** What can be entered for it. */
  initialValues?(record: R): V;
  /** That is proposed, and not saved yet: whoever closes it may think so. */
  isProposed?: boolean;

  /** It is decided with a comment: what its drawer asks for. */
  comment?(decision: Decision<R, V>): 'approve' | 'deny' | 'submit';
  /** What speaks against approving it: whoever reads that may go back. */
  warnings?(decision: Decision<R, V>): { conflict?: string; overtime?: string };
  /** What must still be as it was read when it is decided, for a service that doesn’t look. */
  relevantValues?(record: R): unknown;
  sending?: Measure;
  send(decision: Decision<R, V>, step?: MeasuredStep): Promise<unknown>;
  /** Whether it was settled as it was decided here. Left out where the service doesn’t tell how. */
  isMeant?(settled: R, decision: Decision<R, V>): boolean;
  /** Once it is done; else that it is approved, or denied. */
  toast?(decision: Decision<R, V>): Key;
}

/** Why there is nothing to decide. */
export type TaskEnd = 'AccessDenied' | 'taskNoLongerValid' | 'wrongCompany' | 'notOffered';
const ends: Partial<Record<number, TaskEnd>> = {
  [statusCodes.ACCESS_DENIED]: 'AccessDenied',
  [statusCodes.INVALID_REQUEST]: 'taskNoLongerValid',
  // Somebody else manages them by now.
  [statusCodes.USER_NOT_FOUND]: 'taskNoLongerValid',
  [statusCodes.CUSTOMER_NOT_FOUND]: 'wrongCompany',
};

export function taskEndOf(error: unknown): TaskEnd | undefined {
  if (isMissing(error)) return 'notOffered';
  return error instanceof TimeRefusal ? ends[error.statusCode] : undefined;
}

/** A colleague has changed it since it was read. */
export const isOutdated = (error: unknown): boolean => error instanceof TimeRefusal && error.statusCode === statusCodes.FAILED_HASH_CHECK;
export const outdatedError = () => new TimeRefusal({ Success: false, StatusCode: statusCodes.FAILED_HASH_CHECK });
/** It was settled meanwhile, or withdrawn. */
export const taskGoneError = () => new TimeRefusal({ Success: false, StatusCode: statusCodes.INVALID_REQUEST });
export function undefinedIfRefused(error: unknown): undefined {
  if (!(error instanceof TimeRefusal)) throw error;
}

const own = 'vandrel.app.time.admin.timeOff';
/** `unsure`: its answer was lost. */
export type UndecidedReason = 'locked' | 'closed' | 'maxNegative' | 'overtaken' | 'failed' | 'unsure';

/** Why a decision was not taken. */
export function undecidedMessage(reason: UndecidedReason): VandrelMessage {
  const close = { actionId: 'CLOSE', actionName: `${own}.gotIt`, isDefault: true };
  const header = `${own}.refused.${reason}` satisfies Key;
  return new VandrelMessage(`timeOff.${reason}.dialog`, `${own}.refused.${reason}.text` satisfies Key, 'WARNING', [close], header);
}

export const decisionToasts = {
  approved: 'vandrel.app.time.admin.drawers.AddCommentTaskDrawer.toast.request.approved.message',
  denied: 'vandrel.app.time.admin.drawers.AddCommentTaskDrawer.toast.request.denied.message',
  partly: 'vandrel.app.time.admin.tasks.partly',
} as const satisfies Record<string, Key>;
