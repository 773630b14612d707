import { expect, test } from 'vitest';
import { filingRels } from '../form5500/records';
import { rels } from '../shared/codes';
import type { ComplianceParams } from '../shared/contribution-records';
import {
  asCompleteCompliance,
  canBeCorrected,
  deadlineOf,
  hasResults,
  isTooLate,
  priorYearIn,
  willChange,
  yearsByName,
} from './compliance';
import { faultOfPercent } from './correction/profit-sharing';
import { toCorrectionRows, toTopHeavyCorrectionRows } from './correction/rows';
import { form8955FilingIn } from './form8955-ssa-tile';

const year = (planYear: number, more: Partial<ComplianceParams> = {}): ComplianceParams => ({
  adpAcpStatus: 'QNEC_TO_BE_FUNDED',
  topHeavyStatus: 'FAILED',
  dateParams: { qnecOptionDateTo: { month: 3, day: 15 } },
  clientInfo: { caseNumber: '1', clientId: 2, planYear },
  ...more,
});

test.each([
  {
    title: 'on the last day for corrections',
    today: '2026-03-15',
    params: year(2025),
    isOver: false,
    isCorrectable: true,
  },
  {
    title: 'a day after that',
    today: '2026-03-16',
    params: year(2025),
    isOver: true,
    isCorrectable: false,
  },
  {
    title: 'of the year before last',
    today: '2026-01-05',
    params: year(2024),
    isOver: true,
    isCorrectable: false,
  },
  {
    title: 'of this year',
    today: '2026-12-01',
    params: year(2026, { isCurrentYear: true }),
    isOver: false,
    isCorrectable: true,
  },
  {
    title: 'that is only an estimate',
    today: '2026-02-01',
    params: year(2025, { isAdpAcpEstimated: true }),
    isOver: false,
    isCorrectable: false,
  },
  {
    title: 'while tests are running',
    today: '2026-02-01',
    params: year(2025, { testsRunning: true }),
    isOver: false,
    isCorrectable: false,
  },
  {
    title: 'that has passed',
    today: '2026-02-01',
    params: year(2025, { adpAcpStatus: 'PASSED' }),
    isOver: false,
    isCorrectable: false,
  },
  {
    title: 'with an unknown result if the service offers a correction',
    today: '2026-02-01',
    params: year(2025, {
      adpAcpStatus: 'NOT_MET',
      links: [{ rel: rels.correctAdpAcp, href: '/correct' }],
    }),
    isOver: false,
    isCorrectable: true,
  },
  {
    title: 'with an unknown result and no offered correction',
    today: '2026-02-01',
    params: year(2025, { adpAcpStatus: 'MET' }),
    isOver: false,
    isCorrectable: false,
  },
  {
    title: 'without a deadline',
    today: '2026-12-01',
    params: year(2025, { dateParams: undefined }),
    isOver: false,
    isCorrectable: true,
  },
])(
  'Checks whether the user can still correct a test $title',
  ({ today, params, isOver, isCorrectable }) => {
    expect(isTooLate(params, today)).toBe(isOver);
    expect(canBeCorrected(params, 'adpAcp', today)).toBe(isCorrectable);
  },
);

test('The correction deadline is in the current calendar year', () => {
  expect(deadlineOf(year(2024), '2026-11-30')).toBe('2026-03-15');
});

test('A test without a plan year can be corrected until its deadline, and the current year isn’t too late', () => {
  const failed = { ...year(2025), clientInfo: undefined };
  const answer = { previousYearComplianceParams: failed, currentYearComplianceParams: failed };
  const compliance = asCompleteCompliance(answer, { companyId: 2 }, '2026-03-16');
  const previousYear = compliance.previousYearComplianceParams!;
  const currentYear = compliance.currentYearComplianceParams!;
  expect(previousYear.clientInfo.planYear).toBe(2025);
  expect(canBeCorrected(previousYear, 'adpAcp', '2026-03-15')).toBe(true);
  expect(isTooLate(previousYear, '2026-03-16')).toBe(true);

  expect(currentYear.clientInfo.planYear).toBe(2026);
  expect(isTooLate(currentYear, '2026-03-16')).toBe(false);
  // The results of the current year aren't final.
  expect(canBeCorrected(currentYear, 'adpAcp', '2026-03-15')).toBe(false);
});

test('Compliance results are assigned to their years, whatever their order in the list', () => {
  const years = {
    previousYearComplianceParams: year(2025),
    currentYearComplianceParams: year(2026),
  };
  expect(yearsByName([year(2026), year(2024), year(2025)], '2026-03-16')).toMatchObject(years);
  expect(yearsByName([years], '2026-03-16')).toEqual(years);
});

