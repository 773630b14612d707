import type { ComponentType } from 'react';
import { inject } from '../injector/injector';
import type { DayFormat } from '../kit/dates';
import { LocaleService } from '../locale/locale';

export type SortDirection = 'asc' | 'desc';

/** A column of a list. It can be shown, sorted, searched and filtered, or only some of these. */
export interface Column<Row> {
  /** The header. A text key, or the text itself. */
  text: string;
  /**
   * An explanation of the header. Users then can't sort by a click on it. A text key, or the text
   * itself.
   */
  explanation?: string | undefined;
  /**
   * Returns the value of the column. By default, it is the property of the row with the column's
   * name.
   */
  value?(row: Row): unknown;
  draw?: ComponentType<{ row: Row }>;
  /**
   * The format of a day. If the value is a point in time, pass it as a `Date`, to show the day in
   * the user's time zone.
   */
  date?: DayFormat;
  /**
   * Shows an amount of money such as "$1,960.00", aligned to the right. If some users may not see
   * it, use `draw` with a `Money`.
   */
  money?: true;
  /**
   * Text keys, or the texts themselves, by value. By default, they come from the filter with the
   * column's name.
   */
  texts?: Readonly<Record<string, string>>;
  /** Lets users sort by this column. The first click on its header sorts in this direction. */
  sort?: SortDirection;
  /**
   * Returns whether a row always comes first when the list is sorted by this column. These rows
   * keep their original order.
   */
  first?(row: Row): boolean;
  search?: boolean;
  align?: 'end';
  /**
   * True for the column with the actions of a row. It always stays visible at the end, even if the
   * table scrolls.
   */
  hasTools?: true;
  /** False hides the column on phones, which have room for only a few. */
  phone?: false;
  /** Hides the column. It is only used to sort, search and filter. */
  hidden?: boolean;
}

export type Columns<Row> = Readonly<Record<string, Column<Row>>>;

type Plain = string | number | boolean | Date | null | undefined;
type Telling<Row> = Column<Row> &
  ({ value(row: Row): unknown } | { draw: ComponentType<{ row: Row }> });

/**
 * A type check that finds misspelled columns. A column needs the name of a plain property of the
 * row, or its own `value` or `draw`.
 */
export type CheckedColumns<Row, C> = {
  readonly [Name in keyof C]: Name extends keyof Row
    ? Row[Name] extends Plain
      ? Column<Row>
      : Telling<Row>
    : Telling<Row>;
};

/** A type check that finds misspelled properties of a column. */
export type KnownColumnMembers<C> = {
  readonly [Name in keyof C]: {
    readonly [Member in Exclude<keyof C[Name], keyof Column<any>>]: never;
  };
};

export const valueIn = <Row>(row: Row, name: string, column: Column<Row> | undefined): unknown =>
  column?.value ? column.value(row) : (row as Record<string, unknown>)[name];

export const isMissing = (value: unknown) => value === undefined || value === null || value === '';

/**
 * Returns the value by which a column is searched and sorted. This is the text that users see, or a
 * number for an amount of money.
 */
export function comparableValueIn<Row>(
  row: Row,
  name: string,
  column: Column<Row> | undefined,
): unknown {
  const value = valueIn(row, name, column);
  if (isMissing(value)) return undefined;
  if (column?.money) return Number(value);
  return column?.texts ? named(value, column.texts) : value;
}

/** Returns the texts for one or more values. A value without a text is returned unchanged. */
const named = (value: unknown, texts: Readonly<Record<string, string>>): string =>
  [value]
    .flat()
    .map((one) => inject(LocaleService).text(texts[String(one)] ?? String(one)))
    .join(', ');

export const opposite = (direction: SortDirection): SortDirection =>
  direction === 'asc' ? 'desc' : 'asc';
