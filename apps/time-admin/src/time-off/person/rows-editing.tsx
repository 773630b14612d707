import { QelButton } from '@vandrel/framework/kit/button';
import { RowTool } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import type { TimePreference } from '@vandrel/time/records';
import type { TimeOffBalance } from '@vandrel/time/time-off';
import { type ReactNode, useRef } from 'react';
import type { Key } from '../texts/en';
import { TypeField } from './type-field';

const textPrefix = 'vandrel.app.time.admin.timeOff';
const maxRows = 10;

/** One of several records that the user edits in the same drawer. */
export interface EditedRow {
  key: number;
  /** The id of a saved record. 0 for a new one. */
  id: number;
  /** The type of time off, as its select field returns it. */
  type: string;
}
export interface EditedRows<Row extends EditedRow> {
  balances: readonly TimeOffBalance[];
  rows: readonly Row[];
  /** The rows as they were saved when the drawer opened. */
  savedRows: readonly Row[];
}

export const removedRowsIn = <Row extends EditedRow>({ rows, savedRows }: EditedRows<Row>): Row[] =>
  savedRows.filter(({ id }) => !rows.some((row) => row.id === id));

interface RowFieldsProps<Row extends EditedRow> {
  rows: readonly Row[];
  balances: readonly TimeOffBalance[];
  preference: TimePreference;
  name: string;
  /** The text of the button that adds a row. */
  addText: string;
  /** Shown when all rows are removed. */
  empty: ReactNode;
  /** Returns the initial values of a new row. */
  newRow(): Omit<Row, 'key' | 'id'>;
  onChange(rows: readonly Row[], changed: { added?: Row; removed?: Row }): void;
  /** Draws the fields after the type. */
  children(row: Row, change: (fields: Partial<Row>) => void): ReactNode;
}

/** Shows the fields of several records, with buttons to add and remove them. */
export function RowFields<Row extends EditedRow>(props: RowFieldsProps<Row>) {
  const { rows, balances, preference, name, addText, empty, newRow, onChange, children } = props;
  const text = useText<Key>();
  const list = useRef<HTMLDivElement>(null);
  const add = () => {
    const highestKey = Math.max(0, ...rows.map(({ key }) => key));
    const added = { ...newRow(), id: 0, key: highestKey + 1 } as Row;
    onChange([...rows, added], { added });
    requestAnimationFrame(() => list.current?.lastElementChild?.querySelector('select')?.focus());
  };
  const remove = (removed: Row) => {
    onChange(
      rows.filter((row) => row !== removed),
      { removed },
    );
    // The button that was pressed is gone, so the focus moves here.
    list.current?.focus({ preventScroll: true });
  };
  return (
    <>
      <div ref={list} tabIndex={-1} className="days-off-rows">
        {rows.length === 0 && empty}
        {rows.map((row, index) => {
          const change = (fields: Partial<Row>) =>
            onChange(rows.with(index, { ...row, ...fields }), {});
          return (
            <fieldset key={row.key}>
              <legend>{rows.length > 1 ? `${name} ${index + 1}` : name}</legend>
              {(row.id > 0 || rows.length > 1) && (
                <RowTool
                  icon="cross-close"
                  label={text(`${textPrefix}.remove`, `${name} ${index + 1}`)}
                  onClick={() => remove(row)}
                />
              )}
              <TypeField
                name={`type.${row.key}`}
                value={row.type}
                balances={balances}
                preference={preference}
                onChange={(type) => change({ type } as Partial<Row>)}
              />
              {children(row, change)}
            </fieldset>
          );
        })}
      </div>
      {rows.length < maxRows && (
        <QelButton
          kind="tertiary"
          icon="cross-plus"
          text={addText}
          autoId="timeOff.rows.add"
          onClick={add}
        />
      )}
    </>
  );
}
