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
import { type LineLayout, lineIndexAt, scrollTo } from './line-layout';
import type { TimelineGridProps } from './timeline-grid';

/** What is being moved, and where it would go. */
export interface HeldItem<Item> {
  item: Item;
  grip: Grip;
  /** The row that it comes from. */
  from: number;
  /** The one that it would go to; where the pointer is now, none takes it. */
  target: number | undefined;
  before: TimeSpan;
  to: TimeSpan;
  placed: PlacedItem<Item>;
  isByKey: boolean;
}

export type PressHandler<Row, Item> = (
  event: MouseEvent<HTMLElement> | TouchEvent<HTMLElement>,
  line: LineLayout<Row, Item>,
  placed: PlacedItem<Item>,
) => void;

/** How long a finger lies before it moves what is under it: until then it scrolls. */
const touchDelay = 350;

/** How far an item is pulled towards an edge before the grid scrolls there. */
const scrollSlack = 20;

/**
 * Where the pointer counts as being for the edges: in the middle, unless it was pulled towards one.
 * What lies at an edge can be moved along it.
 */
function towardsEdge(now: number, first: number, start: number, end: number, room: number): number {
  const middle = (Math.max(start, 0) + Math.min(end, room)) / 2;
  const isTowards = Math.abs(now - first) > scrollSlack && now > first === now > middle;
  return isTowards ? now : middle;
}

