import { isEqual } from 'es-toolkit';
import type { FilterTable } from '../filters/filters';
import { type Columns, comparableValueIn, opposite } from './columns';
import { filterPart, type Sort } from './query';

interface LoadedRows<Row> {
  rows: readonly Row[];
  /** The parts of the query for which the rows were loaded. */
  queryParts: Readonly<Record<string, unknown>>;
}

interface ListFaultOptions<Row> extends LoadedRows<Row> {
  /** True if there are more rows than the loaded ones. */
  isPart: boolean;
  columns: Columns<Row>;
  filters: FilterTable;
  /** The parts of the query that `load` has read. */
  readParts: ReadonlySet<string>;
  previous: LoadedRows<Row> | undefined;
  key(row: Row): string;
}

/**
 * Returns an error message if the list is set up in a way that would hide rows or sort them
 * wrongly. It is for developers only, and never appears in production.
 */
export function listFaultOf<Row>(options: ListFaultOptions<Row>): string | undefined {
  const { rows, isPart, columns, filters, readParts } = options;
  const canBeSorted = Object.values(columns).some(({ sort }) => sort);
  const canBeSearched = Object.values(columns).some(({ search }) => search);
  if (isPart) {
    if (!readParts.has('page'))
      return 'More rows exist than have come, and `load` never reads `page`.';
    if (!readParts.has('sort') && canBeSorted)
      return '`load` never reads `sort`: only the page in hand would be sorted.';
    if (!readParts.has('search') && canBeSearched)
      return '`load` never reads `search`: only the page in hand would be searched.';
  }
  if (readParts.has('sort') && isUnsorted(options))
    return '`load` reads `sort`, so the list leaves sorting to the service, which brings the same order both ways. Read only what the service does.';
  const isKnown = (name: string) =>
    Object.hasOwn(columns, name) || rows.some((row) => name in (row as object));
  const unreadFilters = Object.keys(filters).filter((name) => !readParts.has(filterPart(name)));
  const unknownFilter = unreadFilters.find((name) => {
    if (isPart) return true;
    return rows.length > 0 && filters[name]!.kind !== 'given' && !isKnown(name);
  });
  return unknownFilter && `Neither \`load\` nor the rows know the filter "${unknownFilter}".`;
}

/**
 * Returns whether the service ignores the sort order. In that case, the opposite direction gives
 * the same rows in the same order, though their values differ.
 */
function isUnsorted<Row>({
  rows,
  queryParts,
  previous,
  columns,
  key,
}: ListFaultOptions<Row>): boolean {
  const sort = queryParts['sort'] as Sort | undefined;
  if (!previous || !sort) return false;
  const oppositeParts = { ...queryParts, sort: { ...sort, direction: opposite(sort.direction) } };
  const wasOnlyReversed = isEqual(previous.queryParts, oppositeParts);
  if (!wasOnlyReversed || !isEqual(rows.map(key), previous.rows.map(key))) return false;
  const values = rows.map((row) => comparableValueIn(row, sort.by, columns[sort.by]));
  return values.some((value) => !isEqual(value, values[0]));
}
