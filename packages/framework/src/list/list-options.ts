import type { ChangeNames } from '../eventing/eventing';
import type { FilterTable, FilterValues } from '../filters/filters';
import type { Columns } from './columns';
import type { Query } from './query';

/** A page of rows. The response can contain further properties for `extraColumns`. */
export interface RowPage<Row> {
  readonly rows: readonly Row[];
  /** The number of rows on all pages. By default, `rows` contains all of them. */
  readonly total?: number;
  /** The number of pages. Only needed if the service decides how many rows a page has. */
  readonly pages?: number;
}

export interface ListOptions<Row, C extends Columns<Row>, F extends FilterTable, Of, Answer> {
  key(row: Row): string;
  /**
   * Returns what the list is about, if this isn't the current company. When it changes, the list
   * starts again.
   */
  subject?(): Of;
  /**
   * Loads the rows. If this function uses a part of `query`, such as `sort`, the service has to do
   * that part. The list does everything else itself.
   */
  load(of: Of, query: Query<F>): PromiseLike<Answer>;
  /** The first column contains the name of the row, and stays visible while the table scrolls. */
  columns: C;
  /** Returns more columns, which depend on the response. */
  extraColumns?(answer: Answer): Columns<Row>;
  /**
   * The column by which the list is sorted at first. By default, the rows keep the order of the
   * response.
   */
  sortedBy?: keyof C & string;
  filters?: F;
  /** Returns the reasons why the filters can't be applied, as text keys or the texts themselves. */
  check?(filters: FilterValues<F>): readonly string[];
  /** Loads the user's saved filters. The list waits for them before it loads its rows. */
  savedFilters?(of: Of): PromiseLike<Partial<FilterValues<F>>>;
  select?: 'many';
  canSelect?(row: Row): boolean;
  /** The number of rows on a page. By default, all loaded rows are shown. */
  size?: number;
  /** The page sizes that users can choose from. */
  sizes?: readonly number[];
  /**
   * Hides the search if the list has fewer rows. Only use it if all rows are loaded at once. By
   * default, the search is always shown.
   */
  minRowsForSearch?: number;
  /** Keeps the user on the same page of the list after a change of the order. */
  staysWhenSorted?: true;
  /**
   * Saves the search, order, filters and scroll position under this name. They are restored when
   * the user comes back to the list.
   */
  remember?: string;
  /** The changes after which the list loads again. Service calls report them with `tells`. */
  follows?: ChangeNames;
  /**
   * Subscribes to other changes after which the list has to load again. Returns a function that
   * ends the subscription.
   */
  onChange?(changed: () => unknown): () => void;
}
