import type { FilterTable } from '../filters/filters';
import type { Columns } from './columns';

interface Shape<Row> {
  rows: readonly Row[];
  /** There are more than have come. */
  isPart: boolean;
  columns: Columns<Row>;
  filters: FilterTable;
  read: ReadonlySet<string>;
}

/** What would quietly show too little, or in a wrong order. Only developers meet it: it depends on how a list is written. */
export function faultOf<Row>({ rows, isPart, columns, filters, read }: Shape<Row>): string | undefined {
  const all = Object.values(columns);
  if (isPart) {
    if (!read.has('page')) return 'More rows exist than have come, and `load` never reads `page`.';
    if (!read.has('sort') && all.some(({ sort }) => sort)) return '`load` never reads `sort`: only the page in hand would be sorted.';
    if (!read.has('search') && all.some(({ search }) => search))
      return '`load` never reads `search`: only the page in hand would be searched.';
  }
  const isKnown = (name: string) => Object.hasOwn(columns, name) || rows.some((row) => name in (row as object));
  const unread = Object.keys(filters).filter((name) => !read.has(`filters.${name}`));
  const stray = unread.find((name) => isPart || (rows.length > 0 && filters[name]!.kind !== 'given' && !isKnown(name)));
  return stray && `Neither \`load\` nor the rows know the filter "${stray}".`;
}
