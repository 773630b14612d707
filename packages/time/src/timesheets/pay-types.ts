import type { Day } from '@vandrel/core/day';
import { dayIn } from '../clock/clock';
import { entryFormats, entryTypes, payTypes } from '../codes/codes';
import type { TimesheetPayType, TimesheetPreferences } from './timesheets';

export type PayTypeOption = Pick<
  TimesheetPayType,
  'PayTypeID' | 'PayTypeName' | 'IsWorkType' | 'IsLLRequired'
>;

function isAllowed(
  { PayTypeID, IsWorkType, IsOvertimeType }: TimesheetPayType,
  preferences: TimesheetPreferences,
): boolean | undefined {
  const { HasRegOTEntry, EntryType, EntryFormatType, LunchAllowed, BreakAllowed } = preferences;
  if (!IsWorkType)
    return preferences.NonWorkTimeSheetSubmitEnabled && EntryType !== entryTypes.WORKONLY;
  if (!preferences.WorkTimeSheetSubmitEnabled || EntryType === entryTypes.NONWORKONLY) return false;
  if (IsOvertimeType || PayTypeID === payTypes.REGULAR) return HasRegOTEntry;
  if (PayTypeID === payTypes.MEAL) return LunchAllowed;
  if (PayTypeID === payTypes.BREAK)
    return BreakAllowed && EntryFormatType !== entryFormats.HOURSENTRY;
  return true;
}

/** Returns the kinds of time that an employee can enter on an open day. */
export const payTypesOn = (
  day: Day,
  all: readonly TimesheetPayType[],
  preferences: TimesheetPreferences,
): PayTypeOption[] =>
  all.filter((type) => {
    const isValidOnDay = dayIn(type.StartDateTime) <= day && day <= dayIn(type.EndDateTime);
    return isValidOnDay && isAllowed(type, preferences);
  });
