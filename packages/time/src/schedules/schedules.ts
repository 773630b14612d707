import { addDays, type Day } from '@vandrel/core/day';
import { groupBy, sortBy } from 'es-toolkit';
import { dayIn } from '../clock/clock';
import { eventTypes } from '../codes/codes';
import type { EmployeeCalendar, PlannedShift, ScheduleDetail } from '../operations/operations';
import { placed, rowsOf, type Unplaced, type WallClock } from '../records/records';

/** Something on somebody's calendar that has a beginning and an end. */
export interface Plan {
  id: number;
  eventType: number | undefined;
  start: WallClock;
  end: WallClock;
  /** Of time off, its kind; of a shift, the unit that it is for, if any. */
  name: string;
  /** Of the unit. */
  color?: string;
}

const { SCHEDULE, TIMEOFF_APPROVED } = eventTypes;
export const isShift = ({ eventType }: Pick<Plan, 'eventType'>): boolean => eventType === SCHEDULE;
export const isApprovedTimeOff = ({ eventType }: Pick<Plan, 'eventType'>): boolean => eventType === TIMEOFF_APPROVED;

export const shiftPlans = (shifts: readonly Unplaced<PlannedShift>[]): Plan[] =>
  placed(shifts).map(
    ({ ScheduleDetailID: id, EventType: eventType, StartDateTime: start, EndDateTime: end, LaborLevelName: name = '', ColorCode }) => ({
      id,
      eventType,
      start,
      end,
      name,
      ...(ColorCode && { color: ColorCode }),
    }),
  );

export const timeOffPlans = ({ TimeOffApprovals, TimeOffRequests }: EmployeeCalendar): Plan[] => [
  ...placed(
    rowsOf(TimeOffApprovals).map((one) => ({ ...one, StartDateTime: one.ActualDateTimeIn, EndDateTime: one.ActualDateTimeOut })),
  ).map((one) => ({
    id: one.TimeSlicePostID,
    eventType: one.EventType,
    start: one.StartDateTime,
    end: one.EndDateTime,
    name: one.PayTypeName ?? '',
  })),
  ...placed(TimeOffRequests).map((one) => ({
    id: one.TimeOffRequestDetailID,
    eventType: one.EventType,
    start: one.StartDateTime,
    end: one.EndDateTime,
    name: one.PayTypeName ?? '',
  })),
];

/** Each day that it touches. What ends at midnight doesn't touch the next one. */
export function daysOf({ start, end }: Pick<Plan, 'start' | 'end'>): Day[] {
  const last = end.slice(11, 19) === '00:00:00' && end > start ? addDays(dayIn(end), -1) : dayIn(end);
  const days = [dayIn(start)];
  while (days.at(-1)! < last) days.push(addDays(days.at(-1)!, 1));
  return days;
}

/** A shift that is still to come, of all its stretches. */
export interface UpcomingShift {
  ScheduleID: number;
  StartTime: WallClock;
  EndTime: WallClock;
  Notes: string | undefined;
}

/** The entries of one day, in their order, and which of its shifts can still be given away. */
export function readDay(entries: readonly ScheduleDetail[], currentDate: WallClock) {
  // One that has begun has stretches that are still to come: it is not given away any more.
  const begun = new Set(entries.filter(({ StartDateTime }) => StartDateTime.slice(0, 19) < currentDate).map((entry) => entry.ScheduleID));
  const shifts = entries.filter((entry) => entry.EventType === SCHEDULE && entry.ScheduleID && !begun.has(entry.ScheduleID));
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
  return { dayDetails: sortBy(entries, ['StartDateTime', 'EndDateTime']), schedulesStartEndTimes: sortBy(upcoming, ['StartTime']) };
}
