import { translator } from '@vandrel/framework/locale';
import { type ReportsStage, useStage } from '../stage/stage';
import type { Key } from '../texts/en';

const textOf = translator<Key>();

interface OfCompanies {
  clientIds?: readonly string[];
}

/**
 * Returns the name of the company of a report or run. If there are several, it returns their
 * number.
 */
export function companyIn(
  { clientIds }: OfCompanies,
  companies: ReportsStage['companies'],
): { name: string; id?: string } | undefined {
  if (clientIds && clientIds.length > 1)
    return { name: textOf('reports.companies', clientIds.length) };
  const found = companies.find(({ displayId }) => clientIds?.includes(displayId));
  return found && { name: found.displayName, id: found.displayId };
}

export function CompanyName({ row }: { row: OfCompanies }) {
  const company = companyIn(row, useStage().companies);
  return (
    company && (
      <span className="reports-company">
        {company.name} {company.id && <small>{company.id}</small>}
      </span>
    )
  );
}
