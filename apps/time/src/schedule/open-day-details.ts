import type { Day } from '@vandrel/core/day';
import { openDrawer } from '@vandrel/framework/drawers';
import { startMeasure } from '@vandrel/framework/measured';
import type { TimeAccount } from '@vandrel/time/account';

export interface DayDetailsDrawerContext {
  account: TimeAccount;
  selectedDate: Day;
  /** Colleagues come first. */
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
