import { analytics } from '@vandrel/framework/analytics';
import { statusIds } from './codes';
import type { PeopleByStatus } from './who-is-in';

const area = 'Time & Attendance';
const statusOf = (counts: PeopleByStatus | undefined) =>
  counts ? statusIds.map((id) => `${id}: ${counts[id]}`).join(', ') : 'Error Displayed';

/**
 * Analytics events for opening the status board. They are in their own file, so that the dashboard
 * doesn't have to load the events of the board itself.
 */
export const boardOpeningAnalytics = analytics(
  { category: area, area },
  {
    load: (counts: PeopleByStatus | undefined) => ({
      action: 'Tile Load',
      category: 'Asset Load',
      label: 'Employee Status Board',
      eventId: 'TAA:0468.5:20220728',
      where: 'Dashboard',
      outcome: counts ? 'Success' : 'Fail',
      status: statusOf(counts),
    }),
    show: (counts: PeopleByStatus) => ({
      action: 'Asset Displayed',
      label: 'Employee Status Board',
      eventId: 'TAA:0468:20220728',
      where: `${area}: Overview`,
      outcome: 'Success',
      inside: 'Status Board',
      status: statusOf(counts),
    }),
    open: (origin: string, linkText: string) => ({
      action: 'Sub Navigation',
      label: 'Employee Status Board',
      eventId: 'TAA:0469:20220223',
      where: origin,
      control: 'Link',
      leadsTo: `${area}: Status Board`,
      controlText: linkText,
      source: 'Employee Status Board',
    }),
  },
);
