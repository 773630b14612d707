import { type PlacedItem, placeItems } from '../geometry/geometry';
import type { TimelineGridProps } from './timeline-grid';

/** In pixels, at normal text size. */
const usualItemHeight = 40;
const gap = 4;
const minRowHeight = 56;
const noteLineHeight = 16;

/** Where a row and its items are drawn, in pixels. */
export interface RowLayout<Row, Item> {
  row: Row;
  key: string | number;
  index: number;
  placedItems: readonly PlacedItem<Item>[];
  /** The distance from the top of the first row. */
  top: number;
  height: number;
  /** The lines on which the items are. Their tops are relative to the row. */
  lanes: readonly { top: number; height: number }[];
}

export function layOutRows<Row, Item>(
  props: TimelineGridProps<Row, Item>,
  textScale: number,
): RowLayout<Row, Item>[] {
  const { rows, rowKey, items, span, window, itemHeight = () => usualItemHeight, notes } = props;
  let top = 0;
  return rows.map((row, index) => {
    const placedItems = placeItems(items(row), (item) => span(item, row), window);
    // Each lane is as high as its highest item.
    const laneHeights: number[] = [];
    for (const { item, lane } of placedItems)
      laneHeights[lane] = Math.max(laneHeights[lane] ?? 0, itemHeight(item) * textScale);
    const laneTops: number[] = [];
    let nextTop = 2 * gap;
    for (const laneHeight of laneHeights) {
      laneTops.push(nextTop);
      nextTop += laneHeight + gap;
    }
    const noteLineCounts = (notes?.(row) ?? []).map(({ lines }) => lines.length);
    const notesHeight = Math.max(0, ...noteLineCounts) * noteLineHeight * textScale;
    const height = Math.max(minRowHeight * textScale, nextTop + gap + notesHeight);
    // The last lane gets the rest of the row above the notes.
    const lanesEnd = height - notesHeight - gap;
    const lanes = laneTops.map((laneTop, lane) => ({
      top: laneTop,
      height: (laneTops[lane + 1] ?? lanesEnd) - laneTop - gap,
    }));
    const layout = { row, key: rowKey(row), index, placedItems, top, height, lanes };
    top += height;
    return layout;
  });
}

/**
 * Returns the index of the row at this distance from the top. Above the first row, it is the first
 * one, and below the last row the last one.
 */
export function rowIndexAt(layouts: readonly { top: number }[], distance: number): number {
  let lowIndex = 0;
  let highIndex = layouts.length - 1;
  while (lowIndex < highIndex) {
    const middle = Math.ceil((lowIndex + highIndex) / 2);
    if (layouts[middle]!.top > distance) highIndex = middle - 1;
    else lowIndex = middle;
  }
  return lowIndex;
}

/** The height of the column headers, which stay above the rows. */
const headerHeight = 40;

/** Scrolls only as far as needed to show the whole row. */
export function scrollToRow(
  scroller: HTMLElement,
  { top, height }: { top: number; height: number },
): void {
  const { scrollTop, clientHeight } = scroller;
  const bottom = top + height + headerHeight;
  if (top < scrollTop) scroller.scrollTop = top;
  else if (bottom > scrollTop + clientHeight) scroller.scrollTop = bottom - clientHeight;
}
