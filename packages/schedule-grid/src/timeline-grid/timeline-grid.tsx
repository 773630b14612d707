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
import { GridLine } from './grid-line';
import { useItemMoving } from './item-moving';
import { makeSingleTabStop, moveFocusByArrowKey } from './keyboard-focus';
import { layOutLines, lineIndexAt, scrollTo } from './line-layout';

export type { TimeSpan, TimeWindow } from '../geometry/geometry';

export interface TimelineGridProps<Row, Item> {
  /** What it shows, for a screen reader. */
  label: string;
  rows: readonly Row[];
  rowKey(row: Row): string | number;
  rowHeader(row: Row): ReactNode;
  /** Said when the keyboard has moved something into it. */
  rowName?(row: Row): string;
  /** Above the row headers. */
  corner?: ReactNode;
  /** Whoever comes first has the upper line where they overlap. */
  items(row: Row): readonly Item[];
  /** The same for as long as the item is there, also when its service gives it another id. */
  itemKey(item: Item): string | number;
  /** An item may stand in several rows, as the nights of a template do, each with its own days. */
  span(item: Item, row: Row): TimeSpan;
  window: TimeWindow;
  /** In minutes. 1440 in a week. */
  step: 15 | 30 | 60 | 1440;
  /** What stands above the window, in equal parts. */
  columns: readonly string[];
  /** The part that holds the present, where it is in sight. */
  currentColumn?: number;
  /** The times while something is moved, and those of a free place. */
  timesText(to: TimeSpan, row: Row): string;
  /** Within a button that it fills: texts and pictures. */
  render(placed: PlacedItem<Item>, row: Row): ReactNode;
  /** In pixels, where nobody has enlarged the text. */
  itemHeight?(item: Item): number;
  /** What lies behind the items. */
  background?(row: Row): readonly (MinuteRange & { kind: string })[];
  /** Lines of small print below the items, for which the row is higher. */
  notes?(row: Row): readonly (MinuteRange & { lines: readonly ReactNode[] })[];
  /** Asked before something is moved, so that the pointer tells the truth. Not given: fixed. */
  canMove?(item: Item): boolean;
  canResize?(item: Item): boolean;
  /** Whether an item of another row may be put into this one. Not given: it may not. */
  canTake?(item: Item, row: Row): boolean;
  /** The model shows it there at once, and puts it back when the service refuses. */
  onChange?(item: Item, to: TimeSpan, row: Row): void;
  /** A free place was pressed: the hour, or the day of a week. */
  onAdd?(row: Row, at: string): void;
  /** Not given: into each row. */
  canAdd?(row: Row): boolean;
  /** Of the free places of a row, for tests and automation. */
  addAutoId?(row: Row): string;
  onOpen?(item: Item, row: Row): void;
  /** Not given: each item can be opened. */
  canOpen?(item: Item): boolean;
  /** Lies over the upper end of an item, such as its menu. */
  tools?(item: Item, row: Row): ReactNode;
  /** Comes into view; another object brings it there again. */
  reveal?: { readonly row: string | number };
}

/** So far above and below what is in sight are rows drawn, in pixels. */
const spare = 224;
/** Of rows that are higher, only the items in sight are drawn. */
const tall = 300;

/**
 * Rows of what lies in time: shifts of people in a day or a week, or the days of a template. Items are moved and stretched by
 * mouse, finger and keyboard. It knows no area's records, and draws only the rows in sight.
 */
