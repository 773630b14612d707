import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { translator } from '@vandrel/framework/locale';
import {
  type MessageAction,
  type VandrelMessage,
  VandrelMessageConfirmDelete,
} from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import { toast } from '@vandrel/framework/toasts';
import type { ReviewSummary } from '../../data/review-records';
import { type ReviewRemovalFacts, reviewAnalytics } from '../analytics/review-analytics';
import { reviews } from '../data/reviews-service';
import { recurs } from '../model/days';
import type { Key } from '../texts/en';

const textOf = translator<Key>();

const wholeSeries = 'SERIES';

/**
 * Deletes a review after the user confirms it. For a recurring review, the user can also delete the
 * whole series. Resolves with false if they cancel, and rejects if the request fails.
 */
export async function removeReview(
  { caid }: ClientSelectionItem,
  { reviewId, title }: Pick<ReviewSummary, 'reviewId' | 'title'>,
  removal: ReviewRemovalFacts,
): Promise<boolean> {
  const question = new VandrelMessageConfirmDelete(
    'prDeleteReviewConfirmPrompt',
    'reviews.remove.text',
    'reviews.remove.title',
    title,
  );
  if (recurs(removal.scheduleType)) {
    question.text = 'reviews.remove.recurring' satisfies Key;
    const deleteSeries: MessageAction = {
      actionId: wholeSeries,
      actionName: 'reviews.remove.series',
      isDefault: false,
      isDestructive: true,
    };
    // Between the buttons to cancel and to delete.
    question.actions = question.actions.toSpliced(1, 0, deleteSeries);
  }
  const answer = await showMessage(question satisfies VandrelMessage);
  if (answer !== VandrelMessageConfirmDelete.DELETE && answer !== wholeSeries) return false;
  reviewAnalytics.remove(removal);
  await reviews.remove(caid, reviewId, { allReviewsInSeries: answer === wholeSeries });
  void toast(textOf('reviews.remove.done', title));
  return true;
}
