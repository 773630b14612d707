import '../application-cells.css';
import { dayOf, today } from '@vandrel/core/day';
import { standardFormatName } from '@vandrel/core/person-name';
import { httpStatusOf, isMissing } from '@vandrel/framework/errors';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { sortBy } from 'es-toolkit';
import { candidateService } from '../client';
import { taskSource } from '../codes';
import { openCandidate } from '../open-candidate';
import type { FeedbackTask } from '../records';
import type { Key } from '../texts/en';

/**
 * Returns the user's feedback tasks, the most urgent first. Returns none if the company doesn't
 * have hiring.
 */
export async function loadTasks(caid: string): Promise<FeedbackTask[]> {
  const tasks = await candidateService.tasks({ caid }).catch((error) => {
    if (httpStatusOf(error) !== 403 && !isMissing(error)) throw error;
    return [];
  });
  const namedTasks = tasks.map((task) => ({
    ...task,
    candidateName: standardFormatName(task.candidateName),
  }));
  // Tasks without a due date come last.
  return sortBy(namedTasks, [({ dueDate }) => dueDate ?? '9', 'requestedOn']);
}

export const openTask = (
  caid: string,
  { applicantId, jobPostId, candidateName }: FeedbackTask,
): Promise<boolean> =>
  openCandidate({
    qelCaid: caid,
    applicantId,
    job: { id: jobPostId },
    source: taskSource,
    applicantName: candidateName,
  });

/** `isNamed` means that a label above already says that this is the due date. */
export function Due({ row: { dueDate }, isNamed }: { row: FeedbackTask; isNamed?: boolean }) {
  const text = useText<Key>();
  const dates = useDates();
  if (!dueDate) return null;
  if (dayOf(dueDate) < today())
    return <QelStatusIndicator statusType="ERROR" text="candidates.tasks.overdue" />;
  return isNamed ? (
    dates.day(dueDate)
  ) : (
    <small>{text('candidates.tasks.dueOn', dates.day(dueDate))}</small>
  );
}
