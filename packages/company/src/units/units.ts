import type { Option } from '@vandrel/framework/kit/selector';
import { groupBy, sortBy } from 'es-toolkit';
import type { EntityKey, Unit } from '../records/records';

const option = (key: EntityKey, name: string, children: readonly Option[]): Option => ({
  id: key.entityKey,
  displayName: name,
  ...(children.length > 0 && { children }),
});

/**
 * Returns the units of a company as a tree of options for a `QelOptionSelector`. A unit without an
 * id is replaced by the units below it.
 */
export const unitOptions = (units: readonly Unit[] = []): Option[] =>
  sortBy(units, ['name']).flatMap(({ primaryId, name, children }) => {
    const below = unitOptions(children);
    return primaryId ? [option(primaryId, name, below)] : below;
  });

/**
 * Like `unitOptions`, but for a flat list. A unit whose parent isn't in the list is shown at the
 * top. Units without an id are left out.
 */
export function unitOptionsFromList(
  all: readonly { primaryId: EntityKey; name?: string; fullName?: string; parent?: EntityKey }[],
): Option[] {
  const units = all.flatMap((one) =>
    one.primaryId ? { ...one, name: one.name ?? one.fullName ?? '' } : [],
  );
  const known = new Set(units.map(({ primaryId }) => primaryId.entityKey));
  const below = groupBy(sortBy(units, ['name']), ({ parent }) =>
    parent && known.has(parent.entityKey) ? parent.entityKey : '',
  );
  const branch = (parent: string): Option[] =>
    (below[parent] ?? []).map(({ primaryId, name }) =>
      option(primaryId, name, branch(primaryId.entityKey)),
    );
  return branch('');
}
