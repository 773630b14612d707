import { sum } from 'es-toolkit';
import { expect, test } from 'vitest';
import { allot, allotIntegrated, type Claim } from './allot';
import { maxHighlyPaidPercentFor, minOthersPercentFor } from './compliance';

const far = 1_000_000_00;
const claims = (...all: (number | [weight: number, limit: number])[]) =>
  all.map((one) =>
    typeof one === 'number' ? { weight: one, limit: far } : { weight: one[0], limit: one[1] },
  );

test.each<{ title: string; amount: number; claimList: Claim[]; parts: number[] }>([
  {
    title: 'a cent that can’t be divided goes to one employee',
    amount: 100,
    claimList: claims(1, 1, 1),
    parts: [33, 34, 33],
  },
  {
    title: 'in proportion to their pay',
    amount: 1000_00,
    claimList: claims(60_000, 30_000, 10_000),
    parts: [600_00, 300_00, 100_00],
  },
  {
    title: 'what exceeds an employee’s limit goes to the others',
    amount: 1000_00,
    claimList: claims([60_000, 100_00], 30_000, 10_000),
    parts: [100_00, 675_00, 225_00],
  },
  {
    title: 'several employees reach their limits',
    amount: 1000_00,
    claimList: claims([50, 100_00], [40, 300_00], 10),
    parts: [100_00, 300_00, 600_00],
  },
  {
    title: 'part of the amount is left if all reach their limits',
    amount: 1000_00,
    claimList: claims([1, 100_00], [1, 0], [3, 50_00]),
    parts: [100_00, 0, 50_00],
  },
  {
    title: 'an employee without pay gets nothing',
    amount: 999,
    claimList: claims(0, 7),
    parts: [0, 999],
  },
  { title: 'there are no employees', amount: 999, claimList: [], parts: [] },
])('Dividing an amount among employees: $title', ({ amount, claimList, parts }) => {
  expect(allot(amount, claimList)).toEqual(parts);
});

test('The shares of 500 employees add up to the amount, to the cent', () => {
  const all = Array.from({ length: 500 }, (_, index) => ({
    weight: 20_000_00 + ((index * 7919) % 90_000_00),
    limit: index % 9 === 0 ? 50_00 : far,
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
    maxPercent: 4.3,
  });
  expect(shared.parts).toEqual(parts);
  expect(shared.figures.wagesAndExcess).toBe(250_000_00);
  expect(shared.figures.maxFirstStep).toBe(10_750_00);
});

test('The limit for highly paid employees depends on the percentage of the others', () => {
  expect([1, 2, 4, 8, 10].map(maxHighlyPaidPercentFor)).toEqual([2, 4, 6, 10, 12.5]);
  expect([2, 4, 6, 10, 12.5].map(minOthersPercentFor)).toEqual([1, 2, 4, 8, 10]);
});
