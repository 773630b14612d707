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
  shown: (buttonText: string) => ({
    action: 'Dirty Prompt Displayed',
    label: 'Dirty Prompt Displayed',
    controlText: buttonText,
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
  settledRecord: R | undefined;
}

/** Tracks the question about unsaved changes. */
export interface LeaveUsageTracker {
  trackLeavePrompt?(buttonText: string): void;
  trackLeaveAnswer?(stays: boolean): void;
}
export interface TaskUsageTracker<R, V = object> extends LeaveUsageTracker {
  /** `isActionable` is false if the task is already decided. */
  trackOpening?(isActionable: boolean): void;
  trackLoadFailure?(): void;
  /** Called when the drawer closes without a decision. */
  trackClosing?(buttonText: string, cause: LeaveCause | undefined): void;
  /**
   * Called when a button is pressed. The user may still have to answer a question before the
   * decision is sent.
   */
  trackDecisionPress?(decision: Decision<R, V>): void;
  /** Called when the user sees a warning about overtime. */
  trackWarning?(warning: string): void;
  trackWarningAnswer?(warning: string, isConfirmed: boolean): void;
  /** For tasks that are decided with a comment. */
  commentTracker?: LeaveUsageTracker;
  trackDecision?(decision: Decision<R, V>, isDone: boolean): void;
}

/**
 * Leaves out a dimension if its number isn't taskDimensions. This is so if the drawer was opened by a link,
 * or from an employee's page.
 */
const ifKnown = (count: number | undefined, text: string) =>
  count === undefined ? undefined : text;
const taskCount = ({ taskListTotal }: TaskFacts) =>
  ifKnown(taskListTotal, `${taskListTotal} Tasks`);
export const dueDaysText = ({ dueInDays }: TaskFacts) =>
  ifKnown(dueInDays, `Due in ${dueInDays} days`);
const itemCounts = ({ totalActionItems, totalApprovals }: TaskFacts) =>
  ifKnown(totalActionItems, `${totalActionItems} Action Items, ${totalApprovals} Approval Items`);
/** The firm's reports use two different words for a failure. */
export const outcomeText = (isDone: boolean, failure: 'Fail' | 'Failure' = 'Fail') =>
  isDone ? 'Success' : failure;

export const taskOpeningDimensions = (
  facts: TaskFacts & { isActionable: boolean },
  kind: string,
  { listLocation, drawerLocation }: { listLocation: string; drawerLocation: string },
) => ({
  label: kind,
  where: listLocation,
  subject: kind,
  leadsTo: drawerLocation,
  shown: taskCount(facts),
  detail: dueDaysText(facts),
  status: facts.statusOfRequest,
  recordId: facts.requestId,
  summary: itemCounts(facts),
  option: facts.isActionable ? 'Actionable' : 'Not Actionable',
  193: facts.colorOfRequest,
});

/** An opened request is reported twice, in two categories with different tags. */
export const requestOpeningRecords = (
  record: ReturnType<typeof taskOpeningDimensions>,
  { taskTag, requestTag }: { taskTag: string; requestTag: string },
  otherDimensions: object = {},
) => {
  const request = { ...record, ...otherDimensions, action: 'View Request Details' };
  return [
    { ...request, category: 'Tasks', eventId: taskTag },
    { ...request, category: analyticsArea, eventId: requestTag },
  ] as const;
};

const compTime = 'Comp Time Request';
const missingPunch = 'Missing Punch';
const exception = 'Time Card Exception';
const drawerAt = (drawer: string) => `${taskListLocation}: ${drawer}`;
const openingOf = (facts: TaskFacts & { isActionable: boolean }, drawer: string) =>
  taskOpeningDimensions(facts, drawer, {
    listLocation: taskListLocation,
    drawerLocation: drawerAt(drawer),
  });
const taskDimensions = (facts: TaskFacts) => ({
  77: facts.guid,
  detail: dueDaysText(facts),
  status: facts.statusOfRequest,
  recordId: facts.requestId,
});
const compTimeDecided = (facts: TaskFacts & { isDone: boolean }) => ({
  ...taskDimensions(facts),
  label: compTime,
  where: drawerAt(compTime),
  outcome: outcomeText(facts.isDone, 'Failure'),
  control: 'Button',
});
const punchPrompt = (
  facts: TaskFacts,
  prompt: { action: string; label: string; controlText: string },
) => ({
  ...taskDimensions(facts),
  ...prompt,
  action: `${missingPunch}: ${prompt.action}`,
  where: drawerAt(missingPunch),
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
      summary: itemCounts(shown),
    }),
    complete: (facts: TaskFacts & { actionItemTaskType: string }) => ({
      action: 'Complete Action Item',
      label: facts.actionItemTaskType,
      eventId: 'TAA:0266:20210916',
      where: taskListLocation,
      ...taskDimensions(facts),
    }),

    openCompTime: (facts: TaskFacts & { isActionable: boolean }) => ({
      ...openingOf(facts, compTime),
      action: 'View Request Details',
      eventId: 'TAA:0243:20210525',
      77: facts.guid,
    }),
    approveCompTime: (facts: TaskFacts & { isDone: boolean }) => ({
      ...compTimeDecided(facts),
      action: 'Approve Request Details',
      eventId: 'TAA:0244:20210525',
      controlText: approvedText,
    }),
    denyCompTime: (facts: TaskFacts & { isDone: boolean }) => ({
      ...compTimeDecided(facts),
      action: 'Deny Request Details',
      eventId: 'TAA:0245:20210525',
      controlText: deniedText,
    }),
    closeCompTime: (facts: TaskFacts, buttonText: string) => ({
      action: 'Close Request Details',
      label: compTime,
      eventId: 'TAA:0246:20210525',
      where: drawerAt(compTime),
      control: buttonText,
      leadsTo: taskListLocation,
      ...taskDimensions(facts),
    }),

    askedAboutPunch: (facts: TaskFacts, buttonText: string) => ({
      ...punchPrompt(facts, leavePromptDimensions.shown(buttonText)),
      eventId: 'TAA:0247:20210525',
    }),
    answeredAboutPunch: (facts: TaskFacts, stays: boolean) => ({
      ...punchPrompt(facts, leavePromptDimensions.answered(stays)),
      eventId: `TAA:${stays ? '0249' : '0248'}:20210525`,
    }),
    cancelPunch: (facts: TaskFacts & { numberOfPunches: number }) => ({
      action: `${missingPunch}: Cancel`,
      label: missingPunch,
      eventId: 'TAA:0250:20210525',
      where: drawerAt(missingPunch),
      control: 'Cancel',
      leadsTo: taskListLocation,
      shown: `${facts.numberOfPunches} Punches`,
      ...taskDimensions(facts),
    }),

    openException: (facts: TaskFacts & { isActionable: boolean }) => ({
      ...openingOf(facts, exception),
      action: 'View Action Item Details',
      eventId: 'TAA:0251:20210525',
      77: facts.guid,
    }),
    acknowledgeException: (facts: TaskFacts & { isDone: boolean }) => ({
      action: 'Acknowledge Action Item',
      label: exception,
      eventId: 'TAA:0252:20210525',
      where: drawerAt(exception),
      outcome: outcomeText(facts.isDone),
      control: 'Button',
      ...taskDimensions(facts),
    }),
    closeException: (facts: TaskFacts, buttonText: string) => ({
      action: 'Close Action Item Details',
      label: exception,
      eventId: 'TAA:0253:20210525',
      where: drawerAt(exception),
      control: buttonText,
      leadsTo: taskListLocation,
      ...taskDimensions(facts),
    }),
  },
);
