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

// Most events name the employee's list if the request was opened from any list of requests. The
// others do so only if it was opened from the employee's history.
const isFromRequestList = ({ openedFrom }: TaskFacts) => openedFrom === 'REQUEST';
const isFromHistory = ({ isTOMRequestHistoryDrawer }: TaskFacts) =>
  isTOMRequestHistoryDrawer === true;
type OriginTest = (facts: TaskFacts) => boolean;
const listOf = (facts: TimeOffFacts) =>
  isFromRequestList(facts) ? peopleListLocation : taskListLocation;
/**
 * Returns the location for analytics. Cancellations always have the same one, wherever they were
 * opened.
 */
const requestAt = (facts: TimeOffFacts, isFromPeopleList: OriginTest) => {
  const usesPeopleList = !facts.isCancellation && isFromPeopleList(facts);
  return `${usesPeopleList ? peopleListLocation : taskListLocation}: ${kindOf(facts)}`;
};
const commentAt = (facts: TimeOffFacts, isFromPeopleList: OriginTest) =>
  `${requestAt(facts, isFromPeopleList)}: ${comment}`;

const workflow = (facts: TimeOffFacts) => ({
  workflow: facts.isCancellation ? 'Cancel Time Off Request' : timeOff,
});
const request = (facts: TimeOffFacts) => ({
  ...workflow(facts),
  subject: kindOf(facts),
  77: facts.guid,
  detail: facts.payTypeName,
  status: facts.statusOfRequest,
  recordId: facts.requestId,
  person: facts.userIdOfRequest,
});
const decisionText = (isApprove: boolean) => (isApprove ? approvedText : deniedText);
const reviewed = (facts: TimeOffFacts, isDone: boolean, isFromPeopleList: OriginTest) => ({
  ...request(facts),
  label: kindOf(facts),
  where: commentAt(facts, isFromPeopleList),
  outcome: outcomeText(isDone),
  leadsTo: requestAt(facts, isFromPeopleList),
});
const promptAt = (facts: TimeOffFacts) =>
  isFromHistory(facts)
    ? `${peopleListLocation}: History: ${kindOf(facts)}: ${comment}`
    : commentAt(facts, isFromHistory);

/**
 * Analytics events for time off requests. The firm's reports expect exactly these tags and
 * dimensions.
 */
export const timeOffAnalytics = analytics(
  { category: analyticsArea, area: 'Approvals: Time & Attendance' },
  {
    open: (facts: TimeOffFacts & { isActionable: boolean }) =>
      requestOpeningRecords(
        taskOpeningDimensions(facts, kindOf(facts), {
          listLocation: listOf(facts),
          drawerLocation: requestAt(facts, isFromRequestList),
        }),
        { taskTag: tagOf(156, facts), requestTag: tagOf(157, facts) },
        workflow(facts),
      ),
    decide: (facts: TimeOffFacts, { isDenied }: { isDenied: boolean }) => ({
      ...request(facts),
      action: isDenied ? 'Deny Request Details' : 'Approve Request Details',
      label: kindOf(facts),
      eventId: tagOf(isDenied ? 159 : 158, facts),
      where: requestAt(facts, isFromRequestList),
      control: 'Button',
      leadsTo: commentAt(facts, isFromRequestList),
      inside: requestDrawer,
      controlText: decisionText(!isDenied),
    }),
    /** `wasIndividual`: true if each day was decided separately before the change. */
    changeMode: (facts: TimeOffFacts, wasIndividual: boolean) => ({
      ...request(facts),
      action: 'Change Request Approval Mode',
      label: wasIndividual ? 'Approve/Deny All Days' : 'Approve/Deny Individual Days',
      eventId: tagOf(160, facts),
      where: requestAt(facts, isFromHistory),
      control: 'Link',
      inside: requestDrawer,
      controlText: wasIndividual ? 'Switch to default view' : 'Approve Days Individually',
    }),
    decideByDay: (facts: TimeOffFacts, approvals: readonly boolean[]) => {
      const approved = approvals.filter(Boolean).length;
      return {
        ...request(facts),
        action: 'Partially Approve Request',
        label: kindOf(facts),
        eventId: tagOf(161, facts),
        where: requestAt(facts, isFromRequestList),
        control: 'Button',
        inside: requestDrawer,
        summary: `${approved} Days Approved, ${approvals.length - approved} Days Denied`,
        controlText: 'Submit',
      };
    },
    showNotice: (
      facts: TimeOffFacts,
      notice: { summary: string; text: string; isError: boolean },
    ) => ({
      ...request(facts),
      action: notice.isError ? 'Error Displayed' : 'View Notification: Request Details',
      label: notice.summary,
      eventId: tagOf(162, facts),
      where: requestAt(facts, isFromRequestList),
      noticeText: notice.text,
      inside: requestDrawer,
    }),
    close: (facts: TimeOffFacts, buttonText: string) => ({
      ...request(facts),
      action: 'Close Request Details',
      label: kindOf(facts),
      eventId: tagOf(163, facts),
      where: requestAt(facts, isFromRequestList),
      control: buttonText,
      leadsTo: listOf(facts),
      inside: requestDrawer,
    }),
    withComment: (facts: TimeOffFacts, isApprove: boolean, isDone: boolean) => ({
      ...reviewed(facts, isDone, isFromRequestList),
      action: `${decisionText(isApprove)} Request: Comment Included With Review`,
      eventId: tagOf(164, facts),
    }),
    withoutComment: (facts: TimeOffFacts, isApprove: boolean, isDone: boolean) => ({
      ...reviewed(facts, isDone, isFromHistory),
      action: `${decisionText(isApprove)} Request: Comment Not Included With Review`,
      eventId: tagOf(165, facts),
    }),
    leavePromptShown: (facts: TimeOffFacts, buttonText: string) => ({
      ...workflow(facts),
      ...leavePromptDimensions.shown(buttonText),
      eventId: tagOf(166, facts),
      where: commentAt(facts, isFromHistory),
    }),
    leavePromptAnswered: (facts: TimeOffFacts, stays: boolean) => ({
      ...workflow(facts),
      ...leavePromptDimensions.answered(stays),
      eventId: tagOf(stays ? 168 : 167, facts),
      where: promptAt(facts),
    }),
  },
);

export function timeOffFactsOf({
  facts,
  task,
  settledRecord,
  record = settledRecord,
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
  const facts = timeOffFactsOf(state);
  return {
    trackOpening: (isActionable) => {
      timeOffAnalytics.open({ ...facts, isActionable });
      if (isActionable && facts.isCancellation) timeOffAnalytics.showNotice(facts, cancelNotice);
    },
    trackLoadFailure: () => timeOffAnalytics.showNotice(facts, failure),
    trackClosing: (buttonText) => timeOffAnalytics.close(facts, buttonText),
    trackDecisionPress: (decision) => {
      const approvals = approvalsOf(decision);
      if (decision.isByDay) timeOffAnalytics.decideByDay(facts, approvals);
      else timeOffAnalytics.decide(facts, { isDenied: !approvals.includes(true) });
    },
    commentTracker: {
      trackLeavePrompt: (buttonText) => timeOffAnalytics.leavePromptShown(facts, buttonText),
      trackLeaveAnswer: (stays) => timeOffAnalytics.leavePromptAnswered(facts, stays),
    },
    trackDecision: (decision, isDone) => {
      const isApproved = approvalsOf(decision).includes(true);
      const track = decision.comment
        ? timeOffAnalytics.withComment
        : timeOffAnalytics.withoutComment;
      track(facts, isApproved, isDone);
    },
  };
}
