import { useText } from '@vandrel/framework/locale';
import type { AdminShift } from '@vandrel/time/admin-time-card';
import { displayDuration, displayTime } from '@vandrel/time/clock';
import type { InAndOut, TimePreference, UserId } from '@vandrel/time/records';
import { type PunchTextKey, punchName } from './punch-names';
import { exceptionsOf } from './statuses';

export interface ExceptionRecord {
  exceptionMessage?: string;
  exceptionIsAcknowledged?: boolean;
  /** 0 stands for an administrator. */
  exceptionAcknowledgedBy?: UserId;
}

/**
 * An entry with its times, hours and punch types as ready texts. Other screens also pass entries in
 * this form.
 */
export interface EntryRecord
  extends Partial<InAndOut<'shiftActualDateTime' | 'shiftScheduledDateTime' | 'punchType', string>>,
    Partial<InAndOut<'hasMissingPunch' | 'noShiftScheduledDateTime', boolean>>,
    Partial<
      Record<
        'hasRegularSecs' | 'hasUnpaidSecs' | 'hasOTSecs' | 'isNonWorkType' | 'hasEmployeeApproved',
        boolean
      >
    >,
    Partial<Record<'regularSecs' | 'unpaidSecs' | 'totalHours' | 'typeName', string>> {
  timeSlicePostID: number;
  overtimeDetails?: readonly { OTSecs?: string; OTName?: string }[] | null;
  exceptions?: readonly ExceptionRecord[] | null;
  laborLevels?: AdminShift['LaborLevels'];
  managerApprovals?: AdminShift['ManagerApprovals'];
  modifiers?: AdminShift['Modifiers'];
  shiftDifferentialDetails?: AdminShift['ShiftDifferentialDetails'];
  notes?: AdminShift['Notes'];
}

/** Returns a function that converts an entry of the service into an `EntryRecord`. */
export function useEntryRecordMapper(
  preference: TimePreference,
): (entry: AdminShift) => EntryRecord {
  const text = useText<PunchTextKey>();
  const time = (at: string | null | undefined) => (at ? displayTime(at, preference) : '');
  const hours = (seconds: number | undefined) => displayDuration(seconds, preference);
  const typeOf = (type: AdminShift['PunchTypeIn']) => {
    const name = punchName(type);
    return name && text(name);
  };
  return (entry) => ({
    timeSlicePostID: entry.TimeSlicePostID,
    typeName: entry.TypeName,
    isNonWorkType: !entry.IsWorkType,
    punchTypeIn: typeOf(entry.PunchTypeIn),
    punchTypeOut: typeOf(entry.PunchTypeOut),
    hasMissingPunchIn: entry.HasMissingPunchShiftInType,
    hasMissingPunchOut: entry.HasMissingPunchShiftOutType,
    shiftActualDateTimeIn: time(entry.ShiftActualDateTimeIn ?? entry.RoundedDateTimeIn),
    shiftActualDateTimeOut: time(entry.ShiftActualDateTimeOut ?? entry.RoundedDateTimeOut),
    shiftScheduledDateTimeIn: time(entry.ShiftScheduledDateTimeIn),
    shiftScheduledDateTimeOut: time(entry.ShiftScheduledDateTimeOut),
    hasEmployeeApproved: entry.EmployeeApprovalStatus,
    hasRegularSecs: entry.RegularSecs > 0,
    regularSecs: hours(entry.RegularSecs),
    hasUnpaidSecs: entry.UnpaidSecs > 0,
    unpaidSecs: hours(entry.UnpaidSecs),
    overtimeDetails: entry.OvertimeDetails?.map(({ OTSecs, OTName }) => ({
      OTSecs: hours(OTSecs),
      OTName,
    })),
    totalHours: hours(entry.DurationSecs),
    exceptions: exceptionsOf(entry).map((one) => ({
      exceptionMessage: one.ExceptionMessage,
      exceptionIsAcknowledged: one.IsAcknowledged,
      exceptionAcknowledgedBy: one.AcknowledgedBy,
    })),
    laborLevels: entry.LaborLevels,
    managerApprovals: entry.ManagerApprovals,
    modifiers: entry.Modifiers,
    shiftDifferentialDetails: entry.ShiftDifferentialDetails,
    notes: entry.Notes,
  });
}
