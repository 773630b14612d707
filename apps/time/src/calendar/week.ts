import type { Day } from '@vandrel/core/day';
import { dayIn } from '@vandrel/time/clock';
import type { CalendarItem } from './calendar-items';

/**
 * The part of an entry in the column of one day. Times are in minutes since midnight, local time.
 */
export interface CalendarItemPiece {
  item: CalendarItem;
  from: number;
  to: number;
  /** The position among overlapping entries, counted from 0. `lanes` is their number. */
  lane: number;
  lanes: number;
}

const wholeDay = 1440;
const minutesIn = (time: string) => Number(time.slice(11, 13)) * 60 + Number(time.slice(14, 16));

/** Splits entries at midnight. */
export function piecesOf(items: readonly CalendarItem[], day: Day): CalendarItemPiece[] {
  const ends: number[] = [];
  const placed = items
    .map((item) => ({
      item,
      from: dayIn(item.start) < day ? 0 : minutesIn(item.start),
      to: dayIn(item.end) > day ? wholeDay : minutesIn(item.end),
    }))
    .sort((one, other) => one.from - other.from)
    .map((piece) => {
      const free = ends.findIndex((end) => end <= piece.from);
      const lane = free < 0 ? ends.length : free;
      ends[lane] = piece.to;
      return { ...piece, lane };
    });
  return placed.map((piece) => ({ ...piece, lanes: ends.length }));
}

const fewest = 8;
/** Returns the first and the last hour that the week has to show. */
export function hourRangeOf(pieces: readonly CalendarItemPiece[]): { first: number; last: number } {
  if (pieces.length === 0) return { first: 8, last: 17 };
  const first = Math.floor(Math.min(...pieces.map(({ from }) => from)) / 60);
  const last = Math.ceil(Math.max(...pieces.map(({ to }) => to)) / 60);
  return {
    first: Math.min(first, 24 - fewest),
    last: Math.max(last, Math.min(24, first + fewest)),
  };
}
