import type { Day } from '@vandrel/core/day';
import { statusTypes } from '@vandrel/time/codes';
import type { WorkDetails } from '@vandrel/time/records';

/** What the drawer is opened with in which people choose where they have worked on a day of their time card. */
export const laborLevelPickerContext = (details: WorkDetails, day: Day) => ({
  details,
  day,
  location: 'Time Card',
  status: statusTypes.OUT,
});
