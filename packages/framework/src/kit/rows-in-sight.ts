import {
  defaultRangeExtractor,
  measureElement,
  observeElementOffset,
  observeElementRect,
  observeWindowOffset,
  observeWindowRect,
  useVirtualizer,
  type Virtualizer,
} from '@tanstack/react-virtual';
import { union } from 'es-toolkit';
import { type FocusEvent, type RefObject, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import type { List } from '../list/list';
import { usePrinting } from '../printing/printing';
import { isPage, scrollerOf } from '../scroller/scroller';

/** Returns whether the element is visible. In a hidden view every size is 0, which must not change the rows or the scroll position. */
const isShown = (element: Element | null) => Boolean(element?.checkVisibility());
const ofWindow = (virtual: Virtualizer<Element, Element>) =>
  ({ ...virtual, scrollElement: window, targetWindow: window }) as unknown as Virtualizer<Window, Element>;

interface RowsInSight {
  virtual: Virtualizer<Element, Element>;
  onFocus(event: FocusEvent): void;
}

/** Limits rendering to the visible rows and the row that last had the focus. `height` is the usual height of a row, in pixels. */
export function useRowsInSight(list: List<any, any>, place: RefObject<Element | null>, height: number): RowsInSight {
  const { rows } = list;
  const returning = useRef(list.openedKey);
  const used = useRef(list.openedKey);
  const [margin, setMargin] = useState(0);
  const isPrinting = usePrinting();
  const virtual = useVirtualizer({
    count: rows.length,
    getScrollElement: () => scrollerOf(place.current),
    // If the whole page scrolls, the scroll position comes from the window.
    observeElementRect: (it, tell) =>
      isPage(it.scrollElement)
        ? observeWindowRect(ofWindow(it), tell)
        : observeElementRect(it, (rect) => isShown(it.scrollElement) && tell(rect)),
    observeElementOffset: (it, tell) =>
      isPage(it.scrollElement)
        ? observeWindowOffset(ofWindow(it), tell)
        : observeElementOffset(it, (...offset) => isShown(it.scrollElement) && tell(...offset)),
    measureElement: (row, entry, it) => measureElement(row, entry, it) || measureElement(row, undefined, it),
    estimateSize: () => height,
    // Rows without a key are identified by their index.
    getItemKey: (index) => list.keyOf(rows[index]) ?? index,
    scrollMargin: margin,
    overscan: 8,
    // Prevents a `ResizeObserver` error in the browser, when the list grows while it is being measured.
    useAnimationFrameWithResizeObserver: true,
    rangeExtractor(range) {
      if (isPrinting) return rows.map((_, index) => index);
      const at = used.current === undefined ? -1 : rows.findIndex((row) => list.keyOf(row) === used.current);
      const shown = defaultRangeExtractor(range);
      return at < 0 ? shown : union(shown, [at]).sort((one, other) => one - other);
    },
  });
  // The height of the content above the rows may have changed.
  useLayoutEffect(() => {
    if (!isShown(place.current)) return;
    const scroller = scrollerOf(place.current);
    const top = isPage(scroller) ? 0 : scroller.getBoundingClientRect().top;
    setMargin(Math.round(place.current!.getBoundingClientRect().top - top + scroller.scrollTop));
  });

  // Restores the earlier scroll position when the user returns to the list.
  const goBack = useEffectEvent(() => {
    const at = rows.findIndex((row) => list.keyOf(row) === list.topKey);
    if (at >= 0) virtual.scrollToIndex(at, { align: 'center' });
  });
  useLayoutEffect(() => goBack(), []);
  // Returns the focus to the row that was opened, unless the user has moved the focus elsewhere.
  useLayoutEffect(() => {
    if (returning.current === undefined) return;
    const index = rows.findIndex((row) => list.keyOf(row) === returning.current);
    const row = place.current!.querySelector<HTMLElement>(`[data-index="${index}"] .qel-list-open`);
    if (index >= 0 && !row) return;
    returning.current = undefined;
    if (document.activeElement?.contains(row)) row?.focus({ preventScroll: true });
  });
  const { startIndex = 0, endIndex = 0 } = virtual.range ?? {};
  const isAtTop = (virtual.scrollOffset ?? 0) === 0;
  useLayoutEffect(() => {
    const middle = rows[Math.floor((startIndex + endIndex) / 2)];
    list.topKey = isAtTop || middle === undefined ? undefined : list.keyOf(middle);
  }, [list, rows, startIndex, endIndex, isAtTop]);

  // Scrolls to the top of the list after a new page, sort order or search.
  const isDrawn = useRef(false);
  const { query } = list;
  useLayoutEffect(() => {
    const scroller = scrollerOf(place.current);
    if (isDrawn.current && scroller.matches('.qel-list-box')) scroller.scrollTop = 0;
    else if (isDrawn.current && scroller.scrollTop > margin) place.current!.scrollIntoView();
    isDrawn.current = true;
  }, [query]);

  const onFocus = ({ target }: FocusEvent) => {
    const index = target.closest<HTMLElement>('[data-index]')?.dataset['index'];
    used.current = index === undefined ? undefined : list.keyOf(rows[Number(index)]);
  };
  return { virtual, onFocus };
}
