import { expect, test } from 'vitest';
import { averageScore, totalPercent } from './scores';

const question = (value?: number, isScoringRequired = true) => ({
  isScoringRequired,
  score: value === undefined ? null : { value },
});

test.each([
  ['nothing is answered', [{ questions: [question(), question()] }], 0, 0],
  ['what is missing counts as nothing', [{ questions: [question(4), question()] }], 4, 40],
  [
    'a written answer has no score',
    [{ questions: [question(5), question(undefined, false)] }],
    5,
    100,
  ],
  [
    'sections weigh differently',
    [
      { weight: 70, questions: [question(5)] },
      { weight: 30, questions: [question(1), question(2)] },
    ],
    8 / 3,
    79,
  ],
  [
    'sections without any weight',
    [
      { weight: 0, questions: [question(5)] },
      { weight: 0, questions: [question(1)] },
    ],
    3,
    60,
  ],
  [
    'a weighted section without scores',
    [
      { weight: 50, questions: [question(5)] },
      { weight: 50, questions: [question(undefined, false)] },
    ],
    5,
    50,
  ],
])('Calculates the average and total score: %s', (_, sections, average, total) => {
  expect(averageScore(sections)).toEqual(average);
  expect(totalPercent(sections, 5)).toEqual(total);
});
