import { analytics } from '@vandrel/framework/analytics';
import { type ShiftToDecide, taskTypes } from '@vandrel/time/tasks';
import {
  analyticsArea,
  approvedText,
  deniedText,
  outcomeText,
  requestDrawer,
  requestOpeningRecords,
  type TaskFacts,
  type TaskState,
  type TaskUsageTracker,
  taskListLocation,
  taskOpeningDimensions,
} from './task-analytics';
import { swapReferenceOf } from './task-context';

export interface SwapFacts extends TaskFacts {
  /** True if other employees want an open shift. False if an employee offers their own. */
  isPickUp: boolean;
  userIdOfRequest?: number;
  /** The id of the employee who offers the shift. */
  empId?: string;
  numberOfRequesters?: number;
}

const pickUp = 'Pickup Shift Request';
const post = 'Post Shift Request';
const overtime = 'Shift Approval May Result in Overtime';
const tag = (event: number) => `TAA:0${event}:20210525`;
const laterTag = (event: number) => `TAA:0${event}:20210916`;
const kindOf = ({ isPickUp }: SwapFacts) => (isPickUp ? pickUp : post);
const requestAt = (report: SwapFacts) => `${taskListLocation}: ${kindOf(report)}`;

const known = (report: SwapFacts) => ({
  label: kindOf(report),
  where: requestAt(report),
  subject: kindOf(report),
  77: report.guid,
  inside: requestDrawer,
  status: report.statusOfRequest,
  recordId: report.requestId,
  person: report.userIdOfRequest,
});
const requesters = ({ isPickUp, numberOfRequesters }: SwapFacts) => ({
  shown: isPickUp ? `${numberOfRequesters} Requesters` : null,
});
const notified = (report: SwapFacts, notice: string) => ({
  ...known(report),
  action: 'View Notification: Request Details',
  label: notice,
  noticeText: notice,
});
const decided = (report: SwapFacts, isDone: boolean) => ({
  ...known(report),
  ...requesters(report),
  outcome: outcomeText(isDone),
  control: 'Button',
  leadsTo: taskListLocation,
});
/** Dimensions that only exist for open shifts. */
const ofPickUp = (report: SwapFacts) => ({
  where: `${taskListLocation}: ${pickUp}`,
  subject: pickUp,
  77: report.guid,
  inside: requestDrawer,
  recordId: report.requestId,
});
const warned = (report: SwapFacts, warning: string) => ({
  ...ofPickUp(report),
  label: overtime,
  message: warning,
  person: report.userIdOfRequest,
});
const shifts = (count: number) => `${count} Shifts Available`;
const opened = (report: SwapFacts & { isActionable: boolean }, tags: readonly [string, string]) =>
  requestOpeningRecords(
    taskOpeningDimensions(report, kindOf(report), taskListLocation, requestAt(report)),
    tags,
  );

/**
 * Analytics events for requests to swap or pick up shifts. The firm's reports expect exactly these
 * tags and dimensions.
 */
