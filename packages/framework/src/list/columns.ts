import type { ComponentType } from 'react';
import { inject } from '../injector/injector';
import type { DayFormat } from '../kit/dates';
import { LocaleService } from '../locale/locale';

export type SortDirection = 'asc' | 'desc';

/** One column, whatever of it is shown, sorted, searched or filtered. */
export interface Column<Row> {
  /** Of its head: a key or a ready text. */
  text: string;
  /** Explains its head, by which nothing is sorted then: a key or a ready text. */
  explanation?: string | undefined;
  /** What stands in it. Left out, it is the member that the column is named after. */
  value?(row: Row): unknown;
  draw?: ComponentType<{ row: Row }>;
  /** A day, as people read it. A moment, such as the end of a term, comes as a `Date`: its day is that of the browser's clock. */
  date?: DayFormat;
  /** An amount, "$1,960.00", which stands at the end. Where only some may see it, `draw` a `Money`. */
  money?: true;
  /** What its values are called: keys or ready texts. Left out, as the filter of the same name calls them. */
  texts?: Readonly<Record<string, string>>;
  /** Whoever presses its head sorts by it, at first in this direction. */
  sort?: SortDirection;
  /** What stands first in the order in which it came, whichever way the others are sorted by it. */
  first?(row: Row): boolean;
  search?: boolean;
  /** Figures stand below one another at the end. */
  align?: 'end';
  /** What can be done with a row: it stands at the end, in reach however many columns there are. */
  hasTools?: true;
  /** False: left out on a phone, where there is room for few. */
  phone?: false;
  /** Never shown: only for sorting, searching and filtering. */
  hidden?: boolean;
}

export type Columns<Row> = Readonly<Record<string, Column<Row>>>;

type Plain = string | number | boolean | Date | null | undefined;
type Telling<Row> = Column<Row> & ({ value(row: Row): unknown } | { draw: ComponentType<{ row: Row }> });

/** A column is named after a plain member of the row, or says what stands in it: a mistyped one is refused. */
export type CheckedColumns<Row, C> = {
  readonly [Name in keyof C]: Name extends keyof Row ? (Row[Name] extends Plain ? Column<Row> : Telling<Row>) : Telling<Row>;
};

/** A member that no column has is mistyped. */
export type KnownColumnMembers<C> = {
  readonly [Name in keyof C]: { readonly [Member in Exclude<keyof C[Name], keyof Column<any>>]: never };
};

export const valueIn = <Row>(row: Row, name: string, column: Column<Row> | undefined): unknown =>
  column?.value ? column.value(row) : (row as Record<string, unknown>)[name];

export const isMissing = (value: unknown) => value === undefined || value === null || value === '';

/** By what a column is searched and sorted: by what people read in it, and amounts by their size. */
export function comparableValueIn<Row>(row: Row, name: string, column: Column<Row> | undefined): unknown {
  const value = valueIn(row, name, column);
  if (isMissing(value)) return undefined;
  if (column?.money) return Number(value);
  return column?.texts ? named(value, column.texts) : value;
}

/** A value, or several, as the texts call it. One that they do not know is shown as it is. */
const named = (value: unknown, texts: Readonly<Record<string, string>>): string =>
  [value]
    .flat()
    .map((one) => inject(LocaleService).text(texts[String(one)] ?? String(one)))
    .join(', ');

export const opposite = (direction: SortDirection): SortDirection => (direction === 'asc' ? 'desc' : 'asc');
