import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { observed } from '../observed/observed';
import { Tracker } from '../tracking/tracking';

/**
 * A request for a page of rows. Services use either the page number, starting at 0, or the number
 * of rows to skip.
 */
export interface PageQuery {
  page: number;
  skip: number;
  /** The search text, or an empty string for all rows. */
  search: string;
}

export interface Page<T> {
  rows: readonly T[];
  /** The number of rows on all pages. */
  total?: number;
  /** By default, it is derived from `total`. */
  hasMore?: boolean;
}

/**
 * A long list that the service returns page by page. Each new page is added below the earlier ones:
 *
 *     const colleagues = useController(() => new Pages(({ skip }) => service.colleagues(day, skip)));
 *     {colleagues.rows.map(…)}
 *     <MoreRows pages={colleagues} />
 *
 * `QelProgressiveSelector` lets the user choose from such a list. To show one page at a time, use
 * `list` if the service returns the pages, and `paging` if all rows are loaded already.
 */
export class Pages<T> {
  rows: readonly T[] = [];
  total: number | undefined = undefined;
  /** Also true before the first page is loaded. */
  hasMore = true;
  state: 'idle' | 'loading' | 'loaded' | 'failed' = 'idle';
  /** The error of the last request. The rows of the earlier pages stay. */
  error: unknown = undefined;
  search = '';
  /** The number of the next page. */
  private page = 0;
  private beforeSearch: object = {};
  private readonly answers = latestCallGuard();

  constructor(private readonly ask: (query: PageQuery) => PromiseLike<Page<T>>) {
    observed(this);
  }

  connect() {
    return this.end;
  }

  /** Returns whether nothing has been loaded yet. */
  get isNew(): boolean {
    return this.rows.length === 0 && this.state !== 'loaded';
  }
  /** Returns whether the list is loaded and has no rows. */
  get isEmpty(): boolean {
    return this.rows.length === 0 && this.state === 'loaded';
  }

  /** Loads the next page. It also loads the first page, and repeats a request that has failed. */
  async more(): Promise<void> {
    if (this.state === 'loading' || (this.page > 0 && !this.hasMore)) return;
    this.state = 'loading';
    this.error = undefined;
    const { page, search } = this;
    try {
      const skip = page === 0 ? 0 : this.rows.length;
      const answer = await this.answers.take(this.ask({ page, skip, search }));
      if (answer !== OVERTAKEN) this.add(answer);
    } catch (error) {
      Tracker.errors.log(error);
      this.fail(error);
    }
  }

  /**
   * Searches for a text. The results replace the rows when they arrive. An empty text restores the
   * rows as they were before the search.
   */
  async find(text: string): Promise<void> {
    if (!text && !this.search) return;
    this.end();
    const { rows, total, hasMore, page } = this;
    if (!this.search) this.beforeSearch = { rows, total, hasMore, page };
    this.search = text;
    Object.assign(this, text ? { page: 0 } : this.beforeSearch);
    if (text) await this.more();
    else this.stopLoading();
  }

  /** Ignores the responses of running requests. */
  end(): void {
    this.answers.end();
    if (this.state === 'loading') this.stopLoading();
  }

  private stopLoading() {
    this.state = this.page > 0 ? 'loaded' : 'idle';
    this.error = undefined;
  }
  private add({ rows, total, hasMore }: Page<T>) {
    this.rows = this.page > 0 ? [...this.rows, ...rows] : rows;
    this.total = total;
    // Some services report more rows than they return. Without this check, the list would send
    // requests forever.
    this.hasMore = hasMore ?? (rows.length > 0 && this.rows.length < (total ?? 0));
    this.page += 1;
    this.state = 'loaded';
  }
  private fail(error: unknown) {
    this.state = 'failed';
    this.error = error;
  }
}
