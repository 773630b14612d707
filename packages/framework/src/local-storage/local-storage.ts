import { pageVariables } from '../page/page';
import { tracked } from '../tracking/tracking';

/** The browser's local storage, kept apart by user: on a shared device nobody meets another's entries. */
export class LocalStorage {
  static readonly registeredName = 'LocalStorage';
  private readonly key = (key: string) => `${pageVariables.get<string>('smGuid') ?? ''}${key}`;

  get<T = any>(key: string): T | undefined {
    try {
      return JSON.parse(localStorage.getItem(this.key(key)) ?? 'null') ?? undefined;
    } catch {
      return undefined;
    }
  }

  /** A browser that keeps nothing, or has no room left, is no reason for the work at hand to fail. */
  set(key: string, value: unknown): void {
    void tracked(() => {
      if (value === undefined) localStorage.removeItem(this.key(key));
      else localStorage.setItem(this.key(key), JSON.stringify(value));
    });
  }
}
