import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { isEqual } from 'es-toolkit';
import { reviewStates } from '../../data/review-codes';
import type { Review, ReviewSummary } from '../../data/review-records';
import { dayIn } from '../model/local-time';
import { reviews } from './reviews-service';

type StoredReview = Pick<ReviewSummary, 'requestId' | 'reviewId'> & Partial<ReviewSummary>;
export type NewReviewSave = IdempotentSave<Review, StoredReview | undefined>;

/**
 * Makes sure that retries don't save a new review twice. `existingIds` has the reviews that existed
 * before, so none of them is the new one.
 */
export const newReviewSave = (caid: string, existingIds: ReadonlySet<number>): NewReviewSave =>
  new IdempotentSave<Review, StoredReview | undefined>({
    create: async (review, requestId) => {
      await reviews.create({ ...review, requestId });
      return undefined;
    },
    find: async () => {
      const allReviews = await reviews.list(caid, reviewStates.active);
      return allReviews.filter(({ reviewId }) => !existingIds.has(reviewId));
    },
    isIt,
    change: async ({ reviewId }, review) => {
      await reviews.update({ ...review, reviewId, isNew: false });
      return undefined;
    },
  });

function isIt({ title, schedules, period }: StoredReview, review: Review): boolean {
  const days = ({ startDate, endDate }: Review['reviewPeriod'] = {}) => [
    dayIn(startDate),
    dayIn(endDate),
  ];
  const isSameKind = schedules?.scheduleType === review.schedules.scheduleType;
  return title === review.title && isSameKind && isEqual(days(period), days(review.reviewPeriod));
}
