import { withTimeout } from '@vandrel/framework/errors';
import { Logger } from '@vandrel/framework/logger';
import { TimeStore } from './store';

/** What may be kept. Never a token. */
const cacheKeys = { LABOR_LEVELS: 'LABOR_LEVELS' } as const;
type CacheKey = keyof typeof cacheKeys;
/** Whose it is: the company and the person. */
type Owner = readonly string[];

/** In milliseconds: how old an entry may become, and how long it may take to read one. */
export const expiration = 600_000;
const timeout = 1000;

const logger = Logger.get('vandrel.app.time.shared.services.timecache');

/** Keeps answers of the time service on the device between visits, so that a screen need not wait for them. */
export class TimeCacheService {
  static readonly registeredName = 'TimeCacheService';

  constructor(private readonly store: Pick<TimeStore, 'get' | 'set'> = new TimeStore()) {}

  /** Nothing when there is none, when it is too old, and when it cannot be read. */
  async getCacheItem<T>(key: CacheKey, owner: Owner, suffix: Owner = []): Promise<T | undefined> {
    if (!Object.hasOwn(cacheKeys, key)) return undefined;
    try {
      const entry = await withTimeout(this.store.get<{ item: T; cacheDate: number }>([...owner, key, ...suffix]), timeout);
      return entry && Date.now() - entry.cacheDate < expiration ? entry.item : undefined;
    } catch (error) {
      logger.error(error);
      return undefined;
    }
  }

  /** Resolves with a confirmation. */
  async setCacheItem(key: CacheKey, item: unknown, owner: Owner, suffix: Owner = []): Promise<string> {
    if (!Object.hasOwn(cacheKeys, key)) throw new Error(`${key} is not configured to be saved to Cache`);
    try {
      await this.store.set([...owner, key, ...suffix], { item, cacheDate: Date.now() });
      return `${item} was saved to Cache`;
    } catch (error) {
      logger.error('Unable to save item to cache', error);
      throw new Error(`An error ocured while saving ${item} to Cache`, { cause: error });
    }
  }
}
