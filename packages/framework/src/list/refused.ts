import { isEqual } from 'es-toolkit';
import type { FilterTable } from '../filters/filters';
import { type Columns, comparableValueIn, opposite } from './columns';
import type { Sort } from './query';

/** The loaded rows, and the parts of the query for which they were loaded. */
interface Answer<Row> {
  rows: readonly Row[];
  asked: Readonly<Record<string, unknown>>;
}

interface Shape<Row> extends Answer<Row> {
  /** True if there are more rows than the loaded ones. */
  isPart: boolean;
  columns: Columns<Row>;
  filters: FilterTable;
  read: ReadonlySet<string>;
  former: Answer<Row> | undefined;
  key(row: Row): string;
}

/**
 * Returns an error message if the list is set up in a way that would hide rows or sort them wrongly. It is for developers only, and never
 * appears in production.
 */
export function listFaultOf<Row>(shape: Shape<Row>): string | undefined {
  const { rows, isPart, columns, filters, read } = shape;
  const all = Object.values(columns);
  if (isPart) {
    if (!read.has('page')) return 'More rows exist than have come, and `load` never reads `page`.';
    if (!read.has('sort') && all.some(({ sort }) => sort)) return '`load` never reads `sort`: only the page in hand would be sorted.';
    if (!read.has('search') && all.some(({ search }) => search))
      return '`load` never reads `search`: only the page in hand would be searched.';
  }
  if (read.has('sort') && isUnsorted(shape))
    return '`load` reads `sort`, so the list leaves sorting to the service, which brings the same order both ways. Read only what the service does.';
  const isKnown = (name: string) => Object.hasOwn(columns, name) || rows.some((row) => name in (row as object));
  const unread = Object.keys(filters).filter((name) => !read.has(`filters.${name}`));
  const stray = unread.find((name) => isPart || (rows.length > 0 && filters[name]!.kind !== 'given' && !isKnown(name)));
  return stray && `Neither \`load\` nor the rows know the filter "${stray}".`;
}

/**
 * Returns whether the service ignores the sort order. In that case, the opposite direction gives the same rows in the same order, though
 * their values differ.
 */
function isUnsorted<Row>({ rows, asked, former, columns, key }: Shape<Row>): boolean {
  const sort = asked['sort'] as Sort | undefined;
  const turned = sort && { ...asked, sort: { ...sort, direction: opposite(sort.direction) } };
  if (!former || !turned || !isEqual(former.asked, turned) || !isEqual(rows.map(key), former.rows.map(key))) return false;
  const values = rows.map((row) => comparableValueIn(row, sort.by, columns[sort.by]));
  return values.some((value) => !isEqual(value, values[0]));
}
