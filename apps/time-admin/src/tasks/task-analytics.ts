import { analytics, leaveAnswerDimensions } from '@vandrel/framework/analytics';
import type { LeaveCause } from '@vandrel/framework/drawer-base';
import type { TaskData } from './task-context';
import type { Decision } from './task-kind';

export const analyticsArea = 'Time & Attendance';
export const taskListLocation = 'Tasks: Tasks Stage: Time & Attendance Tasks';
/** The location of requests that are opened from an employee's list. */
export const peopleListLocation = 'People: People List: Time Off Management: Requests';
export const requestDrawer = 'Request Drawer: Details';
export const approvedText = 'Approved';
export const deniedText = 'Denied';

const unsaved = 'You have unsaved changes.';
/** Dimensions for the question about unsaved changes and its answer. */
export const leavePromptDimensions = {
  shown: (way: string) => ({
    action: 'Dirty Prompt Displayed',
    label: 'Dirty Prompt Displayed',
    controlText: way,
  }),
  answered: (stays: boolean) => ({
    action: 'Dirty Prompt Selection',
    message: unsaved,
    ...leaveAnswerDimensions(stays),
  }),
};

export interface TaskFacts {
  taskListTotal?: number;
  totalApprovals?: number;
  totalActionItems?: number;
  colorOfRequest?: string;
  dueInDays?: number;
  statusOfRequest?: string;
  requestId?: number | string;
  /** The administrator's id. */
  guid?: string;
  /** `REQUEST`: opened from a list of an employee's requests. */
  openedFrom?: 'TASK' | 'REQUEST';
  isTOMRequestHistoryDrawer?: boolean;
}

export interface TaskState<R> {
  facts: TaskFacts;
  task: TaskData;
  record: R | undefined;
  /** Used instead of `record` if there is nothing to decide. */
  settled: R | undefined;
}

/** Tracks the question about unsaved changes. */
export interface LeaveUsageTracker {
  trackLeavePrompt?(way: string): void;
  trackLeaveAnswer?(stays: boolean): void;
}
export interface TaskUsageTracker<R, V = object> extends LeaveUsageTracker {
  /** `isActionable` is false if the task is already decided. */
  trackOpening?(isActionable: boolean): void;
  trackLoadFailure?(): void;
  /** Called when the drawer closes without a decision. */
  trackClosing?(way: string, cause: LeaveCause | undefined): void;
  /**
   * Called when a button is pressed. The user may still have to answer a question before the
   * decision is sent.
   */
  trackDecisionPress?(decision: Decision<R, V>): void;
  /** Called when the user sees a warning about overtime. */
  trackWarning?(warning: string): void;
  trackWarningAnswer?(warning: string, isMeant: boolean): void;
  /** For tasks that are decided with a comment. */
  commentTracker?: LeaveUsageTracker;
  trackDecision?(decision: Decision<R, V>, isDone: boolean): void;
}

/**
 * Leaves out a dimension if its number isn't known. This is so if the drawer was opened by a link,
 * or from an employee's page.
 */
const ifKnown = (count: number | undefined, text: string) =>
  count === undefined ? undefined : text;
const taskCount = ({ taskListTotal }: TaskFacts) =>
  ifKnown(taskListTotal, `${taskListTotal} Tasks`);
export const dueDaysText = ({ dueInDays }: TaskFacts) =>
  ifKnown(dueInDays, `Due in ${dueInDays} days`);
const counts = ({ totalActionItems, totalApprovals }: TaskFacts) =>
  ifKnown(totalActionItems, `${totalActionItems} Action Items, ${totalApprovals} Approval Items`);
/** The firm's reports use two different words for a failure. */
export const outcomeText = (isDone: boolean, failure: 'Fail' | 'Failure' = 'Fail') =>
  isDone ? 'Success' : failure;

export const taskOpeningDimensions = (
  report: TaskFacts & { isActionable: boolean },
  kind: string,
  from: string,
  to: string,
) => ({
  label: kind,
  where: from,
  subject: kind,
  leadsTo: to,
  shown: taskCount(report),
  detail: dueDaysText(report),
  status: report.statusOfRequest,
  recordId: report.requestId,
  summary: counts(report),
  option: report.isActionable ? 'Actionable' : 'Not Actionable',
  193: report.colorOfRequest,
});

/** An opened request is reported twice, in two categories with different tags. */
export const requestOpeningRecords = (
  record: ReturnType<typeof taskOpeningDimensions>,
  [first, second]: readonly [string, string],
  more: object = {},
) => {
  const request = { ...record, ...more, action: 'View Request Details' };
  return [
    { ...request, category: 'Tasks', eventId: first },
    { ...request, category: analyticsArea, eventId: second },
  ] as const;
};

