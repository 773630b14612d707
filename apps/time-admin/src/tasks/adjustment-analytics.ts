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

const openingDimensions = (facts: AdjustmentFacts & { isActionable: boolean }) => ({
  ...taskOpeningDimensions(facts, adjustment, {
    listLocation: taskListLocation,
    drawerLocation: request,
  }),
  action: 'View Action Item Details',
  status: unknown,
});
const taskDimensions = (facts: AdjustmentFacts) => ({
  label: adjustment,
  where: request,
  subject: facts.typeOfTask,
  leadsTo: taskListLocation,
  status: unknown,
  recordId: facts.requestId,
});
const editDimensions = ({ typeOfTask }: AdjustmentFacts) => ({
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
    openTask: (facts: AdjustmentFacts & { isActionable: boolean }) => ({
      ...openingDimensions(facts),
      category: 'Tasks',
      eventId: tag(233),
      control: 'Link',
      controlText: 'Review',
    }),
    open: (facts: AdjustmentFacts & { isActionable: boolean }) => ({
      ...openingDimensions(facts),
      eventId: tag(234),
    }),
    acknowledge: (facts: AdjustmentFacts, isDone: boolean) => ({
      ...taskDimensions(facts),
      action: 'Acknowledge Action Item',
      eventId: tag(235),
      outcome: outcomeText(isDone, 'Failure'),
      control: 'Button',
      detail: dueDaysText(facts),
      controlText: 'Acknowledge',
    }),
    edit: (facts: AdjustmentFacts) => ({
      ...editDimensions(facts),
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
    cancel: (facts: AdjustmentFacts, { isByButton }: { isByButton: boolean }) => ({
      ...editDimensions(facts),
      action: 'Edit Pay Adjustment: Cancel',
      eventId: tag(237),
      leadsTo: isByButton ? request : 'Tasks: Task Stage: Time & Attendance Tasks',
      controlText: 'Cancel',
    }),
    save: (facts: AdjustmentFacts, isDone: boolean) => ({
      ...editDimensions(facts),
      action: 'Edit Pay Adjustment: Save',
      eventId: tag(238),
      outcome: outcomeText(isDone, 'Failure'),
      leadsTo: request,
      controlText: 'Save',
    }),
    leavePromptShown: (facts: AdjustmentFacts, buttonText: string) => ({
      ...leavePromptDimensions.shown(buttonText),
      action: 'Edit Pay Adjustment: Dirty Prompt Displayed',
      eventId: tag(239),
      where: editing,
      subject: facts.typeOfTask,
    }),
    leavePromptAnswered: (stays: boolean) => ({
      ...leavePromptDimensions.answered(stays),
      action: 'Edit Pay Adjustment: Dirty Prompt Selection',
      eventId: tag(stays ? 241 : 240),
      where: editing,
    }),
    close: (facts: AdjustmentFacts, buttonText: string) => ({
      ...taskDimensions(facts),
      action: 'Close Action Item Details',
      eventId: tag(242),
      control: buttonText,
    }),
  },
);

export function adjustmentFactsOf({
  facts,
  record,
  task,
}: TaskState<AdjustmentToReview>): AdjustmentFacts {
  const { payAdjustmentDataID, affectedUserID } = task.TaskTypeObject;
  const ids = [payAdjustmentDataID, task.CustomerID, record?.PayAdjustmentID, affectedUserID];
  return { ...facts, typeOfTask: record?.PayAdjustmentName, requestId: ids.join('-') };
}

export function adjustmentUsageTracker(
  state: TaskState<AdjustmentToReview>,
): TaskUsageTracker<AdjustmentToReview> {
  const facts = adjustmentFactsOf(state);
  return {
    trackOpening: (isActionable) => {
      if (!isActionable) return;
      adjustmentAnalytics.openTask({ ...facts, isActionable });
      adjustmentAnalytics.open({ ...facts, isActionable });
    },
    trackClosing: (buttonText) => adjustmentAnalytics.close(facts, buttonText),
    trackDecision: (_decision, isDone) => adjustmentAnalytics.acknowledge(facts, isDone),
  };
}
