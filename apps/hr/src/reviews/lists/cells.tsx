import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { codeText, useText } from '@vandrel/framework/locale';
import type { ReviewStatus, ReviewSummary } from '../../data/review-records';
import { deadlineSummaryOf, recurs } from '../model/days';
import type { Key } from '../texts/en';

const components = 'vandrel.app.humanresources.components';
/** The automation ID of a row. The first row has the index 0. */
const rowId = (index: number) => `${components}.scheduledReviewsCard.reviews.table.row.${index}`;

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
  rowIndex,
}: {
  status: ReviewStatus | undefined;
  rowIndex?: number;
}) {
  if (!status || !Object.hasOwn(looks, status)) return null;
  return (
    <QelStatusIndicator
      statusType={looks[status]}
      text={`${components}.reviewCompletionStatus.${status}` satisfies Key}
      autoId={rowIndex === undefined ? undefined : `${rowId(rowIndex)}.status`}
    />
  );
}

export function Frequency({
  type,
  rowIndex,
}: {
  type: ReviewSummary['schedules']['scheduleType'];
  rowIndex: number;
}) {
  return (
    <span className="reviews-frequency">
      <QelIcon
        name={recurs(type) || type === 'ongoing' ? 'time-repeat' : 'quon-i-time-calendar-01'}
        autoId={`${rowId(rowIndex)}.frequency.icon`}
      />
      <span data-vndlautoid={`${rowId(rowIndex)}.frequency.value`}>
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
  const noteText =
    count > 1
      ? text(`${name}.multipleDeadlinesApproaching`, count)
      : text(`${name}.singleDeadlinesApproaching`);
  return (
    <small className="reviews-deadline" data-imminent={isImminent || undefined}>
      {noteText}
    </small>
  );
}
