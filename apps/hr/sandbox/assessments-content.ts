import { addDays, type Day } from '@vandrel/core/day';
import { sumBy } from 'es-toolkit';
import type { AnsweredQuestion, AnsweredSection } from '../src/data/assessments';
import { assessmentStatuses } from '../src/data/review-codes';
import type { Review, ReviewDefinition, ScoringMethod } from '../src/data/review-records';
import { questionLibrary } from './reviews/library';
import { dayIn } from './reviews/periods';
import { type Assessment, isBegun, isDone } from './reviews/review-book';

type Answer = Pick<AnsweredQuestion, 'score' | 'writtenResponse'>;
/** The answers of a reviewer, and what happened to the assessment since. */
export interface AssessmentContent {
  /** Ordered by section and question, because the company's own questions have no ID. */
  answers: readonly (readonly Answer[])[];
  completedOn?: Day;
  acknowledgedOn?: Day;
  finalComment?: string;
  /** The total score of an imported assessment, which has no questions. */
  score?: { value: number; highest: number };
}

const comment =
  'Reliable, even on the busiest mornings. More practice with laminated doughs would help.';

/**
 * Returns the content of an assessment. Sample assessments from before the sandbox started get
 * generated answers.
 */
export function assessmentContentOf(
  one: Assessment,
  { sections }: ReviewDefinition,
): AssessmentContent {
  if (one.content) return one.content;
  const answerTo = ({ isScoringRequired }: AnsweredQuestion, index: number): Answer => ({
    score: isScoringRequired ? { value: 3 + ((index + one.assessmentId) % 3) } : null,
    writtenResponse: isScoringRequired ? undefined : comment,
  });
  const answers = isBegun(one) ? sections.map(({ questions }) => questions.map(answerTo)) : [];
  one.content = { answers, ...(isDone(one) && { completedOn: addDays(one.range.from, 2) }) };
  return one.content;
}

/**
 * Returns the sections with the text of each question. Section titles that match a library topic
 * are translated.
 */
export function sectionsWithTexts(
  { sections }: ReviewDefinition,
  language: 'en' | 'es',
): AnsweredSection[] {
  const topics = questionLibrary(language);
  const library = new Map(
    topics.flatMap(({ questions }) => questions.map((one) => [one.questionId, one.text])),
  );
  const titles = new Map(
    questionLibrary('en').map(({ title }, index) => [title, topics[index]!.title]),
  );
  const withText = (question: AnsweredQuestion) => ({
    ...question,
    text: question.text ?? library.get(question.questionId ?? 0),
  });
  return sections.map((section) => ({
    ...section,
    name: titles.get(section.name) ?? section.name,
    questions: section.questions.map(withText),
  }));
}
export const withAnswers = (
  sections: readonly AnsweredSection[],
  { answers }: AssessmentContent,
  method: ScoringMethod | undefined,
): AnsweredSection[] =>
  sections.map((section, sectionIndex) => ({
    ...section,
    questions: section.questions.map((question, index) => {
      const { score = null, writtenResponse } = answers[sectionIndex]?.[index] ?? {};
      const scoringValue = method?.scoringValues.find(({ value }) => value === score?.value);
      return {
        ...question,
        score: score && {
          id: scoringValue?.id,
          value: score.value,
          title: scoringValue?.title,
          description: [score.value, scoringValue?.title].join(', '),
        },
        writtenResponse,
      };
    }),
  }));

/** The first day on which the reviewee can read the assessment. */
export function visibleFrom(
  { definitions }: Review,
  { type, content }: Assessment,
): Day | undefined {
  const completedOn = content?.completedOn;
  const visibilityDay = dayIn(definitions[type]?.effectiveVisibilityDate) ?? '';
  return completedOn && [completedOn, visibilityDay].sort().at(-1);
}
export const needsAcknowledgment = (
  { definitions }: Review,
  one: Pick<Assessment, 'type' | 'status' | 'content'>,
): boolean =>
  one.type === 'manager' &&
  one.status === assessmentStatuses.completed &&
  definitions.manager?.acknowledgmentPeriodValue !== undefined &&
  one.content?.acknowledgedOn === undefined;

/** The result in percent, or null if the assessment has only text. */
export function resultPercentOf(
  sections: readonly AnsweredSection[],
  { score }: AssessmentContent,
  method: ScoringMethod | undefined,
): number | null {
  if (score) return Math.round((100 * score.value) / score.highest);
  const highest = Math.max(0, ...(method?.scoringValues.map(({ value }) => value) ?? []));
  const points = sections.map(({ weight = 0, questions }) => {
    const scored = questions.filter(({ isScoringRequired }) => isScoringRequired);
    return {
      weight,
      reached: sumBy(scored, (question) => question.score?.value ?? 0),
      possible: scored.length * highest,
    };
  });
  const reached = sumBy(points, (one) => one.reached);
  const possible = sumBy(points, (one) => one.possible);
  if (possible === 0) return null;
  const isWeighted = points.some(({ weight }) => weight > 0);
  if (!isWeighted) return Math.round((100 * reached) / possible);
  return sumBy(points, (one) =>
    one.possible === 0 ? 0 : Math.round((one.weight * one.reached) / one.possible),
  );
}
