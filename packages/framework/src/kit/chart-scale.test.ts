import { expect, test } from 'vitest';
import { scaleOf, tickText } from './chart-scale';

test.each([
  { values: [0, 0], max: 1, ticks: '0 1' },
  { values: [7.4], max: 8, ticks: '0 1 2 3 4 5 6 7 8' },
  { values: [9.5], max: 9.5, ticks: '0 1 2 3 4 5 6 7 8 9' },
  { values: [12.25, 40], max: 40, ticks: '0 10 20 30 40' },
  { values: [999], max: 999, ticks: '0 100 200 300 400 500 600 700 800 900' },
  { values: [1_000], max: 1_000, ticks: '0 1k' },
  { values: [18_400, 260], max: 20_000, ticks: '0 10k 20k' },
  { values: [1_000_001], max: 2_000_000, ticks: '0 1m 2m' },
])('The chart axis for the values $values ends at $max', ({ values, max, ticks }) => {
  const scale = scaleOf(values);
  expect(scale.max).toEqual(max);
  expect(scale.ticks.map(tickText).join(' ')).toEqual(ticks);
});
