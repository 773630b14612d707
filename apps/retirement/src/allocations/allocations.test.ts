import { fill } from '@vandrel/core/fill';
import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { beforeEach, expect, test } from 'vitest';
import type { EmployerContribution } from '../shared/contribution-records';
import { actionFor } from './contributions';
import { csvOf, fileNameFor } from './export';
import { enteredOrderFrom, readAmount, withPeriod } from './order';
import { formatPeriod } from './periods';
import { sharesIn, sumsOf, totalsOf } from './rows';
import { en } from './texts/en';

const texts: Record<string, string> = { ...en, 'retirement.contributionType.odd': 'The "odd", one' };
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
])('from %s to %s is %s', (beginDate, endDate, expected) => {
  expect(formatPeriod({ beginDate, endDate }).replaceAll(/\s/g, ' ')).toBe(expected);
});

const given = (type: string, beginDate: string, endDate: string, status = 'complete'): EmployerContribution => ({
  contributionId: `${type} ${beginDate}`,
  type,
  beginDate,
  endDate,
  status,
});

test.each([
  ['complete', 'profit_share', 'view'],
  ['negative_allocation', 'non_elective', 'manage'],
  ['processing', 'profit_share', 'manage'],
  ['cancelled', 'profit_share', undefined],
  ['complete', 'discretionary_year_end_match', undefined],
  [undefined, undefined, undefined],
])('%s %s: %s', (status, type, expected) => expect(actionFor({ contributionId: '1', status, type })).toBe(expected));

test('an exported cell stays one cell, and nothing stands for what is missing', () => {
  const text = csvOf([
    { ...given('profit_share', '2025-01-01', '2025-12-31'), achDate: '2026-03-13', total: 12074.33 },
    { contributionId: '2', total: 0 },
  ]);
  expect(text.split('\n')).toEqual([
    '"Contribution Type","Period","ACH date","Total","Status"',
    '"Profit sharing","2025","03/13/2026","$12,074.33","Complete"',
    '"","","","",""',
  ]);
  expect(csvOf([{ contributionId: '3', type: 'odd' }])).toContain('"The ""odd"", one"');
});

test('a file is named after its company and the day in UTC', () => {
  const evening = new Date('2024-03-04T21:00:00-05:00');
  expect([fileNameFor({ companyId: 12345 }, evening), fileNameFor({}, evening)]).toEqual([
    'employercontributions_12345_2024-03-05.csv',
    'employercontributions_2024-03-05.csv',
  ]);
});

test('shares come in percents and sums without a rest, also where the service leaves something out', () => {
  const person = (empNbr: number, more = {}) => ({ empNbr, clientId: 5, ...more });
  const employeeData = [
    person(1, { contributionPercentage: 0.07, empTotalAllocAmt: 0.1, empAllocAmt: 0.1, empForfAllocAmt: 0 }),
    person(2, { contributionPercentage: 0.045, empAllocAmt: 0.05, empForfAllocAmt: 0.15 }),
    person(3),
  ];
  const shares = sharesIn({ employeeData }, 3);
  expect(shares.map(({ key, rate }) => [key, rate])).toEqual([
    ['5-1', 7],
    ['5-2', 4.5],
    ['5-3', 3],
  ]);
  expect(totalsOf(shares)).toEqual({ total: 0.3, forfeited: 0.15, funded: 0.15, testedMatch: 0 });
  expect(sumsOf({ employeeData })).toEqual({ total: 0.3, forfeited: 0.15, funded: 0.15 });
});

const today = '2026-12-25';
test.each([
  ['the latest year that is over', 'annual', [], '2025'],
  ['the running one, once that has been given for', 'annual', [given('profit_share', '2025-01-01', '2025-12-31')], '2026'],
  ['also by month', 'annual', [given('profit_share', '2025-11-01', '2025-11-30')], '2026'],
  [
    'but not what was cancelled, or of another kind',
    'annual',
    [given('profit_share', '2025-01-01', '2025-12-31', 'cancelled'), given('non_elective', '2025-01-01', '2025-12-31')],
    '2025',
  ],
  ['also without its last day', 'annual', [{ ...given('profit_share', '2025-01-01', ''), endDate: undefined }], '2026'],
  ['only that year without its first day', 'annual', [{ ...given('profit_share', '', '2026-12-31'), beginDate: undefined }], '2025'],
  ['a quarter', 'quarterly', [], '2026-Q3'],
  ['a month', 'monthly', [given('profit_share', '2026-11-01', '2026-11-30')], '2026-10'],
] as const)('a contribution is first proposed for %s', (_what, frequency, all, expected) => {
  const known = { today, existingContributions: all, isMatchAllowed: true };
  expect(withPeriod(enteredOrderFrom({ allocationFrequency: frequency }, known), known).inputPeriod).toBe(expected);
});

test('a year that was chosen stays with another type; what is only proposed is proposed anew', () => {
  const known = { today, existingContributions: [given('profit_share', '2025-01-01', '2025-12-31')], isMatchAllowed: true };
  const periodOf = (type: string, inputPeriod?: string) =>
    withPeriod({ ...enteredOrderFrom({ inputPeriod }, known), type }, known).inputPeriod;
  expect([periodOf('profit_share'), periodOf('discretionary_year_end_match')]).toEqual(['2026', '2025']);
  expect(periodOf('discretionary_year_end_match', '2026')).toBe('2026');
});

test('figures come back as they were typed, and what can’t be ordered doesn’t', () => {
  const known = { today, existingContributions: [], isMatchAllowed: false };
  const typed = { inputType: 'Dollar', inputAmount: '12,500.50', inputPeriod: '2026-Q1', allocationFrequency: 'quarterly' } as const;
  expect(withPeriod(enteredOrderFrom(typed, known), known)).toEqual({ ...typed, type: 'profit_share' });
  const odd = { contributionType: 'discretionary_year_end_match', inputPeriod: '1999', allocationFrequency: 'daily' };
  expect(withPeriod(enteredOrderFrom(odd, known), known)).toEqual({
    type: 'profit_share',
    inputType: 'Percentage',
    inputAmount: '',
    inputPeriod: '2025',
    allocationFrequency: 'annual',
  });
  // An amount in dollars must never be read as a percentage of pay.
  expect(enteredOrderFrom({ inputType: 'Amount', inputAmount: 50 }, known)).toMatchObject({ inputType: 'Dollar', inputAmount: '50' });
});

test.each([
  ['3 %', 'Percentage', 3],
  ['100.01', 'Percentage', undefined],
  ['12,500.50', 'Dollar', 12500.5],
  ['3%', 'Dollar', undefined],
  ['0', 'Dollar', undefined],
  ['', 'Percentage', undefined],
] as const)('%s (%s) is %s', (text, inputType, expected) => expect(readAmount(text, inputType)).toBe(expected));
