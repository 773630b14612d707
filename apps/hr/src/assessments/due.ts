import { addDays, type Day } from '@vandrel/core/day';
import { dueDateStatuses } from '../data/assessment-codes';
import type {
  AssessmentToAcknowledge,
  AssignedAssessment,
  CompletedAssessment,
} from '../data/assessments';
import { type DueStatus, dueStatusOfDay } from '../reviews/model/days';
import { dayIn } from '../reviews/model/local-time';

const dueStatuses: Partial<Record<string, DueStatus | 'none'>> = {
  [dueDateStatuses.notDue]: 'none',
  [dueDateStatuses.overdue]: 'overdue',
  [dueDateStatuses.today]: 'today',
  [dueDateStatuses.tomorrow]: 'tomorrow',
  [dueDateStatuses.thisWeek]: 'week',
};

export interface Deadline {
  day: Day | undefined;
  due: DueStatus | undefined;
}

/** Returns the deadline. If the service sends no due status, or an unknown one, the day decides. */
export function deadlineOf({
  dueDateStatus = '',
  endDate,
}: Pick<AssignedAssessment, 'endDate'> & { dueDateStatus?: string }): Deadline {
  const day = dayIn(endDate);
  const due = dueStatuses[dueDateStatus] ?? (day ? dueStatusOfDay(day) : undefined);
  return { day, due: due === 'none' ? undefined : due };
}

/**
 * The last day on which the reviewee can acknowledge the assessment. The period starts on the first
 * day on which they could read it.
 */
export function acknowledgmentDeadline({
  effectiveVisibilityDate,
  acknowledgmentPeriodValue = 0,
}: Pick<
  AssessmentToAcknowledge | CompletedAssessment,
  'effectiveVisibilityDate' | 'acknowledgmentPeriodValue'
>): Deadline {
  const first = dayIn(effectiveVisibilityDate);
  const day = first && addDays(first, acknowledgmentPeriodValue);
  return { day, due: day ? dueStatusOfDay(day) : undefined };
}

/** The color of the deadline's alert, as the reports name it. */
export function alertColor({ due }: Deadline): string {
  if (!due) return 'No Alert';
  return due === 'week' ? 'Orange' : 'Red';
}
