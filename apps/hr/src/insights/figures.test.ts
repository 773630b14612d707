import { expect, test } from 'vitest';
import { percent, percentText, roundHalfUp } from './figures';

test.each([
  [10.004, 2, 10],
  [10.005, 2, 10.01],
  [41.5, 0, 42],
  [41.49, 0, 41],
])('Rounding %d to %d decimal places gives %d', (value, places, expected) => {
  expect(roundHalfUp(value, places)).toBe(expected);
});

test.each([
  [0.125, 13],
  [0.124, 12],
  [0.145, 15],
  [0, 0],
])('Shows the ratio %d as %d %%', (ratio, expected) => {
  expect(percent(ratio)).toBe(expected);
});

test('A ratio that isn’t a number is shown as the service returns it', () => {
  expect(percentText(0.125)).toBe('13%');
  expect(percentText('Not yet known')).toBe('Not yet known');
});
