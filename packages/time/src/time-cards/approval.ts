import { dayIn } from '../clock/clock';
import { isOpen } from '../periods/periods';
import type { TimeUser } from '../records/records';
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
  const isOnOpenDay = (shift: TimeCardShift) => isOpen(dayIn(shift.ApplyToDate), user);
  const counted = shifts[0] && !isOnOpenDay(shifts[0]) ? shifts.filter(isOnOpenDay) : shifts;
  if (counted.some(hasMissingPunch)) return 'blocked';
  const running = new Set(
    counted.filter((shift) => shift.RoundedDateTimeOut === '').map((shift) => shift.ApplyToDate),
  );
  if (running.size > 0)
    return shifts.some((shift) => !shift.EmpApprovedDay && !running.has(shift.ApplyToDate))
      ? 'open'
      : 'blocked';
  return counted.every((shift) => shift.EmpApprovedDay) ? 'approved' : 'open';
}

/**
 * Returns the ids to send when the employee approves or unapproves. Leaves out entries that already
 * have this state, and those on locked or closed days. An approval also leaves out days on which
 * the employee is still working.
 */
export const approvalIdsToChange = (
  shifts: readonly TimeCardShift[],
  isApproved: boolean,
  user: TimeUser,
): number[] => {
  const running = new Set(
    shifts.filter((shift) => shift.RoundedDateTimeOut === '').map((shift) => shift.ApplyToDate),
  );
  return shifts
    .filter(
      (shift) => shift.EmpApprovedDay !== isApproved && isOpen(dayIn(shift.ApplyToDate), user),
    )
    .filter(
      (shift) => !isApproved || user.TrackAttendanceOnlyEnabled || !running.has(shift.ApplyToDate),
    )
    .map((shift) => shift.TimeSlicePostID);
};
