import { translator } from '@vandrel/framework/locale';
import { type ReportsStage, useStage } from '../stage/stage';
import type { Key } from '../texts/en';

const textOf = translator<Key>();

interface WithClientIds {
  clientIds?: readonly string[];
}

/**
 * Returns the name of the company of a report or run. If there are several, it returns their
 * number.
 */
export function companyIn(
  { clientIds }: WithClientIds,
  companies: ReportsStage['companies'],
): { name: string; id?: string } | undefined {
  if (clientIds && clientIds.length > 1)
    return { name: textOf('reports.companies', clientIds.length) };
  const company = companies.find(({ displayId }) => clientIds?.includes(displayId));
  return company && { name: company.displayName, id: company.displayId };
}

export function CompanyName({ row }: { row: WithClientIds }) {
  const company = companyIn(row, useStage().companies);
  return (
    company && (
      <span className="reports-company">
        {company.name} {company.id && <small>{company.id}</small>}
      </span>
    )
  );
}
