import { fill } from '@vandrel/core/fill';
import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { beforeEach, expect, test } from 'vitest';
import type { EmployerContribution } from '../shared/contribution-records';
import { actionFor } from './contributions';
import { csvOf, fileNameFor } from './export';
import { enteredOrderFrom, readAmount, withPeriod } from './order';
import { type Frequency, formatPeriod } from './periods';
import { allocationTotals, sharesIn, totalsOf } from './rows';
import { en } from './texts/en';

const texts: Record<string, string> = {
  ...en,
  'retirement.contributionType.odd': 'The "odd", one',
};
// Texts are only loaded with a page, so the test provides its own service.
beforeEach(() => {
  const text = (key: string, args: readonly unknown[] = []) => fill(texts[key] ?? key, args);
  provide(LocaleService, { getLocaleId: () => 'en', has: (key: string) => key in texts, text });
});

test.each([
  ['2025-01-01', '2025-12-31', '2025'],
  ['2026-07-01', '2026-09-30', '3rd quarter of 2026'],
  ['2024-02-01', '2024-02-29', 'February 2024'],
  ['2023-02-01', '2023-02-27', 'Feb 1 – 27, 2023'],
  [undefined, undefined, ''],
])('The period from %s to %s is shown as %s', (beginDate, endDate, expected) => {
  expect(formatPeriod({ beginDate, endDate }).replaceAll(/\s/g, ' ')).toBe(expected);
});

/** A completed contribution of profit for a whole year, unless `more` says otherwise. */
const contribution = (more: Partial<EmployerContribution> = {}): EmployerContribution => ({
  contributionId: '1',
  type: 'profit_share',
  beginDate: '2025-01-01',
  endDate: '2025-12-31',
  status: 'complete',
  ...more,
});

test.each([
  ['complete', 'profit_share', 'view'],
  ['negative_allocation', 'non_elective', 'manage'],
  ['processing', 'profit_share', 'manage'],
  ['cancelled', 'profit_share', undefined],
  ['complete', 'discretionary_year_end_match', undefined],
  [undefined, undefined, undefined],
])('%s %s: %s', (status, type, expected) =>
  expect(actionFor({ contributionId: '1', status, type })).toBe(expected),
);

test('Each exported value stays in its CSV cell, and missing values are empty', () => {
  const text = csvOf([
    contribution({ achDate: '2026-03-13', total: 12074.33 }),
    { contributionId: '2', total: 0 },
  ]);
  expect(text.split('\n')).toEqual([
    '"Contribution Type","Period","ACH date","Total","Status"',
    '"Profit sharing","2025","03/13/2026","$12,074.33","Complete"',
    '"","","","",""',
  ]);
  expect(csvOf([{ contributionId: '3', type: 'odd' }])).toContain('"The ""odd"", one"');
});

test('The exported file is named after the company and the date in UTC', () => {
  const evening = new Date('2024-03-04T21:00:00-05:00');
  expect(fileNameFor({ companyId: 12345 }, evening)).toBe(
    'employercontributions_12345_2024-03-05.csv',
  );
  expect(fileNameFor({}, evening)).toBe('employercontributions_2024-03-05.csv');
});

test('Contribution rates are shown in percent, and totals are exact even if values are missing', () => {
  const person = (empNbr: number, more = {}) => ({ empNbr, clientId: 5, ...more });
  const employeeData = [
    person(1, {
      contributionPercentage: 0.07,
      empTotalAllocAmt: 0.1,
      empAllocAmt: 0.1,
      empForfAllocAmt: 0,
    }),
    person(2, { contributionPercentage: 0.045, empAllocAmt: 0.05, empForfAllocAmt: 0.15 }),
    person(3),
  ];
  const usualRate = 3;
  const shares = sharesIn({ employeeData }, usualRate);
  expect(shares).toMatchObject([
    { key: '5-1', rate: 7 },
    { key: '5-2', rate: 4.5 },
    { key: '5-3', rate: usualRate },
  ]);
  expect(totalsOf(shares)).toEqual({ total: 0.3, forfeited: 0.15, funded: 0.15, testedMatch: 0 });
  expect(allocationTotals({ employeeData })).toEqual({ total: 0.3, forfeited: 0.15, funded: 0.15 });
});

