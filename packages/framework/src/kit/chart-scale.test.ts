import { expect, test } from 'vitest';
import { scaleOf, tickText } from './chart-scale';

test.each([
  [[0, 0], 1, '0 1'],
  [[7.4], 8, '0 1 2 3 4 5 6 7 8'],
  [[9.5], 9.5, '0 1 2 3 4 5 6 7 8 9'],
  [[12.25, 40], 40, '0 10 20 30 40'],
  [[999], 999, '0 100 200 300 400 500 600 700 800 900'],
  [[1_000], 1_000, '0 1k'],
  [[18_400, 260], 20_000, '0 10k 20k'],
  [[1_000_001], 2_000_000, '0 1m 2m'],
])('The chart axis for the values %j ends at %d', (values, max, ticks) => {
  const scale = scaleOf(values);
  expect(scale.max).toEqual(max);
  expect(scale.ticks.map(tickText).join(' ')).toEqual(ticks);
});
