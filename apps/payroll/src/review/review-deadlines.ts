import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { Logger } from '@vandrel/framework/logger';
import { makeAutoObservable } from 'mobx';
import { ManagePayPeriodService, RestNationalAccountsService } from '../data/review-services';
import { PayrollState } from '../state/payroll-state';
import { businessDaysUntil, shouldShowPremiumProcessingDeadlines } from './deadlines';
import { isOn } from './review-switches';
import type { ReviewedPayroll } from './reviewed-payroll';

const logger = Logger.get('vandrel.app.payroll.review.deadlines');
/** The firm employs these companies' people with them, or administers them: it has deadlines of its own. */
const servedOtherwise = ['PEO', 'ASO', 'ASO_MULTI_DEBIT', 'ASO_SINGLE_DEBIT'];

/** How much time is left until people are to be paid. */
export class ReviewDeadlines {
  /** The page's today. */
  readonly currentDate = new Date();
  readonly nationalAccounts: Load<readonly { code: string | number }[]>;
  readonly holidays: Load<number>;

  constructor(
    private readonly payroll: ReviewedPayroll,
    private readonly state = inject(PayrollState),
    accounts: Pick<RestNationalAccountsService, 'getNationalAccountsByClientId'> = inject(RestNationalAccountsService),
    payPeriods: Pick<ManagePayPeriodService, 'getHolidayList'> = inject(ManagePayPeriodService),
  ) {
    const { key, userGuid, checkDate } = payroll;
    this.nationalAccounts = new Load(async () => {
      if (!isOn('isPremiumProcessingDeadlinesActive') || !isOn('isNationalAccountsCodeCheckActive')) return [];
      try {
        return (await accounts.getNationalAccountsByClientId(key.clientId, userGuid)).data.data ?? [];
      } catch (error) {
        logger.error('Failed to load national accounts:', error);
        return [];
      }
    });
    this.holidays = new Load(async () => businessDaysUntil(checkDate, this.currentDate, await payPeriods.getHolidayList(key.clientId)));
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get loads(): readonly Load<unknown>[] {
    return [this.nationalAccounts, this.holidays];
  }

  /** None when the holidays are not known. */
  get businessDaysToCheckDate(): number | undefined {
    return this.holidays.value;
  }
  get shouldShowPremiumProcessingDeadlines(): boolean {
    return shouldShowPremiumProcessingDeadlines({
      isPremiumProcessingDeadlinesActive: isOn('isPremiumProcessingDeadlinesActive'),
      isNationalAccountsCodeCheckActive: isOn('isNationalAccountsCodeCheckActive'),
      nationalAccounts: this.nationalAccounts.value,
      isServedOtherwise: this.state.clientHelper.userInfoHelper.clientHasProduct(this.payroll.key.clientId, servedOtherwise),
      checkDate: this.payroll.checkDate,
      currentDate: this.currentDate,
    });
  }
}
