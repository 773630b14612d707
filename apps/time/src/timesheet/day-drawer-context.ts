import { DrawerManager, openDrawer } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import type { Sheet } from './sheet';
import type { SheetDay } from './sheet-day';
import type { SheetEntry } from './sheet-entry';
import type { TimesheetController } from './timesheet-controller';

export interface SheetDayDrawerContext {
  controller: TimesheetController;
  sheet: Sheet;
  day: SheetDay;
}
export interface SheetEntryDrawerContext extends SheetDayDrawerContext {
  /** A new entry isn't part of the timesheet yet. */
  entry: SheetEntry;
}

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.employee.drawers.TimeSheetDayDrawer': SheetDayDrawerContext;
    'vandrel.app.time.employee.drawers.TimeSheetShiftDrawer': SheetEntryDrawerContext;
  }
}

export function openEntry(context: SheetEntryDrawerContext): void {
  openDrawer('vandrel.app.time.employee.drawers.TimeSheetShiftDrawer', context);
}

/** Opens a day. If it is empty, also opens its first entry, so that the user can start typing. */
export async function openSheetDay(context: SheetDayDrawerContext): Promise<void> {
  await inject(DrawerManager).openDrawer(
    'vandrel.app.time.employee.drawers.TimeSheetDayDrawer',
    'appDrawer',
    context,
  );
  const [entry, ...others] = context.day.entries;
  // The day's drawer has to get the focus first. It returns there when the entry closes.
  if (entry?.isBlank && others.length === 0)
    requestAnimationFrame(() => setTimeout(() => openEntry({ ...context, entry })));
}
