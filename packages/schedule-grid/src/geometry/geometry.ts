import { addDays, type Day } from '@vandrel/core/day';

/** Minutes from the window's first instant, by the clock on the wall: a day has 1440, also when the clocks change. */
export type Minutes = number;

export interface Stretch {
  from: Minutes;
  to: Minutes;
}

/** What is in sight. */
export interface Window {
  /** The day that it shows. A part of the day before or after it may be in sight, too. */
  day: Day;
  /** Counted from that day's midnight: -4 is eight in the evening before. */
  startHour: number;
  /** 168 is a week, where each item lies over the whole day on which it starts. */
  hours: 12 | 14 | 24 | 168;
}

/** "2026-03-05T08:00:00", without a zone. */
export interface Span {
  start: string;
  end: string;
}

/** Within the window, cut at its edges. */
export interface Placed<Item> extends Stretch {
  item: Item;
  cutStart: boolean;
  cutEnd: boolean;
  /** The line within the row, where items overlap. Whoever comes first has the upper one. */
  lane: number;
}

export const wholeDay = 1440;
const week = 168;

const minutesOf = (time: string): number => Date.parse(`${time.slice(0, 19)}Z`) / 60_000;
const textOf = (minutes: number): string => new Date(minutes * 60_000).toISOString().slice(0, 19);
const startOf = ({ day, startHour }: Window): number => minutesOf(`${day}T00:00:00`) + startHour * 60;

export const lengthOf = ({ hours }: Window): Minutes => hours * 60;
export const minutesAt = (time: string, window: Window): Minutes => minutesOf(time) - startOf(window);
export const timeAt = (minutes: Minutes, window: Window): string => textOf(startOf(window) + minutes);

/** As long as before, so many minutes later. */
const later = ({ start, end }: Span, by: Minutes): Span => ({
  start: textOf(minutesOf(start) + by),
  end: textOf(minutesOf(end) + by),
});

export const isSame = (a: Span, b: Span): boolean => minutesOf(a.start) === minutesOf(b.start) && minutesOf(a.end) === minutesOf(b.end);

export function place<Item>(items: readonly Item[], span: (item: Item) => Span, window: Window): Placed<Item>[] {
  const length = lengthOf(window);
  const lanes: Stretch[][] = [];
  return items.flatMap((item) => {
    const { start, end } = span(item);
    const whole = { from: minutesAt(start, window), to: minutesAt(end, window) };
    if (window.hours === week) {
      whole.from = Math.floor(whole.from / wholeDay) * wholeDay;
      whole.to = whole.from + wholeDay;
    }
    if (whole.from >= length || whole.to <= 0) return [];
    const seen = { from: Math.max(0, whole.from), to: Math.min(length, whole.to) };
    const isFree = (taken: readonly Stretch[]) => taken.every(({ from, to }) => to <= seen.from || from >= seen.to);
    const found = lanes.findIndex(isFree);
    const lane = found < 0 ? lanes.push([]) - 1 : found;
    lanes[lane]!.push(seen);
    return [{ item, ...seen, cutStart: whole.from < 0, cutEnd: whole.to > length, lane }];
  });
}

/** Where nothing lies; in a week day by day. */
export function free(placed: readonly Stretch[], window: Window): Stretch[] {
  const length = lengthOf(window);
  if (window.hours === week) {
    const days = Array.from({ length: 7 }, (_, at) => ({ from: at * wholeDay, to: (at + 1) * wholeDay }));
    return days.filter(({ from }) => !placed.some((one) => one.from === from));
  }
  const found: Stretch[] = [];
  let reached = 0;
  for (const { from, to } of placed.toSorted((a, b) => a.from - b.from)) {
    if (from > reached) found.push({ from: reached, to: from });
    reached = Math.max(reached, to);
  }
  if (reached < length) found.push({ from: reached, to: length });
  return found;
}

/** So many hours on, or back. It shows the day on which its middle lies. */
export function moveWindow(window: Window, by: number): Window {
  const startHour = window.startHour + by;
  const days = Math.floor((startHour + window.hours / 2) / 24);
  return window.hours === week
    ? { ...window, day: addDays(window.day, by / 24) }
    : { ...window, day: addDays(window.day, days), startHour: startHour - days * 24 };
}

/** The ends of an item that are moved: both of them, or one. */
export type Grip = 'whole' | 'start' | 'end';

/** Where an item is when it has been moved by so many minutes, to the nearest step. A part of it stays in sight. */
export function pulled(span: Span, placed: Stretch, grip: Grip, by: Minutes, step: Minutes, window: Window): Span {
  const nearest = (minutes: Minutes) => Math.round(minutes / step) * step;
  const between = (least: Minutes, minutes: Minutes, most: Minutes) => Math.min(most, Math.max(least, minutes));
  const length = lengthOf(window);
  const { from, to } = placed;
  // What is only handed to somebody else keeps its minutes.
  if (Math.abs(by) < step / 2) return span;
  if (grip === 'start') return { ...span, start: timeAt(between(0, nearest(from + by), to - step), window) };
  if (grip === 'end') return { ...span, end: timeAt(between(from + step, nearest(to + by), length), window) };
  return later(span, between(from - to + step, nearest(from + by), length - step) - from);
}
