import type { TimeSpan } from '@vandrel/schedule-grid/geometry';
import { midnight } from '@vandrel/time/clock';
import { laterBy, secondsBetween } from '@vandrel/time/periods';
import type { Seconds, WallClock, WorkDetails } from '@vandrel/time/records';
import type { TemplateShift } from '@vandrel/time/schedule';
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

type Rounds = Pick<Template, 'NoOfDays'>;
const minutesIn = (day: number, time: WallClock) =>
  (day - 1) * dayLength + Number(time.slice(11, 13)) * 60 + Number(time.slice(14, 16));

export function piecesOf(
  shifts: readonly TemplateShift[],
  { NoOfDays }: Rounds,
): TemplateShiftPiece[] {
  const at = (minutes: number) => laterBy(minutes * 60, midnight(rowDay));
  const onDay =
    (day: number) =>
    <Part extends { start: number; end: number }>(part: Part) => ({
      ...part,
      start: at(part.start - day * dayLength),
      end: at(part.end - day * dayLength),
    });
  return shifts.flatMap((shift) => {
    const from = minutesIn(shift.DayIndexIn, shift.ShiftStartDate);
    const last = minutesIn(shift.DayIndexOut, shift.ShiftEndDate);
    // A shift that ends before it begins continues when the template starts again.
    const to = last <= from ? last + NoOfDays * dayLength : last;
    const inShift = (minutes: number) =>
      minutes < from ? minutes + NoOfDays * dayLength : minutes;
    const [moves, rests] = partition(shift.ShiftDetails, ({ PayType }) => PayType === 'Transfer');
    const pauses = rests.map((one) => ({
      start: inShift(minutesIn(one.DayIndexIn, one.ShiftDetailStartDate)),
      end: inShift(minutesIn(one.DayIndexOut, one.ShiftDetailEndDate)),
    }));
    const begun = moves.map((one) => ({
      start: inShift(minutesIn(one.DayIndexIn, one.ShiftDetailStartDate)),
      details: workDetailsOfLevels(one),
    }));
    const transfers = sortBy(begun, ['start']).map((one, index, all) => ({
      ...one,
      end: all[index + 1]?.start ?? to,
    }));
    return range(Math.floor(from / dayLength), Math.ceil(to / dayLength)).map((day) => ({
      key: `${shift.ShiftID}-${day}`,
      shift,
      day: (day % NoOfDays) + 1,
      start: at(from - day * dayLength),
      end: at(to - day * dayLength),
      pauses: pauses.map(onDay(day)),
      transfers: transfers.map(onDay(day)),
    }));
  });
}

/** Returns the planned time of the whole template, without meals and breaks. */
export const paidSecondsIn = (shifts: readonly TemplateShift[], template: Template): Seconds =>
  sumBy(
    shifts,
    (shift) => paidAndUnpaidSecondsOf(templateShiftEntryOf(daysOf(template), shift), unpaid).paid,
  );

/** Moves a time by a number of minutes. After the last day comes the first one, and the reverse. */
function later(
  day: number,
  time: WallClock,
  by: number,
  { NoOfDays }: Rounds,
): [day: number, time: WallClock] {
  const days = Math.floor((minutesIn(day, time) + by) / dayLength);
  return [(((days % NoOfDays) + NoOfDays) % NoOfDays) + 1, laterBy(by * 60, time)];
}

/**
 * Returns the shift after the user has moved or stretched one of its pieces. If the whole shift is
 * moved, its meals and transfers move with it.
 */
export function withPieceMoved(
  { shift, day, start, end }: TemplateShiftPiece,
  to: TimeSpan,
  toDay: number,
  template: Rounds,
): TemplateShift {
  const days = (toDay - day) * dayLength;
  const byStart = secondsBetween(start, to.start) / 60 + days;
  const byEnd = secondsBetween(end, to.end) / 60 + days;
  const [DayIndexIn, ShiftStartDate] = later(
    shift.DayIndexIn,
    shift.ShiftStartDate,
    byStart,
    template,
  );
  const [DayIndexOut, ShiftEndDate] = later(shift.DayIndexOut, shift.ShiftEndDate, byEnd, template);
  const by = byStart === byEnd ? byStart : 0;
  const ShiftDetails = shift.ShiftDetails.map((one) => {
    const [first, ShiftDetailStartDate] = later(
      one.DayIndexIn,
      one.ShiftDetailStartDate,
      by,
      template,
    );
    const [last, ShiftDetailEndDate] = later(one.DayIndexOut, one.ShiftDetailEndDate, by, template);
    return {
      ...one,
      DayIndexIn: first,
      ShiftDetailStartDate,
      DayIndexOut: last,
      ShiftDetailEndDate,
    };
  });
  return { ...shift, DayIndexIn, ShiftStartDate, DayIndexOut, ShiftEndDate, ShiftDetails };
}

/** Returns the shift with the day and times of `other`. */
export function withPlaceOf(
  shift: TemplateShift,
  other: TemplateShift,
  template: Rounds,
): TemplateShift {
  const [piece] = piecesOf([shift], template);
  const [to] = piecesOf([other], template);
  return withPieceMoved(piece!, to!, to!.day, template);
}

/**
 * Returns true if all meals, breaks and transfers are within the shift. They may not be after the
 * shift was shortened.
 */
export const hasValidTemplateSegments = (shift: TemplateShift, template: Template): boolean =>
  hasValidSegments(templateShiftEntryOf(daysOf(template), shift));
