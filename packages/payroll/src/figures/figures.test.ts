import { expect, test } from 'vitest';
import { bigDecimalOf, limitsOf, minuteToDecimal, readEntry } from './figures';

test.each([
  ['hours', '7.5', '7.5'],
  ['hours', '12.', '12'],
  ['hours', '', undefined],
  ['hours', '7,5', 'number'],
  ['overrideAmount', '−$ 2,500.00', '-2500'],
  ['overrideAmount', '0.005', 'number'],
  ['percent', '3.05 %', '3.05'],
  ['hours', '80%', 'number'],
  ['overrideRate', '-1', 'minValue'],
  ['overrideAmount', '10000000', 'maxValue'],
])('In the %s field, entering "%s" gives %s', (field, text, expected) => {
  const { figure, fault } = readEntry(limitsOf(field), text);
  expect(fault ?? figure?.toString()).toBe(expected);
});

test.each([
  ['7:20', '7.3333'],
  ['-0:30', '-0.5'],
  ['38:30:00', '38.5'],
  ['7:75', '7:75'],
])('The time %s is read as %s hours', (written, hours) =>
  expect(minuteToDecimal(written)).toBe(hours),
);

test('An empty text is read as no number', () => {
  expect(bigDecimalOf('')).toBeUndefined();
  expect(bigDecimalOf(0)?.toString()).toBe('0');
});
