import { analytics } from '@vandrel/framework/analytics';
import { dayIn } from '@vandrel/time/clock';
import { type CalendarEntry, daysOf } from '@vandrel/time/schedules';

interface AgendaCounts {
  dates: number;
  shifts: number;
  description: string;
}

/** Counts the visible days and shifts. A night shift counts for two days. */
export function countsOf(events: readonly CalendarEntry[]): AgendaCounts {
  const dates = new Set(events.map(({ start }) => dayIn(start))).size;
  const timeOff = events.filter(({ kind }) => kind === 'timeOff');
  const daysOff = new Set(timeOff.map(({ start }) => dayIn(start))).size;
  const shifts = events.filter(({ kind }) => kind === 'shift');
  const workdays = new Set(shifts.flatMap((one) => [dayIn(one.start), daysOf(one).at(-1)])).size;
  const description = `${dates} Dates Displayed, ${daysOff} Days with Approved Time off, ${workdays} Days with Scheduled Shifts, ${shifts.length} Shifts Displayed`;
  return { dates, shifts: shifts.length, description };
}

export const agendaAnalytics = analytics(
  { category: 'Time & Attendance', area: 'My Agenda', where: 'Time & Attendance: Overview' },
  {
    load: (result: 'Success' | 'Fail', { dates, shifts, description }: AgendaCounts) => ({
      action: 'Asset Displayed',
      label: 'My Agenda',
      outcome: result,
      shown: `${shifts} Shifts Displayed`,
      total: `${dates} Dates Displayed`,
      summary: description,
    }),
    openCalendar: ({ dates, shifts, description }: AgendaCounts) => ({
      action: 'View Full Calendar',
      label: 'My Agenda',
      control: 'Button',
      leadsTo: 'Time & Attendance: Calendar',
      shown: `${shifts} Shifts Displayed`,
      total: `${dates} Dates Displayed`,
      summary: description,
    }),
  },
);
