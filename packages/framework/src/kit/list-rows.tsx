import { observer } from 'mobx-react-lite';
import { type ReactNode, useRef } from 'react';
import { Cell, type ListViewProps, marked, RowName, shownIn, Tick, TickAll, textIn } from './list-parts';
import { IfDrawn } from './odd-rows';
import { useRowsInSight } from './rows-in-sight';

const USUAL_HEIGHT = 65;

interface ListRowsProps extends ListViewProps {
  card?: (row: any) => ReactNode;
}

/** Where there is no room for a table. The page scrolls, or the drawer. */
export const ListRows = observer(function ListRows({ card, ...view }: ListRowsProps) {
  const { list, label, ids, canOpen, hasActions, onClick, odd, onOdd } = view;
  const place = useRef<HTMLUListElement>(null);
  const { rows, page, query, total } = list;
  const { virtual, onFocus } = useRowsInSight(list, place, USUAL_HEIGHT);
  const [name, ...others] = shownIn(list).filter(([, { phone }]) => phone !== false);
  return (
    <>
      {list.canTick && rows.length > 0 && <TickAll list={list} odd={odd} hasText />}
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
            <IfDrawn key={String(key)} row={row} onOdd={onOdd} instead={<li {...item} hidden />}>
              <li
                {...item}
                data-chosen={(list.canTick && list.isTicked(row)) || undefined}
                {...marked(ids, ids.row?.(index))}
                aria-posinset={(page - 1) * query.size + index + 1}
                aria-setsize={total}
                style={{ top: start - virtual.options.scrollMargin }}
              >
                {list.canTick && <Tick list={list} row={row} hasActions={hasActions} />}
                {card ? <Card row={row} draw={card} /> : <Columns {...{ row, canOpen }} name={name!} others={others} />}
              </li>
            </IfDrawn>
          );
        })}
      </ul>
    </>
  );
});

/** Drawn anew when what it observes changes, and not with each step that somebody scrolls. */
const Card = observer(function Card({ row, draw }: { row: unknown; draw: (row: unknown) => ReactNode }) {
  return draw(row);
});

type Named = ReturnType<typeof shownIn>[number];

/** The name above what is plain text; figures and what is drawn stand beside them. */
const Columns = observer(function Columns({ row, canOpen, name, others }: { row: any; canOpen: boolean; name: Named; others: Named[] }) {
  const isBeside = ([, { draw, align }]: Named) => Boolean(draw || align);
  const details = others.filter((one) => !isBeside(one)).map(([member, column]) => textIn(row, member, column));
  return (
    <>
      <div className="qel-list-main">
        <RowName {...{ row, canOpen }} name={name[0]} column={name[1]} />
        <p>{details.filter(Boolean).join(' · ')}</p>
      </div>
      <div className="qel-list-beside">
        {others.filter(isBeside).map(([member, column]) => (
          <div key={member}>
            <Cell row={row} name={member} column={column} />
          </div>
        ))}
      </div>
    </>
  );
});
