import './person-records.css';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import type { ReactNode } from 'react';

interface RecordColumn {
  id: string;
  /** A text key or a ready text. */
  text: string;
  isFigure?: boolean;
  /** The suffix for the test ids of the cells. Defaults to the one of the column. */
  cellId?: string;
  /** Sorts by this column, or reverses the order. */
  onSort?(): void;
}

/** The last column. It has no header. */
const menuColumn: Omit<RecordColumn, 'text'> = { id: 'threedotmenucell' };

interface RecordsTableProps<Row> {
  label: string;
  columns: readonly RecordColumn[];
  sorted: { column: string; isAscending: boolean };
  rows: readonly Row[];
  idOf(row: Row): number | string;
  /** Returns one cell for each column, followed by the menu. */
  cells(row: Row, index: number): readonly ReactNode[];
  /** Replaces the row of the record that it edits. For a new record, it is above all rows. */
  editor?: { id?: number; view: ReactNode };
  rowId(index: number): string;
}

export function RecordsTable<Row>({
  label,
  columns,
  sorted,
  rows,
  idOf,
  cells,
  editor,
  rowId,
}: RecordsTableProps<Row>) {
  const text = useText();
  const editorRow = editor && (
    <tr key="editor">
      <td colSpan={columns.length + 1}>{editor.view}</td>
    </tr>
  );
  const replacesRow = editor?.id !== undefined && rows.some((row) => idOf(row) === editor.id);
  return (
    <div className="person-records">
      <table aria-label={text(label)}>
        <thead>
          <tr>
            {columns.map(({ id, text: name, isFigure, onSort }) => {
              const order = sorted.isAscending ? 'ascending' : 'descending';
              const direction = sorted.column === id ? order : undefined;
              return (
                <th key={id} scope="col" data-figure={isFigure || undefined} aria-sort={direction}>
                  {onSort ? (
                    <button type="button" onClick={onSort}>
                      {text(name)}
                      {direction && (
                        <QelIcon
                          name={direction === 'ascending' ? 'arrow-long-up' : 'arrow-long-down'}
                        />
                      )}
                    </button>
                  ) : (
                    text(name)
                  )}
                </th>
              );
            })}
            <td />
          </tr>
        </thead>
        <tbody>
          {!replacesRow && editorRow}
          {rows.map((row, index) =>
            replacesRow && idOf(row) === editor.id ? (
              editorRow
            ) : (
              <tr key={idOf(row)} data-testid={rowId(index)}>
                {cells(row, index).map((cell, columnIndex) => {
                  const { id, cellId = id, isFigure } = columns[columnIndex] ?? menuColumn;
                  return (
                    <td
                      key={id}
                      data-figure={isFigure || undefined}
                      data-testid={`${rowId(index)}.${cellId}`}
                    >
                      {cell}
                    </td>
                  );
                })}
              </tr>
            ),
          )}
        </tbody>
      </table>
    </div>
  );
}
