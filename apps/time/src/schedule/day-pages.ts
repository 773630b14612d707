import { Load } from '@vandrel/framework/load';
import { Tracker } from '@vandrel/framework/tracking';
import type { Listed } from '@vandrel/time/records';
import { makeAutoObservable } from 'mobx';

/** A list of which the service gives a page at a time, as long as it likes. The first is a `Load`; the others follow when somebody asks. */
export class DayPages<T> {
  readonly first: Load<void>;
  rows: readonly T[] = [];
  totalCount = 0;
  isLoading = false;
  /** The next page did not come. */
  hasFailed = false;
  private turn = 0;

  constructor(private readonly ask: (skip: number) => Promise<Listed<T>>) {
    this.first = new Load(() => this.begin());
    makeAutoObservable<this, 'ask' | 'turn'>(this, { first: false, ask: false, turn: false }, { autoBind: true, deep: false });
  }

  /** Something is there that has not been shown. */
  get isNext(): boolean {
    return this.rows.length < this.totalCount;
  }

  async more(): Promise<void> {
    if (this.isLoading || !this.isNext) return;
    const { turn } = this;
    this.wait();
    try {
      const page = await this.ask(this.rows.length);
      if (turn === this.turn) this.take(page);
    } catch (error) {
      Tracker.errors.log(error);
      if (turn === this.turn) this.fail();
    }
  }

  end(): void {
    this.turn += 1;
    this.first.end();
  }

  private async begin() {
    this.turn += 1;
    const { turn } = this;
    const page = await this.ask(0);
    if (turn !== this.turn) return;
    this.clear();
    this.take(page);
  }

  private wait() {
    this.isLoading = true;
    this.hasFailed = false;
  }
  private clear() {
    this.rows = [];
  }
  private take({ value, '@odata.count': count }: Listed<T>) {
    this.rows = [...this.rows, ...value];
    // Whoever promises more than there is would be asked for ever.
    this.totalCount = value.length > 0 ? (count ?? this.rows.length) : this.rows.length;
    this.isLoading = false;
  }
  private fail() {
    this.isLoading = false;
    this.hasFailed = true;
  }
}