const compTime = 'Comp Time Request';
const missingPunch = 'Missing Punch';
const exception = 'Time Card Exception';
const at = (drawer: string) => `${taskListLocation}: ${drawer}`;
const known = (report: TaskFacts) => ({
  77: report.guid,
  detail: dueDaysText(report),
  status: report.statusOfRequest,
  recordId: report.requestId,
});
const compTimeDecided = (report: TaskFacts & { isDone: boolean }) => ({
  ...known(report),
  label: compTime,
  where: at(compTime),
  outcome: outcomeText(report.isDone, 'Failure'),
  control: 'Button',
});
const punchPrompt = (
  report: TaskFacts,
  asked: { action: string; label: string; controlText: string },
) => ({
  ...known(report),
  ...asked,
  action: `${missingPunch}: ${asked.action}`,
  where: at(missingPunch),
  message: unsaved,
});

/** Analytics events for the inbox, and for drawers that have no file of their own. */
export const taskAnalytics = analytics(
  { category: analyticsArea, area: 'Tasks: Time & Attendance' },
  {
    loadMore: (
      shown: Required<Pick<TaskFacts, 'taskListTotal' | 'totalApprovals' | 'totalActionItems'>> & {
        moreTasksLoaded: number;
        isApproval: boolean;
        countOfItemsInList: number;
      },
    ) => ({
      action: 'Load More Tasks',
      label: shown.isApproval ? 'Approvals' : 'Action Items',
      eventId: 'TAA:0265:20210916',
      where: taskListLocation,
      control: 'Button',
      shown: taskCount(shown),
      total: `${shown.countOfItemsInList} Tasks`,
      detail: `${shown.moreTasksLoaded} More Tasks Loaded`,
      summary: counts(shown),
    }),
    complete: (report: TaskFacts & { actionItemTaskType: string }) => ({
      action: 'Complete Action Item',
      label: report.actionItemTaskType,
      eventId: 'TAA:0266:20210916',
      where: taskListLocation,
      ...known(report),
    }),

    openCompTime: (report: TaskFacts & { isActionable: boolean }) => ({
      ...taskOpeningDimensions(report, compTime, taskListLocation, at(compTime)),
      action: 'View Request Details',
      eventId: 'TAA:0243:20210525',
      77: report.guid,
    }),
    approveCompTime: (report: TaskFacts & { isDone: boolean }) => ({
      ...compTimeDecided(report),
      action: 'Approve Request Details',
      eventId: 'TAA:0244:20210525',
      controlText: approvedText,
    }),
    denyCompTime: (report: TaskFacts & { isDone: boolean }) => ({
      ...compTimeDecided(report),
      action: 'Deny Request Details',
      eventId: 'TAA:0245:20210525',
      controlText: deniedText,
    }),
    closeCompTime: (report: TaskFacts, way: string) => ({
      action: 'Close Request Details',
      label: compTime,
      eventId: 'TAA:0246:20210525',
      where: at(compTime),
      control: way,
      leadsTo: taskListLocation,
      ...known(report),
    }),

    askedAboutPunch: (report: TaskFacts, way: string) => ({
      ...punchPrompt(report, leavePromptDimensions.shown(way)),
      eventId: 'TAA:0247:20210525',
    }),
    answeredAboutPunch: (report: TaskFacts, stays: boolean) => ({
      ...punchPrompt(report, leavePromptDimensions.answered(stays)),
      eventId: `TAA:${stays ? '0249' : '0248'}:20210525`,
    }),
    cancelPunch: (report: TaskFacts & { numberOfPunches: number }) => ({
      action: `${missingPunch}: Cancel`,
      label: missingPunch,
      eventId: 'TAA:0250:20210525',
      where: at(missingPunch),
      control: 'Cancel',
      leadsTo: taskListLocation,
      shown: `${report.numberOfPunches} Punches`,
      ...known(report),
    }),

    openException: (report: TaskFacts & { isActionable: boolean }) => ({
      ...taskOpeningDimensions(report, exception, taskListLocation, at(exception)),
      action: 'View Action Item Details',
      eventId: 'TAA:0251:20210525',
      77: report.guid,
    }),
    acknowledgeException: (report: TaskFacts & { isDone: boolean }) => ({
      action: 'Acknowledge Action Item',
      label: exception,
      eventId: 'TAA:0252:20210525',
      where: at(exception),
      outcome: outcomeText(report.isDone),
      control: 'Button',
      ...known(report),
    }),
    closeException: (report: TaskFacts, way: string) => ({
      action: 'Close Action Item Details',
      label: exception,
      eventId: 'TAA:0253:20210525',
      where: at(exception),
      control: way,
      leadsTo: taskListLocation,
      ...known(report),
    }),
  },
);
