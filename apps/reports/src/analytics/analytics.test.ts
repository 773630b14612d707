import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { beforeEach, expect, test } from 'vitest';
import { measureIn, monthlyChartRows } from './figures';
import { subjectsIn } from './subjects';

beforeEach(() => provide(LocaleService, { getLocaleId: () => 'en' }));

test('Groups are listed before companies, sorted by name, with only the user’s companies', () => {
  const company = (caid: string) => ({
    caid,
    displayName: caid,
    getClientPlatformGroup: () => ({ ceid: `C${caid}` }) as never,
  });
  const subjects = subjectsIn(
    {
      tenantDetailsByCeidList: [
        { ceid: 'C2', displayName: 'birch' },
        { ceid: 'C1', displayName: 'Alder' },
        { ceid: 'C3' },
      ],
      enterpriseGroupDetailsList: [
        { id: 'G1', displayName: 'Trees', ceids: ['C1', 'C2', 'C9'] },
        { id: 'G2', displayName: 'all', ceids: ['C1'] },
        { id: 'G3', displayName: 'Others', ceids: ['C9'] },
      ],
    },
    ['1', '2', '3'].map(company),
  );
  expect(subjects).toMatchObject([
    { name: 'all', caids: ['1'] },
    { name: 'Trees', caids: ['1', '2'] },
    { name: '3', caids: ['3'] },
    { name: 'Alder', caids: ['1'] },
    { name: 'birch', caids: ['2'] },
  ]);
});

test('The headcounts of several companies are added up, and their turnover is weighted by headcount', () => {
  const bakery = [
    { count: 10, turnover: 0 },
    { count: 30, turnover: 0.1 },
  ];
  const newCompany = [{ count: 10, turnover: 0.5 }];
  const years = [bakery, newCompany];
  const now = new Date(2026, 0, 15);
  expect(monthlyChartRows('headcount', years, now)).toEqual([
    { text: 'Dec', values: [10] },
    { text: 'Jan', values: [40] },
  ]);
  const [, january] = monthlyChartRows('turnover', years, now);
  expect(january!.values[0]).toBeCloseTo(0.2);
});

test.each([
  ['/analytics/turnover', 'turnover'],
  ['/analytics/constructor', 'headcount'],
  [undefined, 'headcount'],
])('The path %s opens the insights with %s', (path, measure) =>
  expect(measureIn(path)).toBe(measure),
);
