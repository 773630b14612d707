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
  const units = all
    .filter(({ primaryId }) => primaryId)
    .map((unit) => ({ ...unit, name: unit.name ?? unit.fullName ?? '' }));
  const listedKeys = new Set(units.map(({ primaryId }) => primaryId.entityKey));
  const topLevel = '';
  const unitsByParent = groupBy(sortBy(units, ['name']), ({ parent }) =>
    parent && listedKeys.has(parent.entityKey) ? parent.entityKey : topLevel,
  );
  const optionsBelow = (parent: string): Option[] =>
    (unitsByParent[parent] ?? []).map(({ primaryId, name }) =>
      option(primaryId, name, optionsBelow(primaryId.entityKey)),
    );
  return optionsBelow(topLevel);
}