export function TimelineGrid<Row, Item>(props: TimelineGridProps<Row, Item>) {
  const { label, rows, items, span, window, itemHeight, notes, columns, currentColumn, corner, reveal } = props;
  const text = useGridText();
  const id = useId();
  const scroller = useRef<HTMLDivElement>(null);
  const [focused, setFocused] = useState<number>();
  const lines = useMemo(
    () => layOutLines(props, textScale()),
    [rows, items, span, itemHeight, notes, window.day, window.startHour, window.hours],
  );
  const seen = useSeen(scroller);
  const [first, last] = seen.map((at) => lineIndexAt(lines, at)) as [number, number];
  const { held, press, moveByKey, giveUp } = useItemMoving(props, lines, scroller);
  const adding = useAddedItemFocus(props, lines, scroller);

  // Its row may come only with the next page of them.
  const revealed = useRef<TimelineGridProps<Row, Item>['reveal']>(undefined);
  useLayoutEffect(() => {
    const line = reveal !== revealed.current && lines.find(({ key }) => key === reveal?.row);
    if (!line) return;
    revealed.current = reveal;
    scrollTo(scroller.current!, line);
  }, [reveal, lines]);

  useLayoutEffect(() => makeSingleTabStop(scroller.current!));
  const onFocus = ({ target }: FocusEvent<HTMLElement>) => {
    if (adding.follow()) return;
    makeSingleTabStop(scroller.current!, target);
    const row = target.closest<HTMLElement>('[data-line]');
    if (row) setFocused(Number(row.dataset['line']));
  };
  // The row of the focus or of a finger stays, or its keys and touches would reach nobody; so do those to which the arrow keys lead.
  const isPrinting = usePrinting();
  const isDrawn = (index: number) =>
    isPrinting || (index >= first && index <= last) || (focused !== undefined && Math.abs(index - focused) <= 1) || index === held?.from;
  const height = lines.length === 0 ? 0 : lines.at(-1)!.top + lines.at(-1)!.height;
  return (
    <div ref={scroller} className="timeline-grid">
      {held && !held.isByKey && <div className="timeline-pointer" data-held={held.target === undefined ? 'refused' : held.grip} />}
      {props.canMove && (
        <p id={id} className="sr-only">
          {text('schedule.grid.keys')}
        </p>
      )}
      <table
        // biome-ignore lint/a11y/noNoninteractiveElementToInteractiveRole: its items are walked with the arrow keys.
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
        onBlur={giveUp}
      >
        <thead>
          <tr aria-rowindex={1}>
            <td>{corner}</td>
            {columns.map((column, at) => (
              <th key={column} scope="col" data-now={at === currentColumn || undefined}>
                {column}
              </th>
            ))}
          </tr>
        </thead>
        <tbody style={{ height }}>
          {lines
            .filter(({ index }) => isDrawn(index))
            .map((line) => (
              <GridLine
                key={line.key}
                grid={props}
                line={line}
                seen={isPrinting || line.height < tall || line.index === focused || line.index === held?.from ? undefined : seen}
                held={held && (line.index === held.from || line.index === held.target) ? held : undefined}
                addText={text('schedule.grid.add')}
                press={press}
              />
            ))}
        </tbody>
      </table>
    </div>
  );
}

/** The space bar has taken the item, or put it down. */
function keepFromClicking(event: KeyboardEvent) {
  if (event.key === ' ' && (event.target as Element).matches('[data-movable]')) event.preventDefault();
}

/** From where to where rows are drawn, in pixels. */
function useSeen(scroller: RefObject<HTMLDivElement | null>): readonly [number, number] {
  const [seen, setSeen] = useState<readonly [number, number]>([0, 1000]);
  useLayoutEffect(() => {
    const element = scroller.current!;
    const look = () => {
      const { scrollTop, clientHeight } = element;
      const top = scrollTop - spare;
      const bottom = scrollTop + clientHeight + spare;
      // Others only when half of what is spare is used up.
      setSeen((old) => (Math.abs(old[0] - top) < spare / 2 && Math.abs(old[1] - bottom) < spare / 2 ? old : [top, bottom]));
    };
    look();
    const observer = new ResizeObserver(look);
    observer.observe(element);
    element.addEventListener('scroll', look, { passive: true });
    return () => {
      observer.disconnect();
      element.removeEventListener('scroll', look);
    };
  }, [scroller]);
  return seen;
}
