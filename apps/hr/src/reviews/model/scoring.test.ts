import { expect, test } from 'vitest';
import type { ScoringMethod, Section } from '../../data/review-records';
import { areWeightsRight, methodOf, methodsWith, sharedWeights, titleOf } from './scoring';

const sections = (...weights: (number | undefined)[]): Section[] =>
  weights.map((weight) => ({ name: '', weight, questions: [] }));

test.each([
  [[60, 40], true],
  [[60, 30], false],
  [[100], false],
  [[33.3, 33.3, 33.4], true],
  [[undefined, undefined], true],
  [[undefined, 100], true],
  [[0, 0], true],
])('Section weights of %j are valid: %s', (weights, isRight) =>
  expect(areWeightsRight(sections(...weights))).toBe(isRight),
);

test('Evenly shared section weights always add up to 100', () => {
  expect([2, 3, 7].map(sharedWeights)).toEqual([
    [50, 50],
    [34, 33, 33],
    [15, 15, 14, 14, 14, 14, 14],
  ]);
});

const method = (id: number, title: string, reviewScoringMethodId?: number): ScoringMethod => ({
  id,
  title,
  reviewScoringMethodId,
  scoringValues: [
    { id: 1, value: 5, title: 'Best', ordinality: 2 },
    { id: 2, value: 1, title: 'Worst', ordinality: 1 },
  ],
});
const companyMethods = [
  method(1, 'Usual'),
  method(2, 'Other'),
  method(0, 'Ours', 7),
  method(0, 'Theirs', 8),
];

test.each([
  [{ scoringMethodId: 2 }, 'Other'],
  [{ scoringMethodId: 0, reviewScoringMethodId: 8 }, 'Theirs'],
  [{}, 'Usual'],
  [{ scoringMethodId: 99 }, 'Usual'],
])('A review with %o uses the scoring method “%s”', (chosen, title) => {
  expect(titleOf(methodOf(chosen, companyMethods)!)).toBe(`1 - 5, ${title}`);
});

test('A review without a chosen scoring method uses the first standard one', () => {
  expect(
    methodOf({ scoringMethodId: 1 }, [
      method(0, 'Ours', 7),
      method(31, 'Usual'),
      method(32, 'Other'),
    ])?.title,
  ).toBe('Usual');
});

test('A review keeps its own version of a scoring method without changing the others', () => {
  const titles = (own: ScoringMethod) => methodsWith(own, companyMethods).map(({ title }) => title);
  expect(titles(method(2, 'Other, as it was', 9))).toEqual([
    'Usual',
    'Other, as it was',
    'Ours',
    'Theirs',
  ]);
  expect(titles(method(0, 'Nowhere else'))).toEqual([
    'Usual',
    'Other',
    'Ours',
    'Theirs',
    'Nowhere else',
  ]);
});
