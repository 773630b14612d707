import './ordered-list.css';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtDndBehavior } from '@vandrel/zarnet/react/dnd-behavior';
import { type ReactNode, useEffect, useEffectEvent, useId, useRef } from 'react';
import { IconButton } from './icon-button';

export interface QelOrderedListProps<Item> {
  /** What is put in order here, for a screen reader. */
  label: string;
  items: readonly Item[];
  idOf(item: Item): string | number | undefined;
  nameOf(item: Item): string;
  /** Nobody may change the order now. */
  isFixed?: boolean;
  /** From one place to another: see `moved`. */
  onMove(from: number, to: number): void;
  /** Each row ends with a button that takes it out. */
  remove?: { label(name: string): string; take(item: Item): void } | undefined;
  /** What a row shows; its name, if left out. */
  children?(item: Item, at: number): ReactNode;
}

/** Rows that somebody drags into an order of their own: by mouse, by key, or by a finger that stays on the handle for a moment. */
export function QelOrderedList<Item>({ label, items, idOf, nameOf, isFixed, onMove, remove, children }: QelOrderedListProps<Item>) {
  const list = useRef<HTMLUListElement>(null);
  const id = useId();
  // Ids in the page have no spaces.
  const rowId = (item: Item) => `${id}-${encodeURIComponent(`${idOf(item)}`)}`;
  const drop = useEffectEvent((event: HTMLElementEventMap['zrtEventDrop']) => {
    event.preventDefault();
    const { dragElement, index = 0 } = event.detail;
    const from = items.findIndex((item) => `${idOf(item)}` === dragElement.dataset['item']);
    if (from >= 0 && from !== index) onMove(from, index);
  });
  useEffect(() => {
    const place = (event: HTMLElementEventMap['zrtEventDrop']) => drop(event);
    const { current } = list;
    current!.addEventListener('zrtEventDrop', place);
    return () => current!.removeEventListener('zrtEventDrop', place);
  }, []);
  const take = (item: Item) => {
    // The button that was pressed goes.
    list.current?.focus();
    remove?.take(item);
  };
  return (
    <ul ref={list} id={id} tabIndex={-1} className="qel-ordered-list" aria-label={label} aria-dropeffect="move" data-name={label}>
      {items.map((item, at) => (
        <li key={idOf(item)} id={rowId(item)} data-item={idOf(item)} data-name={nameOf(item)}>
          {!isFixed && (
            <ZrtButton data-variant="compact-nobg" aria-controls={rowId(item)}>
              <ZrtDndBehavior dropTargets={id} />
            </ZrtButton>
          )}
          {children ? children(item, at) : <span>{nameOf(item)}</span>}
          {remove && <IconButton icon="cross-close" label={remove.label(nameOf(item))} onClick={() => take(item)} />}
        </li>
      ))}
    </ul>
  );
}

export const moved = <Item,>(items: readonly Item[], from: number, to: number): Item[] =>
  items.toSpliced(from, 1).toSpliced(to, 0, items[from]!);
