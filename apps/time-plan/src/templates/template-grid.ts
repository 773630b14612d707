import type { TimeSpan } from '@vandrel/schedule-grid/geometry';
import { midnight } from '@vandrel/time/clock';
import { laterBy, secondsBetween } from '@vandrel/time/periods';
import type { Seconds, WallClock, WorkDetails } from '@vandrel/time/records';
import type { TemplateShift } from '@vandrel/time/schedule';
import { hasValidSegments, paidAndUnpaidSecondsOf } from '@vandrel/time/segments';
import { workDetailsOfLevels } from '@vandrel/time/shift-entry';
import { partition, range, sortBy, sumBy } from 'es-toolkit';
import { daysOf, type Template, templateShiftEntryOf, unpaid } from '../shifts/template-shift';

/** A shift in the row of one day of its template: one over midnight stands in two. */
export interface TemplateShiftPiece extends TimeSpan {
  key: string;
  shift: TemplateShift;
  /** From 1. */
  day: number;
  /** Meals and breaks. */
  pauses: readonly TimeSpan[];
  /** Until the next one, or the end. */
  transfers: readonly TransferSpan[];
}
/** Work elsewhere than where the shift has begun. */
interface TransferSpan extends TimeSpan {
  details: WorkDetails;
}

/** All rows show the hours of one day: whatever lies before or after it is in the row above or below. */
export const rowDay = '2000-01-02';
const dayLength = 1440;

type Rounds = Pick<Template, 'NoOfDays'>;
const minutesIn = (day: number, time: WallClock) => (day - 1) * dayLength + Number(time.slice(11, 13)) * 60 + Number(time.slice(14, 16));

export function piecesOf(shifts: readonly TemplateShift[], { NoOfDays }: Rounds): TemplateShiftPiece[] {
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
    // Over the end of the template it goes on in the next round.
    const to = last <= from ? last + NoOfDays * dayLength : last;
    const inShift = (minutes: number) => (minutes < from ? minutes + NoOfDays * dayLength : minutes);
    const [moves, rests] = partition(shift.ShiftDetails, ({ PayType }) => PayType === 'Transfer');
    const pauses = rests.map((one) => ({
      start: inShift(minutesIn(one.DayIndexIn, one.ShiftDetailStartDate)),
      end: inShift(minutesIn(one.DayIndexOut, one.ShiftDetailEndDate)),
    }));
    const begun = moves.map((one) => ({
      start: inShift(minutesIn(one.DayIndexIn, one.ShiftDetailStartDate)),
      details: workDetailsOfLevels(one),
    }));
    const transfers = sortBy(begun, ['start']).map((one, at, all) => ({ ...one, end: all[at + 1]?.start ?? to }));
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

/** What is planned in one round, without meals and breaks. */
export const paidSecondsIn = (shifts: readonly TemplateShift[], template: Template): Seconds =>
  sumBy(shifts, (shift) => paidAndUnpaidSecondsOf(templateShiftEntryOf(daysOf(template), shift), unpaid).paid);

/** So many minutes later, or earlier. Before the first day comes the last one. */
function later(day: number, time: WallClock, by: number, { NoOfDays }: Rounds): [day: number, time: WallClock] {
  const days = Math.floor((minutesIn(day, time) + by) / dayLength);
  return [(((days % NoOfDays) + NoOfDays) % NoOfDays) + 1, laterBy(by * 60, time)];
}

/** The shift after one of its pieces has been put elsewhere. Moved as a whole, it takes its meals and transfers along. */
export function withPieceMoved(
  { shift, day, start, end }: TemplateShiftPiece,
  to: TimeSpan,
  toDay: number,
  template: Rounds,
): TemplateShift {
  const days = (toDay - day) * dayLength;
  const byStart = secondsBetween(start, to.start) / 60 + days;
  const byEnd = secondsBetween(end, to.end) / 60 + days;
  const [DayIndexIn, ShiftStartDate] = later(shift.DayIndexIn, shift.ShiftStartDate, byStart, template);
  const [DayIndexOut, ShiftEndDate] = later(shift.DayIndexOut, shift.ShiftEndDate, byEnd, template);
  const by = byStart === byEnd ? byStart : 0;
  const ShiftDetails = shift.ShiftDetails.map((one) => {
    const [first, ShiftDetailStartDate] = later(one.DayIndexIn, one.ShiftDetailStartDate, by, template);
    const [last, ShiftDetailEndDate] = later(one.DayIndexOut, one.ShiftDetailEndDate, by, template);
    return { ...one, DayIndexIn: first, ShiftDetailStartDate, DayIndexOut: last, ShiftDetailEndDate };
  });
  return { ...shift, DayIndexIn, ShiftStartDate, DayIndexOut, ShiftEndDate, ShiftDetails };
}

/** The shift where the other one stands. */
export function withPlaceOf(shift: TemplateShift, other: TemplateShift, template: Rounds): TemplateShift {
  const [piece] = piecesOf([shift], template);
  const [to] = piecesOf([other], template);
  return withPieceMoved(piece!, to!, to!.day, template);
}

/** A shift that was made shorter may have left them outside. */
export const hasValidTemplateSegments = (shift: TemplateShift, template: Template): boolean =>
  hasValidSegments(templateShiftEntryOf(daysOf(template), shift));
