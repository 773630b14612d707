import type { DayRange } from '@vandrel/core/day';
import { objection } from '@vandrel/framework/errors';
import { SingleEntry } from '@vandrel/framework/sent-once';
import type { Span } from '@vandrel/schedule-grid/geometry';
import type { TimeAccount } from '@vandrel/time/account';
import { dayIn, withoutZone } from '@vandrel/time/clock';
import { laterBy, secondsBetween } from '@vandrel/time/periods';
import { placed, type UserId, type WallClock } from '@vandrel/time/records';
import type { ScheduleShift, ShiftIdentity } from '@vandrel/time/schedule';
import { moveShift } from '@vandrel/time/schedule-client';
import { shiftNow } from '@vandrel/time/shift-entry';
import { isEqual } from 'es-toolkit';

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
/**
 * Where a shift comes that was moved as it was `seen`. What others have made of its hours meanwhile stays, unless they were changed here, too.
 * None where one end was pulled, and the shift is no longer what it was.
 */
function spanFor(now: ScheduleShift, seen: ScheduleShift, to: Span): Span | undefined {
  const present = spanOf(now);
  const former = spanOf(seen);
  if (isStretched(seen, to)) return isEqual(present, former) ? to : undefined;
  const isAtItsHour = to.start.slice(10) === former.start.slice(10);
  const start = isAtItsHour ? `${dayIn(to.start)}${present.start.slice(10)}` : to.start;
  return { start, end: laterBy(secondsBetween(present.start, present.end), start) };
}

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

const changed = () => objection('vandrel.app.time.admin.schedule.changed');

/** Before it is deleted: rejects where others have moved it meanwhile, or given it to somebody else. */
export async function mustBeAsSeen(account: TimeAccount, seen: ScheduleShift, withDrafts?: boolean): Promise<void> {
  const now = await shiftNow(account, seen, withDrafts);
  if (!now || !isEqual(spanOf(now), spanOf(seen))) throw changed();
}

/** As it is stored by now, in the place where somebody has put it as it was `seen`. Rejects where others have made something else of it. */
export async function movedNow(
  account: TimeAccount,
  { UserID, ...to }: ScheduleShift,
  seen: ScheduleShift,
  withDrafts?: boolean,
): Promise<ScheduleShift> {
  const now = await shiftNow(account, seen, withDrafts);
  const span = now && spanFor(now, seen, spanOf(to));
  if (!span || !holdsItsSegments(now, span)) throw changed();
  return movedTo(now, span, UserID);
}

/** Answers how the shift is stored from now on. Only its place changes, and a lost answer is looked up. */
export async function storeMove(account: TimeAccount, shift: ScheduleShift, seen: ScheduleShift): Promise<ScheduleShift> {
  const moved = await movedNow(account, shift, seen);
  let ids: ShiftIdentity = moved;
  await new SingleEntry().send(
    async () => {
      ids = await moveShift(account, moved, moved);
    },
    async () => {
      const found = await shiftNow(account, moved);
      return found !== undefined && isEqual(spanOf(found), spanOf(moved));
    },
  );
  return { ...moved, ScheduleID: ids.ScheduleID, ScheduleDraftID: ids.ScheduleDraftID };
}
