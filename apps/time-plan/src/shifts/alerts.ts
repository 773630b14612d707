import { type Day, weekdayOf } from '@vandrel/core/day';
import { standardFormatName } from '@vandrel/core/person-name';
import { joinNames } from '@vandrel/framework/locale';
import type { AvailabilityEntry } from '@vandrel/time/availability';
import { displayTime, timeOfDay } from '@vandrel/time/clock';
import type { TimePreference } from '@vandrel/time/records';
import type { ScheduleEmployee, ScheduleShift, ShiftConflict } from '@vandrel/time/schedule';
import type { Key } from './texts/en';

/** A message about a planned shift, with the arguments of its text. */
export interface ShiftAlert {
  header?: Key;
  text: Key;
  args: readonly string[];
}

const key = 'vandrel.app.time.admin.shift';
const isAllDay = ({ StartDateTime, EndDateTime }: AvailabilityEntry) =>
  [StartDateTime, EndDateTime].every((time) => timeOfDay(time) === '00:00');

/** Returns when the employee is available on that day. Undefined if this isn't known. */
export function availabilityAlert(
  day: Day,
  { FirstName, LastName }: ScheduleEmployee,
  entries: readonly AvailabilityEntry[] | undefined,
  preference: TimePreference | undefined,
): (ShiftAlert & { type: 'OPEN' | 'SOME' | 'NONE' }) | undefined {
  if (!entries || !day) return undefined;
  const name = standardFormatName(FirstName, LastName);
  const stretches = entries.filter(({ DayIndex }) => DayIndex === weekdayOf(day));
  if (stretches.length === 0)
    return {
      type: 'NONE',
      header: `${key}.availability.none`,
      text: `${key}.availability.noneText`,
      args: [name],
    };
  const limitedStretches = stretches.filter((one) => !isAllDay(one));
  if (limitedStretches.length === 0)
    return {
      type: 'OPEN',
      header: `${key}.availability.open`,
      text: `${key}.availability.openText`,
      args: [name],
    };
  const times = limitedStretches.map(({ StartDateTime, EndDateTime }) => {
    const start = displayTime(StartDateTime, preference);
    const end = displayTime(EndDateTime, preference);
    return `${start} – ${end}`;
  });
  return {
    type: 'SOME',
    header: `${key}.availability.some`,
    text: `${key}.availability.someText`,
    args: [name, joinNames(times)],
  };
}

export function conflictAlert(
  shift: Pick<ScheduleShift, 'ScheduleID'> | undefined,
  conflicts: readonly ShiftConflict[] | undefined,
): ShiftAlert | undefined {
  const shiftConflict =
    shift && conflicts?.find(({ ScheduleID }) => ScheduleID === shift.ScheduleID);
  if (!shiftConflict) return undefined;
  const {
    UserFirstName: name = '–',
    ConflictingBreakDetails = [],
    ConflictingMealDetails = [],
    ConflictingTimeOffRequests = [],
  } = shiftConflict;
  const conflictCount =
    ConflictingBreakDetails.length +
    ConflictingMealDetails.length +
    ConflictingTimeOffRequests.length;
  if (conflictCount > 1) return { text: `${key}.conflict.several`, args: [name] };
  const [timeOff] = ConflictingTimeOffRequests;
  if (timeOff) return { text: `${key}.conflict.timeOff`, args: [name, timeOff.PayTypeName ?? '–'] };
  if (ConflictingBreakDetails.length > 0) return { text: `${key}.conflict.break`, args: [name] };
  if (ConflictingMealDetails.length > 0) return { text: `${key}.conflict.meal`, args: [name] };
  return undefined;
}
