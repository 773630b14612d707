import { isEqual, isNotNil, pickBy } from 'es-toolkit';
import { Listeners } from '../listeners/listeners';
import { type Remover, remover } from '../remover/remover';

export type HashQuery = Record<string, string | string[]>;

/** One entry of the browser's history. */
export type HistoryEntry = Pick<NavigationHistoryEntry, 'index'>;

/** Where the user was last, in browsers that don't number their entries: there each new one keeps the next number. */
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
  // What is known of the entry stays with it.
  else window.history.replaceState(window.history.state, '', address);
  entryHere();
};

const parse = () => new URLSearchParams(location.hash.replace(/^#\/?\??/, ''));

const text = (value: unknown) => (typeof value === 'string' ? value : JSON.stringify(value));
/** Values may be records: they travel as JSON. What is absent is left out. */
const queryOf = (query: Record<string, any>) => {
  const given = Object.entries(pickBy(query, isNotNil));
  return new URLSearchParams(given.flatMap(([key, value]) => [value].flat().map((one) => [key, text(one)])));
};

/** The query after the hash: `#?app=PAYROLL&clients=A1&clients=B2`. */
export const hashQuery = {
  /** A key given more than once yields a list. */
  read(): HashQuery {
    const query = parse();
    return Object.fromEntries(
      [...new Set(query.keys())].map((key) => {
        const values = query.getAll(key);
        return [key, values.length > 1 ? values : values[0]!];
      }),
    );
  },

  /** For a link with this query. */
  addressOf: (query: Record<string, any>): string => `#?${queryOf(query)}`,

  /** Replaces the whole query, and is followed like a link. */
  replace(query: Record<string, any>): void {
    write(queryOf(query), 'push');
    follow();
  },

  /** Sets one key, or removes it; not followed. */
  set(key: string, value: string | readonly string[] | undefined): void {
    hashQuery.assign({ [key]: value });
  },

  /** Sets several keys in one step, if wanted as a new entry of the browser's history; not followed. */
  assign(values: Record<string, string | readonly string[] | undefined>, history: 'push' | 'replace' = 'replace'): void {
    const query = parse();
    const wanted = (value: string | readonly string[] | undefined) => (value === undefined ? [] : [value].flat());
    // In another order it would be another address.
    if (Object.entries(values).every(([key, value]) => isEqual(query.getAll(key), wanted(value)))) return;
    for (const [key, value] of Object.entries(values)) {
      query.delete(key);
      for (const one of wanted(value)) query.append(key, one);
    }
    write(query, history);
  },

  /** The entry that the address stands in. */
  get entry(): HistoryEntry | null {
    return entryHere();
  },

  /**
   * Where an address may not be followed: the browser goes back to the entry that the user is at, and leads on from there.
   * False where it cannot tell the way.
   */
  returnTo(entry: HistoryEntry | null | undefined): boolean {
    const distance = (entry?.index ?? -1) < 0 ? 0 : entry!.index - entryHere()!.index;
    if (distance !== 0) history.go(distance);
    return distance !== 0;
  },

  /** Hears of links, typed addresses, back and forward, and `replace`. */
  watch(listener: () => void): Remover {
    if (watchers.isEmpty) window.addEventListener('hashchange', follow);
    const remove = watchers.add(listener);
    return remover(() => {
      remove();
      if (watchers.isEmpty) window.removeEventListener('hashchange', follow);
    });
  },
};
