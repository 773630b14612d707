import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import type { Deadline } from './due';
import type { Key } from './texts/en';

const idPrefix = 'vandrel.app.humanresources';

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
  const words = { today: 'dueToday', tomorrow: 'dueTomorrow', week: 'dueThisWeek' } as const;
  const said = () => {
    if (due === 'overdue')
      return isAcknowledgment
        ? text(`${idPrefix}.performanceReview.assessmentsToAcknowledgeCard.overdue.label`)
        : undefined;
    if (!due) return undefined;
    const place = isAcknowledgment ? 'assessmentsToAcknowledgeCard' : 'drawer';
    return text(
      `${idPrefix}.performanceReview.${place}.${words[due]}.label`,
      dates.day(day, 'shortWeekday'),
    );
  };
  const isLoud = due !== undefined && !(due === 'overdue' && !isAcknowledgment);
  return (
    <small
      className={isLoud ? 'reviews-deadline' : undefined}
      data-imminent={(isLoud && due !== 'week') || undefined}
    >
      {said() ?? (day && text('assessments.due', dates.day(day)))}
    </small>
  );
}
