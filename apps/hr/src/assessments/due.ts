import { addDays, type Day } from '@vandrel/core/day';
import { dueDateStatuses } from '../data/assessment-codes';
import type { AssessmentToAcknowledge, AssignedAssessment, CompletedAssessment } from '../data/assessments';
import { type DueStatus, dueStatusOfDay } from '../reviews/model/days';
import { dayIn } from '../reviews/model/local-time';

const dues: Partial<Record<string, DueStatus | 'none'>> = {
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

/** Where the service doesn’t say how near it is, or in other words, the day tells. */
export function deadlineOf({ dueDateStatus = '', endDate }: Pick<AssignedAssessment, 'endDate'> & { dueDateStatus?: string }): Deadline {
  const day = dayIn(endDate);
  const due = dues[dueDateStatus] ?? (day ? dueStatusOfDay(day) : undefined);
  return { day, due: due === 'none' ? undefined : due };
}

/** By when somebody says that they have read it, so many days after they could do so first. */
export function acknowledgmentDeadline({
  effectiveVisibilityDate,
  acknowledgmentPeriodValue = 0,
}: Pick<AssessmentToAcknowledge | CompletedAssessment, 'effectiveVisibilityDate' | 'acknowledgmentPeriodValue'>): Deadline {
  const first = dayIn(effectiveVisibilityDate);
  const day = first && addDays(first, acknowledgmentPeriodValue);
  return { day, due: day ? dueStatusOfDay(day) : undefined };
}

/** As reports tell how a deadline shows. */
export function alertColor({ due }: Deadline): string {
  if (!due) return 'No Alert';
  return due === 'week' ? 'Orange' : 'Red';
}
