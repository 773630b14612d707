import { addDays, today } from '@vandrel/core/day';
import { fileNameIn } from '@vandrel/framework/file-answer';
import { inject } from '@vandrel/framework/injector';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import type { ReportArtifact, ReportResult, RunKeyFigure } from '../data/records';
import { loadReports, loadRuns, nameOf } from '../data/reports-service';
import { hasFile, isRunning } from '../data/status';
import { figureIn, figureNamesIn, formatFigure } from './key-figures';
import { daysOfRun, runPeriodMatcher } from './period';
import { RunList } from './run-list';

const run = (more: Partial<ReportResult> = {}): ReportResult => ({
  id: '1',
  reportId: 'A',
  reportName: 'A',
  customInfo: { reportStatus: 'COMPLETE' },
  clientIds: [],
  hasFiles: true,
  fileFormat: 'PDF',
  runDate: null,
  ...more,
});
const figure = (
  screenLabelName: RunKeyFigure['screenLabelName'],
  value: string | number,
  typeCode: RunKeyFigure['typeCode'] = 'PRIM',
) => ({
  screenLabelName,
  value,
  typeCode,
  dataTypeCode: 'CURR' as const,
});

const daysAgo = (days: number) => addDays(today(), -days);
test.each([
  { period: '7', age: 0, isIncluded: true },
  { period: '7', age: 7, isIncluded: true },
  { period: '7', age: 8, isIncluded: false },
  { period: 'all', age: 4000, isIncluded: true },
  { period: { from: daysAgo(3), to: daysAgo(2) }, age: 2, isIncluded: true },
  { period: { from: daysAgo(3), to: daysAgo(2) }, age: 1, isIncluded: false },
] as const)(
  'The period $period includes a report run from $age days ago: $isIncluded',
  ({ period, age, isIncluded }) => {
    const matches = runPeriodMatcher(period);
    expect(matches(run({ runDate: `${daysAgo(age)}T12:00:00` }))).toBe(isIncluded);
  },
);
test('The period filter includes report runs that have no date yet', () => {
  const matches = runPeriodMatcher('7');
  expect(matches(run())).toBe(true);
});

const day = Date.parse('2026-12-01T00:00Z');
test.each([
  [{}, ''],
  [{ startDateMs: day, endDateMs: day }, 'Dec 1, 2026'],
  [{ startDateMs: day }, 'reports.run.from Dec 1, 2026'],
  [{ endDateMs: day }, 'reports.run.through Dec 1, 2026'],
])('A report run with the dates %j shows the period “%s”', (days, shown) => {
  signInToSandbox('admin');
  expect(daysOfRun(run(days), (...words) => words.join(' '))).toBe(shown);
});

test('A report run is deleted even if the response is lost', async () => {
  const { loseNextAnswer } = signInToSandbox('admin');
  const caids = ['A10071'];
  const reports = await loadReports(caids);
  const overtime = reports.find(({ name }) => name === 'Overtime')!;
  const runs = await loadRuns(overtime, caids);
  const customRun = runs.find((run) => run.customInfo?.name && !isRunning(run))!;
  loseNextAnswer('/results', 504);
  const tellFailure = vi.spyOn(inject(ServerMessageService), 'reportFailure');
  const runList = new RunList(overtime, { companies: [], caids, groupId: undefined });
  await runList.deleting.run([customRun]);
  expect(tellFailure).not.toHaveBeenCalled();
  const runsAfterDeletion = await loadRuns(overtime, caids);
  expect(runsAfterDeletion.map(({ id }) => id)).not.toContain(customRun.id);
});

test('Payroll totals are shown as amounts, and hidden from users who can’t see pay', async () => {
  const figures = [
    { screenLabelName: 'TOTAL_NET', value: 11, typeCode: 'PRIM' },
    { screenLabelName: 'EMPLOYEE_COUNT', value: 6, typeCode: 'PRIM' },
  ];
  const shownTo = async (user: string) => {
    signInToSandbox(user).conditions.add({
      address: '/results',
      body: [{ id: '1', quickAnswers: figures }],
    });
    const [found] = await loadRuns({ id: 'A' } as ReportArtifact, ['A10088']);
    return found!.quickAnswers!.map((shown) => formatFigure(shown));
  };
  expect(await shownTo('admin')).toEqual(['$11.00', '6']);
  expect(await shownTo('advisor')).toEqual(['6']);
});

test('A report run without a name gets the name of its report', async () => {
  signInToSandbox('admin').conditions.add({
    address: '/results',
    body: [{ id: '1' }, { id: '2', reportName: 'Own' }],
  });
  const runs = await loadRuns({ id: 'A', name: 'Overtime' } as ReportArtifact, ['A10071']);
  expect(runs.map(nameOf)).toEqual(['Overtime', 'Own']);
});

test('Each key figure gets a column, in the order of first appearance', () => {
  const first = run({
    quickAnswers: [
      figure('TOTAL_GROSS', 12),
      figure('TOTAL_TAXES', 0),
      figure('CHECKS', 3, 'DETL'),
    ],
  });
  const second = run({ quickAnswers: [figure('TOTAL_TAXES', 'n/a'), figure('TOTAL_NET', 11)] });
  expect(figureNamesIn([run(), first, second])).toEqual([
    'TOTAL_GROSS',
    'TOTAL_TAXES',
    'TOTAL_NET',
  ]);
});

