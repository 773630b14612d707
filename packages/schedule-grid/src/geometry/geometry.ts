import { addDays, type Day } from '@vandrel/core/day';
import { clamp } from 'es-toolkit';

/**
 * Minutes from the start of the window, in local clock time. Each day has 1440, even when daylight
 * saving time begins or ends.
 */
export type Minutes = number;

export interface MinuteRange {
  from: Minutes;
  to: Minutes;
}

/** The visible period. */
export interface TimeWindow {
  /** The day that is shown. Parts of the previous or next day can also be visible. */
  day: Day;
  /** The first visible hour, relative to midnight of `day`. -4 is 8 p.m. on the previous day. */
  startHour: number;
  /**
   * The visible hours. 168 is a week, in which each item covers the whole day on which it starts.
   */
  hours: 12 | 14 | 24 | 168;
}

/** Start and end of an item in local time without a time zone, such as "2026-03-05T08:00:00". */
export interface TimeSpan {
  start: string;
  end: string;
}

/** An item's position in the window. Parts outside of the window are cut off. */
export interface PlacedItem<Item> extends MinuteRange {
  item: Item;
  cutStart: boolean;
  cutEnd: boolean;
  /**
   * The line within the row, from 0. Overlapping items are on different lines; the first item in
   * the list gets the upper one.
   */
  lane: number;
}

export const minutesPerDay = 1440;
const week = 168;

const minutesOf = (time: string): number => Date.parse(`${time.slice(0, 19)}Z`) / 60_000;
const timeOf = (minutes: number): string => new Date(minutes * 60_000).toISOString().slice(0, 19);
const startOf = ({ day, startHour }: TimeWindow): number =>
  minutesOf(`${day}T00:00:00`) + startHour * 60;

export const minutesIn = ({ hours }: TimeWindow): Minutes => hours * 60;
export const minutesIntoWindow = (time: string, window: TimeWindow): Minutes =>
  minutesOf(time) - startOf(window);
export const timeAt = (minutes: Minutes, window: TimeWindow): string =>
  timeOf(startOf(window) + minutes);

const shifted = ({ start, end }: TimeSpan, minutes: Minutes): TimeSpan => ({
  start: timeOf(minutesOf(start) + minutes),
  end: timeOf(minutesOf(end) + minutes),
});

export const isSameSpan = (a: TimeSpan, b: TimeSpan): boolean =>
  minutesOf(a.start) === minutesOf(b.start) && minutesOf(a.end) === minutesOf(b.end);

export function placeItems<Item>(
  items: readonly Item[],
  span: (item: Item) => TimeSpan,
  window: TimeWindow,
): PlacedItem<Item>[] {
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
    const visible = { from: Math.max(0, whole.from), to: Math.min(length, whole.to) };
    const isFree = (taken: readonly MinuteRange[]) =>
      taken.every(({ from, to }) => to <= visible.from || from >= visible.to);
    const freeLane = lanes.findIndex(isFree);
    const lane = freeLane < 0 ? lanes.length : freeLane;
    lanes[lane] ??= [];
    lanes[lane].push(visible);
    return [{ item, ...visible, cutStart: whole.from < 0, cutEnd: whole.to > length, lane }];
  });
}

/** Returns the free periods of a row. In a week, these are whole days. */
export function freeRanges(placed: readonly MinuteRange[], window: TimeWindow): MinuteRange[] {
  const length = minutesIn(window);
  if (window.hours === week) {
    const days = Array.from({ length: 7 }, (_, index) => ({
      from: index * minutesPerDay,
      to: (index + 1) * minutesPerDay,
    }));
    return days.filter(({ from }) => !placed.some((one) => one.from === from));
  }
  const freePeriods: MinuteRange[] = [];
  let coveredUntil = 0;
  for (const { from, to } of placed.toSorted((a, b) => a.from - b.from)) {
    if (from > coveredUntil) freePeriods.push({ from: coveredUntil, to: from });
    coveredUntil = Math.max(coveredUntil, to);
  }
  if (coveredUntil < length) freePeriods.push({ from: coveredUntil, to: length });
  return freePeriods;
}

/** Moves the window by a number of hours. `day` becomes the day in the middle of the window. */
export function moveWindow(window: TimeWindow, hours: number): TimeWindow {
  if (window.hours === week) return { ...window, day: addDays(window.day, hours / 24) };
  const startHour = window.startHour + hours;
  const middleHour = startHour + window.hours / 2;
  const days = Math.floor(middleHour / 24);
  return { ...window, day: addDays(window.day, days), startHour: startHour - days * 24 };
}

/** The part of an item that the user moves: the whole item, or only its start or end. */
export type Grip = 'whole' | 'start' | 'end';

interface Move {
  grip: Grip;
  /** How far the item was moved. Negative for an earlier time. */
  minutes: Minutes;
  step: Minutes;
  window: TimeWindow;
}
/**
 * Returns the new time of a moved item, rounded to the nearest step. Part of the item always stays
 * visible.
 */
export function movedSpan(
  span: TimeSpan,
  { from, to }: MinuteRange,
  { grip, minutes, step, window }: Move,
): TimeSpan {
  // Doesn't round the time of an item that was only moved to another row.
  if (Math.abs(minutes) < step / 2) return span;
  const rounded = (time: Minutes) => Math.round(time / step) * step;
  const length = minutesIn(window);
  if (grip === 'start') {
    const newFrom = clamp(rounded(from + minutes), 0, to - step);
    return { ...span, start: timeAt(newFrom, window) };
  }
  if (grip === 'end') {
    const newTo = clamp(rounded(to + minutes), from + step, length);
    return { ...span, end: timeAt(newTo, window) };
  }
  const newFrom = clamp(rounded(from + minutes), from - to + step, length - step);
  return shifted(span, newFrom - from);
}
