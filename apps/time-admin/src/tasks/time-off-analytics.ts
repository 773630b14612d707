import { analytics } from '@vandrel/framework/analytics';
import {
  area,
  denied,
  granted,
  list,
  openedTwice,
  outcome,
  peopleList,
  prompt,
  requestDrawer,
  type TaskReport,
  type TaskReports,
  type TaskState,
  viewed,
} from './task-analytics';
import { approvalsOf, type DeniedDays } from './time-off-decision';
import type { RequestedTimeOff } from './time-off-request';

export interface TimeOffReport extends TaskReport {
  isCancellation: boolean;
  payTypeName?: string;
  userIdOfRequest?: number;
}

const timeOff = 'Time Off Request';
const cancellation = 'Time Off Cancellation Request';
const comment = 'Request Comment Option';
const kindOf = ({ isCancellation }: TimeOffReport) => (isCancellation ? cancellation : timeOff);
const tag = (event: number) => `TAA:0${event}:20210525`;
/** Each event of a cancellation has the number that is fourteen further on. */
const tagOf = (event: number, { isCancellation }: TimeOffReport) => tag(isCancellation ? event + 14 : event);

const byOrigin = ({ openedFrom }: TaskReport) => openedFrom === 'REQUEST';
const byHistory = ({ isTOMRequestHistoryDrawer }: TaskReport) => isTOMRequestHistoryDrawer === true;
type IsOfPeople = typeof byOrigin;
const listOf = (report: TimeOffReport) => (byOrigin(report) ? peopleList : list);
/** A request to take time off back has one place, wherever it was opened. */
const requestAt = (report: TimeOffReport, isOfPeople: IsOfPeople) =>
  `${!report.isCancellation && isOfPeople(report) ? peopleList : list}: ${kindOf(report)}`;
const commentAt = (report: TimeOffReport, isOfPeople: IsOfPeople) => `${requestAt(report, isOfPeople)}: ${comment}`;

const workflow = (report: TimeOffReport) => ({ workflow: report.isCancellation ? 'Cancel Time Off Request' : timeOff });
const request = (report: TimeOffReport) => ({
  ...workflow(report),
  75: kindOf(report),
  77: report.guid,
  127: report.payTypeName,
  status: report.statusOfRequest,
  152: report.requestId,
  person: report.userIdOfRequest,
});
const decided = (isApprove: boolean) => (isApprove ? granted : denied);
const reviewed = (report: TimeOffReport, isDone: boolean, isOfPeople: IsOfPeople) => ({
  ...request(report),
  label: kindOf(report),
  where: commentAt(report, isOfPeople),
  outcome: outcome(isDone),
  leadsTo: requestAt(report, isOfPeople),
});
const promptAt = (report: TimeOffReport) =>
  byHistory(report) ? `${peopleList}: History: ${kindOf(report)}: ${comment}` : commentAt(report, () => false);

