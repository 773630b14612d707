import type { Day } from '@vandrel/core/day';
import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { startMeasure } from '@vandrel/framework/measured';
import type { TimeAccount } from '@vandrel/time/account';

export interface DayDetailsContext {
  account: TimeAccount;
  selectedDate: Day;
  /** Colleagues come first. */
  isOthersMobileView: boolean;
}

export const dayDetailsMark = 'Open Day Details Drawer [TimeApp TimeOffCalendar]';
export const dayDetailsRecord = { category: 'TimeApp' };

export function openDayDetails(account: TimeAccount, selectedDate: Day): void {
  startMeasure(dayDetailsMark, dayDetailsRecord);
  void inject(DrawerManager).openDrawer('vandrel.app.time.employee.drawers.EmployeeCalendarDetailsDrawer', 'appDrawer', {
    account,
    selectedDate,
    isOthersMobileView: false,
  });
}