const today = '2026-12-25';
/** Returns the period that the form proposes first. */
function proposedPeriod(
  allocationFrequency: Frequency,
  existingContributions: readonly EmployerContribution[],
): string {
  const known = { today, existingContributions, isMatchAllowed: true };
  const order = enteredOrderFrom({ allocationFrequency }, known);
  return withPeriod(order, known).inputPeriod;
}

test('The latest period that is over is proposed', () => {
  expect(proposedPeriod('annual', [])).toBe('2025');
  expect(proposedPeriod('quarterly', [])).toBe('2026-Q3');
  expect(proposedPeriod('monthly', [])).toBe('2026-11');
});

test('No period is proposed that already has a contribution', () => {
  expect(proposedPeriod('annual', [contribution()])).toBe('2026');
  const forOneMonth = contribution({ beginDate: '2025-11-01', endDate: '2025-11-30' });
  expect(proposedPeriod('annual', [forOneMonth])).toBe('2026');
  const forNovember = contribution({ beginDate: '2026-11-01', endDate: '2026-11-30' });
  expect(proposedPeriod('monthly', [forNovember])).toBe('2026-10');
  const withoutEnd = contribution({ endDate: undefined });
  expect(proposedPeriod('annual', [withoutEnd])).toBe('2026');
});

test('Other contributions don’t count: canceled ones, those of another type, and those of another year', () => {
  expect(proposedPeriod('annual', [contribution({ status: 'cancelled' })])).toBe('2025');
  expect(proposedPeriod('annual', [contribution({ type: 'non_elective' })])).toBe('2025');
  const onlyEndKnown = contribution({ beginDate: undefined, endDate: '2026-12-31' });
  expect(proposedPeriod('annual', [onlyEndKnown])).toBe('2025');
});

test('Changing the contribution type keeps a year that was chosen, but not one that was suggested', () => {
  const known = { today, existingContributions: [contribution()], isMatchAllowed: true };
  const periodOf = (type: string, chosenPeriod?: string) => {
    const order = enteredOrderFrom({ inputPeriod: chosenPeriod }, known);
    return withPeriod({ ...order, type }, known).inputPeriod;
  };
  expect(periodOf('profit_share')).toBe('2026');
  expect(periodOf('discretionary_year_end_match')).toBe('2025');
  expect(periodOf('discretionary_year_end_match', '2026')).toBe('2026');
});

test('Entered values are restored as typed, and values that aren’t allowed are replaced', () => {
  const orderFacts = { today, existingContributions: [], isMatchAllowed: false };
  const typed = {
    inputType: 'Dollar',
    inputAmount: '12,500.50',
    inputPeriod: '2026-Q1',
    allocationFrequency: 'quarterly',
  } as const;
  expect(withPeriod(enteredOrderFrom(typed, orderFacts), orderFacts)).toEqual({
    ...typed,
    type: 'profit_share',
  });
  const odd = {
    contributionType: 'discretionary_year_end_match',
    inputPeriod: '1999',
    allocationFrequency: 'daily',
  };
  expect(withPeriod(enteredOrderFrom(odd, orderFacts), orderFacts)).toEqual({
    type: 'profit_share',
    inputType: 'Percentage',
    inputAmount: '',
    inputPeriod: '2025',
    allocationFrequency: 'annual',
  });
  // An amount in dollars must never be read as a percentage of pay.
  expect(enteredOrderFrom({ inputType: 'Amount', inputAmount: 50 }, orderFacts)).toMatchObject({
    inputType: 'Dollar',
    inputAmount: '50',
  });
});

test.each([
  ['3 %', 'Percentage', 3],
  ['100.01', 'Percentage', undefined],
  ['12,500.50', 'Dollar', 12500.5],
  ['3%', 'Dollar', undefined],
  ['0', 'Dollar', undefined],
  ['', 'Percentage', undefined],
] as const)('%s (%s) is %s', (text, inputType, expected) =>
  expect(readAmount(text, inputType)).toBe(expected),
);
