import { expect, test } from 'vitest';
import { limitsOf, readEntry } from './figures';

test.each([
  ['hours', '7.5', '7.5'],
  ['hours', ' .25 ', '0.25'],
  ['hours', '12.', '12'],
  ['overrideAmount', '1,234,567.89', '1234567.89'],
  ['overrideAmount', '$2,500.00', '2500'],
  ['overrideAmount', '−$ 5', '-5'],
  ['overrideAmount', '5$', 'number'],
  ['hours', '', undefined],
  ['hours', '7,5', 'number'],
  ['hours', '0,500', 'number'],
  ['hours', '1,23,456', 'number'],
  ['hours', '1e3', 'number'],
  ['hours', '-', 'number'],
  ['overrideAmount', '0.005', 'number'],
  ['overrideRate', '-1', 'minValue'],
  ['overrideAmount', '10000000', 'maxValue'],
])('%s typed as "%s" gives %s', (field, text, expected) => {
  const { figure, fault } = readEntry(limitsOf(field), text);
  expect(fault ?? figure?.toString()).toBe(expected);
});

test.each([
  ['hours', '7,5', '7.5'],
  ['hours', ',125', '0.125'],
  ['overrideAmount', '1250,50', '1250.5'],
  ['overrideAmount', '1,250', '1250'],
  ['overrideAmount', '1,250.50', '1250.5'],
  ['overrideAmount', '1,2,3', 'number'],
])('where decimals are written with a comma, %s typed as "%s" gives %s', (field, text, expected) => {
  const { figure, fault } = readEntry(limitsOf(field), text, true);
  expect(fault ?? figure?.toString()).toBe(expected);
});
