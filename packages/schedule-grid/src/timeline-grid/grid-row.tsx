import { matchesMedia } from '@vandrel/framework/device';
import { type CSSProperties, type MouseEvent, memo, type TouchEvent, useState } from 'react';
import {
  freeRanges,
  type MinuteRange,
  type Minutes,
  minutesIn,
  minutesPerDay,
  type PlacedItem,
  timeAt,
} from '../geometry/geometry';
import type { HeldItem, PressHandler } from './item-moving';
import type { RowLayout } from './row-layout';
import type { TimelineGridProps } from './timeline-grid';

/** A part of the grid, in pixels from the top of the first row. */
export interface GridArea {
  top: number;
  bottom: number;
}

interface GridRowProps<Row, Item> {
  grid: TimelineGridProps<Row, Item>;
  layout: RowLayout<Row, Item>;
  /** The area in which items are rendered. If missing, all of them are. */
  renderedArea: GridArea | undefined;
  /** The item that is being moved, if it comes from this row or is above it now. */
  heldItem: HeldItem<Item> | undefined;
  addText: string;
  press: PressHandler<Row, Item>;
}

/** Renders again only if one of its props has changed. */
export const GridRow = memo(function GridRow<Row, Item>({
  grid,
  layout,
  renderedArea,
  heldItem,
  addText,
  press,
}: GridRowProps<Row, Item>) {
  const { window, columns, rowHeader, background, notes, onAdd, canAdd, itemKey } = grid;
  const { row, index, placedItems, top, height, lanes } = layout;
  const length = minutesIn(window);
  const positionOf = ({ from, to }: MinuteRange): CSSProperties => ({
    insetInlineStart: `${(from / length) * 100}%`,
    width: `${((to - from) / length) * 100}%`,
  });
  const isRendered = ({ lane }: PlacedItem<Item>) => {
    if (!renderedArea) return true;
    const itemTop = top + lanes[lane]!.top;
    const itemBottom = itemTop + lanes[lane]!.height;
    return itemBottom > renderedArea.top && itemTop < renderedArea.bottom;
  };
  const isHeld = (item: Item) =>
    heldItem?.fromRow === index && itemKey(heldItem.item) === itemKey(item);
  return (
    <tr aria-rowindex={index + 2} data-row={index} style={{ top, height }}>
      <th scope="row">{rowHeader(row)}</th>
      <td colSpan={columns.length} style={{ backgroundSize: `${100 / columns.length}% 100%` }}>
        {background?.(row).map((period) => (
          <i
            key={period.from}
            className="timeline-background"
            data-kind={period.kind}
            style={positionOf(period)}
          />
        ))}
        {onAdd &&
          (canAdd?.(row) ?? true) &&
          freeRanges(placedItems, window).map((period) => (
            <FreePeriod
              key={period.from}
              grid={grid}
              row={row}
              period={period}
              style={positionOf(period)}
              text={addText}
            />
          ))}
        {notes?.(row).map(({ lines, ...period }) => (
          <small key={period.from} className="timeline-notes" style={positionOf(period)}>
            {lines}
          </small>
        ))}
        {placedItems.filter(isRendered).map((one) => (
          <Item
            key={itemKey(one.item)}
            grid={grid}
            layout={layout}
            placedItem={one}
            isHeld={isHeld(one.item)}
            style={{ ...positionOf(one), ...lanes[one.lane] }}
            press={press}
          />
        ))}
        {heldItem?.toRow === index && (
          <div className="timeline-coming" style={positionOf(heldItem.placedItem)}>
            {grid.timesText(heldItem.newSpan, row)}
          </div>
        )}
      </td>
    </tr>
  );
}) as <Row, Item>(props: GridRowProps<Row, Item>) => React.JSX.Element;

interface FreePeriodProps<Row> {
  grid: TimelineGridProps<Row, any>;
  row: Row;
  period: MinuteRange;
  style: CSSProperties;
  text: string;
}

/** A button that adds an item at the clicked time. */
function FreePeriod<Row>({
  grid: { window, step, timesText, onAdd, addAutoId },
  row,
  period,
  style,
  text,
}: FreePeriodProps<Row>) {
  /** Returns the start of the clicked hour, or of the clicked day in a week. */
  const clickedStart = ({ currentTarget, clientX, detail }: MouseEvent): Minutes => {
    // A click by keyboard has no position.
    if (detail === 0) return period.from;
    const { left, width } = currentTarget.getBoundingClientRect();
    const clicked = period.from + ((clientX - left) / width) * (period.to - period.from);
    const unit = Math.max(60, step);
    return Math.max(period.from, Math.floor(clicked / unit) * unit);
  };
  const span = { start: timeAt(period.from, window), end: timeAt(period.to, window) };
  return (
    <button
      type="button"
      className="timeline-free"
      aria-label={`${text}: ${timesText(span, row)}`}
      data-vndlautoid={addAutoId?.(row)}
      style={style}
      onClick={(event) => onAdd!(row, timeAt(clickedStart(event), window))}
    />
  );
}

interface ItemProps<Row, Item> {
  grid: TimelineGridProps<Row, Item>;
  layout: RowLayout<Row, Item>;
  placedItem: PlacedItem<Item>;
  isHeld: boolean;
  style: CSSProperties;
  press: PressHandler<Row, Item>;
}

function Item<Row, Item>({ grid, layout, placedItem, isHeld, style, press }: ItemProps<Row, Item>) {
  const { canMove, canResize, canOpen, step, render, onOpen, itemKey, tools } = grid;
  const { item, cutStart, cutEnd } = placedItem;
  const isMovable = canMove?.(item) ?? false;
  const isResizable = step < minutesPerDay && (canResize?.(item) ?? false);
  const itemProps = {
    className: 'timeline-item',
    style,
    'data-item': itemKey(item),
    'data-cut-start': cutStart || undefined,
    'data-cut-end': cutEnd || undefined,
  };
  const content = render(placedItem, layout.row);
  const isOpenable = onOpen !== undefined && (canOpen?.(item) ?? true);
  const isButton = isMovable || isResizable || isOpenable;
  // With hundreds of items, it is faster to render the tools of a button only when the pointer or the
  // focus reaches it. Touchscreens have no hover, so they need all tools from the start.
  const [hasTools, setHasTools] = useState(() => !isButton || matchesMedia('hover: none'));
  const showTools = tools && !hasTools ? () => setHasTools(true) : undefined;
  const shownTools = hasTools && tools && (
    <div className="timeline-tools" style={style}>
      {tools(item, layout.row)}
    </div>
  );
  if (!isButton)
    return (
      <>
        <div {...itemProps}>{content}</div>
        {shownTools}
      </>
    );
  const onPress = (event: MouseEvent<HTMLElement> | TouchEvent<HTMLElement>) =>
    press(event, layout, placedItem);
  return (
    <>
      <button
        type="button"
        {...itemProps}
        data-movable={isMovable || undefined}
        data-held={isHeld || undefined}
        onMouseDown={onPress}
        onTouchStart={onPress}
        onPointerEnter={showTools}
        onFocus={showTools}
        onClick={() => onOpen?.(item, layout.row)}
      >
        {content}
        {isResizable && !cutStart && <i data-grip="start" />}
        {isResizable && !cutEnd && <i data-grip="end" />}
      </button>
      {shownTools}
    </>
  );
}
