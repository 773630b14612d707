import { sortBy, sumBy } from 'es-toolkit';
import { defaultScoringMethodId } from '../../data/review-codes';
import type { Question, ReviewDefinition, ScoringMethod, Section } from '../../data/review-records';

export const questionsIn = ({ sections }: Pick<ReviewDefinition, 'sections'>): readonly Question[] =>
  sections.flatMap(({ questions }) => questions);
export const isFromLibrary = ({ questionId = 0 }: Question): boolean => questionId > 0;
export const asksForScore = (definition: Pick<ReviewDefinition, 'sections'>): boolean =>
  questionsIn(definition).some(({ isScoringRequired }) => isScoringRequired);

/** What is to be answered, by how. */
export function requiredAnswerCounts(questions: readonly Question[]) {
  const count = (isScored: boolean, isWritten: boolean) =>
    questions.filter(
      ({ isScoringRequired, isWrittenResponseRequired }) => isScoringRequired === isScored && isWrittenResponseRequired === isWritten,
    ).length;
  return { scoredResponses: count(true, false), writtenResponses: count(false, true), bothResponses: count(true, true) };
}

export const isWeighted = ({ sections }: { sections: readonly Section[] }): boolean => sections.some(({ weight = 0 }) => weight > 0);
export const totalWeight = (sections: readonly Pick<Section, 'weight'>[]): number => sumBy(sections, ({ weight }) => weight ?? 0);
/** One section alone has nothing to be weighed against. */
export const areWeightsRight = (sections: readonly Section[]): boolean =>
  !isWeighted({ sections }) || (sections.length > 1 && totalWeight(sections) === 100);

/** In whole percent, the first ones a little more where 100 can't be shared evenly. */
export const sharedWeights = (count: number): number[] =>
  Array.from({ length: count }, (_, at) => Math.floor(100 / count) + (at < 100 % count ? 1 : 0));

export const valuesOf = ({ scoringValues }: ScoringMethod) => sortBy(scoringValues, ['ordinality']);
/** "1 - 5". */
export function scoreRange(method: ScoringMethod): string {
  const values = valuesOf(method).map(({ value }) => value);
  return `${values[0] ?? ''} - ${values.at(-1) ?? ''}`;
}
export const titleOf = (method: ScoringMethod): string => `${scoreRange(method)}, ${method.title}`;

type Chosen = Pick<ReviewDefinition, 'scoringMethodId' | 'reviewScoringMethodId'>;
/** Those that only one review has share the id 0. */
const isChosen = ({ scoringMethodId, reviewScoringMethodId }: Chosen, method: ScoringMethod): boolean =>
  scoringMethodId
    ? method.id === scoringMethodId
    : method.id === 0 && Boolean(reviewScoringMethodId) && method.reviewScoringMethodId === reviewScoringMethodId;

export const methodOf = (chosen: Chosen, methods: readonly ScoringMethod[]): ScoringMethod | undefined =>
  methods.find((method) => isChosen(chosen, method)) ??
  methods.find(({ id }) => id === defaultScoringMethodId) ??
  // Some services number theirs otherwise.
  methods.find(({ id }) => id > 0);

/** The company's methods as a review knows them: it has kept its own as it was when it was chosen. */
export function methodsWith(own: ScoringMethod | undefined, methods: readonly ScoringMethod[]): ScoringMethod[] {
  if (!own) return [...methods];
  const { id, reviewScoringMethodId } = own;
  const at = methods.findIndex(
    (one) => (reviewScoringMethodId && one.reviewScoringMethodId === reviewScoringMethodId) || (id !== 0 && one.id === id),
  );
  return at < 0 ? [...methods, own] : methods.with(at, { ...own, id: methods[at]!.id });
}
