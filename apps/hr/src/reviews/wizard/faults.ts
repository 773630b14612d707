import { type Day, today } from '@vandrel/core/day';
import { compact } from 'es-toolkit';
import { reviewerTypeIds } from '../../data/review-codes';
import type { ReviewerType } from '../../data/review-records';
import { daysOf, durationInDaysOf, recurs } from '../model/days';
import type { ReviewDraft } from '../model/draft';
import { dayIn } from '../model/local-time';
import { hasSpecialCharacters } from '../model/plain-text';
import { areWeightsRight, questionsIn } from '../model/scoring';
import type { Key } from '../texts/en';

// Return the errors that keep the user on a step.

export function detailsFaults({
  review,
  chosenReviewerTypes,
  editableParts,
}: ReviewDraft): readonly Key[] {
  const { title, description, reviewPeriod, reviewees } = review;
  const first = dayIn(reviewPeriod.startDate);
  const last = dayIn(reviewPeriod.endDate);
  const isAboutNobody =
    !reviewees.isAllEmployees && reviewees.WEIds.length + reviewees.positionEntIds.length === 0;
  return compact([
    // Checked only if the user can still correct them.
    editableParts.texts && !title.trim() && 'reviews.details.titleMissing',
    editableParts.texts && hasSpecialCharacters(description) && 'reviews.description.special',
    (!first || !last || last < first) && 'reviews.details.periodMissing',
    isAboutNobody && 'reviews.details.revieweesMissing',
    chosenReviewerTypes.length === 0 && 'reviews.details.reviewersMissing',
  ]);
}

/** On how many days reviewers of a type take part. Reminders can't be further apart. */
export function participationDayCount(
  { review, scheduleKind }: ReviewDraft,
  type: ReviewerType,
): number | undefined {
  const schedule = review.schedules[type];
  if (scheduleKind !== 'custom') return schedule?.endModifier;
  return schedule && durationInDaysOf(schedule);
}

/** The first day on which any reviewer starts. The review can't stop recurring before it. */
export function firstBegin({ review, chosenReviewerTypes, scheduleKind }: ReviewDraft): Day {
  const periodStart = dayIn(review.reviewPeriod.startDate) ?? today();
  if (scheduleKind !== 'custom') return periodStart;
  const firstDays = compact(
    chosenReviewerTypes.map((type) => dayIn(review.schedules[type]?.startDate)),
  );
  return firstDays.sort()[0] ?? periodStart;
}

const isWholeFrom = (min: number, value: number | undefined) =>
  value !== undefined && Number.isInteger(value) && value >= min;

export function timelineFault(draft: ReviewDraft): Key | undefined {
  const { review, chosenReviewerTypes, scheduleKind } = draft;
  const { schedules, reviewAdditionalReminders } = review;
  const isPlanned = (type: ReviewerType) => {
    const schedule = schedules[type]!;
    return scheduleKind === 'custom'
      ? daysOf(schedule) !== undefined
      : isWholeFrom(0, schedule.startModifier) && isWholeFrom(1, schedule.endModifier);
  };
  if (!chosenReviewerTypes.every(isPlanned)) return 'reviews.timeline.missing';
  const end = dayIn(schedules.recurrenceEndDate);
  if (recurs(schedules.scheduleType) && !schedules.isForever && (!end || end < firstBegin(draft)))
    return 'reviews.timeline.endMissing';
  const isRight = ({ reviewTypeId, frequency }: (typeof reviewAdditionalReminders)[number]) => {
    // Reminders of a saved review may have no frequency. The service then uses its own.
    if (frequency === undefined) return true;
    const type = chosenReviewerTypes.find((one) => reviewerTypeIds[one] === reviewTypeId);
    const dayCount = type && participationDayCount(draft, type);
    const max = dayCount === undefined ? Infinity : Math.max(1, dayCount);
    return isWholeFrom(1, frequency) && frequency <= max;
  };
  return reviewAdditionalReminders.every(isRight) ? undefined : 'reviews.reminders.wrong';
}

/** `types` limits the check to the questions for these reviewers. */
export function defineFault(
  { review, chosenReviewerTypes, editableParts }: ReviewDraft,
  types = chosenReviewerTypes,
): Key | undefined {
  // The user can't correct the questions any more.
  if (!editableParts.questions) return undefined;
  const faults = types.map((type) => questionsFault(review.definitions[type]!));
  return faults.find((fault) => fault !== undefined);
}

export function questionsFault(
  definition: NonNullable<ReviewDraft['review']['definitions'][ReviewerType]>,
): Key | undefined {
  const { sections } = definition;
  const questions = questionsIn(definition);
  if (questions.length === 0) return 'reviews.questions.missing';
  if (sections.some(({ questions }) => questions.length === 0)) return 'reviews.section.empty';
  if (questions.some((one) => !one.isScoringRequired && !one.isWrittenResponseRequired))
    return 'reviews.questions.noAnswer';
  if (sections.length > 1 && sections.some(({ name }) => !name.trim()))
    return 'reviews.section.nameMissing';
  if (sections.some(({ description = '' }) => hasSpecialCharacters(description)))
    return 'reviews.description.special';
  return areWeightsRight(sections) ? undefined : 'reviews.weights.wrong';
}
