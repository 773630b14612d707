import type { Day } from '@vandrel/core/day';
import { openDrawer } from '@vandrel/framework/drawers';
import { startMeasure } from '@vandrel/framework/measured';
import type { TimeAccount } from '@vandrel/time/account';

export interface DayDetailsDrawerContext {
  account: TimeAccount;
  selectedDate: Day;
  /** True if the colleagues come before the user's own day. */
  isOthersMobileView: boolean;
}

export const dayDetailsMeasureName = 'Open Day Details Drawer [TimeApp TimeOffCalendar]';
export const dayDetailsMeasureRecord = { category: 'TimeApp' };

export function openDayDetails(account: TimeAccount, selectedDate: Day): void {
  startMeasure(dayDetailsMeasureName, dayDetailsMeasureRecord);
  openDrawer('vandrel.app.time.employee.drawers.EmployeeCalendarDetailsDrawer', {
    account,
    selectedDate,
    isOthersMobileView: false,
  });
}
