import { pageVariables } from '../page/page';
import { tracked } from '../tracking/tracking';

/** The key of a user's own entry: on a shared device nobody meets another's. */
export const userStorageKey = (key: string) => `${pageVariables.get<string>('smGuid') ?? ''}${key}`;

/** Keeps JSON. A browser that keeps nothing, or has no room left, is no reason for the work at hand to fail. */
const keptIn = (storage: () => Storage) => ({
  get<T = any>(key: string): T | undefined {
    try {
      return JSON.parse(storage().getItem(key) ?? 'null') ?? undefined;
    } catch {
      return undefined;
    }
  },
  set(key: string, value: unknown): void {
    void tracked(() => {
      if (value === undefined) storage().removeItem(key);
      else storage().setItem(key, JSON.stringify(value));
    });
  },
});
const allUsers = keptIn(() => localStorage);

/** For this tab alone, until the user signs out or closes it. */
export const tabStorage = keptIn(() => sessionStorage);

/** The browser's local storage, kept apart by user. */
export class LocalStorage {
  static readonly registeredName = 'LocalStorage';

  get<T = any>(key: string): T | undefined {
    return allUsers.get(userStorageKey(key));
  }
  set(key: string, value: unknown): void {
    allUsers.set(userStorageKey(key), value);
  }
}
