import { analytics } from '@vandrel/framework/analytics';
import {
  analyticsArea,
  approvedText,
  deniedText,
  leavePromptDimensions,
  outcomeText,
  peopleListLocation,
  requestDrawer,
  requestOpeningRecords,
  type TaskFacts,
  type TaskState,
  type TaskUsageTracker,
  taskListLocation,
  taskOpeningDimensions,
} from './task-analytics';
import { approvalsOf, type DeniedDays } from './time-off-decision';
import type { RequestedTimeOff } from './time-off-request';

export interface TimeOffFacts extends TaskFacts {
  isCancellation: boolean;
  payTypeName?: string;
  userIdOfRequest?: number;
}

const timeOff = 'Time Off Request';
const cancellation = 'Time Off Cancellation Request';
const comment = 'Request Comment Option';
const kindOf = ({ isCancellation }: TimeOffFacts) => (isCancellation ? cancellation : timeOff);
const tag = (event: number) => `TAA:0${event}:20210525`;
/** Returns the event's tag. The events of a cancellation have numbers that are 14 higher. */
const tagOf = (event: number, { isCancellation }: TimeOffFacts) =>
  tag(isCancellation ? event + 14 : event);

const byOrigin = ({ openedFrom }: TaskFacts) => openedFrom === 'REQUEST';
const byHistory = ({ isTOMRequestHistoryDrawer }: TaskFacts) => isTOMRequestHistoryDrawer === true;
type IsOfPeople = typeof byOrigin;
const listOf = (report: TimeOffFacts) => (byOrigin(report) ? peopleListLocation : taskListLocation);
/**
 * Returns the location for analytics. Cancellations always have the same one, wherever they were
 * opened.
 */
const requestAt = (report: TimeOffFacts, isOfPeople: IsOfPeople) =>
  `${!report.isCancellation && isOfPeople(report) ? peopleListLocation : taskListLocation}: ${kindOf(report)}`;
const commentAt = (report: TimeOffFacts, isOfPeople: IsOfPeople) =>
  `${requestAt(report, isOfPeople)}: ${comment}`;

const workflow = (report: TimeOffFacts) => ({
  workflow: report.isCancellation ? 'Cancel Time Off Request' : timeOff,
});
const request = (report: TimeOffFacts) => ({
  ...workflow(report),
  subject: kindOf(report),
  77: report.guid,
  detail: report.payTypeName,
  status: report.statusOfRequest,
  recordId: report.requestId,
  person: report.userIdOfRequest,
});
const decided = (isApprove: boolean) => (isApprove ? approvedText : deniedText);
const reviewed = (report: TimeOffFacts, isDone: boolean, isOfPeople: IsOfPeople) => ({
  ...request(report),
  label: kindOf(report),
  where: commentAt(report, isOfPeople),
  outcome: outcomeText(isDone),
  leadsTo: requestAt(report, isOfPeople),
});
const promptAt = (report: TimeOffFacts) =>
  byHistory(report)
    ? `${peopleListLocation}: History: ${kindOf(report)}: ${comment}`
    : commentAt(report, () => false);

/**
 * Analytics events for time off requests. The firm's reports expect exactly these tags and
 * dimensions.
 */
