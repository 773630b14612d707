import { addDays, type Day, daysFrom, weekdayOf, weekStart } from '@vandrel/core/day';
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
  rowsWithTimes(shifts).map((shift) => ({
    kind: 'shift',
    id: shift.ScheduleDetailID,
    start: shift.StartDateTime,
    end: shift.EndDateTime,
    name: shift.LaborLevelName ?? '',
    ...(shift.ColorCode && { color: shift.ColorCode }),
  }));

type TimeOffEntry = CalendarEntry & { kind: 'timeOff' | 'requested' };
export function timeOffCalendarEntries({
  TimeOffApprovals = [],
  TimeOffRequests,
}: EmployeeCalendar): TimeOffEntry[] {
  const approvals = TimeOffApprovals.map((approval) => ({
    ...approval,
    StartDateTime: approval.ActualDateTimeIn,
    EndDateTime: approval.ActualDateTimeOut,
  }));
  const approved = rowsWithTimes(approvals).map(
    (approval): TimeOffEntry => ({
      kind: 'timeOff',
      id: approval.TimeSlicePostID,
      start: approval.StartDateTime,
      end: approval.EndDateTime,
      name: approval.PayTypeName ?? '',
    }),
  );
  const requested = rowsWithTimes(TimeOffRequests).map(
    (request): TimeOffEntry => ({
      kind: 'requested',
      id: request.TimeOffRequestDetailID,
      start: request.StartDateTime,
      end: request.EndDateTime,
      name: request.PayTypeName ?? '',
    }),
  );
  return [...approved, ...requested];
}

/** Returns all days that the entry is on. An entry that ends at midnight isn't on the next day. */
export function daysOf({ start, end }: Pick<CalendarEntry, 'start' | 'end'>): Day[] {
  const endsAtMidnight = end.slice(11, 19) === '00:00:00' && end > start;
  const firstDay = dayIn(start);
  const lastDay = endsAtMidnight ? addDays(dayIn(end), -1) : dayIn(end);
  return lastDay > firstDay ? daysFrom(firstDay, lastDay) : [firstDay];
}

/**
 * True if a shift begins in the same week as `day`. If the first weekday of the company is unknown,
 * shifts on a Sunday are ignored, as they may belong to the week before.
 */
export function isWeekPlanned(
  day: Day,
  shiftDays: Iterable<Day>,
  firstWeekday: number | undefined,
): boolean {
  const week = weekStart(day, firstWeekday);
  return [...shiftDays].some((shiftDay) => {
    const isWeekKnown = firstWeekday !== undefined || weekdayOf(shiftDay) > 0;
    return isWeekKnown && weekStart(shiftDay, firstWeekday) === week;
  });
}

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
  now: WallClock,
) {
  // A shift can have several entries. If one of them has begun, the whole shift is left out.
  const begunEntries = work.filter(({ StartDateTime }) => StartDateTime.slice(0, 19) < now);
  const begunShiftIds = new Set(begunEntries.map(({ ScheduleID }) => ScheduleID));
  const upcomingEntries = work.filter(
    ({ ScheduleID }) => ScheduleID && !begunShiftIds.has(ScheduleID),
  );
  const entriesByShift = groupBy(upcomingEntries, ({ ScheduleID }) => ScheduleID);
  const upcoming = Object.values(entriesByShift).map((shiftEntries): UpcomingShift => {
    const { ScheduleID, Notes } = shiftEntries[0]!;
    const startTimes = shiftEntries.map((entry) => entry.StartDateTime).sort();
    const endTimes = shiftEntries.map((entry) => entry.EndDateTime).sort();
    return { ScheduleID, StartTime: startTimes[0]!, EndTime: endTimes.at(-1)!, Notes };
  });
  const entries: DayEntry[] = [
    ...work.map((one) => ({ ...one, isWork: true })),
    ...timeOff.map((one) => ({ ...one, isWork: false })),
  ];
  return {
    dayDetails: sortBy(entries, ['StartDateTime', 'EndDateTime']),
    schedulesStartEndTimes: sortBy(upcoming, ['StartTime']),
  };
}
