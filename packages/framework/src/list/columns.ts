import type { ComponentType } from 'react';
import type { DayForm } from '../kit/dates';

export type Direction = 'asc' | 'desc';

/** One column, whatever of it is shown, sorted, searched or filtered. */
export interface Column<Row> {
  /** Of its head: a key or a ready text. */
  text: string;
  /** What stands in it. Left out, it is the member that the column is named after. */
  value?(row: Row): unknown;
  draw?: ComponentType<{ row: Row }>;
  /** A day or a moment, as people read it. */
  date?: DayForm;
  /** Whoever presses its head sorts by it, at first in this direction. */
  sort?: Direction;
  search?: boolean;
  /** Figures stand below one another at the end. */
  align?: 'end';
  /** False: left out on a phone, where there is room for few. */
  phone?: false;
  /** Never shown: only for sorting, searching and filtering. */
  hidden?: boolean;
}

export type Columns<Row> = Readonly<Record<string, Column<Row>>>;

type Plain = string | number | boolean | Date | null | undefined;
type Telling<Row> = Column<Row> & ({ value(row: Row): unknown } | { draw: ComponentType<{ row: Row }> });

/** A column is named after a plain member of the row, or says what stands in it: a mistyped one is refused. */
export type Checked<Row, C> = {
  readonly [Name in keyof C]: Name extends keyof Row ? (Row[Name] extends Plain ? Column<Row> : Telling<Row>) : Telling<Row>;
};

export const valueIn = <Row>(row: Row, name: string, column: Column<Row> | undefined): unknown =>
  column?.value ? column.value(row) : (row as Record<string, unknown>)[name];

export const opposite = (direction: Direction): Direction => (direction === 'asc' ? 'desc' : 'asc');
