import { DrawerManager, openDrawer } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import type { Entry } from './entry';
import type { Sheet } from './sheet';
import type { SheetDay } from './sheet-day';
import type { TimesheetController } from './timesheet-controller';

export interface SheetDayContext {
  controller: TimesheetController;
  sheet: Sheet;
  day: SheetDay;
}
export interface SheetEntryContext extends SheetDayContext {
  /** One that the timesheet may not have yet. */
  entry: Entry;
}

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.employee.drawers.TimeSheetDayDrawer': SheetDayContext;
    'vandrel.app.time.employee.drawers.TimeSheetShiftDrawer': SheetEntryContext;
  }
}

export function openEntry(context: SheetEntryContext): void {
  openDrawer('vandrel.app.time.employee.drawers.TimeSheetShiftDrawer', context);
}

/** Whoever opens an empty day wants to type something. */
export async function openSheetDay(context: SheetDayContext): Promise<void> {
  await inject(DrawerManager).openDrawer('vandrel.app.time.employee.drawers.TimeSheetDayDrawer', 'appDrawer', context);
  const [entry, ...others] = context.day.entries;
  // The day takes the focus first: it gets it back.
  if (entry?.isBlank && others.length === 0) requestAnimationFrame(() => setTimeout(() => openEntry({ ...context, entry })));
}
