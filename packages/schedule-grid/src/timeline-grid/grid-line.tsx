import { matchesMedia } from '@vandrel/framework/device';
import { type CSSProperties, type MouseEvent, memo, type TouchEvent, useState } from 'react';
import {
  freeRanges,
  type MinuteRange,
  minutesIn,
  minutesPerDay,
  type PlacedItem,
  timeAt,
} from '../geometry/geometry';
import type { HeldItem, PressHandler } from './item-moving';
import type { LineLayout as LineOf } from './line-layout';
import type { TimelineGridProps } from './timeline-grid';

interface LineProps<Row, Item> {
  grid: TimelineGridProps<Row, Item>;
  line: LineOf<Row, Item>;
  /** From where to where its items are drawn, in pixels of the grid. Not given: all of them. */
  seen: readonly [from: number, to: number] | undefined;
  /** What is being moved, where it comes from this row or lies over it. */
  held: HeldItem<Item> | undefined;
  addText: string;
  press: PressHandler<Row, Item>;
}

/** Drawn anew only when something has changed in it. */
export const GridLine = memo(function Line<Row, Item>({
  grid,
  line,
  seen,
  held,
  addText,
  press,
}: LineProps<Row, Item>) {
  const { window, columns, rowHeader, background, notes, onAdd, canAdd, itemKey } = grid;
  const { row, index, placed, top, height, foot, lanes } = line;
  const length = minutesIn(window);
  const over = ({ from, to }: MinuteRange): CSSProperties => ({
    insetInlineStart: `${(from / length) * 100}%`,
    width: `${((to - from) / length) * 100}%`,
  });
  const heightOf = (lane: number) => (lanes[lane + 1] ?? height - foot - 4) - lanes[lane]! - 4;
  const isSeen = ({ lane }: PlacedItem<Item>) =>
    !seen || (top + lanes[lane]! + heightOf(lane) > seen[0] && top + lanes[lane]! < seen[1]);
  const isHeld = (item: Item) => held?.from === index && itemKey(held.item) === itemKey(item);
  return (
    <tr aria-rowindex={index + 2} data-line={index} style={{ top, height }}>
      <th scope="row">{rowHeader(row)}</th>
      <td colSpan={columns.length} style={{ backgroundSize: `${100 / columns.length}% 100%` }}>
        {background?.(row).map((stretch) => (
          <i
            key={stretch.from}
            className="timeline-background"
            data-kind={stretch.kind}
            style={over(stretch)}
          />
        ))}
        {onAdd &&
          (canAdd?.(row) ?? true) &&
          freeRanges(placed, window).map((stretch) => (
            <Free
              key={stretch.from}
              grid={grid}
              row={row}
              stretch={stretch}
              style={over(stretch)}
              text={addText}
            />
          ))}
        {notes?.(row).map(({ lines, ...stretch }) => (
          <small key={stretch.from} className="timeline-notes" style={over(stretch)}>
            {lines}
          </small>
        ))}
        {placed.filter(isSeen).map((one) => (
          <Item
            key={itemKey(one.item)}
            grid={grid}
            line={line}
            placed={one}
            isHeld={isHeld(one.item)}
            style={{ ...over(one), top: lanes[one.lane], height: heightOf(one.lane) }}
            press={press}
          />
        ))}
        {held?.target === index && (
          <div className="timeline-coming" style={over(held.placed)}>
            {grid.timesText(held.to, row)}
          </div>
        )}
      </td>
    </tr>
  );
}) as <Row, Item>(props: LineProps<Row, Item>) => React.JSX.Element;

interface FreeProps<Row> {
  grid: TimelineGridProps<Row, any>;
  row: Row;
  stretch: MinuteRange;
  style: CSSProperties;
  text: string;
}

function Free<Row>({
  grid: { window, step, timesText, onAdd, addAutoId },
  row,
  stretch,
  style,
  text,
}: FreeProps<Row>) {
  const add = ({ currentTarget, clientX, detail }: MouseEvent) => {
    const { left, width } = currentTarget.getBoundingClientRect();
    const part = Math.max(60, step);
    const pressed = stretch.from + ((clientX - left) / width) * (stretch.to - stretch.from);
    // By key it begins where the free place does.
    onAdd!(
      row,
      timeAt(
        detail === 0 ? stretch.from : Math.max(stretch.from, Math.floor(pressed / part) * part),
        window,
      ),
    );
  };
  const span = { start: timeAt(stretch.from, window), end: timeAt(stretch.to, window) };
  return (
    <button
      type="button"
      className="timeline-free"
      aria-label={`${text}: ${timesText(span, row)}`}
      data-vndlautoid={addAutoId?.(row)}
      style={style}
      onClick={add}
    />
  );
}

interface ItemProps<Row, Item> {
  grid: TimelineGridProps<Row, Item>;
  line: LineOf<Row, Item>;
  placed: PlacedItem<Item>;
  isHeld: boolean;
  style: CSSProperties;
  press: PressHandler<Row, Item>;
}

function Item<Row, Item>({ grid, line, placed, isHeld, style, press }: ItemProps<Row, Item>) {
  const { canMove, canResize, canOpen, step, render, onOpen, itemKey, tools } = grid;
  const { item, cutStart, cutEnd } = placed;
  const isMovable = canMove?.(item) ?? false;
  const canStretch = step < minutesPerDay && (canResize?.(item) ?? false);
  const look = {
    className: 'timeline-item',
    style,
    'data-item': itemKey(item),
    'data-cut-start': cutStart || undefined,
    'data-cut-end': cutEnd || undefined,
  };
  const content = render(placed, line.row);
  const isButton = isMovable || canStretch || (onOpen !== undefined && (canOpen?.(item) ?? true));
  // Of hundreds, those of one or two are ever used. A finger comes near none before it presses, the
  // focus near none but buttons.
  const [isNear, setIsNear] = useState(() => !isButton || matchesMedia('hover: none'));
  const comeNear = tools && !isNear ? () => setIsNear(true) : undefined;
  const over = isNear && tools && (
    <div className="timeline-tools" style={style}>
      {tools(item, line.row)}
    </div>
  );
  if (!isButton)
    return (
      <>
        <div {...look}>{content}</div>
        {over}
      </>
    );
  const hold = (event: MouseEvent<HTMLElement> | TouchEvent<HTMLElement>) =>
    press(event, line, placed);
  return (
    <>
      <button
        type="button"
        {...look}
        data-movable={isMovable || undefined}
        data-held={isHeld || undefined}
        onMouseDown={hold}
        onTouchStart={hold}
        onPointerEnter={comeNear}
        onFocus={comeNear}
        onClick={() => onOpen?.(item, line.row)}
      >
        {content}
        {canStretch && !cutStart && <i data-grip="start" />}
        {canStretch && !cutEnd && <i data-grip="end" />}
      </button>
      {over}
    </>
  );
}
