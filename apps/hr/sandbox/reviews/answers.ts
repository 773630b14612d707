import { isInAccessGroup } from '@vandrel/sandbox/access-groups';
import { markSandboxOnly, onlyIf, type SandboxRequest, sandboxOnly } from '@vandrel/sandbox/area';
import type { User } from '@vandrel/sandbox/world';
import { groupBy } from 'es-toolkit';
import { assessmentStatuses } from '../../src/data/review-codes';
import type {
  Review,
  ReviewAssessment,
  ReviewDefinition,
  RevieweeStatus,
  ReviewerType,
  ReviewSummary,
  ScoringMethod,
} from '../../src/data/review-records';
import { needsAcknowledgment } from '../assessments-content';
import { namesOf } from '../people-events';
import { scoringMethods } from './library';
import { reviewerTypesOf, timeOf } from './periods';
import { type Assessment, isBegun, isDone, type KeptReview, keyOf } from './review-book';

export type AreaRequest = SandboxRequest<'performance reviews'>;

/**
 * Allows a request only for users of the administrators' HR Center. Employees can't read whole
 * reviews.
 */
export const unlessEmployee = onlyIf(({ user }: AreaRequest) => user.kind !== 'employee');
/** True if the user may manage assessments that others wrote. */
export const overseesReviews = ({ kind }: User): boolean =>
  kind === 'admin' || kind === 'advisor' || kind === 'staff';

/** The default scoring methods, and those that were made only for this review. */
export function scoringMethodsFor(
  { book, language }: AreaRequest,
  review?: Review,
): ScoringMethod[] {
  const ids = review
    ? reviewerTypesOf(review).map((type) => review.definitions[type]?.reviewScoringMethodId ?? 0)
    : [];
  return [
    ...scoringMethods(language),
    ...[...new Set(ids)].flatMap((id) => book.ownMethods.get(id) ?? []),
  ];
}

function definitionFrom(
  definition: ReviewDefinition,
  methods: readonly ScoringMethod[],
): ReviewDefinition {
  const { scoringMethodId, reviewScoringMethodId, scoringMethodTitle: _, ...rest } = definition;
  if (scoringMethodId === undefined && !reviewScoringMethodId) return rest;
  const isMeant = (one: ScoringMethod) =>
    scoringMethodId
      ? one.id === scoringMethodId
      : one.reviewScoringMethodId === reviewScoringMethodId;
  return { ...rest, scoringMethod: methods.find(isMeant) };
}

export function reviewRecord(asked: AreaRequest, kept: KeptReview): Review {
  const { record, reviewId, assessments } = kept;
  const methods = scoringMethodsFor(asked, record);
  const definitions = reviewerTypesOf(record).map((type) => [
    type,
    definitionFrom(record.definitions[type]!, methods),
  ]);
  const review: Review = {
    ...record,
    reviewId,
    isNew: false,
    isCopy: false,
    status: asked.book.statusOf(kept),
    areAssessmentsCreated: assessments.length > 0,
    isReviewStarted: assessments.some(isBegun),
    definitions: Object.fromEntries(definitions),
  };
  return markSandboxOnly(review, 'requestId');
}

export function summaryOf({ book }: AreaRequest, kept: KeptReview): ReviewSummary {
  const { record, reviewId, isImported, assessments } = kept;
  const { title, description, reviewPeriod, schedules, requestId } = record;
  const { scheduleType, isForever, recurrenceEndDate, evaluationPeriod } = schedules;
  const types = reviewerTypesOf(record);
  const countOf = (type: ReviewerType, isMeant: (one: Assessment) => boolean = () => true) =>
    assessments.filter((one) => one.type === type && isMeant(one)).length;
  const schedulesWithCounts = types.map((type) => [
    type,
    {
      ...schedules[type],
      incompleteRevieweeAssessmentCount: countOf(type, (one) => !isDone(one)),
      allAssessmentsHaveCompleted: countOf(type) > 0 && countOf(type, isDone) === countOf(type),
    },
  ]);
  // The service may send only these fields.
  if (title === 'Ten years')
    return { reviewId, title, status: book.statusOf(kept) } as ReviewSummary;
  return {
    reviewId,
    title,
    description,
    status: book.statusOf(kept),
    isImported,
    assessmentCount: assessments.length,
    peerAssessmentCount: countOf('peer'),
    period: {
      startDate: reviewPeriod.startDate ?? '',
      endDate: reviewPeriod.endDate ?? '',
      relativeStart: Math.min(...types.map((type) => schedules[type]?.relativeStart ?? 0)),
    },
    schedules: {
      scheduleType,
      isForever,
      endDate: recurrenceEndDate ?? undefined,
      evaluationPeriod,
      ...Object.fromEntries(schedulesWithCounts),
    },
    ...sandboxOnly({ requestId }),
  };
}

const assessmentRecord = ({
  assessmentId,
  type,
  status,
  range,
  reviewee,
  reviewer,
}: Omit<Assessment, 'assessmentId'> & { assessmentId?: number }): ReviewAssessment => ({
  assessmentId,
  reviewType: type,
  assessmentStatusId: status,
  startDate: timeOf(range.from),
  endDate: timeOf(range.to),
  reviewee: { weId: reviewee.weid },
  reviewer: reviewer && { weId: reviewer.weid, uuId: reviewer.userId, ...namesOf(reviewer) },
});

/** Returns the completed and upcoming assessments of each reviewee whom the user manages. */
export function revieweeStatuses(
  { book, user, company }: AreaRequest,
  review: KeptReview,
): RevieweeStatus[] {
  const made = new Set(review.assessments.map(keyOf));
  const toCome = book.plannedAssessmentsOf(review).filter((due) => !made.has(keyOf(due)));
  const all = [
    ...review.assessments,
    ...toCome.map((due) => ({ ...due, status: assessmentStatuses.upcoming })),
  ];
  const ofEach = groupBy(all, ({ reviewee }) => reviewee.weid);
  const people = new Set([
    ...book.revieweesOf(review.record),
    ...review.assessments.map(({ reviewee }) => reviewee),
  ]);
  return [...people]
    .filter((person) => isInAccessGroup(user, company, person))
    .map((person) => ({
      reviewId: review.reviewId,
      weId: person.weid,
      workerId: person.workerId,
      ...namesOf(person),
      employeeId: person.employeeNumber || undefined,
      photoId: person.photoId,
      assessments: (ofEach[person.weid] ?? []).map((one) => ({
        ...assessmentRecord(one),
        needsAcknowledgment: needsAcknowledgment(review.record, one),
      })),
    }));
}
