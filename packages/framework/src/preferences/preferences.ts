import { BehaviorSubject, defer, isObservable, type Observable, of, switchMap, take } from 'rxjs';
import { asRecord } from '../contracts/contracts';
import { dataOperationFactory } from '../data-operations/data-operations';
import { DataError, PortalError } from '../errors/errors';
import { oneByOne } from '../queue/queue';
import { Tracker, tracked } from '../tracking/tracking';
import { preferencesAddress } from '../user-questions/user-questions';

type Stored = Readonly<Record<string, unknown>>;

/**
 * Returns the data of a response. If a proxy responds with a web page, such as its sign-in page,
 * nothing was read or saved, so this throws an error.
 */
async function answerOf<T>(asked: Promise<{ data: T }>): Promise<T> {
  const { data } = await asked;
  if (typeof data === 'string' && data.trimStart().startsWith('<'))
    throw new DataError('The preferences were answered with a page.');
  return data;
}

/** Returns the stored settings. The server sends them in two different forms. */
async function storedIn(asked: Promise<{ data: unknown }>): Promise<Stored> {
  const all = asRecord(await answerOf(asked)) ?? {};
  return asRecord(all['content']) ?? all;
}

/**
 * The user's own settings. The server stores a JSON value for each key. They are loaded once per
 * page, and each change is saved at once.
 */
export class UserPreferencesService {
  static readonly registeredName = 'UserPreferencesService';
  private readonly values = new Map<string, BehaviorSubject<unknown>>();
  /**
   * The keys whose values come from the server. The other keys were read while the server could not
   * be reached.
   */
  private readonly loadedKeys = new Set<string>();
  private storedValues?: Promise<Stored | undefined>;
  /** Saves one value after the other. Otherwise an older value could reach the server last. */
  private readonly writes = oneByOne();

  constructor(
    // The portal needs the user's language before it opens. If the service doesn't respond in time,
    // the defaults are used.
    private readonly ask = dataOperationFactory({
      callType: 'rest',
      method: 'GET',
      url: preferencesAddress,
      timeout: 10_000,
    }),
    private readonly write = dataOperationFactory({
      callType: 'rest',
      method: 'PUT',
      url: `${preferencesAddress}/:key`,
    }),
  ) {}

  /**
   * Emits the stored value, or else the default value. After that, it emits each new value from
   * `set`.
   */
  get<T = any>(key: string, defaultValue?: T | Observable<T>): Observable<T> {
    const fallback: Observable<T> = isObservable(defaultValue)
      ? defaultValue.pipe(take(1))
      : of(defaultValue as T);
    return defer(() => this.subject(key)).pipe(
      switchMap((values) => values),
      switchMap((value) => (value === undefined ? fallback : of(value as T))),
    );
  }

  /**
   * Changes a value and saves it. If saving fails, the page still uses the new value. It rejects if
   * an object is based on default values because the stored one could not be loaded. Saving it
   * would overwrite the user's own settings.
   */
  async set(key: string, value: unknown): Promise<void> {
    if (value instanceof Object && this.values.has(key) && !this.loadedKeys.has(key))
      throw new PortalError('The stored preferences are not known.', { key });
    const own = await this.subject(key);
    this.loadedKeys.add(key);
    own.next(value);
    await tracked(() => this.writes(() => answerOf(this.write({ key }, { value }))));
  }
  /** Loads the value that is stored now. Unlike `get`, it rejects if that fails. */
  async read<T = unknown>(key: string): Promise<T | undefined> {
    const stored = await storedIn(this.ask());
    return Object.hasOwn(stored, key) ? (stored[key] as T) : undefined;
  }
  /**
   * Changes some properties of a stored object, and keeps changes from other windows. If saving
   * fails, nothing changes and this rejects. Use it if the page tells the user that the change was
   * saved.
   */
  async merge(key: string, changes: object): Promise<void> {
    const own = await this.subject(key);
    let present: unknown;
    await this.writes(async () => {
      present = await this.read(key);
      await answerOf(this.write({ key }, { value: { ...(present as object), ...changes } }));
    });
    const shown = this.loadedKeys.has(key) ? own.value : present;
    this.loadedKeys.add(key);
    own.next({ ...(shown as object), ...changes });
  }

  private async subject(key: string): Promise<BehaviorSubject<unknown>> {
    this.storedValues ??= storedIn(this.ask()).catch((error) => {
      Tracker.errors.log(error);
      // The next call loads the settings again.
      this.storedValues = undefined;
      return undefined;
    });
    const stored = await this.storedValues;
    const own = this.values.get(key) ?? new BehaviorSubject<unknown>(undefined);
    this.values.set(key, own);
    if (stored && !this.loadedKeys.has(key)) {
      this.loadedKeys.add(key);
      if (Object.hasOwn(stored, key)) own.next(stored[key]);
    }
    return own;
  }
}
