import type { ChangeNames } from '../eventing/eventing';
import type { FilterTable, FilterValues } from '../filters/filters';
import type { Columns } from './columns';
import type { Query } from './query';

/** A page of what there is. `extraColumns` may read what else comes with it. */
export interface RowPage<Row> {
  readonly rows: readonly Row[];
  /** Left out, these are all. */
  readonly total?: number;
  /** On how many pages they stand, where the service decides how long one is. */
  readonly pages?: number;
}

export interface ListOptions<Row, C extends Columns<Row>, F extends FilterTable, Of, Answer> {
  key(row: Row): string;
  /** What the list is about, if not the company of its place. When that becomes another, the list begins anew. */
  subject?(): Of;
  /** What this reads of the query, the service does; the rest the list does itself. */
  load(of: Of, query: Query<F>): PromiseLike<Answer>;
  /** The first one names the row, and stays in place. */
  columns: C;
  /** Further columns, which come with the answer. */
  extraColumns?(answer: Answer): Columns<Row>;
  /** The column that it is sorted by at first. Left out, the rows stand as they come. */
  sortedBy?: keyof C & string;
  filters?: F;
  /** What speaks against filters that somebody wants to apply, as keys or ready texts. */
  check?(filters: FilterValues<F>): readonly string[];
  /** The user's own filters, which the first search waits for. */
  savedFilters?(of: Of): PromiseLike<Partial<FilterValues<F>>>;
  select?: 'many';
  /** Whether something can be done with a row: others cannot be ticked. */
  canSelect?(row: Row): boolean;
  /** Rows on a page. Left out, all that have come are shown. */
  size?: number;
  /** What else people may choose for it. */
  sizes?: readonly number[];
  /** With fewer rows it has no search. Left out, it always has one. For a list that comes whole. */
  minRowsForSearch?: number;
  /** Whoever sorts it stays on the page where they are. */
  staysWhenSorted?: true;
  /** Under this name search, order, filters and place are kept for whoever comes back to it, as `way-back` has it. */
  remember?: string;
  /** The changes after which it loads anew, as the rows of services `tells` them. */
  follows?: ChangeNames;
  /** Subscribes to any others. */
  onChange?(changed: () => unknown): () => void;
}
