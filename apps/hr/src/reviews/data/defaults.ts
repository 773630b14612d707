import { mapValues, pick } from 'es-toolkit';
import type { AnsweredSection } from '../../data/assessments';
import { reviewerTypes } from '../../data/review-codes';
import type {
  Review,
  ReviewDefinition,
  ReviewSchedule,
  ReviewSummary,
  ScoringMethod,
} from '../../data/review-records';

// Adds the fields that services leave out, even empty lists. No other code has to check for missing
// fields.

export const withSectionDefaults = (
  sections: readonly Partial<AnsweredSection>[] = [],
): AnsweredSection[] =>
  sections.map((section) => ({
    ...section,
    name: section.name ?? '',
    questions: section.questions ?? [],
  }));

export const withScoringMethodDefaults = (
  method: Partial<ScoringMethod> & Pick<ScoringMethod, 'id'>,
): ScoringMethod => ({
  ...method,
  title: method.title ?? '',
  // A score without a value can't be given.
  scoringValues: (method.scoringValues ?? []).flatMap((one) =>
    one.value === undefined ? [] : [{ ...one, title: one.title ?? '' }],
  ),
});

const withDefinitionDefaults = (definition: Partial<ReviewDefinition>): ReviewDefinition => {
  const { sections, scoringMethod, revieweeToReviewers: peers } = definition;
  return {
    ...definition,
    sections: withSectionDefaults(sections),
    ...(scoringMethod && { scoringMethod: withScoringMethodDefaults(scoringMethod) }),
    ...(peers && {
      revieweeToReviewers: peers.map((one) => ({
        ...one,
        reviewers: { WEIdsStatuses: one.reviewers?.WEIdsStatuses ?? [] },
      })),
    }),
  };
};

/** Adds the wizard's fields if the service sends only days relative to the hire date. */
const withWizardDays = (schedule: ReviewSchedule): ReviewSchedule => {
  const { startModifier, relativeStart, relativeEnd = 0 } = schedule;
  if (startModifier !== undefined || relativeStart === undefined) return schedule;
  const dateOption = relativeStart < 0 ? 'before' : 'after';
  return {
    ...schedule,
    startModifier: Math.abs(relativeStart),
    endModifier: relativeEnd - relativeStart,
    dateOption,
  };
};

export function withReviewDefaults(review: Partial<Review>, caId: string): Review {
  // A review without a schedule type is saved without one, too.
  const {
    schedules = {} as Review['schedules'],
    reviewees = {} as Partial<Review['reviewees']>,
    definitions = {},
  } = review;
  const { isAllEmployees, WEIds = [], positionEntIds = [] } = reviewees;
  return {
    caId,
    title: '',
    description: '',
    isNew: false,
    reviewPeriod: {},
    reviewAdditionalReminders: [],
    ...review,
    schedules: {
      ...schedules,
      ...mapValues(pick(schedules, reviewerTypes), (one) => one && withWizardDays(one)),
    },
    definitions: mapValues(definitions, (one) => one && withDefinitionDefaults(one)),
    // Everyone who is hired in the review period takes part.
    reviewees: {
      isAllEmployees: isAllEmployees === true || schedules.scheduleType === 'newHire',
      WEIds,
      positionEntIds,
    },
  };
}

export const withSummaryDefaults = <Summary extends ReviewSummary>(summary: Summary): Summary => ({
  ...summary,
  title: summary.title ?? '',
  period: summary.period ?? {},
  schedules: summary.schedules ?? {},
});
