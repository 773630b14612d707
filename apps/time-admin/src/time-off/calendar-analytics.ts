import { type Day, daysBetween } from '@vandrel/core/day';
import { analytics } from '@vandrel/framework/analytics';
import type { DayCounts } from './month-days';

const area = 'Time & Attendance';
const calendar = `${area}: Calendar: Time Off`;
const tag = (event: number) => `TAA:0${event}:20220317`;

const narrowed = (is: boolean) => `Search / Filter Present: ${is ? 'Yes' : 'No'}`;
const summary = ({ approved, approvedDays, pending, pendingDays, blackouts, holidays }: DayCounts) =>
  [
    `${approved} Approved Time Off Requests, `,
    `${approvedDays} Days with Approved Time off, `,
    `${pending} Pending Time Off Requests,`,
    `${pendingDays} Days with Pending time Off, `,
    `${blackouts}  Blackout Dates, `,
    `${holidays} Holiday Dates`,
  ].join('');

/** What a calendar shows when something is done with it. */
export interface ShownCalendar {
  /** Of the month, or on a phone of the day. */
  counts: DayCounts;
  /** In words: "Mar, 2026". */
  month: string;
  isNarrowed: boolean;
}
export interface DayDetails {
  groups: number;
  pending: number;
  approved: number;
  /** The names of everything that it is narrowed by. */
  filters: readonly string[];
}

/** "Past Date", "Current Date", "Future Date". */
function ageOf(day: Day, today: Day): string {
  const days = daysBetween(today, day);
  return days === 0 ? 'Current Date' : days > 0 ? 'Future Date' : 'Past Date';
}
const distance = (day: Day, today: Day) => `${daysBetween(today, day)} Days from Current Date`;
const requestsIn = ({ approved, pending }: DayCounts) => approved + pending;
const moved = ({ counts, month, isNarrowed }: ShownCalendar, indicated: number) => ({
  93: `${indicated} Time Off Requests Displayed`,
  107: 'Calendar',
  122: narrowed(isNarrowed),
  127: month,
  154: summary(counts),
});

/** What administrators do with the calendar of time off. Tags and dimensions are those that the firm’s statistics read. */
export const calendarAnalytics = analytics(
  { category: area, 31: area, 32: calendar },
  {
    show: ({ counts, month, isNarrowed }: ShownCalendar, isPhone: boolean) => {
      const period = isPhone ? 'Day' : 'Month';
      return {
        action: 'Calendar Displayed',
        category: 'Asset Load',
        label: 'Calendar',
        5: tag(558),
        34: 'Calendar',
        93: `${requestsIn(counts)} Time Off Requests Displayed Per ${period}`,
        99: `${requestsIn(counts)} Time Off Requests Available Per ${period}`,
        122: narrowed(isNarrowed),
        127: month,
        154: summary(counts),
      };
    },
    /** `indicated`: on so many days of the month there is something. `from` is how the month that was shown lies to today’s. */
    turnToToday: (shown: ShownCalendar, indicated: number, from: 'Past' | 'Future' | 'Current', button: string) => ({
      ...moved(shown, indicated),
      action: 'Navigate to Current Date',
      label: `From ${from} Month`,
      5: tag(564),
      34: 'Link',
      68: `${Number(requestsIn(shown.counts) > 0)} Days Loaded`,
      170: button,
    }),
    turn: (shown: ShownCalendar, indicated: number, way: 'Next' | 'Previous') => ({
      ...moved(shown, indicated),
      action: way,
      label: 'Month',
      5: tag(563),
      34: 'Arrow',
      99: `${requestsIn(shown.counts)} Time Off Requests Available`,
    }),
    openDay: (day: Day, today: Day, { groups, pending, approved, filters }: DayDetails) => ({
      action: 'View Details',
      label: ageOf(day, today),
      5: tag(569),
      32: `${area}: Time Off: Calendar`,
      34: 'Calendar',
      68: distance(day, today),
      92: `${area}: Date Details`,
      93: `${groups} Persons with Time Off Requests Displayed`,
      107: 'Calendar Requests',
      122: narrowed(filters.length > 0),
      127: ageOf(day, today),
      136: filters.toSorted().join(', '),
      154: `${approved} Approved Time Off Requests, ${pending} Pending Time Off Requests`,
      159: filters.length,
    }),
    openTab: { action: 'Sub Navigation', label: 'Calendar', 5: tag(557), 34: 'Tab', 92: calendar, 170: 'Time Off' },
    showPending: (shown: number, available: number) => ({
      action: 'Asset Displayed',
      category: 'Asset Load',
      label: 'Pending Time Off Requests',
      5: tag(559),
      34: 'Tile',
      93: `${shown} Time Off Requests Displayed`,
      99: `${available} Time Off Requests Available`,
    }),
    showMorePending: (available: number, peopleShown: number, people: number) => ({
      action: 'Load More',
      label: 'Time Off Requests',
      5: tag(560),
      32: `${area}: Pending Requests`,
      34: 'Link',
      93: `${peopleShown} Persons with Time Off Requests Displayed`,
      99: `${people} Persons with Time Off Requests`,
      154: `${available} Pending Time Off Requests`,
      170: 'Load More',
    }),
    changeView: (previousView: string, selectedView: string) => ({
      action: 'Toggle View',
      label: selectedView,
      34: 'Button',
      92: selectedView,
      107: previousView,
    }),
    /** Of a day’s drawer. */
    showDay: (day: Day, today: Day, requests: number, approved: number, pending: number) => ({
      action: 'Date Details Displayed',
      category: 'Asset Load',
      label: ageOf(day, today),
      68: distance(day, today),
      93: `${requests} Time Off Requests Displayed`,
      154: `${approved} Approved Time Off Requests, ${pending} Pending Time Off Requests`,
    }),
    openRequest: (payTypeName: string, day: Day, today: Day, isPending: boolean) => ({
      action: 'View Time Off Request',
      label: payTypeName,
      68: distance(day, today),
      93: '1 Time Off Requests Displayed',
      127: ageOf(day, today),
      154: isPending ? 'Pending' : 'Approved',
    }),
  },
);
