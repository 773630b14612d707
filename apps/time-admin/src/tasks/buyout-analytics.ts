import { analytics } from '@vandrel/framework/analytics';
import type { BuyoutToDecide } from '@vandrel/time/tasks';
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

export interface BuyoutReport extends TaskReport {
  empId?: string;
}

const buyout = 'Buyout Request';
const tag = (event: number) => `TAA:0${event}:20210525`;
const ofPeople = `${peopleList}: Buyout`;
const commentOfPeople = `${ofPeople}: Request Comment Option`;
const history = 'People: People List: Time Off Management: Request History';
const request = `${list}: ${buyout}`;
const decision = `${request}: Approval/Denial`;

const isOfPeople = ({ openedFrom }: TaskReport) => openedFrom === 'REQUEST';
const known = (report: BuyoutReport) => ({
  75: buyout,
  77: report.guid,
  status: report.statusOfRequest,
  152: report.requestId,
  person: report.empId,
});
const decided = (report: BuyoutReport) => ({
  ...known(report),
  label: buyout,
  where: isOfPeople(report) ? ofPeople : `${list}: Buyout`,
  control: 'Button',
  leadsTo: isOfPeople(report) ? commentOfPeople : decision,
  inside: requestDrawer,
});
const commented = (report: BuyoutReport, isDone: boolean) => ({
  ...known(report),
  label: buyout,
  where: isOfPeople(report) ? commentOfPeople : decision,
  outcome: outcome(isDone, 'Failure'),
  leadsTo: isOfPeople(report) ? ofPeople : request,
});
const asked = ({ isTOMRequestHistoryDrawer }: TaskReport) => ({
  where: isTOMRequestHistoryDrawer ? `${history}: ${buyout}: Comment Option` : decision,
});

/** What administrators do with hours that somebody wants to be paid for. Tags and dimensions are those that the firm's statistics read. */
export const buyoutAnalytics = analytics(
  { category: area, area: 'Approvals: Time & Attendance', workflow: buyout },
  {
    open: (report: BuyoutReport & { isActionable: boolean }) => {
      const tags = [tag(220), tag(221)] as const;
      const [asTask, asRequest] = openedTwice(viewed(report, buyout, list, request), tags, { workflow: 'Time Off Request' });
      // In somebody’s history it is no task.
      const ofHistory = { where: `${history}: Time Off Requests`, leadsTo: `${history}: Buyout Requests` };
      return report.isTOMRequestHistoryDrawer ? [{ ...asRequest, ...ofHistory }] : [asTask, asRequest];
    },
    approve: (report: BuyoutReport) => ({
      ...decided(report),
      action: 'Approve Request Details',
      eventId: tag(222),
      controlText: granted,
    }),
    deny: (report: BuyoutReport) => ({ ...decided(report), action: 'Deny Request Details', eventId: tag(223), controlText: denied }),
    close: (report: BuyoutReport, way: string) => ({
      ...decided(report),
      action: 'Close Request Details',
      eventId: tag(225),
      control: way,
      leadsTo: isOfPeople(report) ? peopleList : list,
    }),
    withComment: (report: BuyoutReport, isApprove: boolean, isDone: boolean) => ({
      ...commented(report, isDone),
      action: `${isApprove ? granted : denied} Request: Comment Included With Review`,
      eventId: tag(226),
    }),
    withoutComment: (report: BuyoutReport, isApprove: boolean, isDone: boolean) => ({
      ...commented(report, isDone),
      action: `${isApprove ? granted : denied} Request: Comment Not Included With Review`,
      eventId: tag(227),
    }),
    asked: (report: BuyoutReport, way: string) => ({ ...asked(report), ...prompt.shown(way), eventId: tag(228) }),
    answered: (report: BuyoutReport, stays: boolean) => ({ ...asked(report), ...prompt.answered(stays), eventId: tag(stays ? 230 : 229) }),
  },
);

export function buyoutReports({ report: ofTask, record, task }: TaskState<BuyoutToDecide>): TaskReports<BuyoutToDecide> {
  const report: BuyoutReport = {
    ...ofTask,
    requestId: task.TaskTypeObject.timeOffRequestID,
    empId: record?.EmployeeId,
    statusOfRequest: record?.RequestStatus ?? ofTask.statusOfRequest,
  };
  return {
    opened: (isActionable) => buyoutAnalytics.open({ ...report, isActionable }),
    closed: (way) => buyoutAnalytics.close(report, way),
    pressed: ({ isApproved }) => (isApproved ? buyoutAnalytics.approve : buyoutAnalytics.deny)(report),
    comment: {
      asked: (way) => buyoutAnalytics.asked(report, way),
      answered: (stays) => buyoutAnalytics.answered(report, stays),
    },
    decided: ({ comment, isApproved }, isDone) => {
      const told = comment ? buyoutAnalytics.withComment : buyoutAnalytics.withoutComment;
      told(report, isApproved, isDone);
    },
  };
}
