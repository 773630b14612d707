import { type PlacedItem, placeItems } from '../geometry/geometry';
import type { TimelineGridProps } from './timeline-grid';

/** In pixels, where nobody has enlarged the text. */
const usualHeight = 40;
const gap = 4;
const leastHeight = 56;
const noteHeight = 16;

/** One row, with its items in their places. */
export interface LineLayout<Row, Item> {
  row: Row;
  key: string | number;
  index: number;
  placed: readonly PlacedItem<Item>[];
  top: number;
  height: number;
  /** What its notes take of it. */
  foot: number;
  /** Where each lane begins within the row. */
  lanes: readonly number[];
}

export function layOutLines<Row, Item>(
  props: TimelineGridProps<Row, Item>,
  enlarged: number,
): LineLayout<Row, Item>[] {
  const { rows, rowKey, items, span, window, itemHeight = () => usualHeight, notes } = props;
  let top = 0;
  return rows.map((row, index) => {
    const placed = placeItems(items(row), (item) => span(item, row), window);
    const heights: number[] = [];
    for (const { item, lane } of placed)
      heights[lane] = Math.max(heights[lane] ?? 0, itemHeight(item) * enlarged);
    let reached = 2 * gap;
    const lanes = heights.map((height) => {
      reached += height + gap;
      return reached - height - gap;
    });
    const foot =
      Math.max(0, ...(notes?.(row) ?? []).map(({ lines }) => lines.length)) * noteHeight * enlarged;
    const height = Math.max(leastHeight * enlarged, reached + gap + foot);
    const line = { row, key: rowKey(row), index, placed, top, lanes, height, foot };
    top += line.height;
    return line;
  });
}

/** The line at so many pixels from the top; beyond the ends the first or the last one. */
export function lineIndexAt(lines: readonly { top: number }[], at: number): number {
  let first = 0;
  let last = lines.length - 1;
  while (first < last) {
    const middle = Math.ceil((first + last) / 2);
    if (lines[middle]!.top > at) last = middle - 1;
    else first = middle;
  }
  return first;
}

/** The names of the columns lie over the first rows. */
const underColumns = 40;

/** By as little as it takes. */
export function scrollTo(
  scroller: HTMLElement,
  { top, height }: { top: number; height: number },
): void {
  const { scrollTop, clientHeight } = scroller;
  if (top < scrollTop) scroller.scrollTop = top;
  else if (top + height + underColumns > scrollTop + clientHeight)
    scroller.scrollTop = top + height + underColumns - clientHeight;
}
