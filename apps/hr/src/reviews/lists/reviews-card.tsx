import '../reviews.css';
import { useController } from '@vandrel/framework/controller';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { reviewerTypes, reviewStates } from '../../data/review-codes';
import type { ReviewSummary } from '../../data/review-records';
import type { HrStage } from '../../stage/hr-stage';
import { openView } from '../../stage/open-view';
import { reviewAnalytics, reviewTimings } from '../analytics/review-analytics';
import { reviewersWord } from '../analytics/words';
import { REVIEWS_CHANGED, reviews } from '../data/reviews-service';
import { deadlineSummaryOf, wholeRange } from '../model/days';
import type { Key } from '../texts/en';
import { DeadlineNote, ReviewStatusText } from './cells';
import { usePeriodText } from './period-text';

/** How many reviews fit on the dashboard. */
const maxReviews = 5;

class CardController {
  readonly load = new Load(
    async ({ caid }: ClientSelectionItem) => {
      reviewAnalytics.tileLoaded();
      const found = await reviews.list(caid, reviewStates.active, maxReviews);
      reviewTimings.endCard(found.length);
      return found;
    },
    { follows: REVIEWS_CHANGED },
  );
  connect({ company }: Place) {
    return company && this.load.start(company);
  }
}

interface ReviewsCardProps {
  /** Opens a view of the HR Center. Other applications leave it out. */
  open?: HrStage['open'];
}

/**
 * Shows the company's reviews on the HR dashboard, and which are due soon. Other applications load
 * this card by its name.
 */
export function PerformanceReviewsCardComponentStandalone({ open = openView }: ReviewsCardProps) {
  const { load } = useController(() => new CardController());
  const showAll = (count: number) => {
    reviewTimings.beginList();
    reviewAnalytics.openAll(count);
    void open('prPerformanceView');
  };
  return (
    <QelCard header="reviews.all">
      <QelLoad load={load} autoId="hr-dashboard-reviews-error">
        {(found) => (
          <div className="reviews-card">
            {found.length > 0 ? (
              <QelCardList>
                {found.map((review) => (
                  <Row key={review.reviewId} review={review} open={open} />
                ))}
              </QelCardList>
            ) : (
              <QelEmptyStateMessage title="reviews.none" description="reviews.none.text" />
            )}
            <QelButton
              kind="tertiary"
              text={found.length > 0 ? 'reviews.card.all' : 'reviews.card.go'}
              onClick={() => showAll(found.length)}
            />
          </div>
        )}
      </QelLoad>
    </QelCard>
  );
}

/** The alert about near deadlines, in the words of the reports. */
function deadlineFactsOf(review: ReviewSummary) {
  const { count, isImminent } = deadlineSummaryOf(review);
  if (count === 0) return { count, text: '', color: 'No Alert' };
  const word = count > 1 ? 'Deadlines' : 'Deadline';
  return { count, text: `${count} ${word} Approaching`, color: isImminent ? 'Red' : 'Orange' };
}

function Row({ review, open }: Required<ReviewsCardProps> & { review: ReviewSummary }) {
  const text = useText<Key>();
  const periodText = usePeriodText();
  const { reviewId, title, status, schedules } = review;
  const openReview = () => {
    const reviewers = reviewersWord(reviewerTypes.filter((type) => schedules[type]));
    const facts = { isNew: false, status, scheduleType: schedules.scheduleType };
    reviewAnalytics.openReview(facts, deadlineFactsOf(review), reviewers, title);
    void open('prIndividualReviewView', `${reviewId}`);
  };
  return (
    <QelRow onOpen={openReview} autoId={`hr.reviews.${reviewId}.title.link`}>
      <span className="zrt-lines">
        {title || text('reviews.untitled')}
        <small>{periodText(wholeRange(review))}</small>
        <DeadlineNote review={review} />
      </span>
      <ReviewStatusText status={status} />
    </QelRow>
  );
}
