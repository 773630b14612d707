import { partition } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useRef } from 'react';
import { RowFailureBoundary } from './failed-rows';
import {
  cellText,
  ListCell,
  type ListViewProps,
  listIdProps,
  type NamedColumn,
  RowName,
  shownColumnsOf,
  Tick,
  TickAll,
} from './list-parts';
import { useRowsInSight } from './rows-in-sight';

const USUAL_HEIGHT = 65;

interface ListRowsProps extends ListViewProps {
  /** Renders the content of a row. By default, the row shows its columns. */
  narrowRow?: (row: any) => ReactNode;
}

/**
 * The rows of a list without a table, for narrow screens. The page or the drawer scrolls, not the
 * list.
 */
export const ListRows = observer(function ListRows(props: ListRowsProps) {
  const { list, label, ids, canOpen, hasActions, onClick, failedRows, onRowFailed, narrowRow } =
    props;
  const { rows, page, query, total, canTick } = list;
  const place = useRef<HTMLUListElement>(null);
  const { virtual, onFocus } = useRowsInSight(list, place, USUAL_HEIGHT);
  const columns = shownColumnsOf(list).filter(({ column }) => column.phone !== false);
  const rowsOnEarlierPages = (page - 1) * query.size;
  return (
    <>
      {canTick && rows.length > 0 && <TickAll list={list} failedRows={failedRows} hasText />}
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: the button in each row has the keys. */}
      <ul
        ref={place}
        className="qel-list-rows"
        aria-label={label}
        data-open={canOpen || undefined}
        style={{ height: virtual.getTotalSize() }}
        onClick={canOpen ? onClick : undefined}
        onFocus={onFocus}
      >
        {virtual.getVirtualItems().map(({ key, index, start }) => {
          const row = rows[index];
          const isChosen = canTick && list.isTicked(row);
          return (
            <RowFailureBoundary
              key={String(key)}
              row={row}
              onRowFailed={onRowFailed}
              instead={<li ref={virtual.measureElement} data-index={index} hidden />}
            >
              <li
                ref={virtual.measureElement}
                data-index={index}
                data-chosen={isChosen || undefined}
                {...listIdProps(ids, ids.row?.(index))}
                aria-posinset={rowsOnEarlierPages + index + 1}
                aria-setsize={total}
                style={{ top: start - virtual.options.scrollMargin }}
              >
                {canTick && <Tick list={list} row={row} hasActions={hasActions} />}
                {narrowRow ? (
                  <CustomRow row={row} narrowRow={narrowRow} />
                ) : (
                  <ColumnsRow row={row} columns={columns} canOpen={canOpen} />
                )}
              </li>
            </RowFailureBoundary>
          );
        })}
      </ul>
    </>
  );
});

/** Renders again when the row's data changes, but not each time the user scrolls. */
const CustomRow = observer(function CustomRow({
  row,
  narrowRow,
}: {
  row: unknown;
  narrowRow: (row: unknown) => ReactNode;
}) {
  return narrowRow(row);
});

interface ColumnsRowProps {
  row: any;
  columns: readonly NamedColumn[];
  canOpen: boolean;
}

/**
 * The name, with the plain texts of the row below it. Numbers and custom cells are placed at the
 * end of the row.
 */
const ColumnsRow = observer(function ColumnsRow({ row, columns, canOpen }: ColumnsRowProps) {
  const [nameColumn, ...otherColumns] = columns;
  const [columnsAtEnd, columnsBelow] = partition(otherColumns, ({ column }) =>
    Boolean(column.draw || column.align),
  );
  const textsBelow = columnsBelow
    .map(({ name, column }) => cellText(row, name, column))
    .filter(Boolean);
  return (
    <>
      <div className="qel-list-main">
        <RowName row={row} name={nameColumn!.name} column={nameColumn!.column} canOpen={canOpen} />
        <p>{textsBelow.join(' · ')}</p>
      </div>
      <div className="qel-list-beside">
        {columnsAtEnd.map(({ name, column }) => (
          <div key={name}>
            <ListCell row={row} name={name} column={column} />
          </div>
        ))}
      </div>
    </>
  );
});
