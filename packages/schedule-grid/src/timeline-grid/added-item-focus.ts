import { type MouseEvent, type RefObject, useLayoutEffect, useRef } from 'react';
import type { LineLayout } from './line-layout';
import type { TimelineGridProps } from './timeline-grid';

/**
 * Whoever has added an item to a free place comes back to that item: the place that they pressed
 * has gone.
 */
export function useAddedItemFocus<Row, Item>(
  { itemKey }: TimelineGridProps<Row, Item>,
  lines: readonly LineLayout<Row, Item>[],
  scroller: RefObject<HTMLElement | null>,
) {
  /** Where something is being added, and what stood there before. */
  const begun = useRef<{ row: string | number; known: ReadonlySet<string> }>(undefined);
  const keysIn = ({ placed }: LineLayout<Row, Item>) =>
    placed.map(({ item }) => String(itemKey(item)));

  const begin = ({ target }: MouseEvent) => {
    const place = (target as Element)
      .closest('.timeline-free')
      ?.closest<HTMLElement>('[data-line]');
    const line = lines[Number(place?.dataset['line'])];
    begun.current = line && { row: line.key, known: new Set(keysIn(line)) };
  };
  const forget = () => {
    begun.current = undefined;
  };
  /** Whether the focus has gone on to what was added. */
  const follow = (): boolean => {
    const { row, known } = begun.current ?? {};
    const { activeElement, body } = document;
    // What was opened to add it may still be there, and gives the focus back.
    const isHere =
      !activeElement || activeElement === body || scroller.current?.contains(activeElement);
    const line = isHere && known && lines.find(({ key }) => key === row);
    const added = line && keysIn(line).find((key) => !known.has(key));
    const item =
      added &&
      scroller.current!.querySelector<HTMLElement>(`button[data-item="${CSS.escape(added)}"]`);
    if (!item) return false;
    forget();
    item.focus();
    return true;
  };
  useLayoutEffect(() => void follow());
  return { begin, forget, follow };
}
