import type { TimeSpan } from '@vandrel/schedule-grid/geometry';
import { midnightWallClock } from '@vandrel/time/clock';
import { laterBy, secondsBetween } from '@vandrel/time/periods';
import type { Seconds, WallClock, WorkDetails } from '@vandrel/time/records';
import type { TemplateShift, TemplateShiftDetail } from '@vandrel/time/schedule';
import { hasValidSegments, paidAndUnpaidSecondsOf } from '@vandrel/time/segments';
import { workDetailsOfLevels } from '@vandrel/time/shift-entry';
import { partition, range, sortBy, sumBy } from 'es-toolkit';
import { daysOf, type Template, templateShiftEntryOf, unpaid } from '../shifts/template-shift';

/** The part of a shift on one day of its template. A night shift has two. */
export interface TemplateShiftPiece extends TimeSpan {
  key: string;
  shift: TemplateShift;
  /** Counted from 1. */
  day: number;
  /** Meals and breaks. */
  pauses: readonly TimeSpan[];
  /** Each transfer lasts until the next one, or until the end of the shift. */
  transfers: readonly TransferSpan[];
}
/** Work at another place than the one where the shift begins. */
interface TransferSpan extends TimeSpan {
  details: WorkDetails;
}

/**
 * All rows use the hours of this one day. Whatever is before or after it appears in the row above
 * or below.
 */
export const rowDay = '2000-01-02';
const dayLength = 1440;

type TemplateLength = Pick<Template, 'NoOfDays'>;
/** Returns a time of the template in minutes since the start of its first day. */
const minutesIn = (day: number, time: WallClock) =>
  (day - 1) * dayLength + Number(time.slice(11, 13)) * 60 + Number(time.slice(14, 16));

/** Returns the span as it appears in the row of this day. `day` is counted from 0. */
function inRow<Span extends { start: number; end: number }>(span: Span, day: number) {
  const timeOf = (minutes: number) =>
    laterBy((minutes - day * dayLength) * 60, midnightWallClock(rowDay));
  return { ...span, start: timeOf(span.start), end: timeOf(span.end) };
}

export const piecesOf = (
  shifts: readonly TemplateShift[],
  template: TemplateLength,
): TemplateShiftPiece[] => shifts.flatMap((shift) => piecesOfShift(shift, template));

function piecesOfShift(shift: TemplateShift, { NoOfDays }: TemplateLength): TemplateShiftPiece[] {
  const templateLength = NoOfDays * dayLength;
  const start = minutesIn(shift.DayIndexIn, shift.ShiftStartDate);
  const lastMinute = minutesIn(shift.DayIndexOut, shift.ShiftEndDate);
  // A shift that ends before it begins continues when the template starts again.
  const end = lastMinute <= start ? lastMinute + templateLength : lastMinute;
  const minutesInShift = (day: number, time: WallClock) => {
    const minutes = minutesIn(day, time);
    return minutes < start ? minutes + templateLength : minutes;
  };
  const [transferDetails, pauseDetails] = partition(
    shift.ShiftDetails,
    ({ PayType }) => PayType === 'Transfer',
  );
  const pauses = pauseDetails.map((one) => ({
    start: minutesInShift(one.DayIndexIn, one.ShiftDetailStartDate),
    end: minutesInShift(one.DayIndexOut, one.ShiftDetailEndDate),
  }));
  const transferStarts = transferDetails.map((one) => ({
    start: minutesInShift(one.DayIndexIn, one.ShiftDetailStartDate),
    details: workDetailsOfLevels(one),
  }));
  const transfers = sortBy(transferStarts, ['start']).map((one, index, all) => ({
    ...one,
    end: all[index + 1]?.start ?? end,
  }));
  const days = range(Math.floor(start / dayLength), Math.ceil(end / dayLength));
  return days.map((day) => ({
    ...inRow({ start, end }, day),
    key: `${shift.ShiftID}-${day}`,
    shift,
    day: (day % NoOfDays) + 1,
    pauses: pauses.map((pause) => inRow(pause, day)),
    transfers: transfers.map((transfer) => inRow(transfer, day)),
  }));
}

/** Returns the planned time of the whole template, without meals and breaks. */
export const paidSecondsIn = (shifts: readonly TemplateShift[], template: Template): Seconds =>
  sumBy(shifts, (shift) => {
    const entry = templateShiftEntryOf(daysOf(template), shift);
    return paidAndUnpaidSecondsOf(entry, unpaid).paid;
  });

interface TemplateTime {
  /** Counted from 1. */
  day: number;
  time: WallClock;
}
/** Moves a time by a number of minutes. After the last day comes the first one, and the reverse. */
function moveTime(
  { day, time }: TemplateTime,
  by: number,
  { NoOfDays }: TemplateLength,
): TemplateTime {
  const days = Math.floor((minutesIn(day, time) + by) / dayLength);
  const dayInTemplate = ((days % NoOfDays) + NoOfDays) % NoOfDays;
  return { day: dayInTemplate + 1, time: laterBy(by * 60, time) };
}

/**
 * Returns the shift after the user has moved or stretched one of its pieces. If the whole shift is
 * moved, its meals and transfers move with it.
 */
export function withPieceMoved(
  { shift, day, start, end }: TemplateShiftPiece,
  to: TimeSpan & { day: number },
  template: TemplateLength,
): TemplateShift {
  const minutesOfDays = (to.day - day) * dayLength;
  const byStart = secondsBetween(start, to.start) / 60 + minutesOfDays;
  const byEnd = secondsBetween(end, to.end) / 60 + minutesOfDays;
  const shiftStart = { day: shift.DayIndexIn, time: shift.ShiftStartDate };
  const shiftEnd = { day: shift.DayIndexOut, time: shift.ShiftEndDate };
  const newStart = moveTime(shiftStart, byStart, template);
  const newEnd = moveTime(shiftEnd, byEnd, template);
  const isWholeShiftMoved = byStart === byEnd;
  const byDetails = isWholeShiftMoved ? byStart : 0;
  return {
    ...shift,
    DayIndexIn: newStart.day,
    ShiftStartDate: newStart.time,
    DayIndexOut: newEnd.day,
    ShiftEndDate: newEnd.time,
    ShiftDetails: shift.ShiftDetails.map((one) => withDetailMoved(one, byDetails, template)),
  };
}
function withDetailMoved(
  detail: TemplateShiftDetail,
  by: number,
  template: TemplateLength,
): TemplateShiftDetail {
  const start = { day: detail.DayIndexIn, time: detail.ShiftDetailStartDate };
  const end = { day: detail.DayIndexOut, time: detail.ShiftDetailEndDate };
  const newStart = moveTime(start, by, template);
  const newEnd = moveTime(end, by, template);
  return {
    ...detail,
    DayIndexIn: newStart.day,
    ShiftDetailStartDate: newStart.time,
    DayIndexOut: newEnd.day,
    ShiftDetailEndDate: newEnd.time,
  };
}

/** Returns the shift with the day and times of `other`. */
export function withDayAndTimesOf(
  shift: TemplateShift,
  other: TemplateShift,
  template: TemplateLength,
): TemplateShift {
  const [piece] = piecesOf([shift], template);
  const [otherPiece] = piecesOf([other], template);
  return withPieceMoved(piece!, otherPiece!, template);
}

/**
 * Returns true if all meals, breaks and transfers are within the shift. They may not be after the
 * shift was shortened.
 */
export const hasValidTemplateSegments = (shift: TemplateShift, template: Template): boolean =>
  hasValidSegments(templateShiftEntryOf(daysOf(template), shift));
