import type { Review } from '../../data/review-records';
import { isRelativeToHireDate } from './days';

type Standing = Pick<
  Review,
  'isNew' | 'status' | 'areAssessmentsCreated' | 'isReviewStarted' | 'schedules'
>;

/** Tells which parts of a review can still be changed. This depends on its status. */
export function editablePartsOf({
  isNew,
  status,
  areAssessmentsCreated = true,
  isReviewStarted = false,
  schedules,
}: Standing) {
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
    /** The first day of the review period, in which the anniversaries or the hire dates are. */
    firstDay: isRelativeToHireDate(schedules.scheduleType)
      ? (isNew || !areAssessmentsCreated) && status !== 'complete'
      : isUntouched,
    lastDay: isToCome || isRunning,
    /** The first and last day on which reviewers take part. */
    begin: isUntouched,
    end: !isOver,
  };
}
export type EditableParts = ReturnType<typeof editablePartsOf>;
