import { cloneDeep } from 'es-toolkit';
import { expect, test } from 'vitest';
import { BigDecimal } from './big-decimal';

const of = (figure: string | number) => new BigDecimal(figure);

test('Decimal numbers are calculated exactly and compared by value', () => {
  expect(of('0.1').plus(of(0.2)).equals(of('0.30'))).toBe(true);
  expect(of('1e21').minus(of('0.01')).toString()).toBe('999999999999999999999.99');
  expect(of(0).equals(BigDecimal.ZERO) && !of('-0.01').isGreaterThan(BigDecimal.ZERO)).toBe(true);
  expect([of(10), of(9)].sort((a, b) => (a < b ? -1 : 1)).join()).toBe('9,10');
  expect(
    cloneDeep({ pay: of('1.5') })
      .pay.times(of(2))
      .asNumber(),
  ).toBe(3);
});

test.each([
  ['2.345', 'half-up', '2.35'],
  ['-2.345', 'half-up', '-2.35'],
  ['2.345', 'half-even', '2.34'],
  ['2.349', 'down', '2.34'],
] as const)('%s rounded %s is %s', (figure, mode, expected) => {
  expect(of(figure).round(2, mode).toString()).toBe(expected);
});

test.each(['', ' ', '1,500', 'abc', '$5', Number.NaN])(
  '%j is rejected as a number, and the error message doesn’t repeat it',
  (text) => {
    expect(() => of(text)).toThrow(/^This is no number\.$/);
  },
);

test('Sends a decimal as a number, or as text if a number would lose digits', () => {
  expect(JSON.stringify([of('1500.10'), of('12345678901234567890.12')])).toBe(
    '[1500.1,"12345678901234567890.12"]',
  );
});
