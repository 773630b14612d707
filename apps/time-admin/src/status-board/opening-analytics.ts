import { analytics } from '@vandrel/framework/analytics';
import { statusIds } from './codes';
import type { PeopleByStatus } from './who-is-in';

const area = 'Time & Attendance';
const statusOf = (counts: PeopleByStatus | undefined) =>
  counts ? statusIds.map((id) => `${id}: ${counts[id]}`).join(', ') : 'Error Displayed';

/** What leads to the status board. What happens on the board itself stands apart: no dashboard loads that. */
export const openingAnalytics = analytics(
  { category: area, 31: area },
  {
    load: (counts: PeopleByStatus | undefined) => ({
      action: 'Tile Load',
      category: 'Asset Load',
      label: 'Employee Status Board',
      5: 'TAA:0468.5:20220728',
      32: 'Dashboard',
      33: counts ? 'Success' : 'Fail',
      147: statusOf(counts),
    }),
    show: (counts: PeopleByStatus) => ({
      action: 'Asset Displayed',
      label: 'Employee Status Board',
      5: 'TAA:0468:20220728',
      32: `${area}: Overview`,
      33: 'Success',
      107: 'Status Board',
      147: statusOf(counts),
    }),
    open: (origin: string, linkText: string) => ({
      action: 'Sub Navigation',
      label: 'Employee Status Board',
      5: 'TAA:0469:20220223',
      32: origin,
      34: 'Link',
      92: `${area}: Status Board`,
      170: linkText,
      185: 'Employee Status Board',
    }),
  },
);
