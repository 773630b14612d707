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
  const isOpen = isOpenDay(day.day, user);
  const isAtWork = isRunning(day);
  const isMissingPunches = day.state === 'error';
  const isComplete = isOpen && !isMissingPunches;
  const isReadyForApproval = !isAtWork || user.TrackAttendanceOnlyEnabled === true;
  return {
    isOpen,
    isRunning: isAtWork,
    canApprove: isComplete && isReadyForApproval && preference.TimeCardApprovalsEnabled === true,
    canAddMissingPunches: isOpen && isMissingPunches,
    canTransfer: isComplete && !isAtWork && day.shifts.some((shift) => shift.IsWorkType),
  };
}
