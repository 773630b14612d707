import { BehaviorSubject, defer, isObservable, type Observable, of, switchMap, take } from 'rxjs';
import { recordIn } from '../contracts/contracts';
import { dataOperationFactory } from '../data-operations/data-operations';
import { DataError, PortalError } from '../errors/errors';
import { oneByOne } from '../queue/queue';
import { Tracker, tracked } from '../tracking/tracking';
import { preferencesAddress } from '../user-questions/user-questions';

type Stored = Readonly<Record<string, unknown>>;

/** A page in place of the answer, such as a proxy's sign-in, tells nothing of what is stored, nor that anything was. */
async function answerOf<T>(asked: Promise<{ data: T }>): Promise<T> {
  const { data } = await asked;
  if (typeof data === 'string' && data.trimStart().startsWith('<')) throw new DataError('The preferences were answered with a page.');
  return data;
}

/** In whichever form they come: their values stay as they are. */
async function storedIn(asked: Promise<{ data: unknown }>): Promise<Stored> {
  const all = recordIn(await answerOf(asked)) ?? {};
  return recordIn(all['content']) ?? all;
}

/** The user's own settings, kept on the server as a JSON value per key: read once per page, written through. */
export class UserPreferencesService {
  static readonly registeredName = 'UserPreferencesService';
  private readonly values = new Map<string, BehaviorSubject<unknown>>();
  /** Keys whose value is the stored one. Any other has been asked for while they could not be read. */
  private readonly known = new Set<string>();
  private stored?: Promise<Stored | undefined>;
  /** Else an older value might reach the server last. */
  private readonly writes = oneByOne();

  constructor(
    // The page doesn't open before it knows its language: the defaults have to do for a service that hangs.
    private readonly ask = dataOperationFactory({ callType: 'rest', method: 'GET', url: preferencesAddress, timeout: 10_000 }),
    private readonly write = dataOperationFactory({ callType: 'rest', method: 'PUT', url: `${preferencesAddress}/:key` }),
  ) {}

  /** First the stored preference, else the default; then whatever `set` makes of it. */
  get<T = any>(key: string, defaultValue?: T | Observable<T>): Observable<T> {
    const fallback: Observable<T> = isObservable(defaultValue) ? defaultValue.pipe(take(1)) : of(defaultValue as T);
    return defer(() => this.subject(key)).pipe(
      switchMap((values) => values),
      switchMap((value) => (value === undefined ? fallback : of(value as T))),
    );
  }

  /**
   * The page goes on with the new value also when it could not be written. It rejects for a record that was made out of the
   * defaults, since the user's own could not be read: it would take their place.
   */
  async set(key: string, value: unknown): Promise<void> {
    if (value instanceof Object && this.values.has(key) && !this.known.has(key))
      throw new PortalError('The stored preferences are not known.', { key });
    const own = await this.subject(key);
    this.known.add(key);
    own.next(value);
    await tracked(() => this.writes(() => answerOf(this.write({ key }, { value }))));
  }
  /** As it is stored now. Unlike `get`, it rejects when that cannot be read. */
  async read<T = unknown>(key: string): Promise<T | undefined> {
    const stored = await storedIn(this.ask());
    return Object.hasOwn(stored, key) ? (stored[key] as T) : undefined;
  }
  /**
   * Changes some members of a record that somebody is told is saved: when it could not be written, nothing changes, and this
   * rejects. What other windows have changed in it meanwhile stays.
   */
  async merge(key: string, changes: object): Promise<void> {
    const own = await this.subject(key);
    let present: unknown;
    await this.writes(async () => {
      present = await this.read(key);
      await answerOf(this.write({ key }, { value: { ...(present as object), ...changes } }));
    });
    const shown = this.known.has(key) ? own.value : present;
    this.known.add(key);
    own.next({ ...(shown as object), ...changes });
  }

  private async subject(key: string): Promise<BehaviorSubject<unknown>> {
    this.stored ??= storedIn(this.ask()).catch((error) => {
      Tracker.errors.log(error);
      // The next one who needs them asks again.
      this.stored = undefined;
      return undefined;
    });
    const stored = await this.stored;
    const own = this.values.get(key) ?? new BehaviorSubject<unknown>(undefined);
    this.values.set(key, own);
    if (stored && !this.known.has(key)) {
      this.known.add(key);
      if (Object.hasOwn(stored, key)) own.next(stored[key]);
    }
    return own;
  }
}
