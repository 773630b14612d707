import { daysBetween } from '@vandrel/core/day';
import { markSandboxOnly, sandboxOnly } from '@vandrel/sandbox/area';
import { dueDateStatuses, newHireScheduleTypeId } from '../src/data/assessment-codes';
import type {
  AssessmentQuestions,
  AssignedAssessment,
  CompletedAssessment,
  ReviewPerson,
} from '../src/data/assessments';
import { reviewStatuses, scheduleTypes } from '../src/data/review-codes';
import type { ScoringMethod } from '../src/data/review-records';
import {
  assessmentContentOf,
  needsAcknowledgment,
  sectionsWithTexts,
  visibleFrom,
  withAnswers,
} from './assessments-content';
import { manages } from './notes-people';
import { namesOf } from './people-events';
import { type AreaRequest, overseesReviews, reviewRecord } from './reviews/answers';
import { scoringMethods } from './reviews/library';
import { timeOf } from './reviews/periods';
import { type Assessment, isDone, type KeptReview, type Reviewer } from './reviews/review-book';

export interface AssessmentWithReview {
  review: KeptReview;
  assessment: Assessment;
}

export const assessmentsWithReviews = ({ book }: AreaRequest): AssessmentWithReview[] =>
  book.reviews.flatMap((review) =>
    review.assessments.map((assessment) => ({ review, assessment })),
  );

export const isReviewer = ({ user }: AreaRequest, { reviewer }: Assessment): boolean =>
  reviewer !== undefined &&
  (reviewer.weid ? reviewer.weid === user.weid : reviewer.userId === user.guid);
export const isOpen = (
  { book }: AreaRequest,
  { review, assessment }: AssessmentWithReview,
): boolean => book.statusOf(review) === reviewStatuses.active && !isDone(assessment);

const isVisible = (
  { book }: AreaRequest,
  { review, assessment }: AssessmentWithReview,
): boolean => {
  // Sample assessments get their content, and with it their dates, when they are first read.
  assessmentContentOf(assessment, review.record.definitions[assessment.type]!);
  return isDone(assessment) && (visibleFrom(review.record, assessment) ?? '') <= book.today;
};
/** True if the user may read the assessment. Reviewees can never read what their peers wrote. */
export function mayRead(asked: AreaRequest, found: AssessmentWithReview): boolean {
  const { user, company } = asked;
  const { type, reviewee } = found.assessment;
  if (!isDone(found.assessment)) return false;
  if (isReviewer(asked, found.assessment)) return true;
  if (reviewee.weid === user.weid) return type === 'manager' && isVisible(asked, found);
  return (overseesReviews(user) || user.kind === 'supervisor') && manages(user, company, reviewee);
}
export const mayAcknowledge = (asked: AreaRequest, found: AssessmentWithReview): boolean =>
  found.assessment.reviewee.weid === asked.user.weid &&
  needsAcknowledgment(found.review.record, found.assessment) &&
  isVisible(asked, found);
const mayReopen = (
  { book, user, company }: AreaRequest,
  { review, assessment }: AssessmentWithReview,
): boolean =>
  overseesReviews(user) &&
  manages(user, company, assessment.reviewee) &&
  isDone(assessment) &&
  book.statusOf(review) === reviewStatuses.active;

const personRecord = ({
  weid,
  userId,
  ...names
}: Reviewer & { photoId?: string }): ReviewPerson => ({
  weId: weid,
  uuId: userId,
  ...namesOf(names),
  photoId: names.photoId,
});
const revieweeRecord = ({ reviewee }: Assessment) => ({
  ...personRecord(reviewee),
  weId: reviewee.weid,
});

/** The scoring method of the assessment. A review without one uses the first default method. */
export function scoringMethodOf(
  asked: AreaRequest,
  { review, assessment }: AssessmentWithReview,
): ScoringMethod | undefined {
  const definition = reviewRecord(asked, review).definitions[assessment.type];
  return (
    definition?.scoringMethod ??
    (definition?.sections.length ? scoringMethods(asked.language)[0] : undefined)
  );
}

export function sectionsOf(asked: AreaRequest, found: AssessmentWithReview) {
  const definition = found.review.record.definitions[found.assessment.type]!;
  return withAnswers(
    sectionsWithTexts(definition, asked.language),
    assessmentContentOf(found.assessment, definition),
    scoringMethodOf(asked, found),
  );
}

function dueDateStatusOf(days: number): AssignedAssessment['dueDateStatus'] {
  if (days < 0) return dueDateStatuses.overdue;
  if (days === 0) return dueDateStatuses.today;
  if (days === 1) return dueDateStatuses.tomorrow;
  return days <= 7 ? dueDateStatuses.thisWeek : dueDateStatuses.notDue;
}
const types = Object.values(scheduleTypes);

export function assignedRecord(
  { book }: AreaRequest,
  { review, assessment }: AssessmentWithReview,
): AssignedAssessment {
  const { title, reviewPeriod, schedules } = review.record;
  const days = daysBetween(book.today, assessment.range.to);
  return {
    assessmentId: assessment.assessmentId,
    reviewId: review.reviewId,
    reviewTitle: title,
    reviewType: assessment.type,
    status: assessment.status,
    endDate: timeOf(assessment.range.to),
    dueDateStatus: dueDateStatusOf(days),
    daysUntilDue: days,
    reviewee: markSandboxOnly(revieweeRecord(assessment), 'firstName', 'lastName', 'photoId'),
    scheduleTypeId:
      schedules.scheduleType === scheduleTypes.newHire
        ? newHireScheduleTypeId
        : types.indexOf(schedules.scheduleType) + 1,
    reviewPeriodStartDate: reviewPeriod.startDate,
    reviewPeriodEndDate: reviewPeriod.endDate,
  };
}

export const questionsRecord = (
  asked: AreaRequest,
  found: AssessmentWithReview,
): AssessmentQuestions => ({
  assessmentId: found.assessment.assessmentId,
  status: found.assessment.status,
  sections: sectionsOf(asked, found),
  effectiveVisibilityDate:
    found.review.record.definitions[found.assessment.type]?.effectiveVisibilityDate ?? undefined,
});

export function completedRecord(
  asked: AreaRequest,
  found: AssessmentWithReview,
): CompletedAssessment {
  const { review, assessment } = found;
  const definition = review.record.definitions[assessment.type]!;
  const { completedOn, acknowledgedOn, finalComment, score } = assessmentContentOf(
    assessment,
    definition,
  );
  const visibleOn = visibleFrom(review.record, assessment);
  return {
    assessmentId: assessment.assessmentId,
    reviewId: review.reviewId,
    reviewTitle: review.record.title,
    reviewType: assessment.type,
    status: assessment.status,
    reviewee: revieweeRecord(assessment),
    reviewer: assessment.reviewer && personRecord(assessment.reviewer),
    sections: sectionsOf(asked, found),
    scoringMethod: scoringMethodOf(asked, found),
    ...(score && {
      averageScore: score.value,
      overallScore: score.value,
      maximumScore: score.highest,
    }),
    completedDate: completedOn && timeOf(completedOn),
    effectiveVisibilityDate: visibleOn && timeOf(visibleOn),
    acknowledgmentPeriodValue: definition.acknowledgmentPeriodValue,
    needsAcknowledgment: needsAcknowledgment(review.record, assessment),
    acknowledgmentDate: acknowledgedOn && timeOf(acknowledgedOn),
    finalComment,
    ...sandboxOnly({
      may: { acknowledge: mayAcknowledge(asked, found), reopen: mayReopen(asked, found) },
    }),
  };
}
