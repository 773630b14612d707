import type { DayRange } from '@vandrel/core/day';
import { objection } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import type { TimeSpan } from '@vandrel/schedule-grid/geometry';
import type { TimeAccount } from '@vandrel/time/account';
import { dayIn, withoutZone } from '@vandrel/time/clock';
import { laterBy, secondsBetween } from '@vandrel/time/periods';
import { rowsWithTimes, type UserId, type WallClock } from '@vandrel/time/records';
import type { ScheduleShift, ShiftIdentity } from '@vandrel/time/schedule';
import { moveShift } from '@vandrel/time/schedule-client';
import { readCurrentShift } from '@vandrel/time/shift-entry';
import { isEqual } from 'es-toolkit';

export const beginsOn = ({ from, to }: DayRange, start: WallClock): boolean =>
  from <= dayIn(start) && dayIn(start) <= to;

export const spanOf = ({
  StartDateTime,
  EndDateTime,
}: Pick<ScheduleShift, 'StartDateTime' | 'EndDateTime'>): TimeSpan => ({
  start: withoutZone(StartDateTime),
  end: withoutZone(EndDateTime),
});
function isStretched(shift: ScheduleShift, to: TimeSpan): boolean {
  const { start, end } = spanOf(shift);
  return secondsBetween(start, end) !== secondsBetween(to.start, to.end);
}
/**
 * Returns the new times of a shift that the user has moved. If a colleague has changed its hours
 * meanwhile, they are kept, unless the user has changed them as well. Undefined if the user has
 * stretched a shift that a colleague has changed.
 */
function spanFor(
  storedShift: ScheduleShift,
  seenShift: ScheduleShift,
  to: TimeSpan,
): TimeSpan | undefined {
  const storedSpan = spanOf(storedShift);
  const seenSpan = spanOf(seenShift);
  if (isStretched(seenShift, to)) return isEqual(storedSpan, seenSpan) ? to : undefined;
  const isAtSameHour = to.start.slice(10) === seenSpan.start.slice(10);
  const start = isAtSameHour ? `${dayIn(to.start)}${storedSpan.start.slice(10)}` : to.start;
  return { start, end: laterBy(secondsBetween(storedSpan.start, storedSpan.end), start) };
}

/** Returns true if all meals, breaks and transfers are still within the shift. */
export function hasValidSegmentsAfterMove(shift: ScheduleShift, to: TimeSpan): boolean {
  // Otherwise, they move with the shift.
  if (!isStretched(shift, to)) return true;
  const segments = rowsWithTimes(shift.WorkerScheduleDetailList).map(spanOf);
  return segments.every(({ start, end }) => to.start <= start && start < to.end && end <= to.end);
}

/**
 * Returns the moved shift. Its meals, breaks and transfers move with it, but stay in place if the
 * shift is only stretched.
 */
export function asMovedTo(shift: ScheduleShift, to: TimeSpan, UserID: UserId): ScheduleShift {
  const by = isStretched(shift, to) ? 0 : secondsBetween(spanOf(shift).start, to.start);
  const later = (time: WallClock) => laterBy(by, time);
  return {
    ...shift,
    UserID,
    StartDateTime: to.start,
    EndDateTime: to.end,
    WorkerScheduleDetailList: rowsWithTimes(shift.WorkerScheduleDetailList).map((segment) => ({
      ...segment,
      StartDateTime: later(segment.StartDateTime),
      EndDateTime: later(segment.EndDateTime),
    })),
  };
}

const changedElsewhere = () => objection('vandrel.app.time.admin.schedule.changed');

/**
 * Throws if a colleague has moved the shift, given it to another employee or deleted it. Call this
 * before deleting it.
 */
export async function ensureShiftUnchanged(
  account: TimeAccount,
  seenShift: ScheduleShift,
  { withDrafts }: { withDrafts?: boolean } = {},
): Promise<void> {
  const storedShift = await readCurrentShift(account, seenShift, { withDrafts });
  if (!storedShift || !isEqual(spanOf(storedShift), spanOf(seenShift))) throw changedElsewhere();
}

/**
 * Returns the stored shift with the user's move applied. Throws if a colleague has made a
 * conflicting change.
 */
export async function readMovedShift(
  account: TimeAccount,
  { UserID, ...to }: ScheduleShift,
  seenShift: ScheduleShift,
  { withDrafts }: { withDrafts?: boolean } = {},
): Promise<ScheduleShift> {
  const storedShift = await readCurrentShift(account, seenShift, { withDrafts });
  const span = storedShift && spanFor(storedShift, seenShift, spanOf(to));
  if (!span || !hasValidSegmentsAfterMove(storedShift, span)) throw changedElsewhere();
  return asMovedTo(storedShift, span, UserID);
}

/**
 * Saves a move and returns how the shift is stored now. Only its time and employee change. If the
 * response is lost, checks whether the move was saved.
 */
export async function storeMove(
  account: TimeAccount,
  shift: ScheduleShift,
  seenShift: ScheduleShift,
): Promise<ScheduleShift> {
  const movedShift = await readMovedShift(account, shift, seenShift);
  let ids: ShiftIdentity = movedShift;
  await new IdempotentRequest().send(
    async () => {
      ids = await moveShift(account, movedShift, movedShift);
    },
    async () => {
      const found = await readCurrentShift(account, movedShift);
      return found !== undefined && isEqual(spanOf(found), spanOf(movedShift));
    },
  );
  return { ...movedShift, ScheduleID: ids.ScheduleID, ScheduleDraftID: ids.ScheduleDraftID };
}
