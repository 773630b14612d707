import type { WorkDetails } from '@vandrel/time/records';
import { askInDrawer } from '../punch-clock/ask-in-drawer';
import { whereAsked } from '../time-card/where-asked';
import type { Entry } from './entry';
import type { Sheet } from './sheet';
import type { TimesheetController } from './timesheet-controller';

/** Has somebody choose where the work of an entry was done. */
export async function choosePlace(controller: TimesheetController, sheet: Sheet, entry: Entry): Promise<void> {
  const chosen: WorkDetails | undefined = await askInDrawer(
    'vandrel.app.time.employee.drawers.LaborLevelPickerDrawer',
    whereAsked(entry.fields, entry.day.day),
  );
  if (!chosen) return;
  await sheet.learn(entry.day);
  controller.reportPlace(entry, chosen);
  entry.change(chosen);
}
