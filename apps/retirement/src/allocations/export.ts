import { dayOf } from '@vandrel/core/day';
import { codeText } from '@vandrel/framework/locale';
import { saveFile } from '@vandrel/framework/save-file';
import { quon } from '@vandrel/quon/quon';
import type { EmployerContribution } from '../shared/contribution-records';
import type { PlanCompany } from '../shared/records';
import { slashedDayText } from '../shared/typed-cell';
import { getDisplayContributionType } from './contributions';
import { formatPeriod } from './periods';

/** The columns by title. The titles are the same in every language, as other programs depend on them. */
const columns: Readonly<Record<string, (contribution: EmployerContribution) => string>> = {
  'Contribution Type': ({ type }) => (type ? getDisplayContributionType(type) : ''),
  Period: formatPeriod,
  'ACH date': ({ achDate }) => (achDate ? slashedDayText(achDate) : ''),
  Total: ({ total }) => (total ? quon.formats.currency.display(total) : ''),
  Status: ({ status }) => (status ? codeText('retirement.allocationStatus.', status) : ''),
};

const quoted = (cells: readonly string[]) => cells.map((cell) => `"${cell.replaceAll('"', '""')}"`).join();

export const csvOf = (contributions: readonly EmployerContribution[]): string =>
  [Object.keys(columns), ...contributions.map((one) => Object.values(columns).map((read) => read(one)))].map(quoted).join('\n');

export const fileNameFor = ({ companyId }: Partial<PlanCompany>, now = new Date()): string =>
  ['employercontributions', ...(companyId ? [companyId] : []), `${dayOf(now, 'UTC')}.csv`].join('_');

export async function exportContributions(company: PlanCompany, contributions: readonly EmployerContribution[]): Promise<void> {
  if (contributions.length === 0) return;
  // Without the byte order mark (BOM) at the start, some spreadsheet programs show accents as other characters.
  await saveFile(fileNameFor(company), new Blob([`\uFEFF${csvOf(contributions)}`], { type: 'text/csv' }));
}
