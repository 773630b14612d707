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
const requestAt = (facts: SwapFacts) => `${taskListLocation}: ${kindOf(facts)}`;

const requestDimensions = (facts: SwapFacts) => ({
  label: kindOf(facts),
  where: requestAt(facts),
  subject: kindOf(facts),
  77: facts.guid,
  inside: requestDrawer,
  status: facts.statusOfRequest,
  recordId: facts.requestId,
  person: facts.userIdOfRequest,
});
const requesterDimensions = ({ isPickUp, numberOfRequesters }: SwapFacts) => ({
  shown: isPickUp ? `${numberOfRequesters} Requesters` : null,
});
const noticeDimensions = (facts: SwapFacts, notice: string) => ({
  ...requestDimensions(facts),
  action: 'View Notification: Request Details',
  label: notice,
  noticeText: notice,
});
const decisionDimensions = (facts: SwapFacts, isDone: boolean) => ({
  ...requestDimensions(facts),
  ...requesterDimensions(facts),
  outcome: outcomeText(isDone),
  control: 'Button',
  leadsTo: taskListLocation,
});
/** Dimensions that only exist for open shifts. */
const pickUpDimensions = (facts: SwapFacts) => ({
  where: `${taskListLocation}: ${pickUp}`,
  subject: pickUp,
  77: facts.guid,
  inside: requestDrawer,
  recordId: facts.requestId,
});
const warningDimensions = (facts: SwapFacts, warning: string) => ({
  ...pickUpDimensions(facts),
  label: overtime,
  message: warning,
  person: facts.userIdOfRequest,
});
const availableShifts = (count: number) => `${count} Shifts Available`;
const openingRecords = (
  facts: SwapFacts & { isActionable: boolean },
  tags: { taskTag: string; requestTag: string },
) =>
  requestOpeningRecords(
    taskOpeningDimensions(facts, kindOf(facts), {
      listLocation: taskListLocation,
      drawerLocation: requestAt(facts),
    }),
    tags,
  );

/**
 * Analytics events for requests to swap or pick up shifts. The firm's reports expect exactly these
 * tags and dimensions.
 */
export const swapAnalytics = analytics(
  { category: analyticsArea, area: 'Approvals: Time & Attendance', workflow: 'Shift Swap' },
  {
    openPickUp: (facts: SwapFacts & { isActionable: boolean }) =>
      openingRecords(facts, { taskTag: tag(184), requestTag: tag(185) }),
    openPosted: (facts: SwapFacts & { isActionable: boolean }) =>
      openingRecords(facts, { taskTag: tag(196), requestTag: tag(197) }),
    estimateWages: (facts: SwapFacts, isDone: boolean) => ({
      ...requestDimensions(facts),
      ...requesterDimensions(facts),
      action: 'Calculate Estimated Wages',
      eventId: tag(facts.isPickUp ? 259 : 260),
      outcome: outcomeText(isDone),
    }),
    tellOfPickUp: (facts: SwapFacts, notice: string) => ({
      ...noticeDimensions(facts, notice),
      eventId: tag(188),
      inside: 'Request Details Drawer',
    }),
    tellOfPosted: (facts: SwapFacts, notice: string) => ({
      ...noticeDimensions(facts, notice),
      eventId: tag(200),
      person: facts.empId,
    }),
    approve: (facts: SwapFacts, isDone: boolean) => ({
      ...decisionDimensions(facts, isDone),
      action: 'Approve Request Details',
      eventId: tag(facts.isPickUp ? 186 : 198),
      controlText: approvedText,
    }),
    deny: (facts: SwapFacts, isDone: boolean) => ({
      ...decisionDimensions(facts, isDone),
      action: 'Deny Request Details',
      eventId: tag(facts.isPickUp ? 187 : 199),
      controlText: deniedText,
    }),
    close: (facts: SwapFacts, buttonText: string) => ({
      ...requestDimensions(facts),
      action: 'Close Request Details',
      eventId: tag(facts.isPickUp ? 189 : 201),
      control: buttonText,
      leadsTo: taskListLocation,
    }),
    warningShown: (facts: SwapFacts, warning: string) => ({
      ...warningDimensions(facts, warning),
      action: 'Warning Displayed',
      eventId: laterTag(261),
    }),
    warningAnswered: (facts: SwapFacts, warning: string, isApproved: boolean) => ({
      ...warningDimensions(facts, warning),
      action: 'Warning Selection',
      eventId: laterTag(262),
      detail: isApproved ? 'Continue' : 'Do Not Continue',
      controlText: isApproved ? 'Yes' : 'No',
    }),
    multipleShiftsAvailable: (facts: SwapFacts, numberOfShifts: number) => ({
      ...pickUpDimensions(facts),
      action: 'View Notification: Request Details',
      noticeText: openShiftMessage(numberOfShifts),
      label: 'Multiple Shifts Available',
      eventId: laterTag(263),
      detail: availableShifts(numberOfShifts),
      person: 'Unknown',
    }),
    openTooltip: (facts: SwapFacts, numberOfShifts: number, requesterId: number) => ({
      ...pickUpDimensions(facts),
      action: 'Open Tooltip',
      label: 'Maximum Number of Employees Reached for Open Shift',
      eventId: laterTag(264),
      noticeText: 'Maximum number reached',
      detail: availableShifts(numberOfShifts),
      person: requesterId,
    }),
  },
);

/** Returns the message for analytics, always in English. */
function openShiftMessage(count: number): string {
  const denial = 'All unselected requesters will automatically be denied upon approval.';
  if (count === 1)
    return `There is 1 shift available. Select a requester you want to approve. ${denial}`;
  return `There are ${count} shifts available. Select up to ${count} requesters you want to approve. ${denial}`;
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
  const facts = swapFactsOf(state);
  const numberOfShifts = state.record?.NumberOfShifts;
  return {
    trackOpening: (isActionable) => {
      if (!facts.isPickUp) return swapAnalytics.openPosted({ ...facts, isActionable });
      swapAnalytics.openPickUp({ ...facts, isActionable });
      if (numberOfShifts) swapAnalytics.multipleShiftsAvailable(facts, numberOfShifts);
    },
    trackClosing: (buttonText) => swapAnalytics.close(facts, buttonText),
    trackWarning: (warning) => swapAnalytics.warningShown(facts, warning),
    trackWarningAnswer: (warning, isConfirmed) =>
      swapAnalytics.warningAnswered(facts, warning, isConfirmed),
    trackDecision: ({ isApproved }, isDone) =>
      (isApproved ? swapAnalytics.approve : swapAnalytics.deny)(facts, isDone),
  };
}
