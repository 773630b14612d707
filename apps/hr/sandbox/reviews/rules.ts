import { createRefuseWith, refusalTranslator } from '@vandrel/sandbox/refusals';
import { sumBy } from 'es-toolkit';
import type { Review } from '../../src/data/review-records';
import { reviewerTypesOf, wholeRange } from './periods';

const message = refusalTranslator(
  {
    REVIEW101: 'Give the review a title.',
    REVIEW102: 'Choose who’s being reviewed and who answers.',
    REVIEW103: 'Choose when people answer.',
    REVIEW104: 'The weights of two or more sections have to add up to 100%.',
  },
  {
    REVIEW101: 'Ponga un título a la evaluación.',
    REVIEW102: 'Elija a quién se evalúa y quién responde.',
    REVIEW103: 'Elija cuándo se responde.',
    REVIEW104: 'Los pesos de dos o más secciones deben sumar 100%.',
  },
);
export const throwRefusal = createRefuseWith(message);
type Reason = Parameters<typeof throwRefusal>[0];

function hasWrongWeights(review: Review): boolean {
  return reviewerTypesOf(review).some((type) => {
    const { sections } = review.definitions[type]!;
    const total = sumBy(sections, ({ weight }) => weight ?? 0);
    return total !== 0 && (total !== 100 || sections.length < 2);
  });
}

/** Returns why a review can't be saved, or undefined if it can. */
export function reasonAgainst(review: Review): Reason | undefined {
  const { title, reviewees, definitions } = review;
  const isAboutSomebody =
    reviewees.isAllEmployees || reviewees.WEIds.length > 0 || reviewees.positionEntIds.length > 0;
  const types = reviewerTypesOf(review);
  if (!title?.trim()) return 'REVIEW101';
  if (!isAboutSomebody || types.length === 0 || types.some((type) => !definitions[type]))
    return 'REVIEW102';
  if (!wholeRange(review).from) return 'REVIEW103';
  return hasWrongWeights(review) ? 'REVIEW104' : undefined;
}
