import { addDays, type Day } from '@vandrel/core/day';

/** Minutes from the window's first instant, by the clock on the wall: a day has 1440, also when the clocks change. */
export type Minutes = number;

export interface MinuteRange {
  from: Minutes;
  to: Minutes;
}

/** What is in sight. */
export interface TimeWindow {
  /** The day that it shows. A part of the day before or after it may be in sight, too. */
  day: Day;
  /** Counted from that day's midnight: -4 is eight in the evening before. */
  startHour: number;
  /** 168 is a week, where each item lies over the whole day on which it starts. */
  hours: 12 | 14 | 24 | 168;
}

/** "2026-03-05T08:00:00", without a zone. */
export interface TimeSpan {
  start: string;
  end: string;
}

/** Within the window, cut at its edges. */
export interface PlacedItem<Item> extends MinuteRange {
  item: Item;
  cutStart: boolean;
  cutEnd: boolean;
  /** The line within the row, where items overlap. Whoever comes first has the upper one. */
  lane: number;
}

export const minutesPerDay = 1440;
const week = 168;

const minutesOf = (time: string): number => Date.parse(`${time.slice(0, 19)}Z`) / 60_000;
const textOf = (minutes: number): string => new Date(minutes * 60_000).toISOString().slice(0, 19);
const startOf = ({ day, startHour }: TimeWindow): number => minutesOf(`${day}T00:00:00`) + startHour * 60;

export const minutesIn = ({ hours }: TimeWindow): Minutes => hours * 60;
export const minutesIntoWindow = (time: string, window: TimeWindow): Minutes => minutesOf(time) - startOf(window);
export const timeAt = (minutes: Minutes, window: TimeWindow): string => textOf(startOf(window) + minutes);

/** As long as before, so many minutes later. */
const later = ({ start, end }: TimeSpan, by: Minutes): TimeSpan => ({
  start: textOf(minutesOf(start) + by),
  end: textOf(minutesOf(end) + by),
});

export const isSameSpan = (a: TimeSpan, b: TimeSpan): boolean =>
  minutesOf(a.start) === minutesOf(b.start) && minutesOf(a.end) === minutesOf(b.end);

export function placeItems<Item>(items: readonly Item[], span: (item: Item) => TimeSpan, window: TimeWindow): PlacedItem<Item>[] {
  const length = minutesIn(window);
  const lanes: MinuteRange[][] = [];
  return items.flatMap((item) => {
    const { start, end } = span(item);
    const whole = { from: minutesIntoWindow(start, window), to: minutesIntoWindow(end, window) };
    if (window.hours === week) {
      whole.from = Math.floor(whole.from / minutesPerDay) * minutesPerDay;
      whole.to = whole.from + minutesPerDay;
    }
    if (whole.from >= length || whole.to <= 0) return [];
    const seen = { from: Math.max(0, whole.from), to: Math.min(length, whole.to) };
    const isFree = (taken: readonly MinuteRange[]) => taken.every(({ from, to }) => to <= seen.from || from >= seen.to);
    const found = lanes.findIndex(isFree);
    const lane = found < 0 ? lanes.push([]) - 1 : found;
    lanes[lane]!.push(seen);
    return [{ item, ...seen, cutStart: whole.from < 0, cutEnd: whole.to > length, lane }];
  });
}

/** Where nothing lies; in a week day by day. */
export function freeRanges(placed: readonly MinuteRange[], window: TimeWindow): MinuteRange[] {
  const length = minutesIn(window);
  if (window.hours === week) {
    const days = Array.from({ length: 7 }, (_, at) => ({ from: at * minutesPerDay, to: (at + 1) * minutesPerDay }));
    return days.filter(({ from }) => !placed.some((one) => one.from === from));
  }
  const found: MinuteRange[] = [];
  let reached = 0;
  for (const { from, to } of placed.toSorted((a, b) => a.from - b.from)) {
    if (from > reached) found.push({ from: reached, to: from });
    reached = Math.max(reached, to);
  }
  if (reached < length) found.push({ from: reached, to: length });
  return found;
}

/** So many hours on, or back. It shows the day on which its middle lies. */
export function moveWindow(window: TimeWindow, by: number): TimeWindow {
  const startHour = window.startHour + by;
  const days = Math.floor((startHour + window.hours / 2) / 24);
  return window.hours === week
    ? { ...window, day: addDays(window.day, by / 24) }
    : { ...window, day: addDays(window.day, days), startHour: startHour - days * 24 };
}

/** The ends of an item that are moved: both of them, or one. */
export type Grip = 'whole' | 'start' | 'end';

/** Where an item is when it has been moved by so many minutes, to the nearest step. A part of it stays in sight. */
export function movedSpan(span: TimeSpan, placed: MinuteRange, grip: Grip, by: Minutes, step: Minutes, window: TimeWindow): TimeSpan {
  const nearest = (minutes: Minutes) => Math.round(minutes / step) * step;
  const between = (least: Minutes, minutes: Minutes, most: Minutes) => Math.min(most, Math.max(least, minutes));
  const length = minutesIn(window);
  const { from, to } = placed;
  // What is only handed to somebody else keeps its minutes.
  if (Math.abs(by) < step / 2) return span;
  if (grip === 'start') return { ...span, start: timeAt(between(0, nearest(from + by), to - step), window) };
  if (grip === 'end') return { ...span, end: timeAt(between(from + step, nearest(to + by), length), window) };
  return later(span, between(from - to + step, nearest(from + by), length - step) - from);
}