/** Moves items by mouse, finger and keyboard, and hands over where they have been put. */
export function useItemMoving<Row, Item>(
  props: TimelineGridProps<Row, Item>,
  lines: readonly LineLayout<Row, Item>[],
  scroller: RefObject<HTMLElement | null>,
) {
  const text = useGridText();
  const [held, setHeld] = useState<HeldItem<Item>>();
  // A gesture outlasts many drawings.
  const latest = useRef({ props, lines, held });
  useLayoutEffect(() => {
    latest.current = { props, lines, held };
  });
  const gesture = useRef<AbortController>(undefined);

  const hold = useCallback((next: HeldItem<Item> | undefined) => {
    latest.current.held = next;
    setHeld(next);
  }, []);
  const end = useCallback(() => {
    gesture.current?.abort();
    hold(undefined);
  }, [hold]);
  const { day, startHour, hours } = props.window;
  const order = useMemo(() => lines.map(({ key }) => key).join(), [lines]);
  // With other days or rows it would be put where nobody has meant it.
  useLayoutEffect(() => end, [end, order, day, startHour, hours]);

  /** Where it would be after a pull from where it was at first, or is now. */
  const pull = useCallback(
    (
      one: HeldItem<Item>,
      start: Pick<HeldItem<Item>, 'to' | 'placed'>,
      by: number,
      target: number | undefined,
    ) => {
      const { step, window } = latest.current.props;
      const to = movedSpan(start.to, start.placed, one.grip, by, step, window);
      if (isSameSpan(to, one.to) && target === one.target) return;
      hold({ ...one, to, target, placed: placeItems([one.item], () => to, window)[0]! });
    },
    [hold],
  );
  const takes = useCallback((one: HeldItem<Item>, index: number) => {
    const { props, lines } = latest.current;
    return (
      index === one.from || Boolean(lines[index] && props.canTake?.(one.item, lines[index].row))
    );
  }, []);

  const drop = useCallback(() => {
    const { held: one, props, lines } = latest.current;
    end();
    if (one?.target === undefined || (one.target === one.from && isSameSpan(one.to, one.before)))
      return;
    // It may have been loaded anew, or have gone, in between.
    const keyOf = props.itemKey;
    const item = props
      .items(lines[one.from]!.row)
      .find((other) => keyOf(other) === keyOf(one.item));
    if (item !== undefined) props.onChange?.(item, one.to, lines[one.target]!.row);
  }, [end]);

  const press: PressHandler<Row, Item> = useCallback(
    ({ nativeEvent, target, currentTarget }, line, placed) => {
      if ('button' in nativeEvent && nativeEvent.button !== 0) return;
      const grip = ((target as Element).closest<HTMLElement>('[data-grip]')?.dataset['grip'] ??
        'whole') as Grip;
      const { props } = latest.current;
      const { item } = placed;
      if (!(grip === 'whole' ? props.canMove?.(item) : props.canResize?.(item))) return;
      end();
      gesture.current = new AbortController();
      const { signal } = gesture.current;
      const track = currentTarget.parentElement!;
      const rows = track.closest('tbody')!;
      const before = props.span(item, line.row);
      const first: HeldItem<Item> = {
        item,
        grip,
        from: line.index,
        target: line.index,
        before,
        to: before,
        placed,
        isByKey: false,
      };
      /** Among the rows, which scroll. */
      const within = ({ x, y }: Point) => {
        const { left, top } = rows.getBoundingClientRect();
        return { x: x - left, y: y - top };
      };
      let start = 0;
      let at: Point = { x: 0, y: 0 };
      let grabbed = at;
      const scroll = () => {
        const { left, right, top, bottom } = scroller.current!.getBoundingClientRect();
        const x = towardsEdge(at.x, grabbed.x, left, right, innerWidth);
        const y = towardsEdge(at.y, grabbed.y, top, bottom, innerHeight);
        possiblyScroll(x, y, [scroller.current!]);
      };
      const show = () => {
        const { held: one } = latest.current;
        if (!one) return;
        const { x, y } = within(at);
        const index = grip === 'whole' ? lineIndexAt(latest.current.lines, y) : line.index;
        const by = ((x - start) / track.clientWidth) * minutesIn(latest.current.props.window);
        pull(one, first, by, takes(one, index) ? index : undefined);
      };
      followPointer(nativeEvent, {
        signal,
        touchDelay,
        grab: (point) => {
          at = point;
          grabbed = point;
          // Also while it rests at an edge.
          const scrolling = setInterval(scroll, 80);
          signal.addEventListener('abort', () => clearInterval(scrolling));
          start = within(point).x;
          // A finger sees that it has got hold of it.
          if (!('button' in nativeEvent)) hold(first);
        },
        move: (point) => {
          at = point;
          if (!latest.current.held) hold(first);
          scroll();
          show();
        },
        release: drop,
        cancel: end,
      });
      scroller.current!.addEventListener('scroll', show, { signal, passive: true });
    },
    [drop, end, hold, pull, scroller, takes],
  );

  /** The focus goes along with what the keyboard has moved. */
  const followed = useRef<string>(undefined);
  useLayoutEffect(() => {
    if (followed.current === undefined) return;
    const item = scroller.current!.querySelector<HTMLElement>(
      `[data-item="${CSS.escape(followed.current)}"]`,
    );
    if (!item) return;
    followed.current = undefined;
    if (item !== document.activeElement) item.focus();
  });

  const grabByKey = (event: KeyboardEvent) => {
    const button = (event.target as Element).closest<HTMLElement>('[data-movable]');
    if (event.key !== ' ' || !button) return false;
    event.preventDefault();
    const line = lines[Number(button.closest<HTMLElement>('[data-line]')!.dataset['line'])]!;
    const placed = line.placed.find(
      ({ item }) => String(props.itemKey(item)) === button.dataset['item'],
    )!;
    const before = props.span(placed.item, line.row);
    hold({
      item: placed.item,
      grip: 'whole',
      from: line.index,
      target: line.index,
      before,
      to: before,
      placed,
      isByKey: true,
    });
    announce(text('schedule.grid.held'));
    return true;
  };

  /**
   * Space takes an item and puts it down, the arrows move it, with Shift its end. Whether the key
   * was meant for this.
   */
  const moveByKey = (event: KeyboardEvent): boolean => {
    if (!held) return grabByKey(event);
    const { key, shiftKey } = event;
    if (!held.isByKey || key === 'Tab') return false;
    event.preventDefault();
    event.stopPropagation();
    if (key === 'Escape') {
      end();
      announce(text('schedule.grid.back'));
    } else if (key === ' ' || key === 'Enter') {
      followed.current = String(props.itemKey(held.item));
      drop();
    } else if (key === 'ArrowLeft' || key === 'ArrowRight') {
      const grip =
        shiftKey && props.step < minutesPerDay && props.canResize?.(held.item) ? 'end' : 'whole';
      pull({ ...held, grip }, held, key === 'ArrowLeft' ? -props.step : props.step, held.target);
    } else if (key === 'ArrowUp' || key === 'ArrowDown') {
      const by = key === 'ArrowUp' ? -1 : 1;
      let index = held.target! + by;
      while (lines[index] && !takes(held, index)) index += by;
      if (lines[index]) pull(held, held, 0, index);
    }
    const now = latest.current.held;
    if (now && now !== held) {
      const line = lines[now.target!]!;
      scrollTo(scroller.current!, line);
      announce(
        [now.target !== held.target && props.rowName?.(line.row), props.timesText(now.to, line.row)]
          .filter(Boolean)
          .join(', '),
      );
    }
    return true;
  };
  const giveUp = () => {
    if (held?.isByKey) end();
  };
  return { held, press, moveByKey, giveUp };
}
