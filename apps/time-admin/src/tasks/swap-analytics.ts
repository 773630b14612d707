import { analytics } from '@vandrel/framework/analytics';
import { type ShiftToDecide, taskTypes } from '@vandrel/time/tasks';
import {
  area,
  denied,
  granted,
  list,
  openedTwice,
  outcome,
  requestDrawer,
  type TaskReport,
  type TaskReports,
  type TaskState,
  viewed,
} from './task-analytics';
import { swapOf } from './task-context';

export interface SwapReport extends TaskReport {
  /** Others want a shift; else somebody offers one. */
  isPickUp: boolean;
  userIdOfRequest?: number;
  /** Of whoever offers it. */
  empId?: string;
  numberOfRequesters?: number;
}

const pickUp = 'Pickup Shift Request';
const post = 'Post Shift Request';
const overtime = 'Shift Approval May Result in Overtime';
const tag = (event: number) => `TAA:0${event}:20210525`;
const laterTag = (event: number) => `TAA:0${event}:20210916`;
const kindOf = ({ isPickUp }: SwapReport) => (isPickUp ? pickUp : post);
const requestAt = (report: SwapReport) => `${list}: ${kindOf(report)}`;

const known = (report: SwapReport) => ({
  label: kindOf(report),
  where: requestAt(report),
  75: kindOf(report),
  77: report.guid,
  inside: requestDrawer,
  status: report.statusOfRequest,
  152: report.requestId,
  person: report.userIdOfRequest,
});
const requesters = ({ isPickUp, numberOfRequesters }: SwapReport) => ({ shown: isPickUp ? `${numberOfRequesters} Requesters` : null });
const notified = (report: SwapReport, notice: string) => ({
  ...known(report),
  action: 'View Notification: Request Details',
  label: notice,
  106: notice,
});
const decided = (report: SwapReport, isDone: boolean) => ({
  ...known(report),
  ...requesters(report),
  outcome: outcome(isDone),
  control: 'Button',
  leadsTo: list,
});
/** What only shifts have that others want. */
const ofPickUp = (report: SwapReport) => ({
  where: `${list}: ${pickUp}`,
  75: pickUp,
  77: report.guid,
  inside: requestDrawer,
  152: report.requestId,
});
const warned = (report: SwapReport, warning: string) => ({
  ...ofPickUp(report),
  label: overtime,
  message: warning,
  person: report.userIdOfRequest,
});
const shifts = (count: number) => `${count} Shifts Available`;
const opened = (report: SwapReport & { isActionable: boolean }, tags: readonly [string, string]) =>
  openedTwice(viewed(report, kindOf(report), list, requestAt(report)), tags);

/** What administrators do with shifts that change hands. Tags and dimensions are those that the firm's statistics read. */
export const swapAnalytics = analytics(
  { category: area, area: 'Approvals: Time & Attendance', workflow: 'Shift Swap' },
  {
    openPickUp: (report: SwapReport & { isActionable: boolean }) => opened(report, [tag(184), tag(185)]),
    openPosted: (report: SwapReport & { isActionable: boolean }) => opened(report, [tag(196), tag(197)]),
    estimateWages: (report: SwapReport, isDone: boolean) => ({
      ...known(report),
      ...requesters(report),
      action: 'Calculate Estimated Wages',
      eventId: tag(report.isPickUp ? 259 : 260),
      outcome: outcome(isDone),
    }),
    tellOfPickUp: (report: SwapReport, notice: string) => ({
      ...notified(report, notice),
      eventId: tag(188),
      inside: 'Request Details Drawer',
    }),
    tellOfPosted: (report: SwapReport, notice: string) => ({ ...notified(report, notice), eventId: tag(200), person: report.empId }),
    approve: (report: SwapReport, isDone: boolean) => ({
      ...decided(report, isDone),
      action: 'Approve Request Details',
      eventId: tag(report.isPickUp ? 186 : 198),
      controlText: granted,
    }),
    deny: (report: SwapReport, isDone: boolean) => ({
      ...decided(report, isDone),
      action: 'Deny Request Details',
      eventId: tag(report.isPickUp ? 187 : 199),
      controlText: denied,
    }),
    close: (report: SwapReport, way: string) => ({
      ...known(report),
      action: 'Close Request Details',
      eventId: tag(report.isPickUp ? 189 : 201),
      control: way,
      leadsTo: list,
    }),
    warned: (report: SwapReport, warning: string) => ({
      ...warned(report, warning),
      action: 'Warning Displayed',
      eventId: laterTag(261),
    }),
    answered: (report: SwapReport, warning: string, isApproved: boolean) => ({
      ...warned(report, warning),
      action: 'Warning Selection',
      eventId: laterTag(262),
      127: isApproved ? 'Continue' : 'Do Not Continue',
      controlText: isApproved ? 'Yes' : 'No',
    }),
    multipleShiftsAvailable: (report: SwapReport, numberOfShifts: number) => ({
      ...ofPickUp(report),
      action: 'View Notification: Request Details',
      106: openShiftMessage(numberOfShifts),
      label: 'Multiple Shifts Available',
      eventId: laterTag(263),
      127: shifts(numberOfShifts),
      person: 'Unknown',
    }),
    openTooltip: (report: SwapReport, numberOfShifts: number, requesterId: number) => ({
      ...ofPickUp(report),
      action: 'Open Tooltip',
      label: 'Maximum Number of Employees Reached for Open Shift',
      eventId: laterTag(264),
      106: 'Maximum number reached',
      127: shifts(numberOfShifts),
      person: requesterId,
    }),
  },
);

/** As the statistics know it, in whichever language it shows. */
function openShiftMessage(count: number): string {
  const others = 'All unselected requesters will automatically be denied upon approval.';
  if (count === 1) return `There is 1 shift available. Select a requester you want to approve. ${others}`;
  return `There are ${count} shifts available. Select up to ${count} requesters you want to approve. ${others}`;
}

export function swapReportOf({ report, record, task }: TaskState<ShiftToDecide>): SwapReport {
  return {
    ...report,
    isPickUp: task.TaskType === taskTypes.SCHEDULE_SWAP_PICK,
    requestId: swapOf(task).requestId,
    userIdOfRequest: task.TaskTypeObject.affectedUserID,
    empId: record?.Poster?.EmpIdentifier,
    numberOfRequesters: record?.Requesters?.length,
  };
}

export function swapReports(state: TaskState<ShiftToDecide>): TaskReports<ShiftToDecide> {
  const report = swapReportOf(state);
  const shiftsToHave = state.record?.NumberOfShifts;
  return {
    opened: (isActionable) => {
      if (!report.isPickUp) return swapAnalytics.openPosted({ ...report, isActionable });
      swapAnalytics.openPickUp({ ...report, isActionable });
      if (shiftsToHave) swapAnalytics.multipleShiftsAvailable(report, shiftsToHave);
    },
    closed: (way) => swapAnalytics.close(report, way),
    warned: (warning) => swapAnalytics.warned(report, warning),
    confirmed: (warning, isMeant) => swapAnalytics.answered(report, warning, isMeant),
    decided: ({ isApproved }, isDone) => (isApproved ? swapAnalytics.approve : swapAnalytics.deny)(report, isDone),
  };
}
