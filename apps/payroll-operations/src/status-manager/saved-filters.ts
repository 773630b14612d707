import { partition, sortBy } from 'es-toolkit';
import { emptyCriteria } from './criteria';
import type { PayrollManagerUser, SearchCriteria, StoredFilter, StoredFilters } from './records';

export interface SavedFilter {
  id: string;
  filterName: string;
  searchCriteria: SearchCriteria;
}

/** The built-in filter, which nobody can change. */
export const quickEntryId = 'quick-entry';

/** A filter that was stored by an older version lacks criteria that have been added since. */
const complete = (id: string, { filterName, searchCriteria }: StoredFilter): SavedFilter => ({
  id,
  filterName,
  searchCriteria: { ...emptyCriteria, ...searchCriteria },
});

/** The built-in one first, then the user's default, then the others by name. */
export function orderSavedFilters({ filters = {}, defaultFilterId }: StoredFilters): readonly SavedFilter[] {
  const all = Object.entries(filters).map(([id, filter]) => complete(id, filter));
  const [first, others] = partition(all, ({ id }) => id === quickEntryId || id === defaultFilterId);
  return [
    ...sortBy(first, [({ id }) => Number(id !== quickEntryId)]),
    ...others.toSorted((one, other) => one.filterName.localeCompare(other.filterName)),
  ];
}

/** For whoever's own filters cannot be had. */
export function startingFilters({ defaultFilterId = 'starting', defaultFilters }: PayrollManagerUser, filterName: string): StoredFilters {
  const { primarySpecialist, payrollAssignedTo } = defaultFilters;
  const searchCriteria = { primarySpecialist: { criteria: [primarySpecialist] }, payrollAssignedTo: { criteria: [payrollAssignedTo] } };
  return { defaultFilterId, filters: { [defaultFilterId]: { filterName, searchCriteria } } };
}
