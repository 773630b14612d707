import { expect, test } from 'vitest';
import { limitsOf, readEntry } from './figures';

test.each([
  ['hours', '7.5', '7.5'],
  ['hours', '12.', '12'],
  ['hours', '', undefined],
  ['hours', '7,5', 'number'],
  ['overrideAmount', '−$ 2,500.00', '-2500'],
  ['overrideAmount', '0.005', 'number'],
  ['overrideRate', '-1', 'minValue'],
  ['overrideAmount', '10000000', 'maxValue'],
])('%s typed as "%s" gives %s', (field, text, expected) => {
  const { figure, fault } = readEntry(limitsOf(field), text);
  expect(fault ?? figure?.toString()).toBe(expected);
});
