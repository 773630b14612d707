import { sum } from 'es-toolkit';
import { expect, test } from 'vitest';
import { allot, allotIntegrated } from './allot';
import { maxHighlyPaidPercentFor, minOthersPercentFor } from './compliance';

const far = 1_000_000_00;
const claims = (...all: (number | [weight: number, most: number])[]) =>
  all.map((one) =>
    typeof one === 'number' ? { weight: one, most: far } : { weight: one[0], most: one[1] },
  );

test.each([
  ['a cent that can’t be shared goes to one of them', 100, claims(1, 1, 1), [33, 34, 33]],
  ['by pay', 1000_00, claims(60_000, 30_000, 10_000), [600_00, 300_00, 100_00]],
  [
    'nobody gets more than they may have: the others do',
    1000_00,
    claims([60_000, 100_00], 30_000, 10_000),
    [100_00, 675_00, 225_00],
  ],
  [
    'one limit after the other',
    1000_00,
    claims([50, 100_00], [40, 300_00], 10),
    [100_00, 300_00, 600_00],
  ],
  [
    'all are at their limit, and some of it is left',
    1000_00,
    claims([1, 100_00], [1, 0], [3, 50_00]),
    [100_00, 0, 50_00],
  ],
  ['who has no pay has no part', 999, claims(0, 7), [0, 999]],
  ['nobody is there', 999, [], []],
])('Dividing an amount among employees: %s', (_, amount, all, parts) => {
  expect(allot(amount, all)).toEqual(parts);
});

test('The shares of 500 employees add up to the amount, to the cent', () => {
  const all = Array.from({ length: 500 }, (_, index) => ({
    weight: 20_000_00 + ((index * 7919) % 90_000_00),
    most: index % 9 === 0 ? 50_00 : far,
  }));
  for (const amount of [1, 499, 12_345_67, 250_000_01])
    expect(sum(allot(amount, all))).toBe(amount);
});

test.each([
  [
    '4.3% of all pay, and once more of what is above the base, then the rest by pay',
    20_000_00,
    [15_537_50, 4_462_50],
  ],
  ['nothing is left for the rest', 5000_00, [4000_00, 1000_00]],
])('Dividing a contribution integrated with Social Security: %s', (_, amount, parts) => {
  const shared = allotIntegrated(amount, claims(150_000_00, 50_000_00), {
    base: 100_000_00,
    mostPercent: 4.3,
  });
  expect(shared.parts).toEqual(parts);
  expect(shared.figures.wagesAndExcess).toBe(250_000_00);
  expect(shared.figures.most).toBe(10_750_00);
});

test('The limit for highly paid employees depends on the percentage of the others', () => {
  expect([1, 2, 4, 8, 10].map(maxHighlyPaidPercentFor)).toEqual([2, 4, 6, 10, 12.5]);
  expect([2, 4, 6, 10, 12.5].map(minOthersPercentFor)).toEqual([1, 2, 4, 8, 10]);
});
