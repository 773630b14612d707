import { analytics } from '@vandrel/framework/analytics';
import type { AdjustmentToReview } from '@vandrel/time/tasks';
import {
  analyticsArea,
  dueDaysText,
  leavePromptDimensions,
  outcomeText,
  type TaskFacts,
  type TaskState,
  type TaskUsageTracker,
  taskListLocation,
  taskOpeningDimensions,
} from './task-analytics';

export interface AdjustmentFacts extends TaskFacts {
  /** The name of the pay adjustment, such as "Mileage". */
  typeOfTask?: string;
}

const adjustment = 'Pay Adjustment Request';
const tag = (event: number) => `TAA:0${event}:20210525`;
const request = `${taskListLocation}: ${adjustment}`;
const editing = `${request}: Edit`;
const origin = 'Time & Attendance Tasks';
const unknown = 'Unknown';

const opened = (report: AdjustmentFacts & { isActionable: boolean }) => ({
  ...taskOpeningDimensions(report, adjustment, taskListLocation, request),
  action: 'View Action Item Details',
  status: unknown,
});
const handled = (report: AdjustmentFacts) => ({
  label: adjustment,
  where: request,
  subject: report.typeOfTask,
  leadsTo: taskListLocation,
  status: unknown,
  recordId: report.requestId,
});
const edited = ({ typeOfTask }: AdjustmentFacts) => ({
  label: typeOfTask,
  where: editing,
  control: 'Button',
  subject: typeOfTask,
  detail: unknown,
  source: origin,
});

/**
 * Analytics events for tasks about pay adjustments that employees have entered. The firm's reports
 * expect exactly these tags and dimensions.
 */
export const adjustmentAnalytics = analytics(
  { category: analyticsArea, area: 'Tasks: Time & Attendance', workflow: adjustment },
  {
    openTask: (report: AdjustmentFacts & { isActionable: boolean }) => ({
      ...opened(report),
      category: 'Tasks',
      eventId: tag(233),
      control: 'Link',
      controlText: 'Review',
    }),
    open: (report: AdjustmentFacts & { isActionable: boolean }) => ({
      ...opened(report),
      eventId: tag(234),
    }),
    acknowledge: (report: AdjustmentFacts, isDone: boolean) => ({
      ...handled(report),
      action: 'Acknowledge Action Item',
      eventId: tag(235),
      outcome: outcomeText(isDone, 'Failure'),
      control: 'Button',
      detail: dueDaysText(report),
      controlText: 'Acknowledge',
    }),
    edit: (report: AdjustmentFacts) => ({
      ...edited(report),
      action: 'Edit Pay Adjustment: Initiate',
      eventId: tag(236),
      where: request,
      leadsTo: editing,
      status: unknown,
      controlText: 'Edit',
    }),
    /**
     * `isByButton` is true for the "Cancel" button, even if there were changes. Otherwise the
     * drawer was closed in another way.
     */
    cancel: (report: AdjustmentFacts, isByButton: boolean) => ({
      ...edited(report),
      action: 'Edit Pay Adjustment: Cancel',
      eventId: tag(237),
      leadsTo: isByButton ? request : 'Tasks: Task Stage: Time & Attendance Tasks',
      controlText: 'Cancel',
    }),
    save: (report: AdjustmentFacts, isDone: boolean) => ({
      ...edited(report),
      action: 'Edit Pay Adjustment: Save',
      eventId: tag(238),
      outcome: outcomeText(isDone, 'Failure'),
      leadsTo: request,
      controlText: 'Save',
    }),
    asked: (report: AdjustmentFacts, way: string) => ({
      ...leavePromptDimensions.shown(way),
      action: 'Edit Pay Adjustment: Dirty Prompt Displayed',
      eventId: tag(239),
      where: editing,
      subject: report.typeOfTask,
    }),
    answered: (stays: boolean) => ({
      ...leavePromptDimensions.answered(stays),
      action: 'Edit Pay Adjustment: Dirty Prompt Selection',
      eventId: tag(stays ? 241 : 240),
      where: editing,
    }),
    close: (report: AdjustmentFacts, way: string) => ({
      ...handled(report),
      action: 'Close Action Item Details',
      eventId: tag(242),
      control: way,
    }),
  },
);

export function adjustmentFactsOf({
  facts,
  record,
  task,
}: TaskState<AdjustmentToReview>): AdjustmentFacts {
  const { payAdjustmentDataID, affectedUserID } = task.TaskTypeObject;
  return {
    ...facts,
    typeOfTask: record?.PayAdjustmentName,
    requestId: [payAdjustmentDataID, task.CustomerID, record?.PayAdjustmentID, affectedUserID].join(
      '-',
    ),
  };
}

export function adjustmentUsageTracker(
  state: TaskState<AdjustmentToReview>,
): TaskUsageTracker<AdjustmentToReview> {
  const report = adjustmentFactsOf(state);
  return {
    trackOpening: (isActionable) => {
      if (!isActionable) return;
      adjustmentAnalytics.openTask({ ...report, isActionable });
      adjustmentAnalytics.open({ ...report, isActionable });
    },
    trackClosing: (way) => adjustmentAnalytics.close(report, way),
    trackDecision: (_decision, isDone) => adjustmentAnalytics.acknowledge(report, isDone),
  };
}
