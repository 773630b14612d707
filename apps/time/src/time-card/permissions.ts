import { isOpenDay } from '@vandrel/time/periods';
import type { DayOfRange } from '@vandrel/time/time-cards';
import type { ShownCard } from './time-card-controller';

export interface DayPermissions {
  isOpen: boolean;
  /** True if the last shift has no end yet. */
  isRunning: boolean;
  canApprove: boolean;
  canAddMissingPunches: boolean;
  /** True if the employee can add a transfer, which books a part of the day elsewhere. */
  canTransfer: boolean;
}

/** Returns true if the employee is still at work. */
export const isRunning = ({ shifts }: DayOfRange): boolean =>
  shifts.some((shift) => shift.RoundedDateTimeOut === '' && !shift.MissingPunchTypeOut);

export function permissionsFor(
  day: DayOfRange,
  { preference, user }: Pick<ShownCard, 'preference' | 'user'>,
): DayPermissions {
  const isDayOpen = isOpenDay(day.day, user);
  const isStillOn = isRunning(day);
  const isComplete = isDayOpen && day.state !== 'error';
  return {
    isOpen: isDayOpen,
    isRunning: isStillOn,
    canApprove:
      isComplete &&
      preference.TimeCardApprovalsEnabled === true &&
      (user.TrackAttendanceOnlyEnabled === true || !isStillOn),
    canAddMissingPunches: isDayOpen && day.state === 'error',
    canTransfer: isComplete && !isStillOn && day.shifts.some((shift) => shift.IsWorkType),
  };
}
