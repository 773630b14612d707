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
const textOf = ({ target }: ChangeOfField) => target.value ?? '';

function search<T>(list: readonly T[], by: SearchBy<T>, term: string): readonly T[] {
  if (term === '') return list;
  if (typeof by === 'function') return list.filter((item) => by(item, term));
  const searchText = asSearchText(term.trim());
  return list.filter((item) =>
    by.some((path) => {
      const member = String(get(item, path) ?? '');
      return asSearchText(member).includes(searchText);
    }),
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
  /** The term that the list is filtered by. It's empty while the user's text is too short. */
  const [activeTerm, setActiveTerm] = useState(initialTerm);
  const [lastInitialTerm, setLastInitialTerm] = useState(initialTerm);
  if (lastInitialTerm !== initialTerm) {
    setLastInitialTerm(initialTerm);
    if (initialTerm) setActiveTerm(initialTerm);
  }

  const setSearchTerm = (term: string) => {
    setTerm(term);
    setActiveTerm(term.length >= minLength ? term : '');
  };
  return {
    filteredData: useMemo(() => search(list, by, activeTerm), [list, by, activeTerm]),
    searchTerm,
    setSearchTerm,
    searchEnterHandler(event) {
      if (event.key === 'Enter') setActiveTerm(textOf(event));
    },
    searchTermChangeHandler: (event) => setSearchTerm(textOf(event)),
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
  const [storedTerm, storeTerm] = usePersistentState(key, initialTerm, storage);
  const [searchTriggered, setTriggered] = useState(storedTerm !== '');
  const currentMinLength = searchTriggered ? 1 : minLength;
  const { setSearchTerm: _, ...filter } = useSearchFilter(list, by, currentMinLength, storedTerm);

  const trigger = (term: string) => {
    setTriggered(term !== '');
    storeTerm(term);
  };
  return {
    ...filter,
    searchTriggered,
    searchTermChangeHandler(event) {
      const term = textOf(event);
      if (term === '' || searchTriggered || term.length >= minLength) trigger(term);
      filter.searchTermChangeHandler(event);
    },
    searchEnterHandler(event) {
      if (event.key !== 'Enter') return;
      trigger(textOf(event));
      filter.searchEnterHandler(event);
    },
  };
}
