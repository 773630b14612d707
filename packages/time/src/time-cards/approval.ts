import { dayIn } from '../clock/clock';
import { isOpenDay } from '../periods/periods';
import type { TimeUser, WallClock } from '../records/records';
import { hasMissingPunch } from './time-card-range';
import type { TimeCardShift } from './time-cards';

/**
 * The approval of a whole range. `blocked`: nothing can be approved yet, for example because a
 * punch is missing.
 */
export type ApprovalState = 'approved' | 'blocked' | 'open';

/**
 * Returns the approval state of a range. If the range begins on a locked or closed day, all locked
 * and closed days are ignored.
 */
export function approvalOf(shifts: readonly TimeCardShift[], user: TimeUser): ApprovalState {
  if (user.TrackAttendanceOnlyEnabled) return 'open';
  const isOnOpenDay = (shift: TimeCardShift) => isOpenDay(dayIn(shift.ApplyToDate), user);
  const beginsClosed = shifts[0] !== undefined && !isOnOpenDay(shifts[0]);
  const countedShifts = beginsClosed ? shifts.filter(isOnOpenDay) : shifts;
  if (countedShifts.some(hasMissingPunch)) return 'blocked';
  const runningDays = runningDaysOf(countedShifts);
  if (runningDays.size > 0) {
    const canApprove = (shift: TimeCardShift) =>
      !shift.EmpApprovedDay && !runningDays.has(shift.ApplyToDate);
    return shifts.some(canApprove) ? 'open' : 'blocked';
  }
  return countedShifts.every((shift) => shift.EmpApprovedDay) ? 'approved' : 'open';
}

/** Returns the days on which the employee is still working. */
function runningDaysOf(shifts: readonly TimeCardShift[]): ReadonlySet<WallClock> {
  const runningShifts = shifts.filter((shift) => shift.RoundedDateTimeOut === '');
  return new Set(runningShifts.map((shift) => shift.ApplyToDate));
}

/**
 * Returns the ids to send when the employee approves or unapproves. Leaves out entries that already
 * have this state, and those on locked or closed days. An approval also leaves out days on which
 * the employee is still working.
 */
export function approvalIdsToChange(
  shifts: readonly TimeCardShift[],
  isApproved: boolean,
  user: TimeUser,
): number[] {
  const runningDays = runningDaysOf(shifts);
  const mustLeaveOutRunning = isApproved && !user.TrackAttendanceOnlyEnabled;
  const changedShifts = shifts.filter((shift) => {
    if (shift.EmpApprovedDay === isApproved) return false;
    if (!isOpenDay(dayIn(shift.ApplyToDate), user)) return false;
    return !(mustLeaveOutRunning && runningDays.has(shift.ApplyToDate));
  });
  return changedShifts.map((shift) => shift.TimeSlicePostID);
}
