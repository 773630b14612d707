import { analytics } from '@vandrel/framework/analytics';

export type CalendarView = 'month' | 'week';
export type HeaderAction = 'Load' | 'Previous' | 'Next' | 'Today' | 'Change View';

export const viewAnalyticsNames = { month: 'Month', week: 'Week' } as const;
const area = 'Time & Attendance: Calendar';

export const calendarAnalytics = analytics(
  { category: 'Time & Attendance', where: area },
  {
    turn: (action: HeaderAction, view: CalendarView, description: string) => ({
      action: 'Calendar Displayed',
      label: action,
      area: 'Employee Calendar',
      summary: description,
      view: `${viewAnalyticsNames[view]}View`,
    }),
    openDay: (view: CalendarView) => ({
      action: 'View Date Details',
      label: 'Date Details',
      leadsTo: `${area}: Date Details`,
      view: `${viewAnalyticsNames[view]}View`,
    }),
  },
);
