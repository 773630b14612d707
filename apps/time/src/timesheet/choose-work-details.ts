import { workDetailsOf } from '@vandrel/time/labor-levels';
import type { WorkDetails } from '@vandrel/time/records';
import { isEqual } from 'es-toolkit';
import { askInDrawer } from '../punch-clock/ask-in-drawer';
import { laborLevelPickerContext } from '../time-card/labor-level-picker-context';
import type { Sheet } from './sheet';
import type { SheetEntry } from './sheet-entry';
import type { TimesheetController } from './timesheet-controller';

export const dayId = (index: number) => `vandrel.app.time.employee.timesheetgrid.datewide.${index}`;

/** Asks the user for the work details of an entry. */
export async function chooseWorkDetails(
  controller: TimesheetController,
  sheet: Sheet,
  entry: SheetEntry,
): Promise<void> {
  const chosenDetails: WorkDetails | undefined = await askInDrawer(
    'vandrel.app.time.employee.drawers.LaborLevelPickerDrawer',
    laborLevelPickerContext(entry.fields, entry.day.day),
  );
  if (!chosenDetails) return;
  const isChanged = !isEqual(workDetailsOf(entry.fields), chosenDetails);
  await sheet.loadLevelsOn(entry.day);
  controller.reportWorkDetails(entry, chosenDetails);
  entry.change(chosenDetails);
  if (isChanged) showNextDay(sheet, entry);
}

/** Scrolls to the next day, where the user continues typing. */
function showNextDay({ days }: Sheet, { day }: SheetEntry) {
  const nextIndex = Math.min(days.indexOf(day) + 1, days.length - 1);
  document
    .getElementById(dayId(nextIndex))
    ?.scrollIntoView({ behavior: 'smooth', block: 'end', inline: 'end' });
}
