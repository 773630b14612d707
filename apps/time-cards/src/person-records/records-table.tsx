import './person-records.css';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import type { ReactNode } from 'react';

interface RecordColumn {
  id: string;
  /** A key or a ready text. */
  text: string;
  isFigure?: boolean;
  /** Of its cells, behind that of their row; without it, the column's. */
  cellId?: string;
  /** Pressed to sort by it, or the other way round. */
  onSort?(): void;
}

interface RecordsTableProps<Row> {
  label: string;
  columns: readonly RecordColumn[];
  sorted: { column: string; isAscending: boolean };
  rows: readonly Row[];
  idOf(row: Row): number | string;
  /** One for each column, and its menu. */
  cells(row: Row, index: number): readonly ReactNode[];
  /** Stands in the place of the record that it changes; for a new one, above all. */
  editor?: { id?: number; view: ReactNode };
  /** For tests and automation. */
  rowId(index: number): string;
}

/** Records of one person, side by side. */
export function RecordsTable<Row>({ label, columns, sorted, rows, idOf, cells, editor, rowId }: RecordsTableProps<Row>) {
  const text = useText();
  const line = editor && (
    <tr key="editor">
      <td colSpan={columns.length + 1}>{editor.view}</td>
    </tr>
  );
  const isAmongThem = editor?.id !== undefined && rows.some((row) => idOf(row) === editor.id);
  return (
    <div className="person-records">
      <table aria-label={text(label)}>
        <thead>
          <tr>
            {columns.map(({ id, text: name, isFigure, onSort }) => {
              const direction = sorted.column === id ? (sorted.isAscending ? 'ascending' : 'descending') : undefined;
              return (
                <th key={id} scope="col" data-figure={isFigure || undefined} aria-sort={direction}>
                  {onSort ? (
                    <button type="button" onClick={onSort}>
                      {text(name)}
                      {direction && <QelIcon name={direction === 'ascending' ? 'arrow-long-up' : 'arrow-long-down'} />}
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
          {!isAmongThem && line}
          {rows.map((row, index) =>
            isAmongThem && idOf(row) === editor.id ? (
              line
            ) : (
              <tr key={idOf(row)} data-testid={rowId(index)}>
                {cells(row, index).map((cell, at) => {
                  const { id, cellId = id, isFigure } = columns[at] ?? { id: 'threedotmenucell' };
                  return (
                    <td key={id} data-figure={isFigure || undefined} data-testid={`${rowId(index)}.${cellId}`}>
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