export const timeOffAnalytics = analytics(
  { category: analyticsArea, area: 'Approvals: Time & Attendance' },
  {
    open: (report: TimeOffFacts & { isActionable: boolean }) =>
      requestOpeningRecords(
        taskOpeningDimensions(report, kindOf(report), listOf(report), requestAt(report, byOrigin)),
        [tagOf(156, report), tagOf(157, report)],
        workflow(report),
      ),
    decide: (report: TimeOffFacts, isDenied: boolean) => ({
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
    /** `wasIndividual`: true if each day was decided separately before the change. */
    changeMode: (report: TimeOffFacts, wasIndividual: boolean) => ({
      ...request(report),
      action: 'Change Request Approval Mode',
      label: wasIndividual ? 'Approve/Deny All Days' : 'Approve/Deny Individual Days',
      eventId: tagOf(160, report),
      where: requestAt(report, byHistory),
      control: 'Link',
      inside: requestDrawer,
      controlText: wasIndividual ? 'Switch to default view' : 'Approve Days Individually',
    }),
    decideByDay: (report: TimeOffFacts, approvals: readonly boolean[]) => {
      const approved = approvals.filter(Boolean).length;
      return {
        ...request(report),
        action: 'Partially Approve Request',
        label: kindOf(report),
        eventId: tagOf(161, report),
        where: requestAt(report, byOrigin),
        control: 'Button',
        inside: requestDrawer,
        summary: `${approved} Days Approved, ${approvals.length - approved} Days Denied`,
        controlText: 'Submit',
      };
    },
    showNotice: (
      report: TimeOffFacts,
      notice: { summary: string; text: string; isError: boolean },
    ) => ({
      ...request(report),
      action: notice.isError ? 'Error Displayed' : 'View Notification: Request Details',
      label: notice.summary,
      eventId: tagOf(162, report),
      where: requestAt(report, byOrigin),
      noticeText: notice.text,
      inside: requestDrawer,
    }),
    close: (report: TimeOffFacts, way: string) => ({
      ...request(report),
      action: 'Close Request Details',
      label: kindOf(report),
      eventId: tagOf(163, report),
      where: requestAt(report, byOrigin),
      control: way,
      leadsTo: listOf(report),
      inside: requestDrawer,
    }),
    withComment: (report: TimeOffFacts, isApprove: boolean, isDone: boolean) => ({
      ...reviewed(report, isDone, byOrigin),
      action: `${decided(isApprove)} Request: Comment Included With Review`,
      eventId: tagOf(164, report),
    }),
    withoutComment: (report: TimeOffFacts, isApprove: boolean, isDone: boolean) => ({
      ...reviewed(report, isDone, byHistory),
      action: `${decided(isApprove)} Request: Comment Not Included With Review`,
      eventId: tagOf(165, report),
    }),
    asked: (report: TimeOffFacts, way: string) => ({
      ...workflow(report),
      ...leavePromptDimensions.shown(way),
      eventId: tagOf(166, report),
      where: commentAt(report, byHistory),
    }),
    answered: (report: TimeOffFacts, stays: boolean) => ({
      ...workflow(report),
      ...leavePromptDimensions.answered(stays),
      eventId: tagOf(stays ? 168 : 167, report),
      where: promptAt(report),
    }),
  },
);

export function timeOffFactsOf({
  facts,
  task,
  settled,
  record = settled,
}: TaskState<RequestedTimeOff>): TimeOffFacts {
  const { timeOffRequestID, affectedUserID, isCancellation = false } = task.TaskTypeObject;
  return {
    ...facts,
    requestId: timeOffRequestID,
    userIdOfRequest: affectedUserID,
    isCancellation: record?.isCancellation ?? isCancellation,
    payTypeName: record?.PayTypeName,
    statusOfRequest: record?.RequestStatus ?? facts.statusOfRequest,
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

export function timeOffUsageTracker(
  state: TaskState<RequestedTimeOff>,
): TaskUsageTracker<RequestedTimeOff, DeniedDays> {
  const report = timeOffFactsOf(state);
  return {
    trackOpening: (isActionable) => {
      timeOffAnalytics.open({ ...report, isActionable });
      if (isActionable && report.isCancellation) timeOffAnalytics.showNotice(report, cancelNotice);
    },
    trackLoadFailure: () => timeOffAnalytics.showNotice(report, failure),
    trackClosing: (way) => timeOffAnalytics.close(report, way),
    trackDecisionPress: (decision) => {
      const approvals = approvalsOf(decision);
      if (decision.isByDay) timeOffAnalytics.decideByDay(report, approvals);
      else timeOffAnalytics.decide(report, !approvals.includes(true));
    },
    commentTracker: {
      trackLeavePrompt: (way) => timeOffAnalytics.asked(report, way),
      trackLeaveAnswer: (stays) => timeOffAnalytics.answered(report, stays),
    },
    trackDecision: (decision, isDone) => {
      const told = decision.comment
        ? timeOffAnalytics.withComment
        : timeOffAnalytics.withoutComment;
      told(report, approvalsOf(decision).includes(true), isDone);
    },
  };
}
