import type { Cache } from '../data-wrappers/data-wrappers';

/**
 * A common asynchronous interface for all places that store data in the browser. Functions that
 * take a store and return a store can be combined, including encryption.
 */
export interface Store<Key = string> {
  get<T = any>(key: Key): Promise<T | undefined>;
  set(key: Key, value: unknown): Promise<unknown>;
  delete(key: Key): Promise<unknown>;
}

export type StorageProvider = Pick<Storage, 'getItem' | 'setItem' | 'removeItem'>;

/**
 * A store that keeps values as JSON. `get` returns a new copy each time, and dates come back as
 * strings.
 */
export function htmlStore(provider: StorageProvider): Store {
  return {
    async get(key) {
      const text = provider.getItem(key) ?? undefined;
      return typeof text === 'string' ? JSON.parse(text) : text;
    },
    async set(key, value) {
      const text = JSON.stringify(value);
      // Removes the item, because `undefined` has no JSON form. It would be stored as the string
      // "undefined", which can't be parsed.
      if (text === undefined) provider.removeItem(key);
      else provider.setItem(key, text);
      return key;
    },
    async delete(key) {
      provider.removeItem(key);
    },
  };
}

export const localStore = (): Store => htmlStore(localStorage);

export const sessionStore = (): Store => htmlStore(sessionStorage);

export const memoryStore = (map = new Map<string, string>()): Store =>
  htmlStore({
    getItem: (key) => map.get(key) ?? null,
    setItem: (key, text) => void map.set(key, text),
    removeItem: (key) => void map.delete(key),
  });

/**
 * Adds a prefix to all keys, so that several users or features can share a store. A function
 * returns the whole key.
 */
export function withPrefix(store: Store, prefix: string | ((key: string) => string)): Store {
  const prefixed = typeof prefix === 'function' ? prefix : (key: string) => prefix + key;
  return {
    get: (key) => store.get(prefixed(key)),
    set: (key, value) => store.set(prefixed(key), value),
    delete: (key) => store.delete(prefixed(key)),
  };
}

/**
 * Returns a value only until it expires. `expiry` sets that time when the value is stored. Expired
 * entries aren't deleted.
 */
export function withExpiry(store: Store, expiry: () => Date | number): Store {
  return {
    ...store,
    async get(key) {
      const entry = await store.get<{ value: any; expires: string | number }>(key);
      return entry && Date.now() < new Date(entry.expires).getTime() ? entry.value : undefined;
    },
    set: (key, value) => store.set(key, { value, expires: expiry() }),
  };
}

/** Uses a store as the response cache of the data layer, with one entry for each URL. */
export const asDataCache = (store: Store): Cache => ({
  get: ({ url }) => store.get(url),
  set: ({ url }, response) => store.set(url, response),
});
