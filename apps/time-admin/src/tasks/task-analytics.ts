import { analytics, leaveAnswer } from '@vandrel/framework/analytics';
import type { LeaveCause } from '@vandrel/framework/drawer-base';
import type { TaskData } from './task-context';
import type { Decision } from './task-kind';

export const area = 'Time & Attendance';
export const list = 'Tasks: Tasks Stage: Time & Attendance Tasks';
/** Where a list of somebody’s requests leads here. */
export const peopleList = 'People: People List: Time Off Management: Requests';
export const requestDrawer = 'Request Drawer: Details';
export const granted = 'Approved';
export const denied = 'Denied';

const unsaved = 'You have unsaved changes.';
/** Whoever leaves something unsaved is asked, and answers. */
export const prompt = {
  shown: (way: string) => ({ action: 'Dirty Prompt Displayed', label: 'Dirty Prompt Displayed', controlText: way }),
  answered: (stays: boolean) => ({ action: 'Dirty Prompt Selection', message: unsaved, ...leaveAnswer(stays) }),
};

/** What each drawer reports of its task, and of the lists that it was opened from. */
export interface TaskReport {
  taskListTotal?: number;
  totalApprovals?: number;
  totalActionItems?: number;
  colorOfRequest?: string;
  dueInDays?: number;
  statusOfRequest?: string;
  requestId?: number | string;
  /** Of the administrator. */
  guid?: string;
  /** `REQUEST`: a list of somebody’s requests. */
  openedFrom?: 'TASK' | 'REQUEST';
  isTOMRequestHistoryDrawer?: boolean;
}

/** A task that is open in its drawer. */
export interface TaskState<R> {
  report: TaskReport;
  task: TaskData;
  record: R | undefined;
  /** In its place, where there is only something to read. */
  settled: R | undefined;
}

/** Somebody leaves what they have entered. `asked`: unless it is saved. */
export interface LeaveReports {
  asked?(way: string): void;
  answered?(stays: boolean): void;
}
/** What the statistics want to know of a kind of task. */
export interface TaskReports<R, V = object> extends LeaveReports {
  /** `isActionable`: else there is nothing to decide any more. */
  opened?(isActionable: boolean): void;
  /** It could not be loaded, and may be tried again. */
  failed?(): void;
  /** Without a decision. */
  closed?(way: string, cause: LeaveCause | undefined): void;
  /** There may be something to ask first. */
  pressed?(decision: Decision<R, V>): void;
  /** Somebody was told that it makes overtime, and has answered that. */
  warned?(warning: string): void;
  confirmed?(warning: string, isMeant: boolean): void;
  /** For those that are decided with a comment. */
  comment?: LeaveReports;
  decided?(decision: Decision<R, V>, isDone: boolean): void;
}

/** Whoever comes by a link, or from a person, knows nothing of the list: that is left out. */
const ifKnown = (count: number | undefined, text: string) => (count === undefined ? undefined : text);
const taskCount = ({ taskListTotal }: TaskReport) => ifKnown(taskListTotal, `${taskListTotal} Tasks`);
export const due = ({ dueInDays }: TaskReport) => ifKnown(dueInDays, `Due in ${dueInDays} days`);
const counts = ({ totalActionItems, totalApprovals }: TaskReport) =>
  ifKnown(totalActionItems, `${totalActionItems} Action Items, ${totalApprovals} Approval Items`);
/** The statistics have two words for what has failed. */
export const outcome = (isDone: boolean, failure: 'Fail' | 'Failure' = 'Fail') => (isDone ? 'Success' : failure);

/** A task that was opened, and the lists that it was opened from. */
export const viewed = (report: TaskReport & { isActionable: boolean }, kind: string, from: string, to: string) => ({
  label: kind,
  where: from,
  75: kind,
  leadsTo: to,
  shown: taskCount(report),
  127: due(report),
  status: report.statusOfRequest,
  152: report.requestId,
  154: counts(report),
  172: report.isActionable ? 'Actionable' : 'Not Actionable',
  193: report.colorOfRequest,
});

/** An opened request counts in two categories, each under a tag of its own. */
export const openedTwice = (record: ReturnType<typeof viewed>, [first, second]: readonly [string, string], more: object = {}) => {
  const request = { ...record, ...more, action: 'View Request Details' };
  return [
    { ...request, category: 'Tasks', eventId: first },
    { ...request, category: area, eventId: second },
  ] as const;
};

