import { type MouseEvent, type RefObject, useLayoutEffect, useRef } from 'react';
import type { RowLayout } from './row-layout';
import type { TimelineGridProps } from './timeline-grid';

/**
 * After the user has added an item to a free period, the new item gets the focus, because the
 * pressed button has disappeared.
 */
export function useAddedItemFocus<Row, Item>(
  { itemKey }: TimelineGridProps<Row, Item>,
  layouts: readonly RowLayout<Row, Item>[],
  scroller: RefObject<HTMLElement | null>,
) {
  /** The row in which the user is adding an item, and the items that it had before. */
  const adding = useRef<{ rowKey: string | number; oldKeys: ReadonlySet<string> }>(undefined);
  const itemKeysOf = ({ placedItems }: RowLayout<Row, Item>) =>
    placedItems.map(({ item }) => String(itemKey(item)));

  /** Called for each click. Only one on a free period adds an item. */
  const begin = ({ target }: MouseEvent) => {
    const freePeriod = (target as Element).closest('.timeline-free');
    const row = freePeriod?.closest<HTMLElement>('[data-row]');
    const layout = row ? layouts[Number(row.dataset['row'])] : undefined;
    adding.current = layout && { rowKey: layout.key, oldKeys: new Set(itemKeysOf(layout)) };
  };
  const forget = () => {
    adding.current = undefined;
  };
  /** Returns true if there was a new item, and it has the focus now. */
  const focusAddedItem = (): boolean => {
    if (!adding.current) return false;
    const { rowKey, oldKeys } = adding.current;
    // The form for the new item may still be open. It gives the focus back when it closes.
    const { activeElement, body } = document;
    const isFocusElsewhere =
      activeElement && activeElement !== body && !scroller.current?.contains(activeElement);
    if (isFocusElsewhere) return false;

    const layout = layouts.find(({ key }) => key === rowKey);
    const addedKey = layout && itemKeysOf(layout).find((key) => !oldKeys.has(key));
    if (addedKey === undefined) return false;
    const button = scroller.current!.querySelector<HTMLElement>(
      `button[data-item="${CSS.escape(addedKey)}"]`,
    );
    if (!button) return false;
    forget();
    button.focus();
    return true;
  };
  useLayoutEffect(() => {
    focusAddedItem();
  });
  return { begin, forget, focusAddedItem };
}
