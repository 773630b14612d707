import { pageVariables } from '../page/page';
import { tracked } from '../tracking/tracking';

/** The key of a user's own entry: on a shared device nobody meets another's. */
export const ownKey = (key: string) => `${pageVariables.get<string>('smGuid') ?? ''}${key}`;

/** The browser's local storage, kept apart by user. */
export class LocalStorage {
  static readonly registeredName = 'LocalStorage';

  get<T = any>(key: string): T | undefined {
    try {
      return JSON.parse(localStorage.getItem(ownKey(key)) ?? 'null') ?? undefined;
    } catch {
      return undefined;
    }
  }

  /** A browser that keeps nothing, or has no room left, is no reason for the work at hand to fail. */
  set(key: string, value: unknown): void {
    void tracked(() => {
      if (value === undefined) localStorage.removeItem(ownKey(key));
      else localStorage.setItem(ownKey(key), JSON.stringify(value));
    });
  }
}
