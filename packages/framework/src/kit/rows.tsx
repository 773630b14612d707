import './rows.css';
import { Children, isValidElement, type ReactNode, useContext } from 'react';
import { type KitProps, outerProps } from './kit-props';
import { AnotherTry, IfDrawn, LeftOut, useOddRows } from './odd-rows';

/**
 * Few records in a card, with lines between them: an `li` each, first what it is about, or a `QelRow`. For many there is `QelList`.
 *
 *     <QelRows>{days.map((day) => <QelRow key={day.day} onOpen={() => openDay(day)}>…</QelRow>)}</QelRows>
 *
 * A row that is a component of its own may fail by itself.
 */
export function QelRows({ children, ...outer }: KitProps) {
  const rows: unknown[] = [];
  Children.forEach(children, (row) => rows.push(row));
  const { odd, onOdd } = useOddRows(rows);
  const again = useContext(AnotherTry);
  return (
    <ul {...outerProps('qel-rows', outer)}>
      {Children.map(children, (row) =>
        isValidElement(row) ? (
          <IfDrawn row={row} onOdd={onOdd}>
            {row}
          </IfDrawn>
        ) : (
          row
        ),
      )}
      {odd.length > 0 && (
        <li>
          <LeftOut count={odd.length} onRetry={again} />
        </li>
      )}
    </ul>
  );
}

export interface QelRowProps extends KitProps {
  /** Somebody has pressed it. Left out, it cannot be pressed, and looks the same beside those that can. */
  onOpen?: () => void;
  /** It is the one that is chosen now. */
  isCurrent?: boolean;
  /** Something in it has to be put right. */
  isFaulty?: boolean;
  /** Beside it: what is done there without opening it. */
  tools?: ReactNode;
}

/** A row that is pressed as a whole. Its parts begin one beside the other: give `flex: 1` to the one that takes the room between them. */
export function QelRow({ onOpen, isCurrent, isFaulty, tools, children, ...outer }: QelRowProps) {
  const row = { ...outerProps('qel-row', outer), 'data-faulty': isFaulty || undefined, children };
  return (
    <li>
      {onOpen ? <button {...row} type="button" aria-current={isCurrent || undefined} onClick={onOpen} /> : <div {...row} />}
      {tools}
    </li>
  );
}
