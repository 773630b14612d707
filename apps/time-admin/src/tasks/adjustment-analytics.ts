import { analytics } from '@vandrel/framework/analytics';
import type { AdjustmentToReview } from '@vandrel/time/tasks';
import { area, due, list, outcome, prompt, type TaskReport, type TaskReports, type TaskState, viewed } from './task-analytics';

export interface AdjustmentReport extends TaskReport {
  /** The name of what was adjusted, such as "Mileage". */
  typeOfTask?: string;
}

const adjustment = 'Pay Adjustment Request';
const tag = (event: number) => `TAA:0${event}:20210525`;
const request = `${list}: ${adjustment}`;
const editing = `${request}: Edit`;
const origin = 'Time & Attendance Tasks';
const unknown = 'Unknown';

const opened = (report: AdjustmentReport & { isActionable: boolean }) => ({
  ...viewed(report, adjustment, list, request),
  action: 'View Action Item Details',
  status: unknown,
});
const handled = (report: AdjustmentReport) => ({
  label: adjustment,
  where: request,
  75: report.typeOfTask,
  leadsTo: list,
  status: unknown,
  152: report.requestId,
});
const edited = ({ typeOfTask }: AdjustmentReport) => ({
  label: typeOfTask,
  where: editing,
  control: 'Button',
  75: typeOfTask,
  127: unknown,
  185: origin,
});

/** What administrators do with pay adjustments that employees have entered. Tags and dimensions are those that the firm's statistics read. */
export const adjustmentAnalytics = analytics(
  { category: area, area: 'Tasks: Time & Attendance', workflow: adjustment },
  {
    openTask: (report: AdjustmentReport & { isActionable: boolean }) => ({
      ...opened(report),
      category: 'Tasks',
      eventId: tag(233),
      control: 'Link',
      controlText: 'Review',
    }),
    open: (report: AdjustmentReport & { isActionable: boolean }) => ({
      ...opened(report),
      eventId: tag(234),
    }),
    acknowledge: (report: AdjustmentReport, isDone: boolean) => ({
      ...handled(report),
      action: 'Acknowledge Action Item',
      eventId: tag(235),
      outcome: outcome(isDone, 'Failure'),
      control: 'Button',
      127: due(report),
      controlText: 'Acknowledge',
    }),
    edit: (report: AdjustmentReport) => ({
      ...edited(report),
      action: 'Edit Pay Adjustment: Initiate',
      eventId: tag(236),
      where: request,
      leadsTo: editing,
      status: unknown,
      controlText: 'Edit',
    }),
    /** `isByButton`: also when something has been changed; else it was closed in another way. */
    cancel: (report: AdjustmentReport, isByButton: boolean) => ({
      ...edited(report),
      action: 'Edit Pay Adjustment: Cancel',
      eventId: tag(237),
      leadsTo: isByButton ? request : 'Tasks: Task Stage: Time & Attendance Tasks',
      controlText: 'Cancel',
    }),
    save: (report: AdjustmentReport, isDone: boolean) => ({
      ...edited(report),
      action: 'Edit Pay Adjustment: Save',
      eventId: tag(238),
      outcome: outcome(isDone, 'Failure'),
      leadsTo: request,
      controlText: 'Save',
    }),
    asked: (report: AdjustmentReport, way: string) => ({
      ...prompt.shown(way),
      action: 'Edit Pay Adjustment: Dirty Prompt Displayed',
      eventId: tag(239),
      where: editing,
      75: report.typeOfTask,
    }),
    answered: (stays: boolean) => ({
      ...prompt.answered(stays),
      action: 'Edit Pay Adjustment: Dirty Prompt Selection',
      eventId: tag(stays ? 241 : 240),
      where: editing,
    }),
    close: (report: AdjustmentReport, way: string) => ({
      ...handled(report),
      action: 'Close Action Item Details',
      eventId: tag(242),
      control: way,
    }),
  },
);

export function adjustmentReportOf({ report, record, task }: TaskState<AdjustmentToReview>): AdjustmentReport {
  const { payAdjustmentDataID, affectedUserID } = task.TaskTypeObject;
  return {
    ...report,
    typeOfTask: record?.PayAdjustmentName,
    requestId: [payAdjustmentDataID, task.CustomerID, record?.PayAdjustmentID, affectedUserID].join('-'),
  };
}

export function adjustmentReports(state: TaskState<AdjustmentToReview>): TaskReports<AdjustmentToReview> {
  const report = adjustmentReportOf(state);
  return {
    opened: (isActionable) => {
      if (!isActionable) return;
      adjustmentAnalytics.openTask({ ...report, isActionable });
      adjustmentAnalytics.open({ ...report, isActionable });
    },
    closed: (way) => adjustmentAnalytics.close(report, way),
    decided: (_decision, isDone) => adjustmentAnalytics.acknowledge(report, isDone),
  };
}
