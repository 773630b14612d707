import { category } from '../../analytics/areas';
import type { Question, Review, ReviewerType, ScheduleType } from '../../data/review-records';
import { kindOf } from '../model/days';
import { answersAsked, isWeighted, questionsIn } from '../model/scoring';

/** How far a review has come, as every report of its set-up tells it. */
export type Told = Pick<Review, 'isNew' | 'status'> & { scheduleType?: ScheduleType | 'ongoing' };
export const toldOf = ({ isNew, status, schedules }: Review): Told => ({ isNew, status, scheduleType: schedules.scheduleType });

/** "Anniversaryyearly": the reports are read by these words. */
export const capital = (word = '') => word.charAt(0).toUpperCase() + word.slice(1).toLowerCase();

export const kindWord = (type: ScheduleType | 'ongoing' | undefined): string => {
  if (!type || type === 'ongoing' || type === 'custom') return '';
  return { custom: 'Custom', anniversary: 'Anniversary', newhire: 'New Hire' }[kindOf(type)];
};

/** "Manager and Self Review". */
export function reviewersWord(types: readonly (ReviewerType | undefined)[]): string {
  const words = (['manager', 'self', 'peer'] as const).filter((type) => types.includes(type)).map(capital);
  return words.length > 0 ? `${words.join(' and ')} Review` : '';
}

export const weighting = (isOn: boolean) => `Weighted Scoring: ${isOn ? 'Enabled' : 'Disabled'}`;

export function questionSummary(questions: readonly Question[]): string {
  const { scoredResponses, writtenResponses, bothResponses } = answersAsked(questions);
  return (
    `${questions.length} Total Questions in Review, ${scoredResponses} Questions with Scored Response, ` +
    `${writtenResponses} Questions with Written Response, ${bothResponses} Questions with Both Scored and Written Responses`
  );
}

/** What is being done to a review: its set-up for the first time, or a change. */
export const workflowOf = ({ isNew }: Pick<Told, 'isNew'>) => (isNew ? 'Create New' : 'Edit');
export const workflow = (told: Pick<Told, 'isNew'>) => ({ workflow: `${told.isNew ? 'Create' : 'Edit'} Performance Review` });
export const at = (told: Pick<Told, 'isNew'>, step: string) => `${category}: Performance: ${workflowOf(told)} Review: ${step}`;
export const defining = (told: Pick<Told, 'isNew'>, type: string) => at(told, `Define ${type} Review`);

/** Whose questions are being set, with what stands there. */
export interface Defining extends Told {
  type: ReviewerType;
  sections: number;
  questions: number;
  isWeighted: boolean;
}
export function definingOf(review: Review, type: ReviewerType): Defining {
  const definition = review.definitions[type] ?? { sections: [] };
  const { length } = questionsIn(definition);
  return { ...toldOf(review), type, sections: definition.sections.length, questions: length, isWeighted: isWeighted(definition) };
}
