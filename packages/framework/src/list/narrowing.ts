import { textMatcher } from '@vandrel/core/search-text';
import { partition } from 'es-toolkit';
import type { Choice } from '../filters/filters';
import { type Column, type Columns, comparableValueIn, isMissing, valueIn } from './columns';
import type { Sort } from './query';

/** Of an odd row, nothing. Whoever draws it says that it cannot be shown. */
export function ifReadable<T>(read: () => T): T | undefined {
  try {
    return read();
  } catch {
    return undefined;
  }
}

/** Those that hold every word, without regard to case, accents and apostrophes. */
export function searched<Row>(rows: readonly Row[], text: string, columns: Columns<Row>): readonly Row[] {
  const isFound = textMatcher(text);
  const read = Object.entries(columns).filter(([, { search }]) => search);
  return rows.filter((row) =>
    isFound(read.map(([name, column]) => ifReadable(() => comparableValueIn(row, name, column)) ?? '').join(' ')),
  );
}

/** Those whose value, or one of whose values, is among the wanted. */
export function filtered<Row>(rows: readonly Row[], name: string, wanted: unknown, column: Column<Row> | undefined): readonly Row[] {
  const ids = new Set([wanted].flat().map((one) => String((one as Choice | null)?.id ?? one)));
  if (ids.size === 0) return rows;
  return rows.filter((row) => [ifReadable(() => valueIn(row, name, column))].flat().some((value) => ids.has(String(value))));
}

/** Of "García López, Ana" and "García, Zoe" the second comes first: by last names, then by first ones. */
const inParts = (value: unknown) => (typeof value === 'string' ? value.replaceAll(', ', '\t') : value);

/** What has no value comes last, whichever way it is sorted. */
export function sorted<Row>(
  rows: readonly Row[],
  { by, direction }: Sort,
  column: Column<Row> | undefined,
  locale: string,
): readonly Row[] {
  const { compare } = new Intl.Collator(locale, { numeric: true });
  const sign = direction === 'asc' ? 1 : -1;
  const order = (one: unknown, other: unknown) => {
    const missing = Number(isMissing(one)) - Number(isMissing(other));
    if (missing || isMissing(one)) return missing;
    if (typeof one === 'string' && typeof other === 'string') return sign * compare(one, other);
    return sign * (Number(one) - Number(other));
  };
  const [first, others] = column?.first ? partition(rows, column.first) : [[], rows];
  const inOrder = others
    .map((row) => ({ row, value: inParts(ifReadable(() => comparableValueIn(row, by, column))) }))
    .sort((one, other) => order(one.value, other.value))
    .map(({ row }) => row);
  return [...first, ...inOrder];
}
