import { isOpen } from '@vandrel/time/periods';
import type { DayOfRange } from '@vandrel/time/time-cards';
import type { ShownCard } from './time-card-controller';

export interface DayPermissions {
  isOpen: boolean;
  /** It has no end yet. */
  isRunning: boolean;
  allowEmpApproval: boolean;
  allowMissingPunchEdit: boolean;
  /** To say that a part of it was worked elsewhere. */
  allowTransfer: boolean;
}

/** What its employee may do with a day. */
export function permissionsFor(day: DayOfRange, { preference, user }: Pick<ShownCard, 'preference' | 'user'>): DayPermissions {
  const isDayOpen = isOpen(day.day, user);
  const isRunning = day.shifts.some((shift) => shift.RoundedDateTimeOut === '' && !shift.MissingPunchTypeOut);
  const isComplete = isDayOpen && day.state !== 'error';
  return {
    isOpen: isDayOpen,
    isRunning,
    allowEmpApproval:
      isComplete && preference.TimeCardApprovalsEnabled === true && (user.TrackAttendanceOnlyEnabled === true || !isRunning),
    allowMissingPunchEdit: isDayOpen && day.state === 'error',
    allowTransfer: isComplete && !isRunning && day.shifts.some((shift) => shift.IsWorkType),
  };
}
