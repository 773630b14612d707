import { textBy } from '@vandrel/framework/locale';
import { type ReportsStage, useStage } from '../stage/stage';
import type { Key } from '../texts/en';

const textOf = textBy<Key>();

interface OfCompanies {
  clientIds?: readonly string[];
}

/** Which of the chosen companies a report, or a run, is about. */
export function companyIn({ clientIds }: OfCompanies, companies: ReportsStage['companies']): { name: string; id?: string } | undefined {
  const [first, ...more] = companies.filter(({ displayId }) => clientIds?.includes(displayId));
  if (more.length > 0) return { name: textOf('reports.companies', more.length + 1) };
  return first && { name: first.displayName, id: first.displayId };
}

export function Company({ row }: { row: OfCompanies }) {
  const company = companyIn(row, useStage().companies);
  return (
    company && (
      <span className="reports-company">
        {company.name} {company.id && <small>{company.id}</small>}
      </span>
    )
  );
}
