import './timeline-grid.css';
import { textScale } from '@vandrel/framework/device';
import { usePrinting } from '@vandrel/framework/printing';
import {
  type FocusEvent,
  type KeyboardEvent,
  type ReactNode,
  type RefObject,
  useId,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import type { MinuteRange, PlacedItem, TimeSpan, TimeWindow } from '../geometry/geometry';
import { useGridText } from '../texts/texts';
import { useAddedItemFocus } from './added-item-focus';
import { type GridArea, GridRow } from './grid-row';
import { useItemMoving } from './item-moving';
import { makeSingleTabStop, moveFocusByArrowKey } from './keyboard-focus';
import { layOutRows, rowIndexAt, scrollToRow } from './row-layout';

export type { TimeSpan, TimeWindow } from '../geometry/geometry';

export interface TimelineGridProps<Row, Item> {
  /** The label for screen readers. */
  label: string;
  rows: readonly Row[];
  rowKey(row: Row): string | number;
  rowHeader(row: Row): ReactNode;
  /**
   * Returns the name of a row. Screen readers announce it when an item is moved there by keyboard.
   */
  rowName?(row: Row): string;
  corner?: ReactNode;
  /** Returns the items of a row. If items overlap, the first in the list is on the upper line. */
  items(row: Row): readonly Item[];
  /**
   * Returns a key that stays the same as long as the item exists, even if the service gives it a
   * new id.
   */
  itemKey(item: Item): string | number;
  /**
   * Returns the time of an item. An item can be in several rows with different times, such as a
   * template's night shifts.
   */
  span(item: Item, row: Row): TimeSpan;
  window: TimeWindow;
  /** The smallest change of time, in minutes. Use 1440 for a week. */
  step: 15 | 30 | 60 | 1440;
  /** The column headers. All columns have the same width. */
  columns: readonly string[];
  /** The index of the column that contains the current time, if it is visible. */
  currentColumn?: number;
  /** Returns the times for screen readers, for an item that is being moved or for a free period. */
  timesText(to: TimeSpan, row: Row): string;
  /** Returns the content of an item's button: only text and images. */
  render(placedItem: PlacedItem<Item>, row: Row): ReactNode;
  /** The height of an item in pixels, at normal text size. */
  itemHeight?(item: Item): number;
  /** Coloured periods behind the items. */
  background?(row: Row): readonly (MinuteRange & { kind: string })[];
  /** Lines of small text below the items. They make the row higher. */
  notes?(row: Row): readonly (MinuteRange & { lines: readonly ReactNode[] })[];
  /**
   * Returns whether an item can be moved, so that the mouse pointer can show it. By default, items
   * can't be moved.
   */
  canMove?(item: Item): boolean;
  canResize?(item: Item): boolean;
  /** Returns whether a row accepts an item from another row. By default, it doesn't. */
  canTake?(item: Item, row: Row): boolean;
  /**
   * Called when an item was moved. The caller must show the new position immediately, and restore
   * the old one if saving fails.
   */
  onChange?(item: Item, to: TimeSpan, row: Row): void;
  /**
   * Called when the user clicks on a free period, with the start of the hour, or of the day in a
   * week.
   */
  onAdd?(row: Row, at: string): void;
  /** Returns whether items can be added to a row. By default, they can. */
  canAdd?(row: Row): boolean;
  /** Returns the id by which tests find the free periods of a row. */
  addAutoId?(row: Row): string;
  onOpen?(item: Item, row: Row): void;
  /** Returns whether an item can be opened. By default, all can. */
  canOpen?(item: Item): boolean;
  /** Content above the upper end of an item, such as its menu. */
  tools?(item: Item, row: Row): ReactNode;
  /** Scrolls to this row. Pass a new object to scroll there again. */
  reveal?: { readonly row: string | number };
}

/** How far above and below the visible area rows are rendered, in pixels. */
const renderedMargin = 224;
/** In rows that are higher than this, only the visible items are rendered, in pixels. */
const highRow = 300;

/**
 * Shows items in rows along a time line, such as the shifts of employees or the days of a template.
 * Users can move and resize items by mouse, touch and keyboard. It works with any kind of items,
 * and renders only the visible rows.
 */
export function TimelineGrid<Row, Item>(props: TimelineGridProps<Row, Item>) {
  const {
    label,
    rows,
    items,
    span,
    window,
    itemHeight,
    notes,
    columns,
    currentColumn,
    corner,
    reveal,
  } = props;
  const text = useGridText();
  const id = useId();
  const scroller = useRef<HTMLDivElement>(null);
  /** The index of the row that has the focus, or had it last. */
  const [focusedRow, setFocusedRow] = useState<number>();
  const layouts = useMemo(
    () => layOutRows(props, textScale()),
    [rows, items, span, itemHeight, notes, window.day, window.startHour, window.hours],
  );
  const renderedArea = useRenderedArea(scroller);
  const firstRow = rowIndexAt(layouts, renderedArea.top);
  const lastRow = rowIndexAt(layouts, renderedArea.bottom);
  const { held, press, moveByKey, cancelKeyMove } = useItemMoving(props, layouts, scroller);
  const adding = useAddedItemFocus(props, layouts, scroller);

  // Waits for the row, which may be loaded only with the next page.
  const revealed = useRef<TimelineGridProps<Row, Item>['reveal']>(undefined);
  useLayoutEffect(() => {
    if (reveal === revealed.current) return;
    const layout = layouts.find(({ key }) => key === reveal?.row);
    if (!layout) return;
    revealed.current = reveal;
    scrollToRow(scroller.current!, layout);
  }, [reveal, layouts]);

  useLayoutEffect(() => makeSingleTabStop(scroller.current!));
  const onFocus = ({ target }: FocusEvent<HTMLElement>) => {
    if (adding.focusAddedItem()) return;
    makeSingleTabStop(scroller.current!, target);
    const row = target.closest<HTMLElement>('[data-row]');
    if (row) setFocusedRow(Number(row.dataset['row']));
  };
  // Also renders the row with the focus or with the item being moved, because they would lose key
  // and touch events. Its neighbours are rendered for the arrow keys.
  const isPrinting = usePrinting();
  const isRendered = (index: number) =>
    isPrinting ||
    (index >= firstRow && index <= lastRow) ||
    (focusedRow !== undefined && Math.abs(index - focusedRow) <= 1) ||
    index === held?.fromRow;
  const hasAllItems = ({ index, height }: (typeof layouts)[number]) =>
    isPrinting || height < highRow || index === focusedRow || index === held?.fromRow;
  const isHeldIn = (index: number) => index === held?.fromRow || index === held?.toRow;
  const lastLayout = layouts.at(-1);
  const height = lastLayout ? lastLayout.top + lastLayout.height : 0;
  return (
    <div ref={scroller} className="timeline-grid">
      {held && !held.isByKey && (
        <div
          className="timeline-pointer"
          data-held={held.toRow === undefined ? 'refused' : held.grip}
        />
      )}
      {props.canMove && (
        <p id={id} className="sr-only">
          {text('schedule.grid.keys')}
        </p>
      )}
      <table
        // biome-ignore lint/a11y/noNoninteractiveElementToInteractiveRole: the arrow keys move through its items.
        role="grid"
        aria-label={label}
        aria-describedby={props.canMove && id}
        aria-rowcount={rows.length + 1}
        aria-colcount={columns.length + 1}
        onFocus={onFocus}
        onClickCapture={adding.begin}
        onKeyDown={(event) => {
          adding.forget();
          if (!moveByKey(event)) moveFocusByArrowKey(event);
        }}
        onKeyUp={keepFromClicking}
        onBlur={cancelKeyMove}
      >
        <thead>
          <tr aria-rowindex={1}>
            <td>{corner}</td>
            {columns.map((column, index) => (
              <th key={column} scope="col" data-now={index === currentColumn || undefined}>
                {column}
              </th>
            ))}
          </tr>
        </thead>
        <tbody style={{ height }}>
          {layouts
            .filter(({ index }) => isRendered(index))
            .map((layout) => (
              <GridRow
                key={layout.key}
                grid={props}
                layout={layout}
                renderedArea={hasAllItems(layout) ? undefined : renderedArea}
                heldItem={isHeldIn(layout.index) ? held : undefined}
                addText={text('schedule.grid.add')}
                press={press}
              />
            ))}
        </tbody>
      </table>
    </div>
  );
}

/**
 * Prevents the click that browsers fire for the space bar, because Space picks up or drops the
 * item.
 */
function keepFromClicking(event: KeyboardEvent) {
  if (event.key === ' ' && (event.target as Element).matches('[data-movable]'))
    event.preventDefault();
}

/** Returns the visible part of the grid, and some more above and below it. */
function useRenderedArea(scroller: RefObject<HTMLDivElement | null>): GridArea {
  const [area, setArea] = useState<GridArea>({ top: 0, bottom: 1000 });
  useLayoutEffect(() => {
    const element = scroller.current!;
    const update = () => {
      const { scrollTop, clientHeight } = element;
      const top = scrollTop - renderedMargin;
      const bottom = scrollTop + clientHeight + renderedMargin;
      // Changes the area only after scrolling by half of the margin, to render less often.
      const isNear = (one: number, other: number) => Math.abs(one - other) < renderedMargin / 2;
      setArea((old) =>
        isNear(old.top, top) && isNear(old.bottom, bottom) ? old : { top, bottom },
      );
    };
    update();
    const observer = new ResizeObserver(update);
    observer.observe(element);
    element.addEventListener('scroll', update, { passive: true });
    return () => {
      observer.disconnect();
      element.removeEventListener('scroll', update);
    };
  }, [scroller]);
  return area;
}
