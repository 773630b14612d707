import type { Option } from '@vandrel/framework/kit/selector';
import { groupBy, sortBy } from 'es-toolkit';
import type { EntityKey, Unit } from '../records/records';

/** Those of one level stand by name. */
const option = (key: EntityKey, name: string, children: readonly Option[]): Option => ({
  id: key.entityKey,
  displayName: name,
  ...(children.length > 0 && { children }),
});

/** The units of a company, to choose from in a `QelOptionSelector`: what belongs to what. In place of one without an id stand those below it. */
export const unitOptions = (units: readonly Unit[] = []): Option[] =>
  sortBy(units, ['name']).flatMap(({ primaryId, name, children }) => {
    const below = unitOptions(children);
    return primaryId ? [option(primaryId, name, below)] : below;
  });

/** The same of a plain list. One whose parent isn't in it stands at the top; what has no id can’t be chosen. */
export function unitOptionsFromList(
  all: readonly { primaryId: EntityKey; name?: string; fullName?: string; parent?: EntityKey }[],
): Option[] {
  const units = all.flatMap((one) => (one.primaryId ? { ...one, name: one.name ?? one.fullName ?? '' } : []));
  const known = new Set(units.map(({ primaryId }) => primaryId.entityKey));
  const below = groupBy(sortBy(units, ['name']), ({ parent }) => (parent && known.has(parent.entityKey) ? parent.entityKey : ''));
  const branch = (parent: string): Option[] =>
    (below[parent] ?? []).map(({ primaryId, name }) => option(primaryId, name, branch(primaryId.entityKey)));
  return branch('');
}
