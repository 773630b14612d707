import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import type { Deadline } from './due';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.humanresources';

const dueTexts = { today: 'dueToday', tomorrow: 'dueTomorrow', week: 'dueThisWeek' } as const;

/** Tells when an assessment is due. The closer the day is, the more urgent it looks. */
export function DueNote({
  deadline: { day, due },
  isAcknowledgment = false,
}: {
  deadline: Deadline;
  isAcknowledgment?: boolean;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const isOverdue = due === 'overdue';
  const isUrgent = due !== undefined && (!isOverdue || isAcknowledgment);
  const dueText = () => {
    if (!isUrgent) return day && text('assessments.due', dates.day(day));
    if (isOverdue)
      return text(`${textPrefix}.performanceReview.assessmentsToAcknowledgeCard.overdue.label`);
    const place = isAcknowledgment ? 'assessmentsToAcknowledgeCard' : 'drawer';
    return text(
      `${textPrefix}.performanceReview.${place}.${dueTexts[due]}.label`,
      dates.day(day, 'shortWeekday'),
    );
  };
  return (
    <small
      className={isUrgent ? 'reviews-deadline' : undefined}
      data-imminent={(isUrgent && due !== 'week') || undefined}
    >
      {dueText()}
    </small>
  );
}
