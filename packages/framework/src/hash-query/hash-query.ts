import { isEqual, isNotNil, pickBy } from 'es-toolkit';
import { Listeners } from '../listeners/listeners';
import { type Remover, remover } from '../remover/remover';

export type HashQuery = Record<string, string | string[]>;

export type HistoryEntry = Pick<NavigationHistoryEntry, 'index'>;

/**
 * The number of the user's last history entry. Used in browsers that don't number the entries
 * themselves: there each new entry gets the next number.
 */
let index = 0;
function entryHere(): HistoryEntry | null {
  if ('navigation' in window) return window.navigation.currentEntry;
  const known = history.state?.index;
  index = known ?? index + 1;
  if (known === undefined) history.replaceState({ ...history.state, index }, '');
  return { index };
}

const watchers = new Listeners<() => void>();
const follow = () => {
  entryHere();
  for (const watch of watchers) watch();
};

const write = (query: URLSearchParams, history: 'push' | 'replace') => {
  const address = new URL(location.href);
  address.hash = query.size > 0 ? `?${query}` : '';
  if (address.href === location.href) return;
  entryHere();
  if (history === 'push') window.history.pushState(null, '', address);
  // Keeps the state that is stored with the entry.
  else window.history.replaceState(window.history.state, '', address);
  entryHere();
};

const parse = () => new URLSearchParams(location.hash.replace(/^#\/?\??/, ''));

const text = (value: unknown) => (typeof value === 'string' ? value : JSON.stringify(value));
/** Converts values to a query. Records become JSON, and missing values are left out. */
const queryOf = (query: Record<string, any>) => {
  const given = Object.entries(pickBy(query, isNotNil));
  return new URLSearchParams(
    given.flatMap(([key, value]) => [value].flat().map((one) => [key, text(one)])),
  );
};

/**
 * Reads and writes the query after the hash in the page's address:
 * `#?app=PAYROLL&clients=A1&clients=B2`.
 */
export const hashQuery = {
  /** Returns all values by key. A key that occurs more than once has an array. */
  read(): HashQuery {
    const query = parse();
    return Object.fromEntries(
      [...new Set(query.keys())].map((key) => {
        const values = query.getAll(key);
        return [key, values.length > 1 ? values : values[0]!];
      }),
    );
  },

  addressOf: (query: Record<string, any>): string => `#?${queryOf(query)}`,

  /** Replaces the whole query, and calls the watchers as if the user had followed a link. */
  replace(query: Record<string, any>): void {
    write(queryOf(query), 'push');
    follow();
  },

  /** Sets or removes one key. The watchers aren't called. */
  set(key: string, value: string | readonly string[] | undefined): void {
    hashQuery.assign({ [key]: value });
  },

  /**
   * Sets several keys at once, optionally as a new entry of the browser's history. The watchers
   * aren't called.
   */
  assign(
    values: Record<string, string | readonly string[] | undefined>,
    history: 'push' | 'replace' = 'replace',
  ): void {
    const query = parse();
    const wanted = (value: string | readonly string[] | undefined) =>
      value === undefined ? [] : [value].flat();
    // Setting the same values again could change the order of the keys, and with it the address.
    if (Object.entries(values).every(([key, value]) => isEqual(query.getAll(key), wanted(value))))
      return;
    for (const [key, value] of Object.entries(values)) {
      query.delete(key);
      for (const one of wanted(value)) query.append(key, one);
    }
    write(query, history);
  },

  get entry(): HistoryEntry | null {
    return entryHere();
  },

  /**
   * Goes back to a previous history entry, for example if the new address may not be opened.
   * Returns false if the browser can't tell the way, or is already there.
   */
  returnTo(entry: HistoryEntry | null | undefined): boolean {
    const target = entry?.index ?? -1;
    const distance = target < 0 ? 0 : target - entryHere()!.index;
    if (distance !== 0) history.go(distance);
    return distance !== 0;
  },

  /** Calls the listener after links, typed addresses, back, forward and `replace`. */
  watch(listener: () => void): Remover {
    if (watchers.isEmpty) window.addEventListener('hashchange', follow);
    const remove = watchers.add(listener);
    return remover(() => {
      remove();
      if (watchers.isEmpty) window.removeEventListener('hashchange', follow);
    });
  },
};
