import { ZrtTooltip } from '@vandrel/zarnet/react/tooltip';
import { maxBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { Fragment, useLayoutEffect, useMemo, useRef } from 'react';
import { type Column, comparableValueIn } from '../list/columns';
import { ifReadable } from '../list/narrowing';
import { useText } from '../locale/locale';
import { isPage, scrollerOf } from '../scroller/scroller';
import { RowFailureBoundary } from './failed-rows';
import { QelIcon } from './icon';
import { cellText, ListCell, type ListViewProps, listIdProps, RowName, shownColumnsOf, Tick, TickAll } from './list-parts';
import { useRowsInSight } from './rows-in-sight';

const USUAL_HEIGHT = 45;

/** The rows of a list as a table. The table scrolls inside its own box, so that the header and the names stay in place. */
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
  const { rows, page, query, total, sort } = list;
  // Measures the height of everything above and below the table. The rest of the window is for the rows. This has to happen before
  // `useRowsInSight`, which measures how many of them fit.
  useLayoutEffect(() => {
    const scroller = scrollerOf(box.current);
    const above = box.current!.getBoundingClientRect().top + scroller.scrollTop;
    const below = isPage(scroller) ? 0 : innerHeight - scroller.getBoundingClientRect().bottom;
    box.current!.style.setProperty('--qel-list-around', `${above + below}px`);
  });
  const { virtual, onFocus } = useRowsInSight(list, body, USUAL_HEIGHT);
  const columns = shownColumnsOf(list);
  const width = columns.length + Number(list.canTick);
  const before = (page - 1) * query.size;
  const items = virtual.getVirtualItems();

  return (
    <div ref={box} className="qel-list-box" {...(!canOpen && !list.canTick && { role: 'region', 'aria-label': label, tabIndex: 0 })}>
      <table aria-label={label} aria-rowcount={total + 1}>
        <thead>
          <tr aria-rowindex={1}>
            {list.canTick && (
              <td data-pinned>
                <TickAll list={list} failedRows={failedRows} />
              </td>
            )}
            {columns.map(([name, column], at) => {
              const words = (
                <span slot="trigger" {...listIdProps(ids, ids.headPart?.(name, 'Title'))}>
                  {translate(column.text)}
                </span>
              );
              const title = column.explanation ? (
                <ZrtTooltip placement="below">
                  {words}
                  <span>{translate(column.explanation)}</span>
                </ZrtTooltip>
              ) : (
                words
              );
              return (
                <th
                  key={name}
                  scope="col"
                  data-pinned={at === 0 || undefined}
                  {...placeOf(column)}
                  {...listIdProps(ids, ids.head?.(name))}
                  aria-sort={sort?.by === name ? (sort.direction === 'asc' ? 'ascending' : 'descending') : column.sort && 'none'}
                >
                  {column.sort ? (
                    <button type="button" onClick={() => list.sortBy(name)}>
                      {title}
                      <QelIcon
                        name={sort?.by === name && sort.direction === 'desc' ? 'sortArrow_down' : 'sortArrow_up'}
                        autoId={sort?.by === name ? ids.headPart?.(name, 'Arrow') : undefined}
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
        <tbody ref={body} onClick={canOpen ? onClick : undefined} onFocus={onFocus} data-open={canOpen || undefined}>
          {items.map(({ key, index, start }, at) => (
            <Fragment key={String(key)}>
              <Space height={start - (items[at - 1]?.end ?? virtual.options.scrollMargin)} width={width} />
              <RowFailureBoundary
                row={rows[index]}
                onRowFailed={onRowFailed}
                instead={<tr ref={virtual.measureElement} data-index={index} hidden />}
              >
                <TableRow
                  {...{ list, ids, canOpen, hasActions, index }}
                  row={rows[index]}
                  place={before + index + 2}
                  measure={virtual.measureElement}
                />
              </RowFailureBoundary>
            </Fragment>
          ))}
          {items.length < rows.length && <Widths list={list} />}
          <Space height={virtual.getTotalSize() + virtual.options.scrollMargin - (items.at(-1)?.end ?? 0)} width={width} />
        </tbody>
      </table>
    </div>
  );
});

const placeOf = ({ align, hasTools }: Column<any>) => ({ 'data-align': hasTools ? 'end' : align, 'data-tools': hasTools });

interface TableRowProps extends Pick<ListViewProps, 'list' | 'ids' | 'canOpen' | 'hasActions'> {
  row: any;
  index: number;
  /** The row's position among all rows, on every page. */
  place: number;
  measure(element: Element | null): void;
}

const TableRow = observer(function TableRow({ list, ids, canOpen, hasActions, row, index, place, measure }: TableRowProps) {
  return (
    <tr
      ref={measure}
      data-index={index}
      aria-rowindex={place}
      data-chosen={(list.canTick && list.isTicked(row)) || undefined}
      {...listIdProps(ids, ids.row?.(index))}
    >
      {list.canTick && (
        <td data-pinned>
          <Tick list={list} row={row} hasActions={hasActions} />
        </td>
      )}
      {shownColumnsOf(list).map(([name, column], at) => {
        const cell = { ...placeOf(column), 'data-date': column.date, ...listIdProps(ids, ids.cell?.(index, name)) };
        return at === 0 ? (
          <th key={name} scope="row" data-pinned {...cell}>
            <RowName {...{ row, name, column, canOpen }} />
          </th>
        ) : (
          <td key={name} {...cell}>
            <ListCell {...{ row, name, column }} />
          </td>
        );
      })}
    </tr>
  );
});

/** An empty row with the height of the rows that aren't rendered. */
const Space = ({ height, width }: { height: number; width: number }) =>
  height > 0 && (
    // biome-ignore lint/a11y/noAriaHiddenOnFocusable: nothing in it takes the focus.
    <tr className="qel-list-space" aria-hidden="true">
      <td colSpan={width} style={{ height }} />
    </tr>
  );

/**
 * An invisible row with the longest text of each column. Without it, the column widths would change while the user scrolls, because only
 * some of the rows are rendered.
 */
const Widths = observer(function Widths({ list }: { list: ListViewProps['list'] }) {
  const { rows, columns } = list;
  const longest = useMemo(
    () =>
      shownColumnsOf(list).map(([name, column]) => {
        const lengthIn = (row: unknown) => {
          const read = ifReadable(() => comparableValueIn(row, name, column)) ?? '';
          return column.money ? Math.abs(Number(read)) : String(read).length;
        };
        return { name, column, text: ifReadable(() => cellText(column.date ? rows[0] : maxBy(rows, lengthIn), name, column)) };
      }),
    [list, rows, columns],
  );
  return (
    <tr className="qel-list-widths">
      {list.canTick && <td />}
      {longest.map(({ name, text, column }, at) => (
        <td key={name} data-pinned={at === 0 || undefined} {...placeOf(column)} data-date={column.date} data-text={text} />
      ))}
    </tr>
  );
});
