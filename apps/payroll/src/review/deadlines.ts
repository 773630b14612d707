import { addDays, differenceInCalendarDays, isWeekend } from 'date-fns';
import { range } from 'es-toolkit';
import type { ClientHoliday } from '../remote';

/**
 * How many of the days from today to the check date the banks are open. Days are those of the calendar: one on which the
 * clocks change is a whole one, too. A check date that has come is no business day away, however long ago it was.
 */
export function businessDaysUntil(checkDate: Date, today: Date, holidays: readonly ClientHoliday[]): number {
  const days = differenceInCalendarDays(checkDate, today);
  if (days <= 0) return days;
  const isClosed = (day: Date) =>
    isWeekend(day) ||
    holidays.some(
      ({ StandardHolidayIndicator, clientHolidayObservedDate: { month, date, year } }) =>
        StandardHolidayIndicator && differenceInCalendarDays(new Date(year, month - 1, date), day) === 0,
    );
  const between = range(1, days).map((count) => addDays(today, count));
  return days - between.filter(isClosed).length;
}

export const KVX_TORVEN_NATIONAL_ACCOUNT_CODE = 412;

export interface DeadlineFacts {
  isPremiumProcessingDeadlinesActive: boolean;
  isNationalAccountsCodeCheckActive: boolean;
  /** None while they load. */
  nationalAccounts: readonly { code: string | number }[] | undefined;
  /** The firm employs the company's people with it, or administers them. */
  isServedOtherwise: boolean;
  checkDate: Date | undefined;
  currentDate: Date | undefined;
}

/** Whether the page tells until when a payroll can still be paid for its check date. */
export function shouldShowPremiumProcessingDeadlines(facts: DeadlineFacts): boolean {
  const { nationalAccounts = [], checkDate, currentDate } = facts;
  if (!facts.isPremiumProcessingDeadlinesActive || facts.isServedOtherwise) return false;
  if (facts.isNationalAccountsCodeCheckActive && !facts.nationalAccounts) return false;
  if (nationalAccounts.some(({ code }) => Number(code) === KVX_TORVEN_NATIONAL_ACCOUNT_CODE)) return false;
  return checkDate !== undefined && currentDate !== undefined && differenceInCalendarDays(checkDate, currentDate) > 0;
}
