import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { isEqual } from 'es-toolkit';
import { reviewStates } from '../../data/review-codes';
import type { Review, ReviewSummary } from '../../data/review-records';
import { dayIn } from '../model/local-time';
import { reviews } from './reviews-service';

type Stored = Pick<ReviewSummary, 'requestId' | 'reviewId'> & Partial<ReviewSummary>;
export type NewReviewSave = IdempotentSave<Review, Stored | undefined>;

/**
 * Makes sure that retries don't save a new review twice. `known` has the IDs of the reviews that
 * existed before, so none of them is the new one.
 */
export const newReviewSave = (caid: string, known: ReadonlySet<number>): NewReviewSave =>
  new IdempotentSave<Review, Stored | undefined>({
    create: async (review, requestId) => void (await reviews.create({ ...review, requestId })),
    find: async () => {
      const allReviews = await reviews.list(caid, reviewStates.active);
      return allReviews.filter(({ reviewId }) => !known.has(reviewId));
    },
    isIt,
    change: async ({ reviewId }, review) =>
      void (await reviews.update({ ...review, reviewId, isNew: false })),
  });

function isIt({ title, schedules, period }: Stored, review: Review): boolean {
  const days = ({ startDate, endDate }: Review['reviewPeriod'] = {}) => [
    dayIn(startDate),
    dayIn(endDate),
  ];
  const isSameKind = schedules?.scheduleType === review.schedules.scheduleType;
  return title === review.title && isSameKind && isEqual(days(period), days(review.reviewPeriod));
}
