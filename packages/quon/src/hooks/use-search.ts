import { asSearchText } from '@vandrel/core/search-text';
import { get } from 'es-toolkit/compat';
import { useMemo, useState } from 'react';
import { usePersistentState } from './use-persistent-state';

/** The paths of the members that are searched, such as `['name', 'address.city']`, or a judgement of one's own. */
export type SearchBy<T> = readonly string[] | ((item: T, term: string) => boolean);

type ChangeOfField = { target: EventTarget & { value?: string } };
type KeyInField = { key: string; target: EventTarget & { value?: string } };
const typedIn = ({ target }: ChangeOfField) => target.value ?? '';

function found<T>(list: readonly T[], by: SearchBy<T>, term: string): readonly T[] {
  if (term === '') return list;
  if (typeof by === 'function') return list.filter((item) => by(item, term));
  const sought = asSearchText(term.trim());
  return list.filter((item) => by.some((path) => asSearchText(String(get(item, path) ?? '')).includes(sought)));
}

export interface SearchFilter<T> {
  filteredData: readonly T[];
  searchTerm: string;
  setSearchTerm(term: string): void;
  /** For the key events of the field: Enter searches for whatever stands there. */
  searchEnterHandler(event: KeyInField): void;
  searchTermChangeHandler(event: ChangeOfField): void;
}

/** The part of a list that a term finds, from so many characters on. An initial term finds at any length, also one that comes later. */
export function useSearchFilter<T>(list: readonly T[], by: SearchBy<T>, minLength: number, initialTerm = ''): SearchFilter<T> {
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

export type PersistentSearch<T> = Omit<SearchFilter<T>, 'setSearchTerm'> & { searchTriggered: boolean };

/**
 * A search that is still there when the view is shown again. It starts at the minimum length or with Enter; from then on
 * every term counts, until the field is emptied.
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
  const { setSearchTerm: _, ...search } = useSearchFilter(list, by, searchTriggered ? 1 : minLength, stored);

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
