import { type EntryFormat, entryFormats, payTypes } from '../codes/codes';
import type { TimePreference } from '../records/records';
import type { TimeCardShift } from '../time-cards/time-cards';

export interface ClosedFields {
  in: boolean;
  out: boolean;
  hours: boolean;
  paytype: boolean;
  org: boolean;
  note: boolean;
  totalHours: boolean;
  delete: boolean;
}

const all = (isClosed: boolean): ClosedFields => ({
  in: isClosed,
  out: isClosed,
  hours: isClosed,
  paytype: isClosed,
  org: isClosed,
  note: isClosed,
  totalHours: isClosed,
  delete: isClosed,
});
/** For new entries, which can be changed freely. */
export const noneClosed = all(false);
/** For entries on a locked day. */
export const allClosed = all(true);

type Rules = Pick<TimePreference, 'AllowMgrApprovedPunchEdit' | 'AllowNonTimesheetPunchEdit'>;

export function closedFields(
  shift: TimeCardShift,
  format: EntryFormat,
  rules: Rules,
): ClosedFields {
  const {
    PayTypeID,
    MgrApprovedShift,
    MissingPunchTypeIn,
    MissingPunchTypeOut,
    TimeSlicePreIDOut,
  } = shift;
  const isRestricted =
    (MgrApprovedShift && !rules.AllowMgrApprovedPunchEdit) ||
    (!shift.TimeSheetSubmissionIn && !rules.AllowNonTimesheetPunchEdit) ||
    (shift.IsCallBack && PayTypeID > 0);
  const isLocked = !shift.HasTypeAccess || shift.IsLocked;
  // The service has created this punch, not the employee.
  const isInMade = shift.TransactionSourceIn === 0;
  const isOutMade = shift.TransactionSourceOut === 0 && TimeSlicePreIDOut !== 0;
  const isOutOpen = MissingPunchTypeOut !== 0 || TimeSlicePreIDOut === 0;

  const isInClosed = isLocked || (MissingPunchTypeIn === 0 && (isRestricted || isInMade));
  const isOutClosed = isLocked || (!isOutOpen && (isRestricted || isOutMade));
  const isPlainWork =
    shift.IsWorkType && PayTypeID !== payTypes.MEAL && PayTypeID !== payTypes.BREAK;
  const hasTypedHours = isPlainWork && isInMade && isOutMade;
  const hours =
    isLocked ||
    (format === entryFormats.HOURSENTRY
      ? isInClosed && isOutClosed && !hasTypedHours
      : isOutClosed);
  // If none of the entry's times can be changed, its other fields can't be changed either.
  const areTimesClosed = {
    [entryFormats.STARTSTOP]: isInClosed && isOutClosed,
    [entryFormats.HOURSENTRY]: hours,
    [entryFormats.HOURSSTART]: isInClosed && hours,
  }[format];
  const isClosed = isLocked || areTimesClosed || isRestricted;
  return {
    in: isInClosed,
    out: isOutClosed,
    hours,
    paytype: isClosed,
    org: isClosed,
    note: isClosed,
    totalHours: isClosed,
    delete: isClosed || MgrApprovedShift,
  };
}
