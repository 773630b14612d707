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
import {
  type FocusEvent,
  type RefObject,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import type { List } from '../list/list';
import { usePrinting } from '../printing/printing';
import { isPage, scrollerOf } from '../scroller/scroller';

/**
 * Returns whether the element is visible. In a hidden view every size is 0, which must not change
 * the rows or the scroll position.
 */
const isShown = (element: Element | null) => Boolean(element?.checkVisibility());
const ofWindow = (virtual: Virtualizer<Element, Element>) =>
  ({ ...virtual, scrollElement: window, targetWindow: window }) as unknown as Virtualizer<
    Window,
    Element
  >;

interface RowsInSight {
  virtual: Virtualizer<Element, Element>;
  onFocus(event: FocusEvent): void;
}

/**
 * Limits rendering to the visible rows and the row that last had the focus. `height` is the usual
 * height of a row, in pixels.
 */
export function useRowsInSight(
  list: List<any, any>,
  place: RefObject<Element | null>,
  height: number,
): RowsInSight {
  const { rows } = list;
  const indexOf = (key: string | undefined) => rows.findIndex((row) => list.keyOf(row) === key);
  const keyToRefocus = useRef(list.openedKey);
  const lastFocusedKey = useRef(list.openedKey);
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
    measureElement: (row, entry, it) =>
      measureElement(row, entry, it) || measureElement(row, undefined, it),
    estimateSize: () => height,
    // Rows without a key are identified by their index.
    getItemKey: (index) => list.keyOf(rows[index]) ?? index,
    scrollMargin: margin,
    overscan: 8,
    // Prevents a `ResizeObserver` error in the browser, when the list grows while it is being
    // measured.
    useAnimationFrameWithResizeObserver: true,
    rangeExtractor(range) {
      if (isPrinting) return rows.map((_, index) => index);
      const visible = defaultRangeExtractor(range);
      const focusedIndex =
        lastFocusedKey.current === undefined ? -1 : indexOf(lastFocusedKey.current);
      return focusedIndex < 0
        ? visible
        : union(visible, [focusedIndex]).sort((one, other) => one - other);
    },
  });
  // The height of the content above the rows may have changed.
  useLayoutEffect(() => {
    if (!isShown(place.current)) return;
    const scroller = scrollerOf(place.current);
    const scrollerTop = isPage(scroller) ? 0 : scroller.getBoundingClientRect().top;
    const rowsTop = place.current!.getBoundingClientRect().top;
    setMargin(Math.round(rowsTop - scrollerTop + scroller.scrollTop));
  });

  // Restores the earlier scroll position when the user returns to the list.
  const goBack = useEffectEvent(() => {
    const index = indexOf(list.topKey);
    if (index >= 0) virtual.scrollToIndex(index, { align: 'center' });
  });
  useLayoutEffect(() => goBack(), []);
  // Returns the focus to the row that was opened, unless the user has moved the focus elsewhere.
  useLayoutEffect(() => {
    if (keyToRefocus.current === undefined) return;
    const index = indexOf(keyToRefocus.current);
    const rowButton = place.current!.querySelector<HTMLElement>(
      `[data-index="${index}"] .qel-list-open`,
    );
    const isStillToRender = index >= 0 && !rowButton;
    if (isStillToRender) return;
    keyToRefocus.current = undefined;
    const hasFocusMoved = !document.activeElement?.contains(rowButton);
    if (!hasFocusMoved) rowButton?.focus({ preventScroll: true });
  });
  const { startIndex = 0, endIndex = 0 } = virtual.range ?? {};
  const isAtTop = (virtual.scrollOffset ?? 0) === 0;
  useLayoutEffect(() => {
    const middleRow = rows[Math.floor((startIndex + endIndex) / 2)];
    list.topKey = isAtTop || middleRow === undefined ? undefined : list.keyOf(middleRow);
  }, [list, rows, startIndex, endIndex, isAtTop]);

  // Scrolls to the top of the list after a new page, sort order or search.
  const isFirstQuery = useRef(true);
  const { query } = list;
  useLayoutEffect(() => {
    if (isFirstQuery.current) {
      isFirstQuery.current = false;
      return;
    }
    const scroller = scrollerOf(place.current);
    if (scroller.matches('.qel-list-box')) scroller.scrollTop = 0;
    else if (scroller.scrollTop > margin) place.current!.scrollIntoView();
  }, [query]);

  const onFocus = ({ target }: FocusEvent) => {
    const index = target.closest<HTMLElement>('[data-index]')?.dataset['index'];
    lastFocusedKey.current = index === undefined ? undefined : list.keyOf(rows[Number(index)]);
  };
  return { virtual, onFocus };
}
