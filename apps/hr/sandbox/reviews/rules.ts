import { messagesIn, refusing } from '@vandrel/sandbox/refusals';
import { isEqual, sumBy } from 'es-toolkit';
import { reviewStatuses } from '../../src/data/review-codes';
import type { Review } from '../../src/data/review-records';
import { reviewersOf, wholeRange } from './periods';
import { isBegun, type Kept, type ReviewBook } from './review-book';

const message = messagesIn(
  {
    REVIEW101: 'Give the review a title.',
    REVIEW102: 'Choose who’s being reviewed and who answers.',
    REVIEW103: 'Choose when people answer.',
    REVIEW104: 'The weights of two or more sections have to add up to 100%.',
    REVIEW105: 'Someone has started answering. You can only add people, and change the title and the dates.',
    REVIEW106: 'This review is closed. It can’t be changed anymore.',
  },
  {
    REVIEW101: 'Ponga un título a la evaluación.',
    REVIEW102: 'Elija a quién se evalúa y quién responde.',
    REVIEW103: 'Elija cuándo se responde.',
    REVIEW104: 'Los pesos de dos o más secciones deben sumar 100%.',
    REVIEW105: 'Alguien ya ha empezado a responder. Solo se pueden agregar personas y cambiar el título y las fechas.',
    REVIEW106: 'Esta evaluación está cerrada. Ya no se puede cambiar.',
  },
);
export const refuseWith = refusing(message);
export type Reason = Parameters<typeof refuseWith>[0];

function hasWrongWeights(review: Review): boolean {
  return reviewersOf(review).some((type) => {
    const { sections } = review.definitions[type]!;
    const total = sumBy(sections, ({ weight }) => weight ?? 0);
    return total !== 0 && (total !== 100 || sections.length < 2);
  });
}

/** Why a review can’t be stored. */
export function reasonAgainst(review: Review): Reason | undefined {
  const { title, reviewees, definitions } = review;
  const isAboutSomebody = reviewees.isAllEmployees || reviewees.WEIds.length > 0 || reviewees.positionEntIds.length > 0;
  const types = reviewersOf(review);
  if (!title?.trim()) return 'REVIEW101';
  if (!isAboutSomebody || types.length === 0 || types.some((type) => !definitions[type])) return 'REVIEW102';
  if (!wholeRange(review).from) return 'REVIEW103';
  return hasWrongWeights(review) ? 'REVIEW104' : undefined;
}

const questionsOf = (review: Review) =>
  reviewersOf(review).map((type) =>
    review.definitions[type]?.sections.map(({ questions }) =>
      questions.map(({ questionId, text, isScoringRequired, isWrittenResponseRequired }) =>
        [questionId && questionId > 0 ? questionId : text, isScoringRequired, isWrittenResponseRequired].join(),
      ),
    ),
  );

/** Why a stored one can’t be changed to that. */
export function reasonAgainstChange(book: ReviewBook, kept: Kept, review: Review): Reason | undefined {
  const status = book.statusOf(kept);
  if (status === reviewStatuses.incomplete || status === reviewStatuses.imported) return 'REVIEW106';
  const reason = reasonAgainst(review);
  if (reason || !kept.assessments.some(isBegun)) return reason;
  const before = kept.record;
  const after = review;
  const people = new Set(book.revieweesOf(after));
  const isSame =
    isEqual(reviewersOf(before), reviewersOf(after)) &&
    isEqual(questionsOf(before), questionsOf(after)) &&
    book.revieweesOf(before).every((person) => people.has(person));
  return isSame ? undefined : 'REVIEW105';
}
