import { expect, test } from 'vitest';
import { plannedIncreases } from './increases';

const schedule = {
  increaseAmountType: 'percentage',
  nextAutoIncreaseDate: '2027-01-01',
  frequency: 'annually',
} as const;

test.each([
  ['pre-tax also by nothing', schedule, [0, 0], ['preTax']],
  ['Roth first', schedule, [1, 2], ['roth', 'preTax']],
  ['nothing without a whole schedule', { ...schedule, frequency: undefined }, [1, 2], []],
])('Planned increases of contributions: %s', (_which, preference, [preTax, roth], sources) => {
  const contributionIncrements = [
    { source: 'preTax', increaseAmount: preTax },
    { source: 'roth', increaseAmount: roth },
  ];
  const increases = plannedIncreases({ ...preference, contributionIncrements });
  expect(increases.map(({ source }) => source)).toEqual(sources);
});
