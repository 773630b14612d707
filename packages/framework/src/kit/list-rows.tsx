import { observer } from 'mobx-react-lite';
import { type ReactNode, useRef } from 'react';
import { RowFailureBoundary } from './failed-rows';
import { cellText, ListCell, type ListViewProps, listIdProps, RowName, shownColumnsOf, Tick, TickAll } from './list-parts';
import { useRowsInSight } from './rows-in-sight';

const USUAL_HEIGHT = 65;

interface ListRowsProps extends ListViewProps {
  narrowRow?: (row: any) => ReactNode;
}

/** The rows of a list without a table, for narrow screens. The page or the drawer scrolls, not the list. */
export const ListRows = observer(function ListRows({ narrowRow, ...view }: ListRowsProps) {
  const { list, label, ids, canOpen, hasActions, onClick, failedRows, onRowFailed } = view;
  const place = useRef<HTMLUListElement>(null);
  const { rows, page, query, total } = list;
  const { virtual, onFocus } = useRowsInSight(list, place, USUAL_HEIGHT);
  const [name, ...others] = shownColumnsOf(list).filter(([, { phone }]) => phone !== false);
  return (
    <>
      {list.canTick && rows.length > 0 && <TickAll list={list} failedRows={failedRows} hasText />}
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
          const item = { ref: virtual.measureElement, 'data-index': index };
          return (
            <RowFailureBoundary key={String(key)} row={row} onRowFailed={onRowFailed} instead={<li {...item} hidden />}>
              <li
                {...item}
                data-chosen={(list.canTick && list.isTicked(row)) || undefined}
                {...listIdProps(ids, ids.row?.(index))}
                aria-posinset={(page - 1) * query.size + index + 1}
                aria-setsize={total}
                style={{ top: start - virtual.options.scrollMargin }}
              >
                {list.canTick && <Tick list={list} row={row} hasActions={hasActions} />}
                {narrowRow ? <Card row={row} draw={narrowRow} /> : <Columns {...{ row, canOpen }} name={name!} others={others} />}
              </li>
            </RowFailureBoundary>
          );
        })}
      </ul>
    </>
  );
});

/** Renders again when the row's data changes, but not each time the user scrolls. */
const Card = observer(function Card({ row, draw }: { row: unknown; draw: (row: unknown) => ReactNode }) {
  return draw(row);
});

type Named = ReturnType<typeof shownColumnsOf>[number];

/** The name, with the plain texts of the row below it. Numbers and custom cells are placed at the end of the row. */
const Columns = observer(function Columns({ row, canOpen, name, others }: { row: any; canOpen: boolean; name: Named; others: Named[] }) {
  const isBeside = ([, { draw, align }]: Named) => Boolean(draw || align);
  const details = others.filter((one) => !isBeside(one)).map(([member, column]) => cellText(row, member, column));
  return (
    <>
      <div className="qel-list-main">
        <RowName {...{ row, canOpen }} name={name[0]} column={name[1]} />
        <p>{details.filter(Boolean).join(' · ')}</p>
      </div>
      <div className="qel-list-beside">
        {others.filter(isBeside).map(([member, column]) => (
          <div key={member}>
            <ListCell row={row} name={member} column={column} />
          </div>
        ))}
      </div>
    </>
  );
});
