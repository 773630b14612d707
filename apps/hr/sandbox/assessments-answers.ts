import { daysBetween } from '@vandrel/core/day';
import { markOurs, ours } from '@vandrel/sandbox/area';
import { dueDateStatuses, scheduleWithoutPeriod } from '../src/data/assessment-codes';
import type { AssessmentQuestions, AssignedAssessment, CompletedAssessment, ReviewPerson } from '../src/data/assessments';
import { reviewStatuses, scheduleTypes } from '../src/data/review-codes';
import type { ScoringMethod } from '../src/data/review-records';
import { needsAcknowledgment, saidIn, sectionsWithTexts, visibleFrom, withAnswers } from './assessments-said';
import { looksAfter } from './notes-people';
import { namesOf } from './people-events';
import { type AskedHere, overseesReviews, reviewRecord } from './reviews/answers';
import { scoringMethods } from './reviews/library';
import { timeOf } from './reviews/periods';
import { type Assessment, isDone, type Kept, type Reviewer } from './reviews/review-book';

/** An assessment, and the review that it belongs to. */
export interface Found {
  kept: Kept;
  one: Assessment;
}

export const findAll = ({ book }: AskedHere): Found[] => book.reviews.flatMap((kept) => kept.assessments.map((one) => ({ kept, one })));

export const isReviewer = ({ user }: AskedHere, { reviewer }: Assessment): boolean =>
  reviewer !== undefined && (reviewer.weid ? reviewer.weid === user.weid : reviewer.userId === user.guid);
export const isOpen = ({ book }: AskedHere, { kept, one }: Found): boolean => book.statusOf(kept) === reviewStatuses.active && !isDone(one);

const isVisible = ({ book }: AskedHere, { kept, one }: Found): boolean => {
  saidIn(one, kept.record.definitions[one.type]!);
  return isDone(one) && (visibleFrom(kept.record, one) ?? '') <= book.today;
};
/** The reviewed never read what peers have said. */
export function mayRead(asked: AskedHere, found: Found): boolean {
  const { user, company } = asked;
  const { type, reviewee } = found.one;
  if (!isDone(found.one)) return false;
  if (isReviewer(asked, found.one)) return true;
  if (reviewee.weid === user.weid) return type === 'manager' && isVisible(asked, found);
  return (overseesReviews(user) || user.kind === 'supervisor') && looksAfter(user, company, reviewee);
}
export const mayAcknowledge = (asked: AskedHere, found: Found): boolean =>
  found.one.reviewee.weid === asked.user.weid && needsAcknowledgment(found.kept.record, found.one) && isVisible(asked, found);
const mayReopen = ({ book, user, company }: AskedHere, { kept, one }: Found): boolean =>
  overseesReviews(user) && looksAfter(user, company, one.reviewee) && isDone(one) && book.statusOf(kept) === reviewStatuses.active;

const personRecord = ({ weid, userId, ...names }: Reviewer & { photoId?: string }): ReviewPerson => ({
  weId: weid,
  uuId: userId,
  ...namesOf(names),
  photoId: names.photoId,
});
const revieweeRecord = ({ reviewee }: Assessment) => ({ ...personRecord(reviewee), weId: reviewee.weid });

/** Scores are given by the firm’s first method where a review names none. */
export function methodOf(asked: AskedHere, { kept, one }: Found): ScoringMethod | undefined {
  const definition = reviewRecord(asked, kept).definitions[one.type];
  return definition?.scoringMethod ?? (definition?.sections.length ? scoringMethods(asked.language)[0] : undefined);
}

export function sectionsOf(asked: AskedHere, found: Found) {
  const definition = found.kept.record.definitions[found.one.type]!;
  return withAnswers(sectionsWithTexts(definition, asked.language), saidIn(found.one, definition), methodOf(asked, found));
}

function dueDateStatusOf(days: number): AssignedAssessment['dueDateStatus'] {
  if (days < 0) return dueDateStatuses.overdue;
  if (days === 0) return dueDateStatuses.today;
  if (days === 1) return dueDateStatuses.tomorrow;
  return days <= 7 ? dueDateStatuses.thisWeek : dueDateStatuses.notDue;
}
const types = Object.values(scheduleTypes);

export function assignedRecord({ book }: AskedHere, { kept, one }: Found): AssignedAssessment {
  const { title, reviewPeriod, schedules } = kept.record;
  const days = daysBetween(book.today, one.range.to);
  return {
    assessmentId: one.assessmentId,
    reviewId: kept.reviewId,
    reviewTitle: title,
    reviewType: one.type,
    status: one.status,
    endDate: timeOf(one.range.to),
    dueDateStatus: dueDateStatusOf(days),
    daysUntilDue: days,
    reviewee: markOurs(revieweeRecord(one), 'firstName', 'lastName', 'photoId'),
    scheduleTypeId: schedules.scheduleType === scheduleTypes.newHire ? scheduleWithoutPeriod : types.indexOf(schedules.scheduleType) + 1,
    reviewPeriodStartDate: reviewPeriod.startDate,
    reviewPeriodEndDate: reviewPeriod.endDate,
  };
}

export const questionsRecord = (asked: AskedHere, found: Found): AssessmentQuestions => ({
  assessmentId: found.one.assessmentId,
  status: found.one.status,
  sections: sectionsOf(asked, found),
  effectiveVisibilityDate: found.kept.record.definitions[found.one.type]?.effectiveVisibilityDate ?? undefined,
});

export function completedRecord(asked: AskedHere, found: Found): CompletedAssessment {
  const { kept, one } = found;
  const definition = kept.record.definitions[one.type]!;
  const { completedOn, acknowledgedOn, finalComment, score } = saidIn(one, definition);
  const visibleOn = visibleFrom(kept.record, one);
  return {
    assessmentId: one.assessmentId,
    reviewId: kept.reviewId,
    reviewTitle: kept.record.title,
    reviewType: one.type,
    status: one.status,
    reviewee: revieweeRecord(one),
    reviewer: one.reviewer && personRecord(one.reviewer),
    sections: sectionsOf(asked, found),
    scoringMethod: methodOf(asked, found),
    ...(score && { averageScore: score.value, overallScore: score.value, maximumScore: score.highest }),
    completedDate: completedOn && timeOf(completedOn),
    effectiveVisibilityDate: visibleOn && timeOf(visibleOn),
    acknowledgmentPeriodValue: definition.acknowledgmentPeriodValue,
    needsAcknowledgment: needsAcknowledgment(kept.record, one),
    acknowledgmentDate: acknowledgedOn && timeOf(acknowledgedOn),
    finalComment,
    ...ours({ may: { acknowledge: mayAcknowledge(asked, found), reopen: mayReopen(asked, found) } }),
  };
}
