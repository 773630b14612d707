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
/** Companies with one of these products have deadlines of their own: the firm employs or administers their people. */
const servedOtherwise = ['PEO', 'ASO', 'ASO_MULTI_DEBIT', 'ASO_SINGLE_DEBIT'];

/** How much time is left until people are to be paid. */
export class ReviewDeadlines {
  private readonly state = inject(PayrollState);
  readonly nationalAccounts: Load<readonly { code: string | number }[]>;
  readonly holidays: Load<readonly ClientHoliday[]>;

  constructor(private readonly payroll: ReviewedPayroll) {
    const { key, userGuid } = payroll;
    this.nationalAccounts = new Load(async () => {
      if (!isReviewFeatureOn('isPremiumProcessingDeadlinesActive') || !isReviewFeatureOn('isNationalAccountsCodeCheckActive')) return [];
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
      isServedOtherwise: this.state.clientHasProduct(servedOtherwise),
      checkDate: this.payroll.checkDay,
      currentDate: today(),
    });
  }
}

/**
 * How many of the days from today to the check date the banks are open. A check date that has come is no business day away,
 * however long ago it was.
 */
export function businessDaysUntil(checkDate: Day, from: Day, holidays: readonly ClientHoliday[]): number {
  const days = daysBetween(from, checkDate);
  if (days <= 0) return days;
  const isClosed = (day: Day) =>
    [0, 6].includes(weekdayOf(day)) ||
    holidays.some(
      ({ StandardHolidayIndicator, clientHolidayObservedDate: observed }) =>
        StandardHolidayIndicator && observed && new CalendarDate(observed.year, observed.month, observed.date).day === day,
    );
  const between = range(1, days).map((count) => addDays(from, count));
  return days - between.filter(isClosed).length;
}

const KVX_TORVEN_NATIONAL_ACCOUNT_CODE = 412;

export interface DeadlineFacts {
  isPremiumProcessingDeadlinesActive: boolean;
  isNationalAccountsCodeCheckActive: boolean;
  /** Undefined while they load. */
  nationalAccounts: readonly { code: string | number }[] | undefined;
  /** The company has one of the `servedOtherwise` products. */
  isServedOtherwise: boolean;
  checkDate: Day | undefined;
  currentDate: Day | undefined;
}

/** Whether the page tells until when a payroll can still be paid for its check date. */
export function shouldShowPremiumProcessingDeadlines(facts: DeadlineFacts): boolean {
  const { nationalAccounts = [], checkDate, currentDate } = facts;
  if (!facts.isPremiumProcessingDeadlinesActive || facts.isServedOtherwise) return false;
  if (facts.isNationalAccountsCodeCheckActive && !facts.nationalAccounts) return false;
  if (nationalAccounts.some(({ code }) => Number(code) === KVX_TORVEN_NATIONAL_ACCOUNT_CODE)) return false;
  return checkDate !== undefined && currentDate !== undefined && checkDate > currentDate;
}
