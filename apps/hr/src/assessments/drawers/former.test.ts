import { expect, test } from 'vitest';
import { latestFirst, shortenComment, signersInOrder } from './former';

test.each([
  [499, 499, ''],
  [500, 499, '...'],
])('A comment of %i characters is shown with %i', (length, shown, end) => {
  const text = shortenComment('x'.repeat(length));
  expect(text).toHaveLength(shown);
  expect(text.endsWith(`x${end}`)).toBe(true);
});

test('Goals are sorted from the latest date to the earliest, and signers by their role', () => {
  const goals = [
    { goal: 'b', targetDate: '2022-01-01' },
    { goal: 'a', targetDate: '1/1/2022' },
    { goal: 'c', targetDate: '2022-05-01' },
    { goal: 'd' },
  ];
  expect(latestFirst(goals).map(({ goal }) => goal)).toEqual(['d', 'c', 'a', 'b']);
  const signers = ['Witness', 'Manager', 'Employee', 'Supervisor'].map((signatureType) => ({
    signatureType,
  }));
  expect(signersInOrder(signers).map(({ signatureType }) => signatureType)).toEqual([
    'Employee',
    'Supervisor',
    'Manager',
    'Witness',
  ]);
});
