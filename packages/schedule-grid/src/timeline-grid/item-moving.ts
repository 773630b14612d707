import { announce } from '@vandrel/zarnet/announcer';
import { possiblyScroll } from '@vandrel/zarnet/edge-scroll';
import { followPointer, type Point } from '@vandrel/zarnet/pointer-gesture';
import {
  type KeyboardEvent,
  type MouseEvent,
  type RefObject,
  type TouchEvent,
  useCallback,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import {
  type Grip,
  isSameSpan,
  minutesIn,
  minutesPerDay,
  movedSpan,
  type PlacedItem,
  placeItems,
  type TimeSpan,
} from '../geometry/geometry';
import { useGridText } from '../texts/texts';
import { type RowLayout, rowIndexAt, scrollToRow } from './row-layout';
import type { TimelineGridProps } from './timeline-grid';

/** An item that the user is moving, and where it would be dropped now. */
export interface HeldItem<Item> {
  item: Item;
  grip: Grip;
  /** The index of the row in which it was. */
  fromRow: number;
  /** The index of its new row. Undefined if the row under the pointer doesn't accept it. */
  toRow: number | undefined;
  oldSpan: TimeSpan;
  newSpan: TimeSpan;
  /** The position of `newSpan` in the window. */
  placedItem: PlacedItem<Item>;
  isByKey: boolean;
}

export type PressHandler<Row, Item> = (
  event: MouseEvent<HTMLElement> | TouchEvent<HTMLElement>,
  layout: RowLayout<Row, Item>,
  placedItem: PlacedItem<Item>,
) => void;

/** How long a touch must last before it moves an item, in milliseconds. Before that, it scrolls. */
const touchDelay = 350;

/** How far an item must be dragged towards an edge before the grid scrolls, in pixels. */
const minDragToScroll = 20;

interface DragOnAxis {
  pointer: number;
  /** Where the pointer was when it grabbed the item. */
  grabbedAt: number;
  /** The visible part of the grid. */
  from: number;
  to: number;
}
/**
 * Returns the position that decides whether the grid scrolls. It is the middle of the grid until the
 * user drags towards an edge. So an item at an edge can be moved along it without scrolling.
 */
function scrollPositionOf({ pointer, grabbedAt, from, to }: DragOnAxis): number {
  const middle = (from + to) / 2;
  const isFarEnough = Math.abs(pointer - grabbedAt) > minDragToScroll;
  const isTowardsEdge = pointer > grabbedAt === pointer > middle;
  return isFarEnough && isTowardsEdge ? pointer : middle;
}

/** Moves items by mouse, touch and keyboard, and reports where they were dropped. */
export function useItemMoving<Row, Item>(
  props: TimelineGridProps<Row, Item>,
  layouts: readonly RowLayout<Row, Item>[],
  scroller: RefObject<HTMLElement | null>,
) {
  const text = useGridText();
  const [held, setHeld] = useState<HeldItem<Item>>();
  // The grid renders many times during a drag. The handlers of the drag read the latest values here.
  const latestValues = useRef({ props, layouts, held });
  useLayoutEffect(() => {
    latestValues.current = { props, layouts, held };
  });
  const gesture = useRef<AbortController>(undefined);

  const hold = useCallback((next: HeldItem<Item> | undefined) => {
    latestValues.current.held = next;
    setHeld(next);
  }, []);
  const letGo = useCallback(() => {
    gesture.current?.abort();
    hold(undefined);
  }, [hold]);
  const { day, startHour, hours } = props.window;
  const rowKeys = useMemo(() => layouts.map(({ key }) => key).join(), [layouts]);
  // Cancels the move if other days or rows are shown, as the item would be dropped in a wrong place.
  useLayoutEffect(() => letGo, [letGo, rowKeys, day, startHour, hours]);

  /** Moves the held item by some minutes from `start`, which is its current position by default. */
  const moveHeld = useCallback(
    (
      one: HeldItem<Item>,
      toRow: number | undefined,
      minutes: number,
      start: Pick<HeldItem<Item>, 'newSpan' | 'placedItem'> = one,
    ) => {
      const { step, window } = latestValues.current.props;
      const { grip } = one;
      const newSpan = movedSpan(start.newSpan, start.placedItem, { grip, minutes, step, window });
      if (isSameSpan(newSpan, one.newSpan) && toRow === one.toRow) return;
      const [placedItem] = placeItems([one.item], () => newSpan, window);
      hold({ ...one, newSpan, toRow, placedItem: placedItem! });
    },
    [hold],
  );
  const canDropIn = useCallback((one: HeldItem<Item>, rowIndex: number) => {
    if (rowIndex === one.fromRow) return true;
    const { props, layouts } = latestValues.current;
    const layout = layouts[rowIndex];
    return Boolean(layout && props.canTake?.(one.item, layout.row));
  }, []);

  const drop = useCallback(() => {
    const { held: dropped, props, layouts } = latestValues.current;
    letGo();
    if (dropped?.toRow === undefined) return;
    const { fromRow, toRow, oldSpan, newSpan } = dropped;
    if (toRow === fromRow && isSameSpan(newSpan, oldSpan)) return;
    // The items may have been loaded again during the move, and this one may be gone.
    const key = props.itemKey(dropped.item);
    const item = props.items(layouts[fromRow]!.row).find((one) => props.itemKey(one) === key);
    if (item !== undefined) props.onChange?.(item, newSpan, layouts[toRow]!.row);
  }, [letGo]);

  const press: PressHandler<Row, Item> = useCallback(
    ({ nativeEvent, target, currentTarget }, layout, placedItem) => {
      const isMouse = 'button' in nativeEvent;
      if (isMouse && nativeEvent.button !== 0) return;
      const gripElement = (target as Element).closest<HTMLElement>('[data-grip]');
      const grip = (gripElement?.dataset['grip'] ?? 'whole') as Grip;
      const { props } = latestValues.current;
      const { item } = placedItem;
      const canGrab = grip === 'whole' ? props.canMove?.(item) : props.canResize?.(item);
      if (!canGrab) return;
      letGo();
      gesture.current = new AbortController();
      const { signal } = gesture.current;
      const track = currentTarget.parentElement!;
      const rows = track.closest('tbody')!;
      const oldSpan = props.span(item, layout.row);
      const unmoved: HeldItem<Item> = {
        item,
        grip,
        fromRow: layout.index,
        toRow: layout.index,
        oldSpan,
        newSpan: oldSpan,
        placedItem,
        isByKey: false,
      };
      /** Converts a position on the screen to one within the rows, which may scroll. */
      const positionInRows = ({ x, y }: Point): Point => {
        const { left, top } = rows.getBoundingClientRect();
        return { x: x - left, y: y - top };
      };
      let pointer: Point = { x: 0, y: 0 };
      let grabbedAt = pointer;
      let grabbedInRows = pointer;
      const scrollAtEdge = () => {
        const { left, right, top, bottom } = scroller.current!.getBoundingClientRect();
        const x = scrollPositionOf({
          pointer: pointer.x,
          grabbedAt: grabbedAt.x,
          from: Math.max(left, 0),
          to: Math.min(right, innerWidth),
        });
        const y = scrollPositionOf({
          pointer: pointer.y,
          grabbedAt: grabbedAt.y,
          from: Math.max(top, 0),
          to: Math.min(bottom, innerHeight),
        });
        possiblyScroll(x, y, [scroller.current!]);
      };
      const moveToPointer = () => {
        const { held: one, props, layouts } = latestValues.current;
        if (!one) return;
        const { x, y } = positionInRows(pointer);
        // Only a whole item can go to another row.
        const rowIndex = grip === 'whole' ? rowIndexAt(layouts, y) : layout.index;
        const toRow = canDropIn(one, rowIndex) ? rowIndex : undefined;
        const minutes = ((x - grabbedInRows.x) / track.clientWidth) * minutesIn(props.window);
        moveHeld(one, toRow, minutes, unmoved);
      };
      followPointer(nativeEvent, {
        signal,
        touchDelay,
        grab: (point) => {
          pointer = point;
          grabbedAt = point;
          grabbedInRows = positionInRows(point);
          // The grid also scrolls while the pointer rests at an edge.
          const scrolling = setInterval(scrollAtEdge, 80);
          signal.addEventListener('abort', () => clearInterval(scrolling));
          // On a touchscreen, users see at once that they hold the item.
          if (!isMouse) hold(unmoved);
        },
        move: (point) => {
          pointer = point;
          if (!latestValues.current.held) hold(unmoved);
          scrollAtEdge();
          moveToPointer();
        },
        release: drop,
        cancel: letGo,
      });
      scroller.current!.addEventListener('scroll', moveToPointer, { signal, passive: true });
    },
    [canDropIn, drop, hold, letGo, moveHeld, scroller],
  );

  /** The key of an item that was dropped by keyboard. It gets the focus at its new place. */
  const keyToFocus = useRef<string>(undefined);
  useLayoutEffect(() => {
    if (keyToFocus.current === undefined) return;
    const item = scroller.current!.querySelector<HTMLElement>(
      `[data-item="${CSS.escape(keyToFocus.current)}"]`,
    );
    if (!item) return;
    keyToFocus.current = undefined;
    if (item !== document.activeElement) item.focus();
  });

  const grabByKey = (event: KeyboardEvent): boolean => {
    const button = (event.target as Element).closest<HTMLElement>('[data-movable]');
    if (event.key !== ' ' || !button) return false;
    event.preventDefault();
    const row = button.closest<HTMLElement>('[data-row]')!;
    const layout = layouts[Number(row.dataset['row'])]!;
    const placedItem = layout.placedItems.find(
      ({ item }) => String(props.itemKey(item)) === button.dataset['item'],
    )!;
    const oldSpan = props.span(placedItem.item, layout.row);
    hold({
      item: placedItem.item,
      grip: 'whole',
      fromRow: layout.index,
      toRow: layout.index,
      oldSpan,
      newSpan: oldSpan,
      placedItem,
      isByKey: true,
    });
    announce(text('schedule.grid.held'));
    return true;
  };

  /**
   * Space picks up an item and drops it. The arrow keys move it, and with Shift they move its end.
   * Returns true if the key was used for this.
   */
  const moveByKey = (event: KeyboardEvent): boolean => {
    if (!held) return grabByKey(event);
    const { key, shiftKey } = event;
    if (!held.isByKey || key === 'Tab') return false;
    event.preventDefault();
    event.stopPropagation();
    if (key === 'Escape') {
      letGo();
      announce(text('schedule.grid.back'));
    } else if (key === ' ' || key === 'Enter') {
      keyToFocus.current = String(props.itemKey(held.item));
      drop();
    } else if (key === 'ArrowLeft' || key === 'ArrowRight') {
      const canResize = props.step < minutesPerDay && props.canResize?.(held.item);
      const grip = shiftKey && canResize ? 'end' : 'whole';
      moveHeld({ ...held, grip }, held.toRow, key === 'ArrowLeft' ? -props.step : props.step);
    } else if (key === 'ArrowUp' || key === 'ArrowDown') {
      const direction = key === 'ArrowUp' ? -1 : 1;
      let toRow = held.toRow! + direction;
      while (layouts[toRow] && !canDropIn(held, toRow)) toRow += direction;
      if (layouts[toRow]) moveHeld(held, toRow, 0);
    }
    const moved = latestValues.current.held;
    if (moved && moved !== held) showMove(held, moved);
    return true;
  };
  /** Scrolls to the new position of the item, and tells it to screen readers. */
  const showMove = (before: HeldItem<Item>, now: HeldItem<Item>) => {
    const layout = layouts[now.toRow!]!;
    scrollToRow(scroller.current!, layout);
    const newRowName = now.toRow !== before.toRow && props.rowName?.(layout.row);
    const times = props.timesText(now.newSpan, layout.row);
    announce(newRowName ? `${newRowName}, ${times}` : times);
  };
  const cancelKeyMove = () => {
    if (held?.isByKey) letGo();
  };
  return { held, press, moveByKey, cancelKeyMove };
}