const quiet = year(2025, { adpAcpStatus: 'NO_TEST_REQUIRED', topHeavyStatus: 'NO_TEST_REQUIRED' });
test.each([
  ['nothing', {}, { hasTests: false, showsLastYear: false, refreshes: false }],
  [
    'two quiet years',
    { previousYearComplianceParams: quiet, currentYearComplianceParams: quiet },
    { hasTests: false, showsLastYear: false, refreshes: false },
  ],
  [
    'a test that is running',
    { previousYearComplianceParams: { ...quiet, testsRunning: true } },
    { hasTests: true, showsLastYear: false, refreshes: true },
  ],
  [
    'a failed test',
    { previousYearComplianceParams: year(2025), currentYearComplianceParams: quiet },
    { hasTests: true, showsLastYear: true, refreshes: false },
  ],
  [
    'money on its way',
    { previousYearComplianceParams: year(2025, { topHeavyStatus: 'CORRECTION_IN_PROGRESS' }) },
    { hasTests: true, showsLastYear: true, refreshes: true },
  ],
  [
    'a simple plan',
    {
      previousYearComplianceParams: year(2025, {
        clientInfo: { ...quiet.clientInfo, planType: 'SMP' },
      }),
    },
    { hasTests: true, showsLastYear: false, refreshes: false },
  ],
  [
    'the same by its other name',
    {
      previousYearComplianceParams: year(2025, {
        clientInfo: { ...quiet.clientInfo, planType: 'simple401k' },
      }),
    },
    { hasTests: true, showsLastYear: false, refreshes: false },
  ],
])(
  'Decides whether compliance has results, shows last year and refreshes itself: %s',
  (_name, compliance, expected) => {
    expect({
      hasTests: hasResults(compliance),
      showsLastYear: priorYearIn(compliance) !== undefined,
      refreshes: willChange(compliance),
    }).toEqual(expected);
  },
);

test.each([
  ['3', undefined],
  ['100', undefined],
  ['12.34', undefined],
  [' 12.30 ', undefined],
  ['4.5 %', undefined],
  ['1e1', 'nan'],
  ['2.99', 'nan'],
  ['100.01', 'nan'],
  ['', 'nan'],
  ['4,5', 'nan'],
  ['12.345', 'precise'],
])('The typed percentage "%s" has the error %s', (typed, expected) =>
  expect(faultOfPercent(typed, 3)).toBe(expected),
);

test('Only employees who are affected by a correction are listed', () => {
  const row = (empNbr: number, more: object) => ({ clientId: 1, empNbr, ...more });
  const allocation = {
    employeeData: [
      row(1, { empTotalAllocAmt: 5 }),
      row(2, { empTotalAllocAmt: 0, matchOverInd: true }),
      row(3, {}),
      row(4, { empTotalAllocAmt: 1, contributionPercentage: 0.045 }),
    ],
  };
  const topHeavyRows = ({ isTopHeavyContrib }: { isTopHeavyContrib: boolean }) =>
    toTopHeavyCorrectionRows(allocation, { keyAllocPct: 3, isTopHeavyContrib });
  const keys = (rows: { key: string }[]) => rows.map(({ key }) => key);
  expect(keys(toCorrectionRows(allocation))).toEqual(['1-1', '1-4']);
  expect(keys(topHeavyRows({ isTopHeavyContrib: false }))).toEqual(['1-1', '1-4']);
  const minimum = topHeavyRows({ isTopHeavyContrib: true });
  expect(keys(minimum)).toEqual(['1-1', '1-2', '1-4']);
  expect(minimum.map(({ rate }) => rate)).toEqual([3, 3, 4.5]);
});

test.each([
  [{ 2026: 'Y', 2025: 'Y' }, 2026],
  [{ 2026: 'N', 2025: 'Y' }, 2025],
  [{ 2026: 'N', 2024: 'Y' }, undefined],
] as const)('of %o, Form 8955-SSA is offered for %s', (years, expected) => {
  const filings = Object.entries(years).map(([filingYear, postSsaWebInd]) => ({
    ffhId: Number(filingYear),
    filingYear: Number(filingYear),
    formType: 'EZ' as const,
    postSsaWebInd,
    links: [{ rel: filingRels.form8955, href: 'https://plans.example/a' }],
  }));
  expect(form8955FilingIn(filings)?.filingYear).toBe(expected);
});
