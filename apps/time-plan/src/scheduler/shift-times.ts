import type { DayRange } from '@vandrel/core/day';
import type { Span } from '@vandrel/schedule-grid/geometry';
import { dayIn, withoutZone } from '@vandrel/time/clock';
import { laterBy, secondsBetween } from '@vandrel/time/periods';
import { placed, type UserId, type WallClock } from '@vandrel/time/records';
import type { ScheduleShift } from '@vandrel/time/schedule';

/** Whether something that begins then does so on these days. */
export const beginsOn = ({ from, to }: DayRange, start: WallClock): boolean => from <= dayIn(start) && dayIn(start) <= to;

export const spanOf = ({ StartDateTime, EndDateTime }: Pick<ScheduleShift, 'StartDateTime' | 'EndDateTime'>): Span => ({
  start: withoutZone(StartDateTime),
  end: withoutZone(EndDateTime),
});
function isStretched(shift: ScheduleShift, to: Span): boolean {
  const { start, end } = spanOf(shift);
  return secondsBetween(start, end) !== secondsBetween(to.start, to.end);
}
/** Where a shift comes that was moved as it was `seen`. What others have made of its length meanwhile stays, unless that was changed here. */
export const spanFor = (now: ScheduleShift, seen: ScheduleShift, to: Span): Span =>
  isStretched(seen, to) ? to : { start: to.start, end: laterBy(secondsBetween(spanOf(now).start, spanOf(now).end), to.start) };

/** Whether all its meals, breaks and transfers still lie within it. */
export const holdsItsSegments = (shift: ScheduleShift, to: Span): boolean =>
  !isStretched(shift, to) ||
  placed(shift.WorkerScheduleDetailList)
    .map(spanOf)
    .every(({ start, end }) => to.start <= start && start < to.end && end <= to.end);

/** Its meals, breaks and transfers go along. When it is only stretched, they stay. */
export function movedTo(shift: ScheduleShift, to: Span, UserID: UserId): ScheduleShift {
  const by = isStretched(shift, to) ? 0 : secondsBetween(spanOf(shift).start, to.start);
  const later = (time: WallClock) => laterBy(by, time);
  return {
    ...shift,
    UserID,
    StartDateTime: to.start,
    EndDateTime: to.end,
    WorkerScheduleDetailList: placed(shift.WorkerScheduleDetailList).map((segment) => ({
      ...segment,
      StartDateTime: later(segment.StartDateTime),
      EndDateTime: later(segment.EndDateTime),
    })),
  };
}
