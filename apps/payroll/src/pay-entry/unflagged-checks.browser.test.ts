import { fill } from '@vandrel/core/fill';
import type { OnsitePrintFlags } from '@vandrel/payroll/records';
import { expect, test } from 'vitest';
import { en } from './texts/en';
import { unflaggedChecksText } from './unflagged-checks';

const textFor = (flags: Partial<OnsitePrintFlags>) =>
  unflaggedChecksText({ negotiableOnlyFlag: false, ...flags }, (key, args = []) =>
    fill(en[key], args),
  );

test('Kinds of checks that aren’t printed on site are named', () => {
  const flags = { unFlaggedWorkerRegularChecksCount: 3, unFlaggedVendorChecksCount: 1 };
  expect(textFor(flags)).toContain('We’ll print the regular and vendor checks.');
});

test('Only negotiable checks count, if a company prints no others', () => {
  const flags = {
    negotiableOnlyFlag: true,
    unFlaggedWorkerRegularChecksCount: 3,
    unFlaggedWorkerNegotiablePreCalcChecksCount: 1,
  };
  expect(textFor(flags)).toContain('We’ll print the negotiable pre-calculated checks.');
});

test('Nothing is said if the company prints all checks', () => {
  expect(textFor({ unFlaggedWorkerRegularChecksCount: 0 })).toBeUndefined();
});
