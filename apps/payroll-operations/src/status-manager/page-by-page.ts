import { latest, OVERTAKEN } from '@vandrel/core/latest';
import { Tracker } from '@vandrel/framework/tracking';
import { makeAutoObservable } from 'mobx';

export interface NextPage<T> {
  items: readonly T[];
  /** On all pages. */
  total?: number;
  hasNext: boolean;
}

/** What comes a page at a time, each below the others. One that fails can be asked for again, and the others stay. */
export class PageByPage<T, A extends unknown[] = []> {
  items: readonly T[] = [];
  total = 0;
  hasNext = false;
  state: 'idle' | 'loading' | 'loaded' | 'failed' = 'idle';
  error: unknown = undefined;
  private page = 0;
  private args: A | undefined = undefined;
  private readonly answers = latest();

  /** Pages count from 0. */
  constructor(private readonly ask: (page: number, ...args: A) => Promise<NextPage<T>>) {
    makeAutoObservable<this, 'ask' | 'answers' | 'args' | 'page'>(
      this,
      { ask: false, answers: false, args: false, page: false },
      { autoBind: true, deep: false },
    );
  }

  get isEmpty(): boolean {
    return this.state === 'loaded' && this.items.length === 0;
  }

  /** From the beginning. */
  start(...args: A): Promise<void> {
    this.clear();
    this.args = args;
    return this.more();
  }
  clear(): void {
    this.answers.end();
    Object.assign(this, { items: [], total: 0, hasNext: false, state: 'idle', error: undefined, page: 0, args: undefined });
  }

  /** The next page, or once more the one that has failed. */
  async more(): Promise<void> {
    if (!this.args || this.state === 'loading') return;
    this.state = 'loading';
    this.error = undefined;
    try {
      const next = await this.answers.take(this.ask(this.page, ...this.args));
      if (next !== OVERTAKEN) this.add(next);
    } catch (error) {
      Tracker.errors.log(error);
      this.fail(error);
    }
  }

  end(): void {
    this.answers.end();
  }

  private add({ items, total, hasNext }: NextPage<T>) {
    if (this.page === 0) this.total = total ?? 0;
    this.page += 1;
    Object.assign(this, { items: [...this.items, ...items], hasNext, state: 'loaded' });
  }
  private fail(error: unknown) {
    Object.assign(this, { state: 'failed', error });
  }
}
