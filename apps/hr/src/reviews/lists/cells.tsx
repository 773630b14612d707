import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { codeText, useText } from '@vandrel/framework/locale';
import type { ReviewStatus, ReviewSummary } from '../../data/review-records';
import { deadlineSummaryOf, recurs } from '../model/days';
import type { Key } from '../texts/en';

const components = 'vandrel.app.humanresources.components';
/** The start of a row's automation ID, before its number. */
const row = `${components}.scheduledReviewsCard.reviews.table.row.`;

const looks: Record<ReviewStatus, string> = {
  upcoming: 'INFORMATION',
  active: 'SUCCESS',
  complete: 'WAITING',
  incomplete: 'WARNING',
  imported: 'WAITING',
};

/** Shows nothing if the status is unknown. */
export function ReviewStatusText({
  status,
  at,
}: {
  status: ReviewStatus | undefined;
  at?: number;
}) {
  if (!status || !Object.hasOwn(looks, status)) return null;
  return (
    <QelStatusIndicator
      statusType={looks[status]}
      text={`${components}.reviewCompletionStatus.${status}` satisfies Key}
      autoId={at === undefined ? undefined : `${row}${at}.status`}
    />
  );
}

export function Frequency({
  type,
  at,
}: {
  type: ReviewSummary['schedules']['scheduleType'];
  at: number;
}) {
  return (
    <span className="reviews-frequency">
      <QelIcon
        name={recurs(type) || type === 'ongoing' ? 'time-repeat' : 'quon-i-time-calendar-01'}
        autoId={`${row}${at}.frequency.icon`}
      />
      <span data-vndlautoid={`${row}${at}.frequency.value`}>
        {codeText('vandrel.app.humanresources.occurrence.', type)}
      </span>
    </span>
  );
}

/** Tells how many deadlines of a review are near. The closer they are, the more urgent it looks. */
export function DeadlineNote({ review }: { review: ReviewSummary }) {
  const text = useText<Key>();
  const { count, isImminent } = deadlineSummaryOf(review);
  if (count === 0) return null;
  const name = `${components}.performanceReview` as const;
  const said =
    count > 1
      ? text(`${name}.multipleDeadlinesApproaching`, count)
      : text(`${name}.singleDeadlinesApproaching`);
  return (
    <small className="reviews-deadline" data-imminent={isImminent || undefined}>
      {said}
    </small>
  );
}
