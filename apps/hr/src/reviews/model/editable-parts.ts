import type { Review } from '../../data/review-records';
import { isRelativeToHireDate } from './days';

type Standing = Pick<Review, 'isNew' | 'status' | 'areAssessmentsCreated' | 'isReviewStarted' | 'schedules'>;

/** What can still be changed of a review, by how far it has come. */
export function editablePartsOf({ isNew, status, areAssessmentsCreated = true, isReviewStarted = false, schedules }: Standing) {
  const isToCome = isNew || status === 'upcoming';
  const isRunning = status === 'active';
  const isUntouched = isToCome || (isRunning && !isReviewStarted);
  const isOver = !isToCome && !isRunning;
  return {
    texts: isToCome || status === 'complete' || (isRunning && !areAssessmentsCreated),
    reviewees: isUntouched,
    moreReviewees: isToCome || isRunning,
    reviewers: isUntouched,
    questions: isUntouched,
    /** Of the year in which anniversaries are, or of those who began. */
    firstDay: isRelativeToHireDate(schedules.scheduleType) ? (isNew || !areAssessmentsCreated) && status !== 'complete' : isUntouched,
    lastDay: isToCome || isRunning,
    /** When reviewers take part. */
    begin: isUntouched,
    end: !isOver,
  };
}
export type EditableParts = ReturnType<typeof editablePartsOf>;
