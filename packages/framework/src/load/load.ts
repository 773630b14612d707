import { latest, OVERTAKEN } from '@vandrel/core/latest';
import { isEqual } from 'es-toolkit';
import { makeAutoObservable, runInAction } from 'mobx';
import { ErrorHandler } from '../error-displays/error-displays';
import { inject } from '../injector/injector';

/**
 * Something that a screen loads, and may load again: of its answers the latest counts, and none that comes after the screen
 * has gone. `QelLoad` draws it, or what has gone wrong, with another try.
 *
 *     readonly tasks = new Load((caid: string) => this.service.open(caid), 'vandrel.app.tasks.list');
 *     connect() { void this.tasks.run('A1'); return this.tasks.end; }
 */
export class Load<T, A extends unknown[] = []> {
  value: T | undefined = undefined;
  private args: A | undefined = undefined;
  private readonly answers = latest();

  /** `display`: the id of the error display that shows a failure. */
  constructor(
    private readonly ask: (...args: A) => PromiseLike<T>,
    readonly display: string,
  ) {
    makeAutoObservable<this, 'ask' | 'args' | 'answers'>(
      this,
      { ask: false, args: false, answers: false, display: false },
      { autoBind: true, deep: false },
    );
  }

  /** For something else, such as another company, what was there goes at once. */
  run(...args: A): Promise<void> {
    if (!isEqual(args, this.args)) this.value = undefined;
    this.args = args;
    return this.again();
  }

  /** The same once more: something has changed, or the last try has failed. */
  async again(): Promise<void> {
    if (!this.args) return;
    const errors = inject(ErrorHandler);
    errors.hideErrorComponent(this.display);
    try {
      const value = await this.answers.take(this.ask(...this.args));
      if (value === OVERTAKEN) return;
      runInAction(() => {
        this.value = value;
      });
    } catch (error) {
      errors.createErrorHandler(this.display)(error);
    }
  }

  end(): void {
    this.answers.end();
  }
}
