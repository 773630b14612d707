import './reorderable-list.css';
import { announce } from '@vandrel/zarnet/announcer';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtDndBehavior } from '@vandrel/zarnet/react/dnd-behavior';
import {
  memo,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useId,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { useOwnText } from '../texts/texts';
import { IconButton, RowTool } from './icon-button';

export interface QelReorderableListProps<Item> {
  /** Tells screen readers what the list contains. */
  label: string;
  items: readonly Item[];
  idOf(item: Item): string | number | undefined;
  nameOf(item: Item): string;
  isFixed?: boolean;
  /** Called when the user moves a row. `moved` returns the new order. */
  onMove(from: number, to: number, isDragged: boolean): void;
  /** Adds buttons to each row that move it up or down by one. */
  hasButtons?: boolean;
  remove?: { label(name: string): string; take(item: Item): void } | undefined;
  /** Renders the content of a row. By default, it is the name. */
  children?(item: Item, at: number): ReactNode;
}

/**
 * A list that users can put in order by dragging its rows. This works with the mouse, with the
 * keyboard, and on touch screens by holding the handle for a moment.
 */
export function QelReorderableList<Item>(props: QelReorderableListProps<Item>) {
  const { label, items, idOf, nameOf, isFixed, hasButtons, onMove, remove, children } = props;
  const own = useOwnText();
  const list = useRef<HTMLUListElement>(null);
  const id = useId();
  // The ids of HTML elements can't contain spaces.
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
  const moveItem = (from: number, to: number) => {
    if (!items[to]) return;
    onMove(from, to, false);
    announce(own('qel.core.order.place', nameOf(items[from]!), to + 1, items.length));
    // Keeps the moved row in view for keyboard users, whose focus moves with it.
    requestAnimationFrame(() =>
      document.getElementById(rowId(items[from]!))?.scrollIntoView({ block: 'nearest' }),
    );
  };
  const pressedButton = useRef<Element>(null);
  const removeItem = (at: number) => {
    pressedButton.current = document.activeElement;
    remove?.take(items[at]!);
  };
  useLayoutEffect(() => {
    if (pressedButton.current?.isConnected !== false) return;
    // The remove button has disappeared with its row, so the focus moves to the list.
    pressedButton.current = null;
    list.current!.focus();
  }, [items]);
  const latest = useRef({ moveItem, removeItem });
  useLayoutEffect(() => {
    latest.current = { moveItem, removeItem };
  });
  const [actions] = useState<RowActions>(() => ({
    moveItem: (from, to) => latest.current.moveItem(from, to),
    removeItem: (at) => latest.current.removeItem(at),
  }));
  return (
    <ul
      ref={list}
      id={id}
      tabIndex={-1}
      className="qel-ordered-list"
      aria-label={label}
      aria-dropeffect="move"
      data-name={label}
    >
      {items.map((item, index) => (
        <li key={idOf(item)} id={rowId(item)} data-item={idOf(item)} data-name={nameOf(item)}>
          {children ? children(item, index) : <span>{nameOf(item)}</span>}
          {hasButtons && !isFixed && (
            <Steps
              name={nameOf(item)}
              at={index}
              isLast={index === items.length - 1}
              actions={actions}
            />
          )}
          {remove && <Remove label={remove.label(nameOf(item))} at={index} actions={actions} />}
          {/* The styles show it first. It comes last here, so that screen readers read the name of the row first. */}
          {!isFixed && <Handle list={id} row={rowId(item)} />}
        </li>
      ))}
    </ul>
  );
}

/**
 * The actions of the rows. The object never changes, so that React only renders the rows that have
 * changed.
 */
interface RowActions {
  moveItem(from: number, to: number): void;
  removeItem(at: number): void;
}

const Handle = memo(function Handle({ list, row }: { list: string; row: string }) {
  return (
    <ZrtButton className="qel-order-handle" data-variant="compact-nobg" aria-controls={row}>
      <ZrtDndBehavior dropTargets={list} />
    </ZrtButton>
  );
});

/**
 * The buttons that move a row. In the first and last row, a button that can't do anything stays and
 * keeps the focus.
 */
const Steps = memo(function Steps({
  name,
  at,
  isLast,
  actions,
}: {
  name: string;
  at: number;
  isLast: boolean;
  actions: RowActions;
}) {
  const own = useOwnText();
  return (
    <span className="qel-order-steps">
      <RowTool
        icon="arrow-line-up"
        label={own('qel.core.order.up', name)}
        aria-disabled={at === 0}
        onClick={() => actions.moveItem(at, at - 1)}
      />
      <RowTool
        icon="arrow-line-down"
        label={own('qel.core.order.down', name)}
        aria-disabled={isLast}
        onClick={() => actions.moveItem(at, at + 1)}
      />
    </span>
  );
});

const Remove = memo(function Remove({
  label,
  at,
  actions,
}: {
  label: string;
  at: number;
  actions: RowActions;
}) {
  return <IconButton icon="cross-close" label={label} onClick={() => actions.removeItem(at)} />;
});

export const moved = <Item,>(items: readonly Item[], from: number, to: number): Item[] =>
  items.toSpliced(from, 1).toSpliced(to, 0, items[from]!);
