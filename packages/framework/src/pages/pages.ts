import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { observed } from '../observed/observed';
import { Tracker } from '../tracking/tracking';

/** What a service is asked for: by the number of the page, from 0 on, or by how many rows have come before. */
export interface PageQuery {
  page: number;
  skip: number;
  /** What somebody looks for; empty for everything. */
  search: string;
}

export interface Page<T> {
  rows: readonly T[];
  /** On all pages. */
  total?: number;
  /** Left out, the total tells. */
  hasMore?: boolean;
}

/**
 * What a service gives a page at a time, and people read page below page, for as long as they like:
 *
 *     const colleagues = useController(() => new Pages(({ skip }) => service.colleagues(day, skip)));
 *     {colleagues.rows.map(…)}
 *     <MoreRows pages={colleagues} />
 *
 * `QelProgressiveSelector` lets people choose from it. For pages that are turned, `list` asks a service; `paging` has them at hand.
 */
export class Pages<T> {
  rows: readonly T[] = [];
  total: number | undefined = undefined;
  /** So it is before the first page, too. */
  hasMore = true;
  state: 'idle' | 'loading' | 'loaded' | 'failed' = 'idle';
  /** Why the last page has not come. Those before it stay. */
  error: unknown = undefined;
  search = '';
  /** The next one. */
  private page = 0;
  private beforeSearch: object = {};
  private readonly answers = latestCallGuard();

  constructor(private readonly ask: (query: PageQuery) => PromiseLike<Page<T>>) {
    observed(this);
  }

  connect() {
    return this.end;
  }

  /** Nothing has come yet. */
  get isNew(): boolean {
    return this.rows.length === 0 && this.state !== 'loaded';
  }
  /** There is nothing to come. */
  get isEmpty(): boolean {
    return this.rows.length === 0 && this.state === 'loaded';
  }

  /** The next page: the first one, too, and once more one that has failed. */
  async more(): Promise<void> {
    if (this.state === 'loading' || (this.page > 0 && !this.hasMore)) return;
    this.state = 'loading';
    this.error = undefined;
    const { page, search } = this;
    try {
      const answer = await this.answers.take(this.ask({ page, skip: page && this.rows.length, search }));
      if (answer !== OVERTAKEN) this.add(answer);
    } catch (error) {
      Tracker.errors.log(error);
      this.fail(error);
    }
  }

  /** What is found takes the place of the rows as soon as it is there. Without a text they are as they were before the search. */
  async find(text: string): Promise<void> {
    if (!text && !this.search) return;
    this.end();
    const { rows, total, hasMore, page } = this;
    if (!this.search) this.beforeSearch = { rows, total, hasMore, page };
    this.search = text;
    Object.assign(this, text ? { page: 0 } : this.beforeSearch);
    if (text) await this.more();
    else this.rest();
  }

  /** Whatever is still on its way comes too late. */
  end(): void {
    this.answers.end();
    if (this.state === 'loading') this.rest();
  }

  private rest() {
    this.state = this.page > 0 ? 'loaded' : 'idle';
    this.error = undefined;
  }
  private add({ rows, total, hasMore }: Page<T>) {
    this.rows = this.page > 0 ? [...this.rows, ...rows] : rows;
    this.total = total;
    // Whoever promises more than there is would be asked for ever.
    this.hasMore = hasMore ?? (rows.length > 0 && this.rows.length < (total ?? 0));
    this.page += 1;
    this.state = 'loaded';
  }
  private fail(error: unknown) {
    this.state = 'failed';
    this.error = error;
  }
}
