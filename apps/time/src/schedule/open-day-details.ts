import type { Day } from '@vandrel/core/day';
import { openDrawer } from '@vandrel/framework/drawers';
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
  openDrawer('vandrel.app.time.employee.drawers.EmployeeCalendarDetailsDrawer', {
    account,
    selectedDate,
    isOthersMobileView: false,
  });
}
