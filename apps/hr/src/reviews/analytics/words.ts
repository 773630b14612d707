/*
 * Composes the words and paths that the analytics of the review wizard share, and reduces a review
 * to the few facts they need. The facts decide between the "Create" and "Edit" wording, and the
 * path helpers build on each other, from the workflow to the wizard step to the question setup.
 * Everything here is computed from the arguments alone.
 */
import { category } from '../../analytics/areas';
import type { Question, Review, ReviewerType, ScheduleType } from '../../data/review-records';
import { scheduleKindOf } from '../model/days';
import { isWeighted, questionsIn, requiredAnswerCounts } from '../model/scoring';

/** The status of a review. Every record of the wizard contains it. */
export type ReviewFacts = Pick<Review, 'isNew' | 'status'> & {
  scheduleType?: ScheduleType | 'ongoing';
};
export const reviewFactsOf = ({ isNew, status, schedules }: Review): ReviewFacts => ({
  isNew,
  status,
  scheduleType: schedules.scheduleType,
});

/**
 * Returns only the first letter in upper case, such as "Anniversaryyearly". The reports search for
 * these words.
 */
export const capital = (word = '') => word.charAt(0).toUpperCase() + word.slice(1).toLowerCase();

export const kindWord = (type: ScheduleType | 'ongoing' | undefined): string => {
  // Types without a word of their own end here. The others are first reduced to a kind, which
  // selects the word.
  if (!type || type === 'ongoing' || type === 'custom') return '';
  return { custom: 'Custom', anniversary: 'Anniversary', newhire: 'New Hire' }[
    scheduleKindOf(type)
  ];
};

/** Returns a text like "Manager and Self Review". */
export function reviewersWord(types: readonly (ReviewerType | undefined)[]): string {
  // The fixed list sets the order and drops duplicates and undefined entries: self before manager
  // still gives "Manager and Self Review".
  const words = (['manager', 'self', 'peer'] as const)
    .filter((type) => types.includes(type))
    .map(capital);
  // Without this check, an empty list would give " Review".
  return words.length > 0 ? `${words.join(' and ')} Review` : '';
}

export const weighting = (isOn: boolean) => `Weighted Scoring: ${isOn ? 'Enabled' : 'Disabled'}`;

export function questionSummary(questions: readonly Question[]): string {
  const { scoredResponses, writtenResponses, bothResponses } = requiredAnswerCounts(questions);
  return (
    `${questions.length} Total Questions in Review, ${scoredResponses} Questions with Scored Response, ` +
    `${writtenResponses} Questions with Written Response, ${bothResponses} Questions with Both Scored and Written Responses`
  );
}

export const workflowOf = ({ isNew }: Pick<ReviewFacts, 'isNew'>) =>
  isNew ? 'Create New' : 'Edit';
export const workflowDimension = (review: Pick<ReviewFacts, 'isNew'>) => ({
  workflow: `${review.isNew ? 'Create' : 'Edit'} Performance Review`,
});
/**
 * Step "Details" of an existing review gives a path that ends in "Edit Review: Details".
 */
export const wizardPath = (review: Pick<ReviewFacts, 'isNew'>, step: string) =>
  `${category}: Performance: ${workflowOf(review)} Review: ${step}`;
export const questionSetupPath = (review: Pick<ReviewFacts, 'isNew'>, type: string) =>
  wizardPath(review, `Define ${type} Review`);

/** What analytics gets about the questions for one reviewer type. */
export interface QuestionSetupFacts extends ReviewFacts {
  type: ReviewerType;
  sections: number;
  questions: number;
  isWeighted: boolean;
}
export function questionSetupFactsOf(review: Review, type: ReviewerType): QuestionSetupFacts {
  // A reviewer type without a definition counts as one with no sections, so callers needn't check
  // first.
  const definition = review.definitions[type] ?? { sections: [] };
  const { length } = questionsIn(definition);
  return {
    ...reviewFactsOf(review),
    type,
    sections: definition.sections.length,
    questions: length,
    isWeighted: isWeighted(definition),
  };
}