test('A key figure counts as missing if it is zero or not a number', () => {
  const withFigures = run({
    quickAnswers: [figure('TOTAL_GROSS', 12), figure('TOTAL_TAXES', 0), figure('TOTAL_NET', 'n/a')],
  });
  expect(figureIn(withFigures, 'TOTAL_GROSS')?.value).toBe(12);
  expect(figureIn(withFigures, 'TOTAL_TAXES')).toBeUndefined();
  expect(figureIn(withFigures, 'TOTAL_NET')).toBeUndefined();
  expect(figureIn(withFigures, 'TOTAL_DEDUCTIONS')).toBeUndefined();
});

test.each([
  [' ', 'CURR', '—'],
  ['n/a', 'CURR', '—'],
  ['12/24/2026', 'DATE', '12/24/2026'],
] as const)(
  'A figure with the value "%s" and the type %s is shown as %s',
  (value, dataTypeCode, shown) => {
    expect(formatFigure({ value, dataTypeCode })).toBe(shown);
  },
);

test.each([
  ["attachment; filename*=UTF-8''N%C3%B3mina%3A%20a.pdf", 'Nómina: a.pdf'],
  ['attachment; filename="a; b.pdf"', 'a; b.pdf'],
  ['attachment; filename=a.csv', 'a.csv'],
  ['attachment; filename*=UTF-8\'\'%E0%; filename="b.pdf"', 'b.pdf'],
  ['attachment', undefined],
  [undefined, undefined],
])('The header %s contains the file name %s', (header, name) =>
  expect(fileNameIn(header)).toBe(name),
);

test('A report that has only a type can be opened by its type', async () => {
  const { conditions } = signInToSandbox('admin');
  conditions.add({
    address: '/reports',
    body: [{ reportTypeID: 'ODOVTM', artifactType: 'REPORT_TYPE', name: '' }],
  });
  expect(await loadReports(['A10071'])).toMatchObject([
    { id: 'ODOVTM', name: 'ODOVTM', renditionIds: [] },
  ]);
});

test('Report runs without ids are told apart, and have a file unless the service says otherwise', async () => {
  const { conditions } = signInToSandbox('admin');
  const sent = { reportId: 'A', runDate: '2026-03-07', clientIds: ['0001'], fileFormat: 'PDF' };
  const others = [
    { ...sent, clientIds: ['0002'] },
    { ...sent, fileFormat: 'CSV', hasFiles: false },
    { ...sent, runDate: null },
  ];
  conditions.add({ address: '/results', body: [sent, ...others] });
  const runs = await loadRuns({ id: 'A' } as ReportArtifact, ['A10071']);
  expect(new Set(runs.map(({ id }) => id)).size).toBe(4);
  expect(runs.map(hasFile)).toEqual([true, true, false, false]);
});

test('The only run of a report is found, whether the response is a record or a list', async () => {
  const { conditions } = signInToSandbox('admin');
  const only = { id: '1', reportId: 'A', runDate: '2026-03-07', clientIds: ['0001', '0002'] };
  for (const body of [
    only,
    { content: only },
    [only],
    { reportResults: [only] },
    { content: { reportResults: [only] } },
  ]) {
    conditions.add({ address: '/results', body, times: 1 });
    expect(await loadRuns({ id: 'A' } as ReportArtifact, ['A10071'])).toMatchObject([only]);
  }
  for (const body of [[], { reportResults: null }, { content: { reportResults: [] } }]) {
    conditions.add({ address: '/results', body, times: 1 });
    expect(await loadRuns({ id: 'A' } as ReportArtifact, ['A10071'])).toEqual([]);
  }
});

test('A group of reports contains its own runs, newest first', async () => {
  const childReports = [
    run({ id: 'old', runDate: '2026-01-02' }),
    run({ id: 'new', runDate: '2026-03-07' }),
  ];
  const group = { id: 'G', type: 'REPORT_GROUP', childReports } as unknown as ReportArtifact;
  const runs = await loadRuns(group, []);
  expect(runs.map(({ id }) => id)).toEqual(['new', 'old']);
});

test('Users without the right to see pay don’t get any reports about it', async () => {
  const { alter, withdrawRights } = signInToSandbox('admin');
  alter('/reporting-rem/reports', (answer) =>
    answer.push({ id: 'J', reportTypeID: 'JOB', artifactType: 'REPORT_TYPE', name: 'Jobs' }),
  );
  const offered = async () => {
    const reports = await loadReports(['A10071']);
    return reports.map(({ name }) => name);
  };
  expect(await offered()).toEqual(
    expect.arrayContaining(['Payroll register', 'Employee roster', 'Jobs']),
  );
  withdrawRights('V1_PAYRATE_SALARY_AMOUNTS');
  const offeredWithoutPay = await offered();
  expect(offeredWithoutPay).toContain('Employee roster');
  expect(offeredWithoutPay).not.toContain('Payroll register');
  expect(offeredWithoutPay).not.toContain('Jobs');
});

test('Users without the right to see pay see the payday of a report run, but no amounts', async () => {
  const { alter, withdrawRights } = signInToSandbox('admin');
  // Some services don't say which rights a run needs.
  alter('/results', (answer) => {
    for (const run of answer) delete run.securityGuids;
  });
  const caid = 'A10071';
  const reports = await loadReports([caid]);
  const register = reports.find(({ reportTypeID, id }) => (reportTypeID ?? id) === 'ODPR13')!;
  const shownFigures = async () => figureNamesIn(await loadRuns(register, [caid]));
  expect(await shownFigures()).toEqual(expect.arrayContaining(['CHECK_DATE', 'TOTAL_GROSS']));
  withdrawRights('V1_PAYRATE_SALARY_AMOUNTS');
  const figuresWithoutPay = await shownFigures();
  expect(figuresWithoutPay).toContain('CHECK_DATE');
  expect(figuresWithoutPay.filter((name) => /GROSS|TAXES|DEDUCTIONS|NET/.test(name))).toEqual([]);
});
