import { ZrtTooltip } from '@vandrel/zarnet/react/tooltip';
import { maxBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { Fragment, useLayoutEffect, useMemo, useRef } from 'react';
import { type Column, comparableValueIn, type SortDirection } from '../list/columns';
import { ifReadable } from '../list/narrowing';
import { useText } from '../locale/locale';
import { isPage, scrollerOf } from '../scroller/scroller';
import { RowFailureBoundary } from './failed-rows';
import { QelIcon } from './icon';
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

const USUAL_HEIGHT = 45;
const HEADER_ROWS = 1;

/**
 * The rows of a list as a table. The table scrolls inside its own box, so that the header and the
 * names stay in place.
 */
export const ListTable = observer(function ListTable({
  list,
  label,
  ids,
  canOpen,
  hasActions,
  onClick,
  failedRows,
  onRowFailed,
}: ListViewProps) {
  const translate = useText();
  const box = useRef<HTMLDivElement>(null);
  const body = useRef<HTMLTableSectionElement>(null);
  const { rows, page, query, total, sort, canTick } = list;
  // Measures the height of everything above and below the table. The rest of the window is for the
  // rows. This has to happen before `useRowsInSight`, which measures how many of them fit.
  useLayoutEffect(() => {
    const scroller = scrollerOf(box.current);
    const above = box.current!.getBoundingClientRect().top + scroller.scrollTop;
    const below = isPage(scroller) ? 0 : innerHeight - scroller.getBoundingClientRect().bottom;
    box.current!.style.setProperty('--qel-list-around', `${above + below}px`);
  });
  const { virtual, onFocus } = useRowsInSight(list, body, USUAL_HEIGHT);
  const columns = shownColumnsOf(list);
  const columnCount = canTick ? columns.length + 1 : columns.length;
  const rowsOnEarlierPages = (page - 1) * query.size;
  const { scrollMargin } = virtual.options;
  const renderedRows = virtual.getVirtualItems();
  const endOfRenderedRows = renderedRows.at(-1)?.end ?? 0;
  // Without a control in each row, the table itself takes the focus, so that it can be scrolled
  // with the keyboard.
  const focusProps =
    canOpen || canTick ? undefined : { role: 'region', 'aria-label': label, tabIndex: 0 };

  return (
    <div ref={box} className="qel-list-box" {...focusProps}>
      <table aria-label={label} aria-rowcount={HEADER_ROWS + total}>
        <thead>
          <tr aria-rowindex={1}>
            {canTick && (
              <td data-pinned>
                <TickAll list={list} failedRows={failedRows} />
              </td>
            )}
            {columns.map(({ name, column }, columnIndex) => {
              const sortDirection = sort?.by === name ? sort.direction : undefined;
              const text = (
                <span slot="trigger" {...listIdProps(ids, ids.headPart?.(name, 'Title'))}>
                  {translate(column.text)}
                </span>
              );
              const title = column.explanation ? (
                <ZrtTooltip placement="below">
                  {text}
                  <span>{translate(column.explanation)}</span>
                </ZrtTooltip>
              ) : (
                text
              );
              return (
                <th
                  key={name}
                  scope="col"
                  data-pinned={columnIndex === 0 || undefined}
                  {...alignmentProps(column)}
                  {...listIdProps(ids, ids.head?.(name))}
                  aria-sort={ariaSort(column, sortDirection)}
                >
                  {column.sort ? (
                    <button type="button" onClick={() => list.sortBy(name)}>
                      {title}
                      <QelIcon
                        name={sortDirection === 'desc' ? 'sortArrow_down' : 'sortArrow_up'}
                        autoId={sortDirection && ids.headPart?.(name, 'Arrow')}
                      />
                    </button>
                  ) : (
                    title
                  )}
                </th>
              );
            })}
          </tr>
        </thead>
        {/* biome-ignore lint/a11y/useKeyWithClickEvents: the button in each row has the keys. */}
        <tbody
          ref={body}
          onClick={canOpen ? onClick : undefined}
          onFocus={onFocus}
          data-open={canOpen || undefined}
        >
          {renderedRows.map(({ key, index, start }, position) => {
            const endOfPreviousRow = renderedRows[position - 1]?.end ?? scrollMargin;
            return (
              <Fragment key={String(key)}>
                <Space height={start - endOfPreviousRow} columnCount={columnCount} />
                <RowFailureBoundary
                  row={rows[index]}
                  onRowFailed={onRowFailed}
                  instead={<tr ref={virtual.measureElement} data-index={index} hidden />}
                >
                  <TableRow
                    list={list}
                    ids={ids}
                    canOpen={canOpen}
                    hasActions={hasActions}
                    row={rows[index]}
                    index={index}
                    ariaRowIndex={HEADER_ROWS + rowsOnEarlierPages + index + 1}
                    measure={virtual.measureElement}
                  />
                </RowFailureBoundary>
              </Fragment>
            );
          })}
          {renderedRows.length < rows.length && <ColumnWidths list={list} />}
          <Space
            height={scrollMargin + virtual.getTotalSize() - endOfRenderedRows}
            columnCount={columnCount}
          />
        </tbody>
      </table>
    </div>
  );
});

function ariaSort(column: Column<any>, sortDirection: SortDirection | undefined) {
  if (sortDirection === 'asc') return 'ascending';
  if (sortDirection === 'desc') return 'descending';
  return column.sort ? 'none' : undefined;
}

const alignmentProps = ({ align, hasTools }: Column<any>) => ({
  'data-align': hasTools ? 'end' : align,
  'data-tools': hasTools,
});

interface TableRowProps extends Pick<ListViewProps, 'list' | 'ids' | 'canOpen' | 'hasActions'> {
  row: any;
  /** The row's index on this page. */
  index: number;
  /** The row's position among all rows, on every page. The header is the first one. */
  ariaRowIndex: number;
  measure(element: Element | null): void;
}

const TableRow = observer(function TableRow({
  list,
  ids,
  canOpen,
  hasActions,
  row,
  index,
  ariaRowIndex,
  measure,
}: TableRowProps) {
  const isChosen = list.canTick && list.isTicked(row);
  return (
    <tr
      ref={measure}
      data-index={index}
      aria-rowindex={ariaRowIndex}
      data-chosen={isChosen || undefined}
      {...listIdProps(ids, ids.row?.(index))}
    >
      {list.canTick && (
        <td data-pinned>
          <Tick list={list} row={row} hasActions={hasActions} />
        </td>
      )}
      {shownColumnsOf(list).map(({ name, column }, columnIndex) => {
        const cellProps = {
          ...alignmentProps(column),
          'data-date': column.date,
          ...listIdProps(ids, ids.cell?.(index, name)),
        };
        return columnIndex === 0 ? (
          <th key={name} scope="row" data-pinned {...cellProps}>
            <RowName row={row} name={name} column={column} canOpen={canOpen} />
          </th>
        ) : (
          <td key={name} {...cellProps}>
            <ListCell row={row} name={name} column={column} />
          </td>
        );
      })}
    </tr>
  );
});

/** An empty row with the height of the rows that aren't rendered. */
const Space = ({ height, columnCount }: { height: number; columnCount: number }) =>
  height > 0 && (
    // biome-ignore lint/a11y/noAriaHiddenOnFocusable: nothing in it takes the focus.
    <tr className="qel-list-space" aria-hidden="true">
      <td colSpan={columnCount} style={{ height }} />
    </tr>
  );

/**
 * An invisible row with the longest text of each column. Without it, the column widths would change
 * while the user scrolls, because only some of the rows are rendered.
 */
const ColumnWidths = observer(function ColumnWidths({ list }: { list: ListViewProps['list'] }) {
  const { rows, columns } = list;
  const longestTexts = useMemo(
    () =>
      shownColumnsOf(list).map((shown) => ({
        ...shown,
        text: ifReadable(() => longestTextIn(rows, shown)),
      })),
    [list, rows, columns],
  );
  return (
    <tr className="qel-list-widths">
      {list.canTick && <td />}
      {longestTexts.map(({ name, column, text }, columnIndex) => (
        <td
          key={name}
          data-pinned={columnIndex === 0 || undefined}
          {...alignmentProps(column)}
          data-date={column.date}
          data-text={text}
        />
      ))}
    </tr>
  );
});

function longestTextIn(rows: readonly any[], { name, column }: NamedColumn): string {
  // All days are about equally long.
  if (column.date) return cellText(rows[0], name, column);
  const lengthIn = (row: unknown) => {
    const value = ifReadable(() => comparableValueIn(row, name, column)) ?? '';
    // The largest amount of money is also the longest.
    return column.money ? Math.abs(Number(value)) : String(value).length;
  };
  return cellText(maxBy(rows, lengthIn), name, column);
}
