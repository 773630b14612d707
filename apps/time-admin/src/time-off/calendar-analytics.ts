import { type Day, daysBetween } from '@vandrel/core/day';
import { analytics } from '@vandrel/framework/analytics';
import type { DayCounts } from './month-days';

const area = 'Time & Attendance';
const calendar = `${area}: Calendar: Time Off`;
const tag = (event: number) => `TAA:0${event}:20220317`;

const filterText = (isFiltered: boolean) => `Search / Filter Present: ${isFiltered ? 'Yes' : 'No'}`;
const summary = ({
  approved,
  approvedDays,
  pending,
  pendingDays,
  blackouts,
  holidays,
}: DayCounts) =>
  [
    `${approved} Approved Time Off Requests, `,
    `${approvedDays} Days with Approved Time off, `,
    `${pending} Pending Time Off Requests,`,
    `${pendingDays} Days with Pending time Off, `,
    `${blackouts}  Blackout Dates, `,
    `${holidays} Holiday Dates`,
  ].join('');

/** What the calendar shows when an event is sent. */
export interface CalendarFacts {
  /** Counts for the month, or for the day on a phone. */
  counts: DayCounts;
  /** For example "Mar, 2026". */
  month: string;
  isFiltered: boolean;
}
export interface DayDetails {
  groups: number;
  pending: number;
  approved: number;
  filters: readonly string[];
}

function ageOf(day: Day, today: Day): string {
  if (day === today) return 'Current Date';
  return day > today ? 'Future Date' : 'Past Date';
}
const distance = (day: Day, today: Day) => `${daysBetween(today, day)} Days from Current Date`;
const requestsIn = ({ approved, pending }: DayCounts) => approved + pending;
const moved = ({ counts, month, isFiltered }: CalendarFacts, markedDays: number) => ({
  shown: `${markedDays} Time Off Requests Displayed`,
  inside: 'Calendar',
  searchPresence: filterText(isFiltered),
  detail: month,
  summary: summary(counts),
});

/**
 * Analytics events for the time off calendar. The firm's reports expect exactly these tags and
 * dimensions.
 */
export const calendarAnalytics = analytics(
  { category: area, area, where: calendar },
  {
    show: ({ counts, month, isFiltered }: CalendarFacts, { isPhone }: { isPhone: boolean }) => {
      const period = isPhone ? 'Day' : 'Month';
      return {
        action: 'Calendar Displayed',
        category: 'Asset Load',
        label: 'Calendar',
        eventId: tag(558),
        control: 'Calendar',
        shown: `${requestsIn(counts)} Time Off Requests Displayed Per ${period}`,
        total: `${requestsIn(counts)} Time Off Requests Available Per ${period}`,
        searchPresence: filterText(isFiltered),
        detail: month,
        summary: summary(counts),
      };
    },
    /**
     * `markedDays` is the number of days in the month that are marked. `from` says whether the month
     * was in the past or future.
     */
    showToday: (
      shown: CalendarFacts,
      markedDays: number,
      from: 'Past' | 'Future' | 'Current',
      button: string,
    ) => ({
      ...moved(shown, markedDays),
      action: 'Navigate to Current Date',
      label: `From ${from} Month`,
      eventId: tag(564),
      control: 'Link',
      timeSpan: `${Number(requestsIn(shown.counts) > 0)} Days Loaded`,
      controlText: button,
    }),
    changeMonth: (shown: CalendarFacts, markedDays: number, direction: 'Next' | 'Previous') => ({
      ...moved(shown, markedDays),
      action: direction,
      label: 'Month',
      eventId: tag(563),
      control: 'Arrow',
      total: `${requestsIn(shown.counts)} Time Off Requests Available`,
    }),
    openDay: (day: Day, today: Day, { groups, pending, approved, filters }: DayDetails) => ({
      action: 'View Details',
      label: ageOf(day, today),
      eventId: tag(569),
      where: `${area}: Time Off: Calendar`,
      control: 'Calendar',
      timeSpan: distance(day, today),
      leadsTo: `${area}: Date Details`,
      shown: `${groups} Persons with Time Off Requests Displayed`,
      inside: 'Calendar Requests',
      searchPresence: filterText(filters.length > 0),
      detail: ageOf(day, today),
      previousFilters: filters.toSorted().join(', '),
      summary: `${approved} Approved Time Off Requests, ${pending} Pending Time Off Requests`,
      159: filters.length,
    }),
    openTab: {
      action: 'Sub Navigation',
      label: 'Calendar',
      eventId: tag(557),
      control: 'Tab',
      leadsTo: calendar,
      controlText: 'Time Off',
    },
    showPending: (shown: number, available: number) => ({
      action: 'Asset Displayed',
      category: 'Asset Load',
      label: 'Pending Time Off Requests',
      eventId: tag(559),
      control: 'Tile',
      shown: `${shown} Time Off Requests Displayed`,
      total: `${available} Time Off Requests Available`,
    }),
    showMorePending: (available: number, peopleShown: number, people: number) => ({
      action: 'Load More',
      label: 'Time Off Requests',
      eventId: tag(560),
      where: `${area}: Pending Requests`,
      control: 'Link',
      shown: `${peopleShown} Persons with Time Off Requests Displayed`,
      total: `${people} Persons with Time Off Requests`,
      summary: `${available} Pending Time Off Requests`,
      controlText: 'Load More',
    }),
    changeView: (previousView: string, selectedView: string) => ({
      action: 'Toggle View',
      label: selectedView,
      control: 'Button',
      leadsTo: selectedView,
      inside: previousView,
    }),
    /** Sent when the drawer of a day opens. */
    showDay: (day: Day, today: Day, { approved, pending }: DayCounts) => ({
      action: 'Date Details Displayed',
      category: 'Asset Load',
      label: ageOf(day, today),
      timeSpan: distance(day, today),
      shown: `${approved + pending} Time Off Requests Displayed`,
      summary: `${approved} Approved Time Off Requests, ${pending} Pending Time Off Requests`,
    }),
    openRequest: (
      day: Day,
      today: Day,
      { payTypeName, isPending }: { payTypeName: string; isPending: boolean },
    ) => ({
      action: 'View Time Off Request',
      label: payTypeName,
      timeSpan: distance(day, today),
      shown: '1 Time Off Requests Displayed',
      detail: ageOf(day, today),
      summary: isPending ? 'Pending' : 'Approved',
    }),
  },
);
