import '../reviews.css';
import { useAction } from '@vandrel/framework/action';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { type List, list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { useCompany } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { noEndDay, reviewStates } from '../../data/review-codes';
import type { ReviewState, ReviewSummary } from '../../data/review-records';
import { type HrStage, useStage } from '../../stage/hr-stage';
import { trackReviewsListed } from '../analytics/review-analytics';
import { REVIEWS_CHANGED, reviews } from '../data/reviews-service';
import { wholeRange } from '../model/days';
import { dayIn } from '../model/local-time';
import type { Key } from '../texts/en';
import { DeadlineNote, Frequency, ReviewStatusText } from './cells';
import { usePeriodText } from './period-text';
import { removeReview } from './remove';

/** An imported review without assessments has nothing to show, so its import opens instead. */
function openReview(stage: HrStage, { reviewId, isImported, assessmentCount }: ReviewSummary) {
  const isEmptyImport = isImported && assessmentCount === 0;
  return stage.open(isEmptyImport ? 'reviewImportView' : 'prIndividualReviewView', `${reviewId}`);
}

export function createReviewList(state: ReviewState): List<ReviewSummary> {
  /** Automation uses the position of a row to find it. */
  const indexOf = ({ reviewId }: ReviewSummary) =>
    reviewList.rows.findIndex((one) => one.reviewId === reviewId);
  const reviewList: List<ReviewSummary> = list<ReviewSummary>()({
    key: ({ reviewId }) => `${reviewId}`,
    load: async ({ caid }) => {
      const summaries = await reviews.list(caid, state);
      if (state === reviewStates.active) trackReviewsListed(summaries.length);
      return summaries;
    },
    columns: {
      title: {
        text: 'reviews.title',
        search: true,
        draw: ({ row }) => <Title row={row} state={state} />,
      },
      status: {
        text: 'reviews.status',
        draw: observer(({ row }) => (
          <ReviewStatusText status={row.status} rowIndex={indexOf(row)} />
        )),
      },
      frequency: {
        text: 'reviews.frequency',
        draw: observer(({ row }) => (
          <Frequency type={row.schedules.scheduleType} rowIndex={indexOf(row)} />
        )),
        phone: false,
      },
      days: {
        text: state === reviewStates.closed ? 'reviews.ended' : 'reviews.participation',
        draw: ({ row }) => <Days row={row} state={state} />,
      },
      actions: {
        text: 'reviews.options',
        hasTools: true,
        draw: ({ row }) => <Menu row={row} state={state} />,
      },
    },
    remember: `hr.reviews.${state}`,
    follows: REVIEWS_CHANGED,
  });
  return reviewList;
}

interface RowProps {
  row: ReviewSummary;
  state: ReviewState;
}

function Title({ row, state }: RowProps) {
  const text = useText<Key>();
  return (
    <span className="reviews-cell">
      {row.title || text('reviews.untitled')}
      {state === reviewStates.active && <DeadlineNote review={row} />}
    </span>
  );
}

function Days({ row, state }: RowProps) {
  const dates = useDates();
  const periodText = usePeriodText();
  const last = dayIn(row.period.endDate);
  if (state === reviewStates.closed) return last && last !== noEndDay ? dates.day(last) : '';
  return periodText(wholeRange(row));
}

function Menu({ row, state }: RowProps) {
  const text = useText<Key>();
  const stage = useStage();
  const company = useCompany();
  const { reviewId, title, status, schedules, isImported } = row;
  const removing = useAction(() => {
    const tab = state === reviewStates.active ? 'Reviews' : 'History';
    const source = `Human Resources: Performance: ${tab} Tab: Individual Review Option`;
    return removeReview(company, row, {
      isNew: false,
      status,
      scheduleType: schedules.scheduleType,
      source,
    });
  });
  const options = () => [
    { text: 'reviews.open', onClick: () => openReview(stage, row) },
    {
      text: 'reviews.copy',
      onClick: () =>
        stage.open(isImported ? 'reviewImportView' : 'prCreateNewReviewView', `copy-${reviewId}`),
    },
    { text: 'qel.core.label.delete', onClick: () => removing.run() },
  ];
  return <QelRowMenu label={text('reviews.menu', title)} options={options} />;
}

/** Replaces a row of the table on small screens. */
function Card({ row, state }: RowProps) {
  return (
    <>
      <div className="qel-list-main">
        <button type="button" className="qel-list-open">
          <Title row={row} state={state} />
        </button>
        <p className="reviews-facts">
          <ReviewStatusText status={row.status} /> <Days row={row} state={state} />
        </p>
      </div>
      <Menu row={row} state={state} />
    </>
  );
}

interface ReviewListProps {
  state: ReviewState;
  list: List<ReviewSummary>;
  emptyStateAction?: ReactNode;
}

export const cardId = 'vandrel.app.humanresources.components.scheduledReviewsCard';

/** Lists the active and upcoming reviews of a company, or the closed ones. */
export const ReviewList = observer(function ReviewList({
  state,
  list: reviewList,
  emptyStateAction,
}: ReviewListProps) {
  const stage = useStage();
  const isClosed = state === reviewStates.closed;
  const empty = (
    <QelEmptyStateMessage
      icon="quon-i-document-doclistpen-01"
      title={isClosed ? 'reviews.closed.none' : 'reviews.none'}
      description={isClosed ? undefined : 'reviews.none.text'}
    >
      {emptyStateAction}
    </QelEmptyStateMessage>
  );
  return (
    <QelList
      list={reviewList}
      label={isClosed ? 'reviews.closed' : 'reviews.all'}
      empty={empty}
      autoId={`${cardId}.content`}
      ids={{ error: 'scheduled-reviews-error' }}
      narrowRow={(row) => <Card row={row} state={state} />}
      onOpen={(row) => void openReview(stage, row)}
    />
  );
});
