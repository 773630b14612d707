import type { AvailableLocalTax } from '@vandrel/company/taxes';
import type { Option } from '@vandrel/framework/kit/selector';

export const idOf = ({ regIds }: AvailableLocalTax): string => regIds.join();

interface Branch extends Option {
  children: Option[];
}

/** Returns the local taxes as a tree of states, counties and towns. Missing levels are skipped. */
export function localTaxOptionsOf(taxes: readonly AvailableLocalTax[]): Option[] {
  const top: Branch = { id: '', children: [] };
  const branches = new Map<string, Branch>();
  const below = (branch: Branch, level: string, name: string | undefined): Branch => {
    if (!name) return branch;
    const id = `${branch.id}/${level}:${name}`;
    const known = branches.get(id);
    if (known) return known;
    const made: Branch = { id, displayName: name, selectable: false, children: [] };
    branches.set(id, made);
    branch.children.push(made);
    return made;
  };
  for (const tax of taxes) {
    const { stateName, countyName, jurisdictionName, taxName } = tax.regulationJurisdiction;
    const county = below(below(top, 'state', stateName), 'county', countyName);
    below(county, 'town', jurisdictionName).children.push({ id: idOf(tax), displayName: taxName });
  }
  return top.children;
}
