import { BehaviorSubject, defer, isObservable, type Observable, of, switchMap, take } from 'rxjs';
import { dataOperationFactory } from '../data-operations/data-operations';
import { oneByOne } from '../queue/queue';
import { Tracker, tracked } from '../tracking/tracking';

const address = '/landing_remote/v1/preferences';

/** The user's own settings, kept on the server as a JSON value per key: read once per page, written through. */
export class UserPreferencesService {
  static readonly registeredName = 'UserPreferencesService';
  private readonly values = new Map<string, BehaviorSubject<unknown>>();
  private stored?: Promise<Record<string, unknown>>;
  /** Else an older value might reach the server last. */
  private readonly writes = oneByOne();

  constructor(
    private readonly read = dataOperationFactory<Record<string, unknown>>({ callType: 'rest', method: 'GET', url: address }),
    private readonly write = dataOperationFactory({ callType: 'rest', method: 'PUT', url: `${address}/:key` }),
  ) {}

  /** First the stored preference, else the default; then whatever `set` makes of it. */
  get<T = any>(key: string, defaultValue?: T | Observable<T>): Observable<T> {
    const fallback: Observable<T> = isObservable(defaultValue) ? defaultValue.pipe(take(1)) : of(defaultValue as T);
    return defer(() => this.subject(key)).pipe(
      switchMap((values) => values),
      switchMap((value) => (value === undefined ? fallback : of(value as T))),
    );
  }

  /** The page goes on with the new value also when it could not be written. */
  async set(key: string, value: unknown): Promise<void> {
    (await this.subject(key)).next(value);
    await tracked(() => this.writes(() => this.write({ key }, { value })));
  }
  /**
   * Changes some members of a record that somebody is told is saved: when it could not be written, nothing changes, and this
   * rejects. What other windows have changed in it meanwhile stays.
   */
  async merge(key: string, changes: object): Promise<void> {
    const own = await this.subject(key);
    await this.writes(async () => {
      const { data } = await this.read();
      await this.write({ key }, { value: { ...(data[key] as object), ...changes } });
    });
    own.next({ ...(own.value as object), ...changes });
  }

  private async subject(key: string): Promise<BehaviorSubject<unknown>> {
    this.stored ??= this.read().then(
      ({ data }) => data,
      (error) => {
        Tracker.errors.log(error);
        return {};
      },
    );
    const stored: Record<string, unknown> = await this.stored;
    const known = this.values.get(key) ?? new BehaviorSubject(Object.hasOwn(stored, key) ? stored[key] : undefined);
    this.values.set(key, known);
    return known;
  }
}
