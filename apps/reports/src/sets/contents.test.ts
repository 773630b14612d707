import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { beforeEach, expect, test } from 'vitest';
import type { PackageFolder, ReportArtifact, ReportResult } from '../data/records';
import { latestRunsFirst, loadSetContents, withLastFile } from './contents';

beforeEach(() => provide(LocaleService, { getLocaleId: () => 'en' }));

const companies = [
  { caid: 'A1', displayId: '0001', displayName: 'Birch' },
  { caid: 'A2', displayId: '0002', displayName: 'Alder' },
];
const run = (id: string, runDate: string | null, company = '0001'): ReportResult => ({
  id,
  runDate,
  clientIds: [company],
});

test('A set lists its latest runs first, then sorts by company, and ends with reports that never ran', () => {
  const early = '2026-12-01T09:00:00Z';
  const late = '2026-12-02T09:00:00Z';
  const runs = [
    run('never', null),
    run('birch', late),
    run('early', early),
    run('alder', late, '0002'),
  ];
  expect(latestRunsFirst(runs, companies).map(({ id }) => id)).toEqual([
    'alder',
    'birch',
    'early',
    'never',
  ]);
});

test.each([
  { month: 12, name: 'Payday', reportName: 'Payday, Dec 5, 2026', runDate: '2026-12-05' },
  { month: 0, name: undefined, reportName: 'Jan 5, 2026', runDate: '2026-01-05' },
])(
  'A folder with the month $month shows its delivery date, and belongs to its first company',
  ({ month, name, reportName, runDate }) => {
    const folder: PackageFolder = {
      id: 'F',
      name,
      caids: ['A2', 'A1'],
      date: { year: 2026, month, date: 5 },
      childReports: [run('a', null)],
    };
    const [entry] = latestRunsFirst([folder], companies);
    expect(entry).toMatchObject({
      reportName,
      runDate,
      clientIds: ['0002'],
      childReports: [{ id: 'a' }],
    });
  },
);

const payday = { id: 'PAYDAY' } as ReportArtifact;

test('Reports delivered by the firm can be read from a record or a bare list', async () => {
  const { conditions, user } = signInToSandbox('admin');
  const folder = {
    id: 'F',
    date: { year: 2026, month: 12, date: 5 },
    caids: [],
    childReports: [run('a', null)],
  };
  for (const body of [{ reportResults: [folder] }, [folder]]) {
    conditions.add({ address: '/packages/results', body, times: 1 });
    const { runs } = await loadSetContents(payday, { companies: user.clients, hasOwnSets: true });
    expect(runs).toMatchObject([{ id: 'F', childReports: [{ id: 'a' }] }]);
  }
});

test('Users who can’t see payroll totals don’t see the checks in a set either', async () => {
  const quickAnswers = [
    { screenLabelName: 'TOTAL_NET', value: 11, typeCode: 'PRIM' },
    { screenLabelName: 'CHECKS', value: 6, typeCode: 'DETL' },
  ];
  const shownTo = async (name: string) => {
    const { conditions, user } = signInToSandbox(name);
    conditions.add({ address: '/packages/results', body: [{ ...run('a', null), quickAnswers }] });
    const caterer = user.clients.filter(({ caid }) => caid === 'A10088');
    const { runs } = await loadSetContents(payday, { companies: caterer, hasOwnSets: true });
    return runs.flatMap((one) => one.quickAnswers!.map(({ value }) => value));
  };
  expect(await shownTo('admin')).toEqual([11, 6]);
  expect(await shownTo('advisor')).toEqual([]);
});

test('A report that finds nothing when it runs again keeps its last file in the set', async () => {
  const { conditions } = signInToSandbox('admin');
  const sent = {
    reportId: 'ODPR13',
    reportName: 'Register',
    clientIds: ['0001'],
    runDate: '2026-12-24T10:00:00Z',
  };
  const year = { ...sent, id: 'year', presetId: 'P1' };
  const other = { ...sent, id: 'other', presetId: 'P2', runDate: '2026-12-28T10:00:00Z' };
  const empty = { ...year, id: 'empty', runDate: '2027-01-06T10:00:00Z', hasFiles: false };
  conditions.add({ address: '/results', body: [year, other, empty] });
  const report = { id: 'ODPR13' } as ReportArtifact;
  expect(await withLastFile(empty, report, ['A1'])).toMatchObject({
    id: 'year',
    later: { id: 'empty' },
  });
  expect(await withLastFile(other, report, ['A1'])).toBe(other);
  conditions.add({ address: '/results', status: 500 });
  expect(await withLastFile(empty, report, ['A1'])).toBe(empty);
});