export const swapAnalytics = analytics(
  { category: analyticsArea, area: 'Approvals: Time & Attendance', workflow: 'Shift Swap' },
  {
    openPickUp: (report: SwapFacts & { isActionable: boolean }) =>
      opened(report, [tag(184), tag(185)]),
    openPosted: (report: SwapFacts & { isActionable: boolean }) =>
      opened(report, [tag(196), tag(197)]),
    estimateWages: (report: SwapFacts, isDone: boolean) => ({
      ...known(report),
      ...requesters(report),
      action: 'Calculate Estimated Wages',
      eventId: tag(report.isPickUp ? 259 : 260),
      outcome: outcomeText(isDone),
    }),
    tellOfPickUp: (report: SwapFacts, notice: string) => ({
      ...notified(report, notice),
      eventId: tag(188),
      inside: 'Request Details Drawer',
    }),
    tellOfPosted: (report: SwapFacts, notice: string) => ({
      ...notified(report, notice),
      eventId: tag(200),
      person: report.empId,
    }),
    approve: (report: SwapFacts, isDone: boolean) => ({
      ...decided(report, isDone),
      action: 'Approve Request Details',
      eventId: tag(report.isPickUp ? 186 : 198),
      controlText: approvedText,
    }),
    deny: (report: SwapFacts, isDone: boolean) => ({
      ...decided(report, isDone),
      action: 'Deny Request Details',
      eventId: tag(report.isPickUp ? 187 : 199),
      controlText: deniedText,
    }),
    close: (report: SwapFacts, way: string) => ({
      ...known(report),
      action: 'Close Request Details',
      eventId: tag(report.isPickUp ? 189 : 201),
      control: way,
      leadsTo: taskListLocation,
    }),
    warned: (report: SwapFacts, warning: string) => ({
      ...warned(report, warning),
      action: 'Warning Displayed',
      eventId: laterTag(261),
    }),
    answered: (report: SwapFacts, warning: string, isApproved: boolean) => ({
      ...warned(report, warning),
      action: 'Warning Selection',
      eventId: laterTag(262),
      detail: isApproved ? 'Continue' : 'Do Not Continue',
      controlText: isApproved ? 'Yes' : 'No',
    }),
    multipleShiftsAvailable: (report: SwapFacts, numberOfShifts: number) => ({
      ...ofPickUp(report),
      action: 'View Notification: Request Details',
      noticeText: openShiftMessage(numberOfShifts),
      label: 'Multiple Shifts Available',
      eventId: laterTag(263),
      detail: shifts(numberOfShifts),
      person: 'Unknown',
    }),
    openTooltip: (report: SwapFacts, numberOfShifts: number, requesterId: number) => ({
      ...ofPickUp(report),
      action: 'Open Tooltip',
      label: 'Maximum Number of Employees Reached for Open Shift',
      eventId: laterTag(264),
      noticeText: 'Maximum number reached',
      detail: shifts(numberOfShifts),
      person: requesterId,
    }),
  },
);

/** Returns the message for analytics, always in English. */
function openShiftMessage(count: number): string {
  const others = 'All unselected requesters will automatically be denied upon approval.';
  if (count === 1)
    return `There is 1 shift available. Select a requester you want to approve. ${others}`;
  return `There are ${count} shifts available. Select up to ${count} requesters you want to approve. ${others}`;
}

export function swapFactsOf({ facts, record, task }: TaskState<ShiftToDecide>): SwapFacts {
  return {
    ...facts,
    isPickUp: task.TaskType === taskTypes.SCHEDULE_SWAP_PICK,
    requestId: swapReferenceOf(task).requestId,
    userIdOfRequest: task.TaskTypeObject.affectedUserID,
    empId: record?.Poster?.EmpIdentifier,
    numberOfRequesters: record?.Requesters?.length,
  };
}

export function swapUsageTracker(state: TaskState<ShiftToDecide>): TaskUsageTracker<ShiftToDecide> {
  const report = swapFactsOf(state);
  const shiftsToHave = state.record?.NumberOfShifts;
  return {
    trackOpening: (isActionable) => {
      if (!report.isPickUp) return swapAnalytics.openPosted({ ...report, isActionable });
      swapAnalytics.openPickUp({ ...report, isActionable });
      if (shiftsToHave) swapAnalytics.multipleShiftsAvailable(report, shiftsToHave);
    },
    trackClosing: (way) => swapAnalytics.close(report, way),
    trackWarning: (warning) => swapAnalytics.warned(report, warning),
    trackWarningAnswer: (warning, isMeant) => swapAnalytics.answered(report, warning, isMeant),
    trackDecision: ({ isApproved }, isDone) =>
      (isApproved ? swapAnalytics.approve : swapAnalytics.deny)(report, isDone),
  };
}
