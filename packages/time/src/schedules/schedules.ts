import { addDays, type Day, weekdayOf, weekStart } from '@vandrel/core/day';
import { groupBy, sortBy } from 'es-toolkit';
import { dayIn } from '../clock/clock';
import type { EmployeeCalendar, PlannedShift, ScheduleDetail } from '../operations/operations';
import { rowsWithTimes, type WallClock, type WithOptionalTimes } from '../records/records';

export interface CalendarEntry {
  kind: 'shift' | 'timeOff' | 'requested';
  id: number;
  start: WallClock;
  end: WallClock;
  /** The kind of time off, such as vacation. For a shift, the name of its unit, if it has one. */
  name: string;
  /** The color of the unit. */
  color?: string;
}

export const shiftCalendarEntries = (
  shifts: readonly WithOptionalTimes<PlannedShift>[],
): CalendarEntry[] =>
  rowsWithTimes(shifts).map(
    ({
      ScheduleDetailID: id,
      StartDateTime: start,
      EndDateTime: end,
      LaborLevelName: name = '',
      ColorCode,
    }) => ({
      kind: 'shift',
      id,
      start,
      end,
      name,
      ...(ColorCode && { color: ColorCode }),
    }),
  );

type TimeOffPlan = CalendarEntry & { kind: 'timeOff' | 'requested' };
export const timeOffCalendarEntries = ({
  TimeOffApprovals = [],
  TimeOffRequests,
}: EmployeeCalendar): TimeOffPlan[] => [
  ...rowsWithTimes(
    TimeOffApprovals.map((one) => ({
      ...one,
      StartDateTime: one.ActualDateTimeIn,
      EndDateTime: one.ActualDateTimeOut,
    })),
  ).map(
    ({
      TimeSlicePostID: id,
      StartDateTime: start,
      EndDateTime: end,
      PayTypeName: name = '',
    }): TimeOffPlan => ({
      kind: 'timeOff',
      id,
      start,
      end,
      name,
    }),
  ),
  ...rowsWithTimes(TimeOffRequests).map(
    ({
      TimeOffRequestDetailID: id,
      StartDateTime: start,
      EndDateTime: end,
      PayTypeName: name = '',
    }): TimeOffPlan => ({
      kind: 'requested',
      id,
      start,
      end,
      name,
    }),
  ),
];

/** Returns all days that the entry is on. An entry that ends at midnight isn't on the next day. */
export function daysOf({ start, end }: Pick<CalendarEntry, 'start' | 'end'>): Day[] {
  const last =
    end.slice(11, 19) === '00:00:00' && end > start ? addDays(dayIn(end), -1) : dayIn(end);
  const days = [dayIn(start)];
  while (days.at(-1)! < last) days.push(addDays(days.at(-1)!, 1));
  return days;
}

/**
 * True if a shift begins in the same week as `day`. `days` are the days on which shifts begin. If
 * the first weekday of the company is unknown, shifts on a Sunday are ignored, as they may belong
 * to the week before.
 */
export const isWeekPlanned = (
  day: Day,
  days: Iterable<Day>,
  firstDay: number | undefined,
): boolean =>
  [...days].some(
    (one) =>
      weekStart(one, firstDay) === weekStart(day, firstDay) &&
      (firstDay !== undefined || weekdayOf(one) > 0),
  );

export interface UpcomingShift {
  ScheduleID: number;
  StartTime: WallClock;
  EndTime: WallClock;
  Notes: string | undefined;
}

export interface DayEntry extends ScheduleDetail {
  isWork: boolean;
}
/**
 * Returns the entries of one day in order, and the shifts that the employee can still offer to
 * colleagues.
 */
export function dayEntriesOf(
  work: readonly ScheduleDetail[],
  timeOff: readonly ScheduleDetail[],
  currentDate: WallClock,
) {
  // Leaves out shifts that have already begun, even if a part of them is still to come.
  const begun = new Set(
    work
      .filter(({ StartDateTime }) => StartDateTime.slice(0, 19) < currentDate)
      .map((entry) => entry.ScheduleID),
  );
  const shifts = work.filter((entry) => entry.ScheduleID && !begun.has(entry.ScheduleID));
  const upcoming = Object.values(groupBy(shifts, ({ ScheduleID }) => ScheduleID)).map(
    (stretches): UpcomingShift => ({
      ScheduleID: stretches[0]!.ScheduleID,
      StartTime: stretches.map((one) => one.StartDateTime).sort()[0]!,
      EndTime: stretches
        .map((one) => one.EndDateTime)
        .sort()
        .at(-1)!,
      Notes: stretches[0]!.Notes,
    }),
  );
  const entries: DayEntry[] = [
    ...work.map((one) => ({ ...one, isWork: true })),
    ...timeOff.map((one) => ({ ...one, isWork: false })),
  ];
  return {
    dayDetails: sortBy(entries, ['StartDateTime', 'EndDateTime']),
    schedulesStartEndTimes: sortBy(upcoming, ['StartTime']),
  };
}
