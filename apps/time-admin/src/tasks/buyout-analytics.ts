import { analytics } from '@vandrel/framework/analytics';
import type { BuyoutToDecide } from '@vandrel/time/tasks';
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

export interface BuyoutFacts extends TaskFacts {
  empId?: string;
}

const buyout = 'Buyout Request';
const tag = (event: number) => `TAA:0${event}:20210525`;
const peopleListRequest = `${peopleListLocation}: Buyout`;
const peopleListComment = `${peopleListRequest}: Request Comment Option`;
const history = 'People: People List: Time Off Management: Request History';
const request = `${taskListLocation}: ${buyout}`;
const decision = `${request}: Approval/Denial`;

const isFromPeopleList = ({ openedFrom }: TaskFacts) => openedFrom === 'REQUEST';
const buyoutDimensions = (facts: BuyoutFacts) => ({
  subject: buyout,
  77: facts.guid,
  status: facts.statusOfRequest,
  recordId: facts.requestId,
  person: facts.empId,
});
const decisionDimensions = (facts: BuyoutFacts) => ({
  ...buyoutDimensions(facts),
  label: buyout,
  where: isFromPeopleList(facts) ? peopleListRequest : `${taskListLocation}: Buyout`,
  control: 'Button',
  leadsTo: isFromPeopleList(facts) ? peopleListComment : decision,
  inside: requestDrawer,
});
const commentDimensions = (facts: BuyoutFacts, isDone: boolean) => ({
  ...buyoutDimensions(facts),
  label: buyout,
  where: isFromPeopleList(facts) ? peopleListComment : decision,
  outcome: outcomeText(isDone, 'Failure'),
  leadsTo: isFromPeopleList(facts) ? peopleListRequest : request,
});
const leavePromptLocation = ({ isTOMRequestHistoryDrawer }: TaskFacts) => ({
  where: isTOMRequestHistoryDrawer ? `${history}: ${buyout}: Comment Option` : decision,
});

/**
 * Analytics events for requests to be paid for time off. The firm's reports expect exactly these
 * tags and dimensions.
 */
export const buyoutAnalytics = analytics(
  { category: analyticsArea, area: 'Approvals: Time & Attendance', workflow: buyout },
  {
    open: (facts: BuyoutFacts & { isActionable: boolean }) => {
      const [taskRecord, requestRecord] = requestOpeningRecords(
        taskOpeningDimensions(facts, buyout, {
          listLocation: taskListLocation,
          drawerLocation: request,
        }),
        { taskTag: tag(220), requestTag: tag(221) },
        { workflow: 'Time Off Request' },
      );
      if (!facts.isTOMRequestHistoryDrawer) return [taskRecord, requestRecord];
      // A request that is opened from an employee's history doesn't count as a task.
      const historyLocations = {
        where: `${history}: Time Off Requests`,
        leadsTo: `${history}: Buyout Requests`,
      };
      return [{ ...requestRecord, ...historyLocations }];
    },
    approve: (facts: BuyoutFacts) => ({
      ...decisionDimensions(facts),
      action: 'Approve Request Details',
      eventId: tag(222),
      controlText: approvedText,
    }),
    deny: (facts: BuyoutFacts) => ({
      ...decisionDimensions(facts),
      action: 'Deny Request Details',
      eventId: tag(223),
      controlText: deniedText,
    }),
    close: (facts: BuyoutFacts, buttonText: string) => ({
      ...decisionDimensions(facts),
      action: 'Close Request Details',
      eventId: tag(225),
      control: buttonText,
      leadsTo: isFromPeopleList(facts) ? peopleListLocation : taskListLocation,
    }),
    withComment: (facts: BuyoutFacts, isApprove: boolean, isDone: boolean) => ({
      ...commentDimensions(facts, isDone),
      action: `${isApprove ? approvedText : deniedText} Request: Comment Included With Review`,
      eventId: tag(226),
    }),
    withoutComment: (facts: BuyoutFacts, isApprove: boolean, isDone: boolean) => ({
      ...commentDimensions(facts, isDone),
      action: `${isApprove ? approvedText : deniedText} Request: Comment Not Included With Review`,
      eventId: tag(227),
    }),
    leavePromptShown: (facts: BuyoutFacts, buttonText: string) => ({
      ...leavePromptLocation(facts),
      ...leavePromptDimensions.shown(buttonText),
      eventId: tag(228),
    }),
    leavePromptAnswered: (facts: BuyoutFacts, stays: boolean) => ({
      ...leavePromptLocation(facts),
      ...leavePromptDimensions.answered(stays),
      eventId: tag(stays ? 230 : 229),
    }),
  },
);

export function buyoutUsageTracker({
  facts: taskFacts,
  record,
  task,
}: TaskState<BuyoutToDecide>): TaskUsageTracker<BuyoutToDecide> {
  const facts: BuyoutFacts = {
    ...taskFacts,
    requestId: task.TaskTypeObject.timeOffRequestID,
    empId: record?.EmployeeId,
    statusOfRequest: record?.RequestStatus ?? taskFacts.statusOfRequest,
  };
  return {
    trackOpening: (isActionable) => buyoutAnalytics.open({ ...facts, isActionable }),
    trackClosing: (buttonText) => buyoutAnalytics.close(facts, buttonText),
    trackDecisionPress: ({ isApproved }) =>
      (isApproved ? buyoutAnalytics.approve : buyoutAnalytics.deny)(facts),
    commentTracker: {
      trackLeavePrompt: (buttonText) => buyoutAnalytics.leavePromptShown(facts, buttonText),
      trackLeaveAnswer: (stays) => buyoutAnalytics.leavePromptAnswered(facts, stays),
    },
    trackDecision: ({ comment, isApproved }, isDone) => {
      const track = comment ? buyoutAnalytics.withComment : buyoutAnalytics.withoutComment;
      track(facts, isApproved, isDone);
    },
  };
}
