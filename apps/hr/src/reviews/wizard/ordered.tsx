import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtDndBehavior } from '@vandrel/zarnet/react/dnd-behavior';
import { type ReactNode, useEffect, useEffectEvent, useId, useRef } from 'react';

interface OrderedProps<Item> {
  /** What is put in order here, for a screen reader. */
  label: string;
  items: readonly Item[];
  idOf(item: Item): number | undefined;
  nameOf(item: Item): string;
  isFixed?: boolean;
  /** From one place to another. */
  onMove(from: number, to: number): void;
  children(item: Item, at: number): ReactNode;
}

/** Rows that somebody drags into their order: by mouse, by touch or by key. */
export function Ordered<Item>({ label, items, idOf, nameOf, isFixed, onMove, children }: OrderedProps<Item>) {
  const list = useRef<HTMLUListElement>(null);
  const id = useId();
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
  return (
    <ul ref={list} id={id} className="reviews-ordered" aria-label={label} aria-dropeffect="move" data-name={label}>
      {items.map((item, at) => (
        <li key={idOf(item)} id={`${id}-${idOf(item)}`} data-item={idOf(item)} data-name={nameOf(item)}>
          {!isFixed && (
            <ZrtButton data-variant="compact-nobg" aria-controls={`${id}-${idOf(item)}`}>
              <ZrtDndBehavior dropTargets={id} />
            </ZrtButton>
          )}
          {children(item, at)}
        </li>
      ))}
    </ul>
  );
}

export const moved = <Item,>(items: readonly Item[], from: number, to: number): Item[] =>
  items.toSpliced(from, 1).toSpliced(to, 0, items[from]!);
