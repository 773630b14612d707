import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import type { Key } from '../texts/en';
import { dateText, dateWithin, relativeTo, type ShownTraining, timeText } from './trainings';

/** When a training is due, was done, or takes place. What is urgent stands out. */
export function TrainingStatus({ training, testId }: { training: ShownTraining; testId: string }) {
  const text = useText<Key>();
  const { dueDate, completedDate, liveTraining, display, employeeView } = training;
  if (completedDate) return text('people.training.completed', dateWithin(completedDate));
  if (liveTraining && !dueDate) return text(employeeView ? 'people.training.noSession' : 'people.training.toSelect');
  if (liveTraining && dueDate) return text('people.training.live', dateText(dueDate), timeText(dueDate));
  if (!dueDate) return text('people.training.noDueDate');
  const soon = relativeTo(dueDate);
  if (display.overdue)
    return <QelStatusIndicator statusType="ERROR" text={text('people.training.overdue', soon)} autoId={`${testId}.icon.overdue`} />;
  if (display.dueSoon)
    return <QelStatusIndicator statusType="WARNING" text={text('people.training.due', soon)} autoId={`${testId}.icon.warning`} />;
  return text('people.training.due', dateText(dueDate));
}
