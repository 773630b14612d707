import type { Day } from '@vandrel/core/day';
import { dayIn } from '@vandrel/time/clock';
import type { CalendarItem } from './calendar-items';

/** An item as it stands in the column of a day, in minutes by the clock on the wall. */
export interface CalendarItemPiece {
  item: CalendarItem;
  from: number;
  to: number;
  /** Beside which others it stands, from 0, of how many. */
  lane: number;
  lanes: number;
}

const wholeDay = 1440;
const minutesIn = (time: string) => Number(time.slice(11, 13)) * 60 + Number(time.slice(14, 16));

/** What lasts over midnight is cut there. */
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
/** From which hour to which the week has to be drawn. */
export function hourRangeOf(pieces: readonly CalendarItemPiece[]): { first: number; last: number } {
  if (pieces.length === 0) return { first: 8, last: 17 };
  const first = Math.floor(Math.min(...pieces.map(({ from }) => from)) / 60);
  const last = Math.ceil(Math.max(...pieces.map(({ to }) => to)) / 60);
  return { first: Math.min(first, 24 - fewest), last: Math.max(last, Math.min(24, first + fewest)) };
}
