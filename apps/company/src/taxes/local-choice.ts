import type { AvailableLocalTax } from '@vandrel/company/taxes';
import type { Option } from '@vandrel/framework/kit/selector';

export const idOf = ({ regIds }: AvailableLocalTax): string => regIds.join();

interface Branch extends Option {
  children: Option[];
}

/** Returns the local taxes as a tree of states, counties and towns. Missing levels are skipped. */
export function localTaxOptionsOf(taxes: readonly AvailableLocalTax[]): Option[] {
  const root: Branch = { id: '', children: [] };
  const branches = new Map<string, Branch>();
  const below = (branch: Branch, level: string, name: string | undefined): Branch => {
    if (!name) return branch;
    const id = `${branch.id}/${level}:${name}`;
    const known = branches.get(id);
    if (known) return known;
    const added: Branch = { id, displayName: name, selectable: false, children: [] };
    branches.set(id, added);
    branch.children.push(added);
    return added;
  };
  for (const tax of taxes) {
    const { stateName, countyName, jurisdictionName, taxName } = tax.regulationJurisdiction;
    const state = below(root, 'state', stateName);
    const county = below(state, 'county', countyName);
    const town = below(county, 'town', jurisdictionName);
    town.children.push({ id: idOf(tax), displayName: taxName });
  }
  return root.children;
}
