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
  /** The changes after which it loads anew, as the rows of services `tells` them. */
  follows?: ChangeNames;
}

/**
 * Something that a screen loads, and may load again: it finishes or fails by itself, of its answers the latest counts, and none
 * that comes after the screen has gone. `QelLoad` draws it, or what has gone wrong, with another try.
 *
 *     readonly tasks = new Load((caid: string) => this.service.open(caid), { follows: TASKS_CHANGED });
 *     connect() { return this.tasks.start('A1'); }
 */
export class Load<T, A extends unknown[] = []> {
  state: 'loading' | 'loaded' | 'failed' = 'loading';
  value: T | undefined = undefined;
  /** Why it has failed. What had come before may still be there. */
  error: unknown = undefined;
  private args: A | undefined = undefined;
  /** What is there holds no longer. */
  private isOutdated = false;
  private readonly answers = latestCallGuard();
  private endFollowing: Remover | undefined = undefined;

  constructor(
    private readonly ask: (...args: A) => PromiseLike<T>,
    private readonly options: LoadOptions = {},
  ) {
    observed(this);
  }

  /** For as long as somebody looks at it: what comes back ends it. */
  start(...args: A): () => void {
    void this.run(...args);
    return this.end;
  }
  /** The same for what depends on something else, such as the days that somebody enters: anew with each change, and not while there is none. */
  startFor(asked: () => A | '' | false | undefined): () => void {
    const stop = reaction(asked, (args) => args && void this.run(...args), { fireImmediately: true, equals: isEqual });
    return () => {
      stop();
      this.end();
    };
  }

  /** From the beginning, as for another company: what was there goes at once. */
  run(...args: A): Promise<void> {
    this.value = undefined;
    return this.replace(...args);
  }

  /** For something else, such as the next week, or what holds no longer: what was there stays until that comes, or fails. */
  replace(...args: A): Promise<void> {
    this.args = args;
    this.isOutdated = true;
    const { follows } = this.options;
    if (follows) this.endFollowing ??= onChanges(follows, () => void this.again());
    return this.again();
  }

  /** The same once more. Until it comes, what was there stays; after a failure, too, unless the service refuses it. */
  async again(): Promise<void> {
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

  /** Once nothing is on its way any more: it has come, or failed. */
  settled(): Promise<void> {
    return when(() => this.state !== 'loading');
  }
  /** What has come, for whoever can't go on without it: after a failure with another try. */
  async whenLoaded(): Promise<T> {
    if (this.state === 'failed') await this.again();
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

/** Written as a method, so that a view which only opens in a company may name one: `({ caid }: ClientSelectionItem) => …`. */
interface Question<T> {
  ask(company: Place['company']): PromiseLike<T>;
}

/** The controller of a view that asks once, as it comes: `const { load } = useController(() => loadOnce(taxesOf));` */
export function loadOnce<T>(ask: Question<T>['ask'], options?: LoadOptions) {
  const load = new Load(ask, options);
  // What the frame shows stands in none.
  return { load, connect: (place?: Place) => load.start(place?.company) };
}
