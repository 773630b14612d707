import type { Day } from '@vandrel/core/day';
import { dayIn } from '@vandrel/time/clock';
import type { EmployeeCalendar, PlannedShift, ScheduleDetail } from '@vandrel/time/operations';
import type { WallClock, WithOptionalTimes } from '@vandrel/time/records';
import { daysOf, shiftCalendarEntries, timeOffCalendarEntries } from '@vandrel/time/schedules';
import { compact, uniq } from 'es-toolkit';
import { type StretchKind, stretchKindOf } from '../schedule/stretch-names';

type ItemKind = StretchKind | 'timeOff' | 'requested' | 'available';

export interface CalendarItem {
  kind: ItemKind;
  start: WallClock;
  end: WallClock;
  /** For time off, the name of its type. */
  name?: string;
}
interface DayFacts {
  holiday?: string;
  isBlackout?: boolean;
}

export interface CalendarContent {
  itemsOn(day: Day): readonly CalendarItem[];
  factsOf(day: Day): DayFacts;
  /** A description of the visible entries, for analytics. */
  description: string;
}

interface CalendarData {
  calendar: EmployeeCalendar;
  /** Whole shifts, for the month view. The week view has `stretches` instead. */
  shifts?: readonly WithOptionalTimes<PlannedShift>[];
  stretches?: readonly ScheduleDetail[];
  available?: readonly { StartDateTime?: WallClock }[];
}

export function calendarContentOf({
  calendar,
  shifts = [],
  stretches = [],
  available = [],
}: CalendarData): CalendarContent {
  const {
    BlackOutDates = [],
    Holidays = [],
    TimeOffApprovals = [],
    TimeOffRequests = [],
  } = calendar;
  const items = new Map<Day, CalendarItem[]>();
  const add = (day: Day, item: CalendarItem) => items.set(day, [...(items.get(day) ?? []), item]);

  for (const { kind, start, end, name } of timeOffCalendarEntries(calendar))
    for (const day of daysOf({ start, end })) add(day, { kind, start, end, name });
  // A night shift appears on the day on which it begins. Its stretches appear on their own days.
  for (const { start, end } of shiftCalendarEntries(shifts))
    add(dayIn(start), { kind: 'work', start, end });
  for (const { PayTypeID, StartDateTime: start, EndDateTime: end } of stretches)
    for (const day of daysOf({ start, end }))
      add(day, { kind: stretchKindOf(PayTypeID) ?? 'work', start, end });
  for (const itemsOfDay of items.values())
    itemsOfDay.sort((one, other) => one.start.localeCompare(other.start));
  // Available shifts appear once a day, however many there are. They come last.
  const availableDays = uniq(compact(available.map(({ StartDateTime }) => dayIn(StartDateTime))));
  for (const day of availableDays) {
    const end = `${day}T23:59:00`;
    add(day, { kind: 'available', start: end, end });
  }

  const facts = new Map<Day, DayFacts>(
    BlackOutDates.map((date) => [dayIn(date), { isBlackout: true }]),
  );
  for (const { Date: date, Name: holiday } of Holidays)
    facts.set(dayIn(date), { ...facts.get(dayIn(date)), holiday });
  const description = [
    `${TimeOffApprovals.length} Approved Time Off Requests`,
    `${TimeOffRequests.length} Pending Time Off Requests`,
    `${BlackOutDates.length} Blackout Dates`,
    `${Holidays.length} Holiday Dates`,
    `${shifts.length + stretches.length} Shifts Displayed`,
    `${availableDays.length} Days with Available Shifts`,
  ].join(', ');
  return {
    itemsOn: (day) => items.get(day) ?? [],
    factsOf: (day) => facts.get(day) ?? {},
    description,
  };
}
