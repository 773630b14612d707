import { withTimeout } from '@vandrel/framework/errors';
import { Logger } from '@vandrel/framework/logger';
import { TimeStore } from './store';

/** The only records that may be cached. Never add a token. */
const cacheKeys = { LABOR_LEVELS: 'LABOR_LEVELS' } as const;
type CacheKey = keyof typeof cacheKeys;
/** The ids of the company and the user that the entry belongs to. */
type Owner = readonly string[];

/** The maximum age of an entry, in milliseconds. `timeout` is how long reading one may take. */
export const expiration = 600_000;
const timeout = 1000;

const logger = Logger.get('vandrel.app.time.shared.services.timecache');

/**
 * Stores responses of the time service on the device between visits, so that screens open faster.
 */
export class TimeCacheService {
  static readonly registeredName = 'TimeCacheService';

  constructor(private readonly store: Pick<TimeStore, 'get' | 'set'> = new TimeStore()) {}

  /** Returns `undefined` if the entry is missing, too old or unreadable. */
  async getCacheItem<T>(key: CacheKey, owner: Owner, suffix: Owner = []): Promise<T | undefined> {
    if (!Object.hasOwn(cacheKeys, key)) return undefined;
    try {
      const entry = await withTimeout(
        this.store.get<{ item: T; cacheDate: number }>([...owner, key, ...suffix]),
        timeout,
      );
      return entry && Date.now() - entry.cacheDate < expiration ? entry.item : undefined;
    } catch (error) {
      logger.error(error);
      return undefined;
    }
  }

  /** Returns a text that says whether the item was saved. */
  async setCacheItem(
    key: CacheKey,
    item: unknown,
    owner: Owner,
    suffix: Owner = [],
  ): Promise<string> {
    if (!Object.hasOwn(cacheKeys, key))
      throw new Error(`${key} is not configured to be saved to Cache`);
    try {
      await this.store.set([...owner, key, ...suffix], { item, cacheDate: Date.now() });
      return `${item} was saved to Cache`;
    } catch (error) {
      logger.error('Unable to save item to cache', error);
      throw new Error(`An error ocured while saving ${item} to Cache`, { cause: error });
    }
  }
}
