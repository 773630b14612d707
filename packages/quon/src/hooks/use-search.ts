import { asSearchText } from '@vandrel/core/search-text';
import { get } from 'es-toolkit/compat';
import { useMemo, useState } from 'react';
import { usePersistentState } from './use-persistent-state';

/**
 * The paths of the members to search, such as `['name', 'address.city']`, or a function that
 * compares an item with the search term.
 */
export type SearchBy<T> = readonly string[] | ((item: T, term: string) => boolean);

type ChangeOfField = { target: EventTarget & { value?: string } };
type KeyInField = { key: string; target: EventTarget & { value?: string } };
const typedIn = ({ target }: ChangeOfField) => target.value ?? '';

function found<T>(list: readonly T[], by: SearchBy<T>, term: string): readonly T[] {
  if (term === '') return list;
  if (typeof by === 'function') return list.filter((item) => by(item, term));
  const sought = asSearchText(term.trim());
  return list.filter((item) =>
    by.some((path) => asSearchText(String(get(item, path) ?? '')).includes(sought)),
  );
}

export interface SearchFilter<T> {
  filteredData: readonly T[];
  searchTerm: string;
  setSearchTerm(term: string): void;
  /**
   * The handler for key events of the search field. Enter searches even if the text is shorter than
   * the minimum length.
   */
  searchEnterHandler(event: KeyInField): void;
  searchTermChangeHandler(event: ChangeOfField): void;
}

/**
 * Filters a list by a search term with at least `minLength` characters. An initial term is used at
 * any length, even if it is set later.
 */
export function useSearchFilter<T>(
  list: readonly T[],
  by: SearchBy<T>,
  minLength: number,
  initialTerm = '',
): SearchFilter<T> {
  const [searchTerm, setTerm] = useState(initialTerm);
  const [sought, seek] = useState(initialTerm);
  const [initial, setInitial] = useState(initialTerm);
  if (initial !== initialTerm) {
    setInitial(initialTerm);
    if (initialTerm) seek(initialTerm);
  }

  const setSearchTerm = (term: string) => {
    setTerm(term);
    seek(term.length >= minLength ? term : '');
  };
  return {
    filteredData: useMemo(() => found(list, by, sought), [list, by, sought]),
    searchTerm,
    setSearchTerm,
    searchEnterHandler: (event) => event.key === 'Enter' && seek(typedIn(event)),
    searchTermChangeHandler: (event) => setSearchTerm(typedIn(event)),
  };
}

export type PersistentSearch<T> = Omit<SearchFilter<T>, 'setSearchTerm'> & {
  searchTriggered: boolean;
};

/**
 * A search whose term is stored in the browser. It starts at the minimum length or when the user
 * presses Enter. After that, every change searches again, until the field is empty.
 */
export function usePersistentSearch<T>(
  list: readonly T[],
  by: SearchBy<T>,
  key: string,
  initialTerm = '',
  minLength = 3,
  storage?: Storage,
): PersistentSearch<T> {
  const [stored, store] = usePersistentState(key, initialTerm, storage);
  const [searchTriggered, setTriggered] = useState(stored !== '');
  const { setSearchTerm: _, ...search } = useSearchFilter(
    list,
    by,
    searchTriggered ? 1 : minLength,
    stored,
  );

  const trigger = (term: string) => {
    setTriggered(term !== '');
    store(term);
  };
  return {
    ...search,
    searchTriggered,
    searchTermChangeHandler(event) {
      const term = typedIn(event);
      if (term === '' || searchTriggered || term.length >= minLength) trigger(term);
      search.searchTermChangeHandler(event);
    },
    searchEnterHandler(event) {
      if (event.key !== 'Enter') return;
      trigger(typedIn(event));
      search.searchEnterHandler(event);
    },
  };
}
