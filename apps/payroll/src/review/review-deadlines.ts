import { addDays, type Day, daysBetween, today, weekdayOf } from '@vandrel/core/day';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { Logger } from '@vandrel/framework/logger';
import { observed } from '@vandrel/framework/observed';
import type { ClientHoliday } from '@vandrel/payroll/records';
import { payrollService } from '@vandrel/payroll/service';
import { range } from 'es-toolkit';
import { PayrollState } from '../state/payroll-state';
import { isReviewFeatureOn } from './review-switches';
import type { ReviewedPayroll } from './reviewed-payroll';

const logger = Logger.get('vandrel.app.payroll.review.deadlines');
/**
 * Products of companies whose workers the firm employs or administers. These companies have other
 * deadlines.
 */
const administeredProducts = ['PEO', 'ASO', 'ASO_MULTI_DEBIT', 'ASO_SINGLE_DEBIT'];

export class ReviewDeadlines {
  private readonly state = inject(PayrollState);
  readonly nationalAccounts: Load<readonly { code: string | number }[]>;
  readonly holidays: Load<readonly ClientHoliday[]>;

  constructor(private readonly payroll: ReviewedPayroll) {
    const { key, userGuid } = payroll;
    this.nationalAccounts = new Load(async () => {
      const isNeeded =
        isReviewFeatureOn('isPremiumProcessingDeadlinesActive') &&
        isReviewFeatureOn('isNationalAccountsCodeCheckActive');
      if (!isNeeded) return [];
      try {
        return await payrollService.nationalAccounts({ clientId: key.clientId, userGuid });
      } catch (error) {
        logger.error('Failed to load national accounts:', error);
        return [];
      }
    });
    this.holidays = new Load(() => payrollService.holidays({ clientId: key.clientId }));
    observed(this);
  }

  get loads(): readonly Load<unknown>[] {
    return [this.nationalAccounts, this.holidays];
  }

  get shouldShowPremiumProcessingDeadlines(): boolean {
    return shouldShowPremiumProcessingDeadlines({
      isPremiumProcessingDeadlinesActive: isReviewFeatureOn('isPremiumProcessingDeadlinesActive'),
      isNationalAccountsCodeCheckActive: isReviewFeatureOn('isNationalAccountsCodeCheckActive'),
      nationalAccounts: this.nationalAccounts.value,
      isAdministered: this.state.clientHasProduct(administeredProducts),
      checkDate: this.payroll.checkDay,
      currentDate: today(),
    });
  }
}

/**
 * Returns the number of days until the check date on which banks are open. Zero or less if the
 * check date has come.
 */
export function businessDaysUntil(
  checkDate: Day,
  from: Day,
  holidays: readonly ClientHoliday[],
): number {
  const dayCount = daysBetween(from, checkDate);
  if (dayCount <= 0) return dayCount;
  const isWeekend = (day: Day) => [0, 6].includes(weekdayOf(day));
  const isHoliday = (day: Day) =>
    holidays.some(
      ({ StandardHolidayIndicator, clientHolidayObservedDate: date }) =>
        StandardHolidayIndicator &&
        date &&
        new CalendarDate(date.year, date.month, date.date).day === day,
    );
  const daysBetweenThem = range(1, dayCount).map((count) => addDays(from, count));
  const closedDays = daysBetweenThem.filter((day) => isWeekend(day) || isHoliday(day));
  return dayCount - closedDays.length;
}

const KVX_TORVEN_NATIONAL_ACCOUNT_CODE = 412;

export interface DeadlineFacts {
  isPremiumProcessingDeadlinesActive: boolean;
  isNationalAccountsCodeCheckActive: boolean;
  /** Undefined while they are loading. */
  nationalAccounts: readonly { code: string | number }[] | undefined;
  /** True if the company has one of the `administeredProducts` products. */
  isAdministered: boolean;
  checkDate: Day | undefined;
  currentDate: Day | undefined;
}

/** True if the page shows the latest time to submit the payroll for its check date. */
export function shouldShowPremiumProcessingDeadlines(facts: DeadlineFacts): boolean {
  const { nationalAccounts = [], checkDate, currentDate } = facts;
  if (!facts.isPremiumProcessingDeadlinesActive || facts.isAdministered) return false;
  if (facts.isNationalAccountsCodeCheckActive && !facts.nationalAccounts) return false;
  const hasOwnDeadlines = nationalAccounts.some(
    ({ code }) => Number(code) === KVX_TORVEN_NATIONAL_ACCOUNT_CODE,
  );
  if (hasOwnDeadlines) return false;
  return checkDate !== undefined && currentDate !== undefined && checkDate > currentDate;
}
