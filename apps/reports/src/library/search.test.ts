import { expect, test } from 'vitest';
import type { ReportArtifact } from '../data/records';
import { createReportSearch } from './search';

const report = (name: string, more: Partial<ReportArtifact> = {}): ReportArtifact => ({
  id: name,
  artifactType: 'REPORT_TYPE',
  name,
  keywords: [],
  renditionIds: [],
  ...more,
});
const search = createReportSearch([
  report('Payroll Journal', { keywords: 'gross, net wages' }),
  report('Journal-Detail', { renditionIds: ['ODPR13'] }),
  report('Nómina', { keywords: ['horas extra'] }),
  report('Headcount', { reportTypeID: '7' }),
  report('Headcount by branch', { reportTypeID: '7' }),
  report('Employees', { liveReport: true, livereportTemplates: [{ name: 'Year of turnover' }] }),
]);

test.each([
  ['pay jou', ['Payroll Journal']],
  ['jou PAY', ['Payroll Journal']],
  ['roll', []],
  ['pay tax', []],
  ['journaldetail', ['Journal-Detail']],
  ['detail', ['Journal-Detail']],
  ['journal', ['Payroll Journal', 'Journal-Detail']],
  ['net', ['Payroll Journal']],
  ['odpr', ['Journal-Detail']],
  ['turn', ['Employees']],
  ['branch', ['Headcount', 'Headcount by branch']],
  ['nómina', ['Nómina']],
  ['nomina', ['Nómina']],
  [
    ' – ',
    [
      'Payroll Journal',
      'Journal-Detail',
      'Nómina',
      'Headcount',
      'Headcount by branch',
      'Employees',
    ],
  ],
])('Searching the reports for "%s" finds %j', (text, names) => {
  expect(search(text).map(({ name }) => name)).toEqual(names);
});
