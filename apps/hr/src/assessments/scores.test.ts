import { expect, test } from 'vitest';
import { averageScore, totalPercent } from './scores';

const question = (value?: number) => ({
  isScoringRequired: true,
  score: value === undefined ? null : { value },
});
const writtenQuestion = { isScoringRequired: false, score: null };

test.each([
  ['no question is answered', [{ questions: [question(), question()] }], 0, 0],
  [
    'an unanswered question counts as 0 in the total',
    [{ questions: [question(4), question()] }],
    4,
    40,
  ],
  [
    'a question with only a written answer doesn’t count',
    [{ questions: [question(5), writtenQuestion] }],
    5,
    100,
  ],
  [
    'sections have different weights',
    [
      { weight: 70, questions: [question(5)] },
      { weight: 30, questions: [question(1), question(2)] },
    ],
    8 / 3,
    79,
  ],
  [
    'sections have no weight',
    [
      { weight: 0, questions: [question(5)] },
      { weight: 0, questions: [question(1)] },
    ],
    3,
    60,
  ],
  [
    'a section with a weight has no scores',
    [
      { weight: 50, questions: [question(5)] },
      { weight: 50, questions: [writtenQuestion] },
    ],
    5,
    50,
  ],
])('Calculates the average and total score: %s', (_, sections, average, total) => {
  expect(averageScore(sections)).toEqual(average);
  expect(totalPercent(sections, 5)).toEqual(total);
});
