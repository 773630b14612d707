import { textMatcher } from '@vandrel/core/search-text';
import { partition } from 'es-toolkit';
import type { Choice } from '../filters/filters';
import { type Column, type Columns, comparableValueIn, isMissing, valueIn } from './columns';
import type { Sort } from './query';

/**
 * Returns undefined if a row has unexpected data, which causes an error. The component that renders
 * the row reports it.
 */
export function ifReadable<T>(read: () => T): T | undefined {
  try {
    return read();
  } catch {
    return undefined;
  }
}

/**
 * Returns the rows that contain all words of the text. Case, accents and apostrophes are ignored.
 */
export function searched<Row>(
  rows: readonly Row[],
  text: string,
  columns: Columns<Row>,
): readonly Row[] {
  const isFound = textMatcher(text);
  const searchedColumns = Object.entries(columns).filter(([, column]) => column.search);
  const searchedTextOf = (row: Row) =>
    searchedColumns
      .map(([name, column]) => ifReadable(() => comparableValueIn(row, name, column)) ?? '')
      .join(' ');
  return rows.filter((row) => isFound(searchedTextOf(row)));
}

/** Returns the rows for which the value, or one of several values, is among the wanted ones. */
export function filtered<Row>(
  rows: readonly Row[],
  name: string,
  wantedValues: unknown,
  column: Column<Row> | undefined,
): readonly Row[] {
  const wantedIds = new Set(
    [wantedValues].flat().map((one) => String((one as Choice | null)?.id ?? one)),
  );
  if (wantedIds.size === 0) return rows;
  const valuesIn = (row: Row) => [ifReadable(() => valueIn(row, name, column))].flat();
  return rows.filter((row) => valuesIn(row).some((value) => wantedIds.has(String(value))));
}

/**
 * Makes names sort by last name first, and then by first name. Otherwise "García López, Ana" would
 * come before "García, Zoe".
 */
const withNameParts = (value: unknown) =>
  typeof value === 'string' ? value.replaceAll(', ', '\t') : value;

/** Returns the rows in order. Rows without a value come last in both directions. */
export function sorted<Row>(
  rows: readonly Row[],
  { by, direction }: Sort,
  column: Column<Row> | undefined,
  locale: string,
): readonly Row[] {
  const { compare } = new Intl.Collator(locale, { numeric: true });
  const sign = direction === 'asc' ? 1 : -1;
  const order = (one: unknown, other: unknown) => {
    if (isMissing(one) && isMissing(other)) return 0;
    if (isMissing(one)) return 1;
    if (isMissing(other)) return -1;
    if (typeof one === 'string' && typeof other === 'string') return sign * compare(one, other);
    return sign * (Number(one) - Number(other));
  };
  const [firstRows, otherRows] = column?.first ? partition(rows, column.first) : [[], rows];
  const sortedRows = otherRows
    .map((row) => ({
      row,
      value: withNameParts(ifReadable(() => comparableValueIn(row, by, column))),
    }))
    .sort((one, other) => order(one.value, other.value))
    .map(({ row }) => row);
  return [...firstRows, ...sortedRows];
}
