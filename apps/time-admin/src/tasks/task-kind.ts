import { isMissing } from '@vandrel/framework/errors';
import { VandrelMessage } from '@vandrel/framework/messages';
import { type TimeAccount, TimeRefusal } from '@vandrel/time/account';
import { serviceStatusCodes } from '@vandrel/time/codes';
import { type MeasuredStep, measureStep } from '@vandrel/time/step';
import type { TaskData } from './task-context';
import type { Key } from './texts/en';

/** The names under which loading or deciding a task is measured. */
interface StepMeasure {
  name: string;
  tag: string;
  transaction: string;
}
export function measureTaskStep<T>(
  verb: 'Load' | 'Action',
  measure: StepMeasure | undefined,
  work: (step?: MeasuredStep) => Promise<T>,
): Promise<T> {
  if (!measure) return work();
  const { name, tag, transaction } = measure;
  const fullName = `${verb} [TimeApp AdminTaskDrawer] ${name}`;
  return measureStep(fullName, transaction, ['admin', tag], work);
}

export interface CurrentTaskRecord<R> {
  /** Missing if the task is already decided. */
  recordToDecide?: R;
  /** Shown for reading if there is nothing to decide, or if the user may not decide it. */
  settledRecord?: R;
}

export interface Decision<R, V> {
  account: TimeAccount;
  task: TaskData;
  /** The record as it was when the user decided. */
  record: R;
  entered: V;
  /** True for the primary button, whatever its text is. False if the request was denied. */
  isApproved: boolean;
  /** True if each day of the request has its own answer. */
  isByDay: boolean;
  /** The administrator's comment. It may be empty. */
  comment: string;
}

/**
 * Describes one type of task: how it is loaded, what the user can enter, and how the decision is
 * sent.
 */
export interface TaskKind<R, V extends object = object> {
  loadMeasure: StepMeasure;
  read(
    subject: Pick<Decision<R, V>, 'account' | 'task'>,
    step?: MeasuredStep,
  ): Promise<CurrentTaskRecord<R>>;
  initialValues?(record: R): V;
  /**
   * True if the form starts with proposed values. They count as unsaved changes, as a user who
   * closes the drawer may think that they are saved.
   */
  isProposed?: boolean;

  /** Missing if this type of task has no comment. Returns which text the comment drawer shows. */
  comment?(decision: Decision<R, V>): 'approve' | 'deny' | 'submit';
  /** Returns reasons against approving the request. The user sees them and can go back. */
  warnings?(decision: Decision<R, V>): { conflict?: string; overtime?: string };
  /**
   * Returns the values that must not have changed since the user decided. This is for services that
   * don't check it themselves.
   */
  relevantValues?(record: R, entered: V): unknown;
  sendMeasure?: StepMeasure;
  send(decision: Decision<R, V>, step?: MeasuredStep): Promise<unknown>;
  /**
   * True if the task was settled in the same way as this decision. Missing if the service doesn't
   * say how a task was settled.
   */
  isSameDecision?(settledRecord: R, decision: Decision<R, V>): boolean;
  /**
   * Returns the text that confirms the decision. Without it, the text says that the request is
   * approved or denied.
   */
  toast?(decision: Decision<R, V>): Key;
}

/** Why there is nothing to decide any more. */
export type TaskEnd = 'AccessDenied' | 'taskNoLongerValid' | 'wrongCompany' | 'notOffered';
const ends: Partial<Record<number, TaskEnd>> = {
  [serviceStatusCodes.ACCESS_DENIED]: 'AccessDenied',
  [serviceStatusCodes.INVALID_REQUEST]: 'taskNoLongerValid',
  // The employee now has another manager.
  [serviceStatusCodes.USER_NOT_FOUND]: 'taskNoLongerValid',
  [serviceStatusCodes.CUSTOMER_NOT_FOUND]: 'wrongCompany',
};

export function taskEndOf(error: unknown): TaskEnd | undefined {
  if (isMissing(error)) return 'notOffered';
  return error instanceof TimeRefusal ? ends[error.statusCode] : undefined;
}

/** True if a colleague has changed the record since it was loaded. */
export const isOutdated = (error: unknown): boolean =>
  error instanceof TimeRefusal && error.statusCode === serviceStatusCodes.FAILED_HASH_CHECK;
export const outdatedError = () =>
  new TimeRefusal({ Success: false, StatusCode: serviceStatusCodes.FAILED_HASH_CHECK });
/** The task has been decided or withdrawn in the meantime. */
export const taskGoneError = () =>
  new TimeRefusal({ Success: false, StatusCode: serviceStatusCodes.INVALID_REQUEST });
export function undefinedIfRefused(error: unknown): undefined {
  if (!(error instanceof TimeRefusal)) throw error;
}

const idPrefix = 'vandrel.app.time.admin.timeOff';
/** `unsure`: the response was lost. */
export type UndecidedReason =
  'locked' | 'closed' | 'maxNegative' | 'overtaken' | 'failed' | 'unsure';

export function undecidedMessage(reason: UndecidedReason): VandrelMessage {
  const close = { actionId: 'CLOSE', actionName: `${idPrefix}.gotIt`, isDefault: true };
  const header = `${idPrefix}.refused.${reason}` satisfies Key;
  return new VandrelMessage(
    `timeOff.${reason}.dialog`,
    `${idPrefix}.refused.${reason}.text` satisfies Key,
    'WARNING',
    [close],
    header,
  );
}

export const decisionToasts = {
  approved: 'vandrel.app.time.admin.drawers.AddCommentTaskDrawer.toast.request.approved.message',
  denied: 'vandrel.app.time.admin.drawers.AddCommentTaskDrawer.toast.request.denied.message',
  partly: 'vandrel.app.time.admin.tasks.partly',
} as const satisfies Record<string, Key>;
