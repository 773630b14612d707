import { dayOf } from '@vandrel/core/day';
import { codeText } from '@vandrel/framework/locale';
import { saveFile } from '@vandrel/framework/save-file';
import { quon } from '@vandrel/quon/quon';
import type { EmployerContribution } from '../shared/contribution-records';
import type { PlanCompany } from '../shared/records';
import { slashedDayText } from '../shared/typed-cell';
import { getDisplayContributionType } from './contributions';
import { formatPeriod } from './periods';

/**
 * The columns by title. The titles are the same in every language, as other programs depend on
 * them.
 */
const columns: Readonly<Record<string, (contribution: EmployerContribution) => string>> = {
  'Contribution Type': ({ type }) => (type ? getDisplayContributionType(type) : ''),
  Period: formatPeriod,
  'ACH date': ({ achDate }) => (achDate ? slashedDayText(achDate) : ''),
  Total: ({ total }) => (total ? quon.formats.currency.display(total) : ''),
  Status: ({ status }) => (status ? codeText('retirement.allocationStatus.', status) : ''),
};

const csvLine = (cells: readonly string[]) =>
  cells.map((cell) => `"${cell.replaceAll('"', '""')}"`).join(',');

export function csvOf(contributions: readonly EmployerContribution[]): string {
  const titles = Object.keys(columns);
  const rows = contributions.map((contribution) =>
    Object.values(columns).map((textOf) => textOf(contribution)),
  );
  return [titles, ...rows].map(csvLine).join('\n');
}

export function fileNameFor({ companyId }: Partial<PlanCompany>, now = new Date()): string {
  const company = companyId ? `_${companyId}` : '';
  return `employercontributions${company}_${dayOf(now, 'UTC')}.csv`;
}

export async function exportContributions(
  company: PlanCompany,
  contributions: readonly EmployerContribution[],
): Promise<void> {
  if (contributions.length === 0) return;
  // Without the byte order mark (BOM) at the start, some spreadsheet programs show accents as other
  // characters.
  await saveFile(
    fileNameFor(company),
    new Blob([`\uFEFF${csvOf(contributions)}`], { type: 'text/csv' }),
  );
}