/** What administrators do with days off that somebody has asked for. Tags and dimensions are those that the firm's statistics read. */
export const timeOffAnalytics = analytics(
  { category: area, area: 'Approvals: Time & Attendance' },
  {
    open: (report: TimeOffReport & { isActionable: boolean }) =>
      openedTwice(
        viewed(report, kindOf(report), listOf(report), requestAt(report, byOrigin)),
        [tagOf(156, report), tagOf(157, report)],
        workflow(report),
      ),
    decide: (report: TimeOffReport, isDenied: boolean) => ({
      ...request(report),
      action: isDenied ? 'Deny Request Details' : 'Approve Request Details',
      label: kindOf(report),
      eventId: tagOf(isDenied ? 159 : 158, report),
      where: requestAt(report, byOrigin),
      control: 'Button',
      leadsTo: commentAt(report, byOrigin),
      inside: requestDrawer,
      controlText: decided(!isDenied),
    }),
    /** `wasIndividual`: before the switch. */
    changeMode: (report: TimeOffReport, wasIndividual: boolean) => ({
      ...request(report),
      action: 'Change Request Approval Mode',
      label: wasIndividual ? 'Approve/Deny All Days' : 'Approve/Deny Individual Days',
      eventId: tagOf(160, report),
      where: requestAt(report, byHistory),
      control: 'Link',
      inside: requestDrawer,
      controlText: wasIndividual ? 'Switch to default view' : 'Approve Days Individually',
    }),
    decideByDay: (report: TimeOffReport, approvals: readonly boolean[]) => {
      const approved = approvals.filter(Boolean).length;
      return {
        ...request(report),
        action: 'Partially Approve Request',
        label: kindOf(report),
        eventId: tagOf(161, report),
        where: requestAt(report, byOrigin),
        control: 'Button',
        inside: requestDrawer,
        154: `${approved} Days Approved, ${approvals.length - approved} Days Denied`,
        controlText: 'Submit',
      };
    },
    showNotice: (report: TimeOffReport, notice: { summary: string; text: string; isError: boolean }) => ({
      ...request(report),
      action: notice.isError ? 'Error Displayed' : 'View Notification: Request Details',
      label: notice.summary,
      eventId: tagOf(162, report),
      where: requestAt(report, byOrigin),
      106: notice.text,
      inside: requestDrawer,
    }),
    close: (report: TimeOffReport, way: string) => ({
      ...request(report),
      action: 'Close Request Details',
      label: kindOf(report),
      eventId: tagOf(163, report),
      where: requestAt(report, byOrigin),
      control: way,
      leadsTo: listOf(report),
      inside: requestDrawer,
    }),
    withComment: (report: TimeOffReport, isApprove: boolean, isDone: boolean) => ({
      ...reviewed(report, isDone, byOrigin),
      action: `${decided(isApprove)} Request: Comment Included With Review`,
      eventId: tagOf(164, report),
    }),
    withoutComment: (report: TimeOffReport, isApprove: boolean, isDone: boolean) => ({
      ...reviewed(report, isDone, byHistory),
      action: `${decided(isApprove)} Request: Comment Not Included With Review`,
      eventId: tagOf(165, report),
    }),
    asked: (report: TimeOffReport, way: string) => ({
      ...workflow(report),
      ...prompt.shown(way),
      eventId: tagOf(166, report),
      where: commentAt(report, byHistory),
    }),
    answered: (report: TimeOffReport, stays: boolean) => ({
      ...workflow(report),
      ...prompt.answered(stays),
      eventId: tagOf(stays ? 168 : 167, report),
      where: promptAt(report),
    }),
  },
);

export function timeOffReportOf({ report, task, settled, record = settled }: TaskState<RequestedTimeOff>): TimeOffReport {
  const { timeOffRequestID, affectedUserID, isCancellation = false } = task.TaskTypeObject;
  return {
    ...report,
    requestId: timeOffRequestID,
    userIdOfRequest: affectedUserID,
    isCancellation: record?.isCancellation ?? isCancellation,
    payTypeName: record?.PayTypeName,
    statusOfRequest: record?.RequestStatus ?? report.statusOfRequest,
  };
}

const cancelNotice = {
  summary: 'Time off already approved.',
  text: 'Time off already approved. This employee is cancelling a previously approved Time Off Request.',
  isError: false,
};
const failure = {
  summary: 'Sorry about that.... Something went wrong',
  text: 'Sorry about that.... Something went wrong when trying to load the time off request. Our team has been notified so that we can do something about it.',
  isError: true,
};

export function timeOffReports(state: TaskState<RequestedTimeOff>): TaskReports<RequestedTimeOff, DeniedDays> {
  const report = timeOffReportOf(state);
  return {
    opened: (isActionable) => {
      timeOffAnalytics.open({ ...report, isActionable });
      if (isActionable && report.isCancellation) timeOffAnalytics.showNotice(report, cancelNotice);
    },
    failed: () => timeOffAnalytics.showNotice(report, failure),
    closed: (way) => timeOffAnalytics.close(report, way),
    pressed: (decision) => {
      const approvals = approvalsOf(decision);
      if (decision.isByDay) timeOffAnalytics.decideByDay(report, approvals);
      else timeOffAnalytics.decide(report, !approvals.includes(true));
    },
    comment: {
      asked: (way) => timeOffAnalytics.asked(report, way),
      answered: (stays) => timeOffAnalytics.answered(report, stays),
    },
    decided: (decision, isDone) => {
      const told = decision.comment ? timeOffAnalytics.withComment : timeOffAnalytics.withoutComment;
      told(report, approvalsOf(decision).includes(true), isDone);
    },
  };
}
