import { mapValues } from 'es-toolkit';
import { type EntryFormat, entryFormats, payTypes } from '../codes/codes';
import type { TimePreference } from '../records/records';
import type { TimeCardShift } from '../time-cards/time-cards';

/** The fields that the employee can't change. */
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

/** For entries on a locked day. */
export const allClosed: ClosedFields = {
  in: true,
  out: true,
  hours: true,
  paytype: true,
  org: true,
  note: true,
  totalHours: true,
  delete: true,
};
/** For new entries, which can be changed freely. */
export const noneClosed: ClosedFields = mapValues(allClosed, () => false);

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
  const isInMissing = MissingPunchTypeIn !== 0;
  const isOutMissing = MissingPunchTypeOut !== 0 || TimeSlicePreIDOut === 0;
  // Punches that the service has created, not the employee.
  const isInAutomatic = shift.TransactionSourceIn === 0;
  const isOutAutomatic = shift.TransactionSourceOut === 0 && TimeSlicePreIDOut !== 0;

  const isInClosed = isLocked || (!isInMissing && (isRestricted || isInAutomatic));
  const isOutClosed = isLocked || (!isOutMissing && (isRestricted || isOutAutomatic));
  const isPlainWork =
    shift.IsWorkType && PayTypeID !== payTypes.MEAL && PayTypeID !== payTypes.BREAK;
  // The employee has entered only hours, and the service has added both punches.
  const hasOnlyHours = isPlainWork && isInAutomatic && isOutAutomatic;
  const areEnteredHoursClosed = isInClosed && isOutClosed && !hasOnlyHours;
  const areHoursClosed =
    isLocked || (format === entryFormats.HOURSENTRY ? areEnteredHoursClosed : isOutClosed);
  // If none of the entry's times can be changed, its other fields can't be changed either.
  const areTimesClosed = {
    [entryFormats.STARTSTOP]: isInClosed && isOutClosed,
    [entryFormats.HOURSENTRY]: areHoursClosed,
    [entryFormats.HOURSSTART]: isInClosed && areHoursClosed,
  }[format];
  const isClosed = isLocked || areTimesClosed || isRestricted;
  return {
    in: isInClosed,
    out: isOutClosed,
    hours: areHoursClosed,
    paytype: isClosed,
    org: isClosed,
    note: isClosed,
    totalHours: isClosed,
    delete: isClosed || MgrApprovedShift,
  };
}
