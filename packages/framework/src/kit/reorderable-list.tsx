import './reorderable-list.css';
import { announce } from '@vandrel/zarnet/announcer';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtDndBehavior } from '@vandrel/zarnet/react/dnd-behavior';
import { memo, type ReactNode, useEffect, useEffectEvent, useId, useLayoutEffect, useRef, useState } from 'react';
import { useOwnText } from '../texts/texts';
import { IconButton, RowTool } from './icon-button';

export interface QelReorderableListProps<Item> {
  /** What is put in order here, for a screen reader. */
  label: string;
  items: readonly Item[];
  idOf(item: Item): string | number | undefined;
  nameOf(item: Item): string;
  /** Nobody may change the order now. */
  isFixed?: boolean;
  /** From one place to another: see `moved`. */
  onMove(from: number, to: number, isDragged: boolean): void;
  /** Each row has buttons, too, that move it by one place. */
  hasButtons?: boolean;
  /** Each row ends with a button that takes it out. */
  remove?: { label(name: string): string; take(item: Item): void } | undefined;
  /** What a row shows; its name, if left out. */
  children?(item: Item, at: number): ReactNode;
}

/** Rows that somebody drags into an order of their own: by mouse, by key, or by a finger that stays on the handle for a moment. */
export function QelReorderableList<Item>(props: QelReorderableListProps<Item>) {
  const { label, items, idOf, nameOf, isFixed, hasButtons, onMove, remove, children } = props;
  const own = useOwnText();
  const list = useRef<HTMLUListElement>(null);
  const id = useId();
  // Ids in the page have no spaces.
  const rowId = (item: Item) => `${id}-${encodeURIComponent(`${idOf(item)}`)}`;
  const drop = useEffectEvent((event: HTMLElementEventMap['zrtEventDrop']) => {
    event.preventDefault();
    const { dragElement, index = 0 } = event.detail;
    const from = items.findIndex((item) => `${idOf(item)}` === dragElement.dataset['item']);
    if (from >= 0 && from !== index) onMove(from, index, true);
  });
  useEffect(() => {
    const place = (event: HTMLElementEventMap['zrtEventDrop']) => drop(event);
    const { current } = list;
    current!.addEventListener('zrtEventDrop', place);
    return () => current!.removeEventListener('zrtEventDrop', place);
  }, []);
  const step = (from: number, to: number) => {
    if (!items[to]) return;
    onMove(from, to, false);
    announce(own('qel.core.order.place', nameOf(items[from]!), to + 1, items.length));
    // Whoever presses it by key moves on with the row.
    requestAnimationFrame(() => document.getElementById(rowId(items[from]!))?.scrollIntoView({ block: 'nearest' }));
  };
  const pressed = useRef<Element>(null);
  const take = (at: number) => {
    pressed.current = document.activeElement;
    remove?.take(items[at]!);
  };
  useLayoutEffect(() => {
    if (pressed.current?.isConnected !== false) return;
    // The button has gone with its row.
    pressed.current = null;
    list.current!.focus();
  }, [items]);
  const latest = useRef({ step, take });
  useLayoutEffect(() => {
    latest.current = { step, take };
  });
  const [order] = useState<Order>(() => ({
    step: (from, to) => latest.current.step(from, to),
    take: (at) => latest.current.take(at),
  }));
  return (
    <ul ref={list} id={id} tabIndex={-1} className="qel-ordered-list" aria-label={label} aria-dropeffect="move" data-name={label}>
      {items.map((item, at) => (
        <li key={idOf(item)} id={rowId(item)} data-item={idOf(item)} data-name={nameOf(item)}>
          {children ? children(item, at) : <span>{nameOf(item)}</span>}
          {hasButtons && !isFixed && <Steps name={nameOf(item)} at={at} isLast={at === items.length - 1} order={order} />}
          {remove && <Remove label={remove.label(nameOf(item))} at={at} order={order} />}
          {/* Seen first, and read last: whoever comes to the row hears first what it is. */}
          {!isFixed && <Handle list={id} row={rowId(item)} />}
        </li>
      ))}
    </ul>
  );
}

/** The same for all rows, and each time: of many rows only those are drawn anew that have changed. */
interface Order {
  step(from: number, to: number): void;
  take(at: number): void;
}

const Handle = memo(function Handle({ list, row }: { list: string; row: string }) {
  return (
    <ZrtButton className="qel-order-handle" data-variant="compact-nobg" aria-controls={row}>
      <ZrtDndBehavior dropTargets={list} />
    </ZrtButton>
  );
});

/** At either end they stay, and keep the focus. */
const Steps = memo(function Steps({ name, at, isLast, order }: { name: string; at: number; isLast: boolean; order: Order }) {
  const own = useOwnText();
  return (
    <span className="qel-order-steps">
      <RowTool
        icon="arrow-line-up"
        label={own('qel.core.order.up', name)}
        aria-disabled={at === 0}
        onClick={() => order.step(at, at - 1)}
      />
      <RowTool
        icon="arrow-line-down"
        label={own('qel.core.order.down', name)}
        aria-disabled={isLast}
        onClick={() => order.step(at, at + 1)}
      />
    </span>
  );
});

const Remove = memo(function Remove({ label, at, order }: { label: string; at: number; order: Order }) {
  return <IconButton icon="cross-close" label={label} onClick={() => order.take(at)} />;
});

export const moved = <Item,>(items: readonly Item[], from: number, to: number): Item[] =>
  items.toSpliced(from, 1).toSpliced(to, 0, items[from]!);
