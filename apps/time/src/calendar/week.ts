import type { Day } from '@vandrel/core/day';
import { dayIn } from '@vandrel/time/clock';
import { sortBy } from 'es-toolkit';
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

/** Splits entries at midnight, and places overlapping ones side by side. */
export function piecesOf(items: readonly CalendarItem[], day: Day): CalendarItemPiece[] {
  const pieces = items.map((item) => ({
    item,
    from: dayIn(item.start) < day ? 0 : minutesIn(item.start),
    to: dayIn(item.end) > day ? wholeDay : minutesIn(item.end),
  }));
  /** The end of the last piece in each lane. */
  const laneEnds: number[] = [];
  const placedPieces = sortBy(pieces, ['from']).map((piece) => {
    const freeLane = laneEnds.findIndex((end) => end <= piece.from);
    const lane = freeLane === -1 ? laneEnds.length : freeLane;
    laneEnds[lane] = piece.to;
    return { ...piece, lane };
  });
  return placedPieces.map((piece) => ({ ...piece, lanes: laneEnds.length }));
}

const fewestHours = 8;
/** Returns the first and the last hour that the week has to show. */
export function hourRangeOf(pieces: readonly CalendarItemPiece[]): { first: number; last: number } {
  if (pieces.length === 0) return { first: 8, last: 17 };
  const first = Math.floor(Math.min(...pieces.map(({ from }) => from)) / 60);
  const last = Math.ceil(Math.max(...pieces.map(({ to }) => to)) / 60);
  return {
    first: Math.min(first, 24 - fewestHours),
    last: Math.max(last, Math.min(24, first + fewestHours)),
  };
}
