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
  147: unknown,
});
const handled = (report: AdjustmentReport) => ({
  label: adjustment,
  32: request,
  75: report.typeOfTask,
  92: list,
  147: unknown,
  152: report.requestId,
});
const edited = ({ typeOfTask }: AdjustmentReport) => ({
  label: typeOfTask,
  32: editing,
  34: 'Button',
  75: typeOfTask,
  127: unknown,
  185: origin,
});

/** What administrators do with pay adjustments that employees have entered. Tags and dimensions are those that the firm's statistics read. */
export const adjustmentAnalytics = analytics(
  { category: area, 31: 'Tasks: Time & Attendance', 200: adjustment },
  {
    openTask: (report: AdjustmentReport & { isActionable: boolean }) => ({
      ...opened(report),
      category: 'Tasks',
      5: tag(233),
      34: 'Link',
      170: 'Review',
    }),
    open: (report: AdjustmentReport & { isActionable: boolean }) => ({
      ...opened(report),
      5: tag(234),
    }),
    acknowledge: (report: AdjustmentReport, isDone: boolean) => ({
      ...handled(report),
      action: 'Acknowledge Action Item',
      5: tag(235),
      33: outcome(isDone, 'Failure'),
      34: 'Button',
      127: due(report),
      170: 'Acknowledge',
    }),
    edit: (report: AdjustmentReport) => ({
      ...edited(report),
      action: 'Edit Pay Adjustment: Initiate',
      5: tag(236),
      32: request,
      92: editing,
      147: unknown,
      170: 'Edit',
    }),
    /** `isByButton`: also when something has been changed; else it was closed in another way. */
    cancel: (report: AdjustmentReport, isByButton: boolean) => ({
      ...edited(report),
      action: 'Edit Pay Adjustment: Cancel',
      5: tag(237),
      92: isByButton ? request : 'Tasks: Task Stage: Time & Attendance Tasks',
      170: 'Cancel',
    }),
    save: (report: AdjustmentReport, isDone: boolean) => ({
      ...edited(report),
      action: 'Edit Pay Adjustment: Save',
      5: tag(238),
      33: outcome(isDone, 'Failure'),
      92: request,
      170: 'Save',
    }),
    asked: (report: AdjustmentReport, way: string) => ({
      ...prompt.shown(way),
      action: 'Edit Pay Adjustment: Dirty Prompt Displayed',
      5: tag(239),
      32: editing,
      75: report.typeOfTask,
    }),
    answered: (stays: boolean) => ({
      ...prompt.answered(stays),
      action: 'Edit Pay Adjustment: Dirty Prompt Selection',
      5: tag(stays ? 241 : 240),
      32: editing,
    }),
    close: (report: AdjustmentReport, way: string) => ({
      ...handled(report),
      action: 'Close Action Item Details',
      5: tag(242),
      34: way,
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
