import type { Day } from '@vandrel/core/day';
import { statusTypes } from '@vandrel/time/codes';
import type { WorkDetails } from '@vandrel/time/records';

export const laborLevelPickerContext = (details: WorkDetails, day: Day) => ({
  details,
  day,
  location: 'Time Card',
  status: statusTypes.OUT,
});
