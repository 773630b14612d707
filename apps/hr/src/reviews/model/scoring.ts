import { sortBy, sumBy } from 'es-toolkit';
import { defaultScoringMethodId } from '../../data/review-codes';
import type { Question, ReviewDefinition, ScoringMethod, Section } from '../../data/review-records';

export const questionsIn = ({
  sections,
}: Pick<ReviewDefinition, 'sections'>): readonly Question[] =>
  sections.flatMap(({ questions }) => questions);
export const isFromLibrary = ({ questionId = 0 }: Question): boolean => questionId > 0;
export const asksForScore = (definition: Pick<ReviewDefinition, 'sections'>): boolean =>
  questionsIn(definition).some(({ isScoringRequired }) => isScoringRequired);

/** Counts the questions by the kind of answer that they require. */
export function requiredAnswerCounts(questions: readonly Question[]) {
  const scored = questions.filter(({ isScoringRequired }) => isScoringRequired);
  const written = questions.filter(({ isWrittenResponseRequired }) => isWrittenResponseRequired);
  const both = scored.filter(({ isWrittenResponseRequired }) => isWrittenResponseRequired);
  return {
    scoredResponses: scored.length - both.length,
    writtenResponses: written.length - both.length,
    bothResponses: both.length,
  };
}

export const isWeighted = ({ sections }: { sections: readonly Section[] }): boolean =>
  sections.some(({ weight = 0 }) => weight > 0);
export const totalWeight = (sections: readonly Pick<Section, 'weight'>[]): number =>
  sumBy(sections, ({ weight }) => weight ?? 0);
/** True if the weights are valid. A single section can't have a weight. */
export const areWeightsRight = (sections: readonly Section[]): boolean =>
  !isWeighted({ sections }) || (sections.length > 1 && totalWeight(sections) === 100);

/**
 * Splits 100 percent into whole numbers. If they can't be equal, the first ones are higher by 1.
 */
export function sharedWeights(count: number): number[] {
  const lower = Math.floor(100 / count);
  const higherCount = 100 % count;
  return Array.from({ length: count }, (_, index) => (index < higherCount ? lower + 1 : lower));
}

export const valuesOf = ({ scoringValues }: ScoringMethod) => sortBy(scoringValues, ['ordinality']);
/** Returns a text like "1 - 5". */
export function scoreRange(method: ScoringMethod): string {
  const values = valuesOf(method).map(({ value }) => value);
  return `${values[0] ?? ''} - ${values.at(-1) ?? ''}`;
}
export const titleOf = (method: ScoringMethod): string => `${scoreRange(method)}, ${method.title}`;

type ChosenMethod = Pick<ReviewDefinition, 'scoringMethodId' | 'reviewScoringMethodId'>;
/**
 * All methods that were made for a single review have the ID 0, so `reviewScoringMethodId` tells
 * them apart.
 */
function isChosen(
  { scoringMethodId, reviewScoringMethodId }: ChosenMethod,
  method: ScoringMethod,
): boolean {
  if (scoringMethodId) return method.id === scoringMethodId;
  if (method.id !== 0 || !reviewScoringMethodId) return false;
  return method.reviewScoringMethodId === reviewScoringMethodId;
}

export const methodOf = (
  chosen: ChosenMethod,
  methods: readonly ScoringMethod[],
): ScoringMethod | undefined =>
  methods.find((method) => isChosen(chosen, method)) ??
  methods.find(({ id }) => id === defaultScoringMethodId) ??
  // Some services use other IDs for the default methods.
  methods.find(({ id }) => id > 0);

/**
 * Returns the company's methods. The method that a review has kept replaces the current version,
 * because its scores may have changed since.
 */
export function methodsWith(
  keptMethod: ScoringMethod | undefined,
  methods: readonly ScoringMethod[],
): ScoringMethod[] {
  if (!keptMethod) return [...methods];
  const { id, reviewScoringMethodId } = keptMethod;
  const index = methods.findIndex(
    (one) =>
      (reviewScoringMethodId && one.reviewScoringMethodId === reviewScoringMethodId) ||
      (id !== 0 && one.id === id),
  );
  if (index < 0) return [...methods, keptMethod];
  return methods.with(index, { ...keptMethod, id: methods[index]!.id });
}
