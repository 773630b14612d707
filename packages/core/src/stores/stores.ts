import type { Cache } from '../data-wrappers/data-wrappers';

/**
 * One asynchronous key-value interface over the places that keep data on the user's machine.
 * Whatever takes a store and gives one back can be stacked, the encrypted and the database store too.
 */
export interface Store<Key = string> {
  /** Resolves with nothing when the key holds nothing. */
  get<T = any>(key: Key): Promise<T | undefined>;
  set(key: Key, value: unknown): Promise<unknown>;
  delete(key: Key): Promise<unknown>;
}

export type StorageProvider = Pick<Storage, 'getItem' | 'setItem' | 'removeItem'>;

/** Keeps values as JSON text: each `get` gives a new copy, and a date comes back as text. */
export function htmlStore(provider: StorageProvider): Store {
  return {
    async get(key) {
      const text = provider.getItem(key) ?? undefined;
      return typeof text === 'string' ? JSON.parse(text) : text;
    },
    async set(key, value) {
      const text = JSON.stringify(value);
      // Nothing has no JSON text; stored as the word "undefined", it could never be read again.
      if (text === undefined) provider.removeItem(key);
      else provider.setItem(key, text);
      return key;
    },
    async delete(key) {
      provider.removeItem(key);
    },
  };
}

/** Survives reloads. */
export const localStore = (): Store => htmlStore(localStorage);

/** Lasts as long as the browser tab. */
export const sessionStore = (): Store => htmlStore(sessionStorage);

/** Lasts as long as the page. */
export const memoryStore = (map = new Map<string, string>()): Store =>
  htmlStore({
    getItem: (key) => map.get(key) ?? null,
    setItem: (key, text) => void map.set(key, text),
    removeItem: (key) => void map.delete(key),
  });

/** Keeps apart what several users or features store in one place. A function makes the whole key. */
export function withPrefix(store: Store, prefix: string | ((key: string) => string)): Store {
  const prefixed = typeof prefix === 'function' ? prefix : (key: string) => prefix + key;
  return {
    get: (key) => store.get(prefixed(key)),
    set: (key, value) => store.set(prefixed(key), value),
    delete: (key) => store.delete(prefixed(key)),
  };
}

/** Gives a value back only until the time that `expiry` named when it was stored; the entry itself stays. */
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

/** A response cache for the data layer, one entry for each address. */
export const asDataCache = (store: Store): Cache => ({
  get: ({ url }) => store.get(url),
  set: ({ url }, response) => store.set(url, response),
});
