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
const ofPeople = `${peopleListLocation}: Buyout`;
const commentOfPeople = `${ofPeople}: Request Comment Option`;
const history = 'People: People List: Time Off Management: Request History';
const request = `${taskListLocation}: ${buyout}`;
const decision = `${request}: Approval/Denial`;

const isOfPeople = ({ openedFrom }: TaskFacts) => openedFrom === 'REQUEST';
const known = (report: BuyoutFacts) => ({
  subject: buyout,
  77: report.guid,
  status: report.statusOfRequest,
  recordId: report.requestId,
  person: report.empId,
});
const decided = (report: BuyoutFacts) => ({
  ...known(report),
  label: buyout,
  where: isOfPeople(report) ? ofPeople : `${taskListLocation}: Buyout`,
  control: 'Button',
  leadsTo: isOfPeople(report) ? commentOfPeople : decision,
  inside: requestDrawer,
});
const commented = (report: BuyoutFacts, isDone: boolean) => ({
  ...known(report),
  label: buyout,
  where: isOfPeople(report) ? commentOfPeople : decision,
  outcome: outcomeText(isDone, 'Failure'),
  leadsTo: isOfPeople(report) ? ofPeople : request,
});
const asked = ({ isTOMRequestHistoryDrawer }: TaskFacts) => ({
  where: isTOMRequestHistoryDrawer ? `${history}: ${buyout}: Comment Option` : decision,
});

/**
 * Analytics events for requests to be paid for time off. The firm's reports expect exactly these
 * tags and dimensions.
 */
export const buyoutAnalytics = analytics(
  { category: analyticsArea, area: 'Approvals: Time & Attendance', workflow: buyout },
  {
    open: (report: BuyoutFacts & { isActionable: boolean }) => {
      const tags = [tag(220), tag(221)] as const;
      const [asTask, asRequest] = requestOpeningRecords(
        taskOpeningDimensions(report, buyout, taskListLocation, request),
        tags,
        {
          workflow: 'Time Off Request',
        },
      );
      // A request that is opened from an employee's history doesn't count as a task.
      const ofHistory = {
        where: `${history}: Time Off Requests`,
        leadsTo: `${history}: Buyout Requests`,
      };
      return report.isTOMRequestHistoryDrawer
        ? [{ ...asRequest, ...ofHistory }]
        : [asTask, asRequest];
    },
    approve: (report: BuyoutFacts) => ({
      ...decided(report),
      action: 'Approve Request Details',
      eventId: tag(222),
      controlText: approvedText,
    }),
    deny: (report: BuyoutFacts) => ({
      ...decided(report),
      action: 'Deny Request Details',
      eventId: tag(223),
      controlText: deniedText,
    }),
    close: (report: BuyoutFacts, way: string) => ({
      ...decided(report),
      action: 'Close Request Details',
      eventId: tag(225),
      control: way,
      leadsTo: isOfPeople(report) ? peopleListLocation : taskListLocation,
    }),
    withComment: (report: BuyoutFacts, isApprove: boolean, isDone: boolean) => ({
      ...commented(report, isDone),
      action: `${isApprove ? approvedText : deniedText} Request: Comment Included With Review`,
      eventId: tag(226),
    }),
    withoutComment: (report: BuyoutFacts, isApprove: boolean, isDone: boolean) => ({
      ...commented(report, isDone),
      action: `${isApprove ? approvedText : deniedText} Request: Comment Not Included With Review`,
      eventId: tag(227),
    }),
    asked: (report: BuyoutFacts, way: string) => ({
      ...asked(report),
      ...leavePromptDimensions.shown(way),
      eventId: tag(228),
    }),
    answered: (report: BuyoutFacts, stays: boolean) => ({
      ...asked(report),
      ...leavePromptDimensions.answered(stays),
      eventId: tag(stays ? 230 : 229),
    }),
  },
);

export function buyoutUsageTracker({
  facts: ofTask,
  record,
  task,
}: TaskState<BuyoutToDecide>): TaskUsageTracker<BuyoutToDecide> {
  const report: BuyoutFacts = {
    ...ofTask,
    requestId: task.TaskTypeObject.timeOffRequestID,
    empId: record?.EmployeeId,
    statusOfRequest: record?.RequestStatus ?? ofTask.statusOfRequest,
  };
  return {
    trackOpening: (isActionable) => buyoutAnalytics.open({ ...report, isActionable }),
    trackClosing: (way) => buyoutAnalytics.close(report, way),
    trackDecisionPress: ({ isApproved }) =>
      (isApproved ? buyoutAnalytics.approve : buyoutAnalytics.deny)(report),
    commentTracker: {
      trackLeavePrompt: (way) => buyoutAnalytics.asked(report, way),
      trackLeaveAnswer: (stays) => buyoutAnalytics.answered(report, stays),
    },
    trackDecision: ({ comment, isApproved }, isDone) => {
      const told = comment ? buyoutAnalytics.withComment : buyoutAnalytics.withoutComment;
      told(report, isApproved, isDone);
    },
  };
}
