import { statusTypes } from '@vandrel/time/codes';
import type { WorkDetails } from '@vandrel/time/records';
import { askInDrawer } from '../punch-clock/ask-in-drawer';
import type { Entry } from './entry';
import type { Sheet } from './sheet';
import type { TimesheetController } from './timesheet-controller';

/** What the drawer is opened with in which people choose where they have worked. */
export const placeContext = (details: WorkDetails, { day }: Entry) => ({
  details,
  day: day.day,
  location: 'Time Card',
  status: statusTypes.OUT,
});

/** Has somebody choose where the work of an entry was done. */
export async function choosePlace(controller: TimesheetController, sheet: Sheet, entry: Entry): Promise<void> {
  const chosen: WorkDetails | undefined = await askInDrawer(
    'vandrel.app.time.employee.drawers.LaborLevelPickerDrawer',
    placeContext(entry.fields, entry),
  );
  if (!chosen) return;
  await sheet.learn(entry.day);
  controller.reportPlace(entry, chosen);
  entry.change(chosen);
}
