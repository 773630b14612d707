import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { isEqual } from 'es-toolkit';
import { reaction, when } from 'mobx';
import { isRefusal } from '../errors/errors';
import { type ChangeNames, onChanges } from '../eventing/eventing';
import { observed } from '../observed/observed';
import type { Place } from '../place/place';
import type { Remover } from '../remover/remover';
import { Tracker } from '../tracking/tracking';

export interface LoadOptions {
  /** The changes after which the value is loaded again. Service calls report them with `tells`. */
  follows?: ChangeNames;
}

/**
 * Loads data for a screen, and can load it again. Only the latest response counts, and none that
 * arrives after the screen was closed. `QelLoad` draws the data, or the error with a button to
 * retry.
 *
 *     readonly tasks = new Load((caid: string) => this.service.open(caid), { follows: TASKS_CHANGED });
 *     connect() { return this.tasks.start('A1'); }
 */
export class Load<T, A extends unknown[] = []> {
  state: 'loading' | 'loaded' | 'failed' = 'loading';
  value: T | undefined = undefined;
  /** The error of the last request. `value` may still have the earlier value. */
  error: unknown = undefined;
  private args: A | undefined = undefined;
  /** True if `value` belongs to an earlier request, and doesn't match the current one. */
  private isOutdated = false;
  private readonly answers = latestCallGuard();
  private endFollowing: Remover | undefined = undefined;

  constructor(
    private readonly ask: (...args: A) => PromiseLike<T>,
    private readonly options: LoadOptions = {},
  ) {
    observed(this);
  }

  /**
   * Starts loading, and returns a function that ends it. Call that function when the component is
   * removed.
   */
  start(...args: A): () => void {
    void this.clearAndLoad(...args);
    return this.end;
  }
  /**
   * Like `start`, for arguments that can change, such as dates that the user enters. Each change
   * loads the value again. `readArgs` returns the list of arguments. While it returns none, nothing
   * is loaded.
   */
  startFor(readArgs: () => A | '' | false | undefined): () => void {
    const stop = reaction(readArgs, (args) => args && void this.clearAndLoad(...args), {
      fireImmediately: true,
      equals: isEqual,
    });
    return () => {
      stop();
      this.end();
    };
  }

  /**
   * Loads a value from the start, for example for another company. The earlier value is removed at
   * once.
   */
  clearAndLoad(...args: A): Promise<void> {
    this.value = undefined;
    return this.keepAndLoad(...args);
  }

  /**
   * Loads another value, such as the next week. The earlier value stays until the new one arrives
   * or the request fails.
   */
  keepAndLoad(...args: A): Promise<void> {
    this.args = args;
    this.isOutdated = true;
    const { follows } = this.options;
    if (follows) this.endFollowing ??= onChanges(follows, () => void this.reload());
    return this.reload();
  }

  /**
   * Repeats the last request. The earlier value stays until the response arrives. It also stays
   * after an error, unless the service refuses the request.
   */
  async reload(): Promise<void> {
    if (!this.args) return;
    this.state = 'loading';
    try {
      const value = await this.answers.take(this.ask(...this.args));
      if (value !== OVERTAKEN) this.settle('loaded', value);
    } catch (error) {
      Tracker.errors.log(error);
      this.settle('failed', this.isOutdated || isRefusal(error) ? undefined : this.value, error);
    }
  }

  /** Resolves when no request is running any more, whether it succeeded or failed. */
  settled(): Promise<void> {
    return when(() => this.state !== 'loading');
  }
  /**
   * Returns the loaded value, for code that can't continue without it. After an error, it tries
   * again once.
   */
  async whenLoaded(): Promise<T> {
    if (this.state === 'failed') await this.reload();
    await this.settled();
    if (this.state === 'failed') throw this.error;
    return this.value!;
  }

  end(): void {
    this.answers.end();
    this.endFollowing?.();
    this.endFollowing = undefined;
  }

  private settle(state: 'loaded' | 'failed', value?: T, error?: unknown) {
    Object.assign(this, { state, value, error, isOutdated: false });
  }
}

/**
 * `ask` is declared as a method, so that TypeScript also accepts functions that need a company: `({
 * caid }: ClientSelectionItem) => …`.
 */
interface Question<T> {
  ask(company: Place['company']): PromiseLike<T>;
}

/**
 * Returns a controller for a component that loads a value when it appears: `const { load } =
 * useController(() => loadOnce(taxesOf));`
 */
export function loadOnce<T>(ask: Question<T>['ask'], options?: LoadOptions) {
  const load = new Load(ask, options);
  // Components in the frame around the application have no place.
  return { load, connect: (place?: Place) => load.start(place?.company) };
}
