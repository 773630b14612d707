import { expect, test } from 'vitest';
import { filingRels } from '../form5500/records';
import { rels } from '../shared/codes';
import type { ComplianceParams } from '../shared/contribution-records';
import {
  asCompleteCompliance,
  canBeCorrected,
  deadlineOf,
  hasResults,
  isOnItsWay,
  isTooLate,
  priorYearIn,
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
  ['on its last day', '2026-03-15', year(2025), false, true],
  ['a day later', '2026-03-16', year(2025), true, false],
  ['of the year before last', '2026-01-05', year(2024), true, false],
  ['of this year', '2026-12-01', year(2026, { isCurrentYear: true }), false, true],
  ['with an estimate', '2026-02-01', year(2025, { isAdpAcpEstimated: true }), false, false],
  ['while tests are running', '2026-02-01', year(2025, { testsRunning: true }), false, false],
  ['that has passed', '2026-02-01', year(2025, { adpAcpStatus: 'PASSED' }), false, false],
  [
    'that has failed by a name of the service’s own',
    '2026-02-01',
    year(2025, { adpAcpStatus: 'NOT_MET', links: [{ rel: rels.correctAdpAcp, href: '/correct' }] }),
    false,
    true,
  ],
  ['with any other result', '2026-02-01', year(2025, { adpAcpStatus: 'MET' }), false, false],
  ['without a last day', '2026-12-01', year(2025, { dateParams: undefined }), false, true],
])(
  'Checks whether the user can still correct a test %s',
  (_name, today, params, tooLate, isOpen) => {
    expect(isTooLate(params, today)).toEqual(tooLate);
    expect(canBeCorrected(params, 'adpAcp', today)).toEqual(isOpen);
  },
);

test('The correction deadline is in the current calendar year', () => {
  expect(deadlineOf(year(2024), '2026-11-30')).toBe('2026-03-15');
});

test('A test without a plan year can be corrected until its deadline, and the current year isn’t too late', () => {
  const failed = { ...year(2025), clientInfo: undefined };
  const answered = { previousYearComplianceParams: failed, currentYearComplianceParams: failed };
  const { previousYearComplianceParams: former, currentYearComplianceParams: present } =
    asCompleteCompliance(answered, { companyId: 2 }, '2026-03-16');
  expect(
    [former, present].map((one) => [one!.clientInfo.planYear, isTooLate(one!, '2026-03-16')]),
  ).toEqual([
    [2025, true],
    [2026, false],
  ]);
  // The results of the current year aren't final.
  expect([former, present].map((one) => canBeCorrected(one!, 'adpAcp', '2026-03-15'))).toEqual([
    true,
    false,
  ]);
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
  ['nothing', {}, [false, false, false]],
  [
    'two quiet years',
    { previousYearComplianceParams: quiet, currentYearComplianceParams: quiet },
    [false, false, false],
  ],
  [
    'a test that is running',
    { previousYearComplianceParams: { ...quiet, testsRunning: true } },
    [true, false, true],
  ],
  [
    'a failed test',
    { previousYearComplianceParams: year(2025), currentYearComplianceParams: quiet },
    [true, true, false],
  ],
  [
    'money on its way',
    { previousYearComplianceParams: year(2025, { topHeavyStatus: 'CORRECTION_IN_PROGRESS' }) },
    [true, true, true],
  ],
  [
    'a simple plan',
    {
      previousYearComplianceParams: year(2025, {
        clientInfo: { ...quiet.clientInfo, planType: 'SMP' },
      }),
    },
    [true, false, false],
  ],
  [
    'the same by its other name',
    {
      previousYearComplianceParams: year(2025, {
        clientInfo: { ...quiet.clientInfo, planType: 'simple401k' },
      }),
    },
    [true, false, false],
  ],
])(
  'Decides whether compliance has results, shows last year and refreshes itself: %s',
  (_name, compliance, expected) => {
    expect([
      hasResults(compliance),
      priorYearIn(compliance) !== undefined,
      isOnItsWay(compliance),
    ]).toEqual(expected);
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
  const keys = (rows: { key: string }[]) => rows.map(({ key }) => key);
  expect(keys(toCorrectionRows(allocation))).toEqual(['1-1', '1-4']);
  expect(keys(toTopHeavyCorrectionRows(allocation, 3, false))).toEqual(['1-1', '1-4']);
  const minimum = toTopHeavyCorrectionRows(allocation, 3, true);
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
