import { dayIn } from '../clock/clock';
import { isOpen } from '../periods/periods';
import type { TimeUser } from '../records/records';
import { hasMissingPunch } from './time-card-range';
import type { TimeCardShift } from './time-cards';

/** Of a whole range: all of it is approved, something is in the way, or there is something to approve. */
export type ApprovalState = 'approved' | 'blocked' | 'open';

/** Days that are locked or closed take no part, unless the range has begun on an open one. */
export function approvalOf(shifts: readonly TimeCardShift[], user: TimeUser): ApprovalState {
  if (user.TrackAttendanceOnlyEnabled) return 'open';
  const isOnOpenDay = (shift: TimeCardShift) => isOpen(dayIn(shift.ApplyToDate), user);
  const counted = shifts[0] && !isOnOpenDay(shifts[0]) ? shifts.filter(isOnOpenDay) : shifts;
  if (counted.some(hasMissingPunch)) return 'blocked';
  const running = new Set(counted.filter((shift) => shift.RoundedDateTimeOut === '').map((shift) => shift.ApplyToDate));
  if (running.size > 0) return shifts.some((shift) => !shift.EmpApprovedDay && !running.has(shift.ApplyToDate)) ? 'open' : 'blocked';
  return counted.every((shift) => shift.EmpApprovedDay) ? 'approved' : 'open';
}

/** What an approval, or taking it back, has to name: nothing that stands so already, still runs or can no longer be changed. */
export const approvalIdsToChange = (shifts: readonly TimeCardShift[], isApproved: boolean, user: TimeUser): number[] => {
  const running = new Set(shifts.filter((shift) => shift.RoundedDateTimeOut === '').map((shift) => shift.ApplyToDate));
  return shifts
    .filter((shift) => shift.EmpApprovedDay !== isApproved && isOpen(dayIn(shift.ApplyToDate), user))
    .filter((shift) => !isApproved || user.TrackAttendanceOnlyEnabled || !running.has(shift.ApplyToDate))
    .map((shift) => shift.TimeSlicePostID);
};