const compTime = 'Comp Time Request';
const missingPunch = 'Missing Punch';
const exception = 'Time Card Exception';
const at = (drawer: string) => `${list}: ${drawer}`;
const known = (report: TaskReport) => ({ 77: report.guid, 127: due(report), status: report.statusOfRequest, 152: report.requestId });
const compTimeDecided = (report: TaskReport & { isDone: boolean }) => ({
  ...known(report),
  label: compTime,
  where: at(compTime),
  outcome: outcome(report.isDone, 'Failure'),
  control: 'Button',
});
const punchPrompt = (report: TaskReport, asked: { action: string; label: string; controlText: string }) => ({
  ...known(report),
  ...asked,
  action: `${missingPunch}: ${asked.action}`,
  where: at(missingPunch),
  message: unsaved,
});

/** What administrators do in the inbox, and in those of its drawers that need no table of their own. */
export const taskAnalytics = analytics(
  { category: area, area: 'Tasks: Time & Attendance' },
  {
    loadMore: (
      shown: Required<Pick<TaskReport, 'taskListTotal' | 'totalApprovals' | 'totalActionItems'>> & {
        moreTasksLoaded: number;
        isApproval: boolean;
        countOfItemsInList: number;
      },
    ) => ({
      action: 'Load More Tasks',
      label: shown.isApproval ? 'Approvals' : 'Action Items',
      eventId: 'TAA:0265:20210916',
      where: list,
      control: 'Button',
      shown: taskCount(shown),
      total: `${shown.countOfItemsInList} Tasks`,
      127: `${shown.moreTasksLoaded} More Tasks Loaded`,
      154: counts(shown),
    }),
    complete: (report: TaskReport & { actionItemTaskType: string }) => ({
      action: 'Complete Action Item',
      label: report.actionItemTaskType,
      eventId: 'TAA:0266:20210916',
      where: list,
      ...known(report),
    }),

    openCompTime: (report: TaskReport & { isActionable: boolean }) => ({
      ...viewed(report, compTime, list, at(compTime)),
      action: 'View Request Details',
      eventId: 'TAA:0243:20210525',
      77: report.guid,
    }),
    approveCompTime: (report: TaskReport & { isDone: boolean }) => ({
      ...compTimeDecided(report),
      action: 'Approve Request Details',
      eventId: 'TAA:0244:20210525',
      controlText: granted,
    }),
    denyCompTime: (report: TaskReport & { isDone: boolean }) => ({
      ...compTimeDecided(report),
      action: 'Deny Request Details',
      eventId: 'TAA:0245:20210525',
      controlText: denied,
    }),
    closeCompTime: (report: TaskReport, way: string) => ({
      action: 'Close Request Details',
      label: compTime,
      eventId: 'TAA:0246:20210525',
      where: at(compTime),
      control: way,
      leadsTo: list,
      ...known(report),
    }),

    askedAboutPunch: (report: TaskReport, way: string) => ({
      ...punchPrompt(report, prompt.shown(way)),
      eventId: 'TAA:0247:20210525',
    }),
    answeredAboutPunch: (report: TaskReport, stays: boolean) => ({
      ...punchPrompt(report, prompt.answered(stays)),
      eventId: `TAA:${stays ? '0249' : '0248'}:20210525`,
    }),
    cancelPunch: (report: TaskReport & { numberOfPunches: number }) => ({
      action: `${missingPunch}: Cancel`,
      label: missingPunch,
      eventId: 'TAA:0250:20210525',
      where: at(missingPunch),
      control: 'Cancel',
      leadsTo: list,
      shown: `${report.numberOfPunches} Punches`,
      ...known(report),
    }),

    openException: (report: TaskReport & { isActionable: boolean }) => ({
      ...viewed(report, exception, list, at(exception)),
      action: 'View Action Item Details',
      eventId: 'TAA:0251:20210525',
      77: report.guid,
    }),
    acknowledgeException: (report: TaskReport & { isDone: boolean }) => ({
      action: 'Acknowledge Action Item',
      label: exception,
      eventId: 'TAA:0252:20210525',
      where: at(exception),
      outcome: outcome(report.isDone),
      control: 'Button',
      ...known(report),
    }),
    closeException: (report: TaskReport, way: string) => ({
      action: 'Close Action Item Details',
      label: exception,
      eventId: 'TAA:0253:20210525',
      where: at(exception),
      control: way,
      leadsTo: list,
      ...known(report),
    }),
  },
);
