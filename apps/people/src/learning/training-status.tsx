import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import type { Key } from '../texts/en';
import { dateText, dateWithin, relativeTimeText, type ShownTraining, timeText } from './trainings';

/**
 * The day on which a training is due, was completed or takes place. Urgent trainings are
 * highlighted.
 */
export function TrainingStatus({ training, testId }: { training: ShownTraining; testId: string }) {
  const text = useText<Key>();
  const { overdue, dueSoon } = training.display;
  const status = statusTextOf(training, text);
  if (overdue)
    return (
      <QelStatusIndicator statusType="ERROR" text={status} autoId={`${testId}.icon.overdue`} />
    );
  if (dueSoon)
    return (
      <QelStatusIndicator statusType="WARNING" text={status} autoId={`${testId}.icon.warning`} />
    );
  return status;
}

function statusTextOf(
  training: ShownTraining,
  text: (key: Key, ...args: unknown[]) => string,
): string {
  const { dueDate, completedDate, liveTraining, display, employeeView } = training;
  if (completedDate) return text('people.training.completed', dateWithin(completedDate));
  if (liveTraining && !dueDate)
    return text(employeeView ? 'people.training.noSession' : 'people.training.toSelect');
  if (!dueDate) return text('people.training.noDueDate');
  if (liveTraining) {
    const date = dateText(dueDate);
    const within = dateWithin(dueDate);
    // In English, words such as "today" must not follow "on".
    return text(
      date === within ? 'people.training.live' : 'people.training.liveNear',
      within,
      timeText(dueDate),
    );
  }
  if (display.overdue) return text('people.training.overdue', relativeTimeText(dueDate));
  return text(
    'people.training.due',
    display.dueSoon ? relativeTimeText(dueDate) : dateText(dueDate),
  );
}
