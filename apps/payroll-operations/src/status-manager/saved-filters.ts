import { compact, isNil, mapValues, partition, sortBy } from 'es-toolkit';
import { emptyCriteria, isRange } from './criteria';
import type {
  PayrollManagerUser,
  SavedFilterRecord,
  SavedFiltersAnswer,
  SearchCriteria,
} from './records';

export interface SavedFilter {
  id: string;
  filterName: string;
  searchCriteria: SearchCriteria;
}

/** The id of the built-in filter, which users can't change. */
export const builtInFilterId = 'quick-entry';

/** Removes choices without a value, as they would match nothing. */
const chosenIn = (criteria: SearchCriteria[keyof SearchCriteria]['criteria']) =>
  isRange(criteria) ? criteria : criteria.filter(({ value }) => !isNil(value));

const complete = (
  id: string,
  { filterName = '', searchCriteria }: SavedFilterRecord,
): SavedFilter => ({
  id,
  filterName,
  searchCriteria: mapValues(emptyCriteria, (none, name) => {
    const entry = { ...none, ...searchCriteria?.[name] };
    return { ...entry, criteria: chosenIn(entry.criteria) };
  }) as SearchCriteria,
});

/** Returns the built-in filter first, then the user's default filter, then the others by name. */
export function orderSavedFilters({
  filters = {},
  defaultFilterId,
}: SavedFiltersAnswer): readonly SavedFilter[] {
  const all = Object.entries(filters).map(([id, filter]) => complete(id, filter));
  const [pinned, others] = partition(
    all,
    ({ id }) => id === builtInFilterId || id === defaultFilterId,
  );
  return [
    ...sortBy(pinned, [({ id }) => Number(id !== builtInFilterId)]),
    ...others.toSorted((one, other) => one.filterName.localeCompare(other.filterName)),
  ];
}

/** Returns a filter to start with, for users whose saved filters can't be loaded. */
export function fallbackFiltersFor(
  { defaultFilterId = 'starting', defaultFilters }: PayrollManagerUser,
  filterName: string,
): SavedFiltersAnswer {
  const searchCriteria = mapValues(defaultFilters ?? {}, (item) => ({ criteria: compact([item]) }));
  return { defaultFilterId, filters: { [defaultFilterId]: { filterName, searchCriteria } } };
}
