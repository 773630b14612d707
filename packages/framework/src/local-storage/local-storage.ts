import { pageVariables } from '../page/page';
import { tracked } from '../tracking/tracking';

/**
 * Returns a key that contains the user's id, so that users of the same device don't see each
 * other's data.
 */
export const userStorageKey = (key: string) => `${pageVariables.get<string>('smGuid') ?? ''}${key}`;

/**
 * Stores values as JSON. Errors are ignored, because a disabled or full storage must not stop the
 * user's work.
 */
const jsonStorage = (storage: () => Storage) => ({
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
const allUsers = jsonStorage(() => localStorage);

/** Storage for the current browser tab, which lasts until the user signs out or closes the tab. */
export const tabStorage = jsonStorage(() => sessionStorage);

/** The browser's local storage, with separate values for each user. */
export class LocalStorage {
  static readonly registeredName = 'LocalStorage';

  get<T = any>(key: string): T | undefined {
    return allUsers.get(userStorageKey(key));
  }
  set(key: string, value: unknown): void {
    allUsers.set(userStorageKey(key), value);
  }
}
