import { APPROVAL_REQUESTS_CHANGED } from '@vandrel/company/approvals';
import { rows } from '@vandrel/framework/answers';
import { RemoteOperationError, rethrowAs } from '@vandrel/framework/errors';
import { measured } from '@vandrel/framework/measured';
import { get, restService } from '@vandrel/framework/rest-service';
import { asSeen, rightsOrNone } from '@vandrel/framework/rights';
import { kvxServiceAddress, kvxServiceOptions, withHeaders } from '@vandrel/payroll/kvx';
import type { PayrollTilePayPeriod, UpcomingDate } from '@vandrel/payroll/records';
import {
  frequencyTypeOf,
  PAY_PERIODS_CHANGED,
  payRightCodes,
  tilePayPeriodStatusOf,
  totalGuard,
  undefinedIfForbidden,
} from '@vandrel/payroll/service';
import { getBetaEligibilityHeaders } from '../shared/beta';

const usual = { timeout: 60_000 };
const calls = {
  payPeriods: rows(get<PayrollTilePayPeriod>()('/payrolltile/:caid', usual), 'payPeriods'),
  upcoming: rows(
    get<PayrollTilePayPeriod>()('/upcomingpayrolls/:caid?excludePK=:excludePK?', usual),
    'payPeriods',
  ),
  previous: rows(get<PayrollTilePayPeriod>()('/previouspayrolls/:caid', usual), 'payPeriods'),
  dates: rows(get<UpcomingDate>()('/companies/:caid/calendar/upcoming-dates', usual)),
};
const service = restService(kvxServiceAddress, calls, kvxServiceOptions);

const rethrowLoadError = (what: string) =>
  rethrowAs(RemoteOperationError, `Failed to retrieve ${what} from the kvx remote`);

export interface TilePayPeriod extends PayrollTilePayPeriod {
  frequencyType?: ReturnType<typeof frequencyTypeOf>;
}
const payPeriodsIn = (found: PayrollTilePayPeriod[]): TilePayPeriod[] =>
  found.map((payPeriod) => ({
    ...payPeriod,
    payPeriodStatusId: tilePayPeriodStatusOf(payPeriod),
    frequencyType: frequencyTypeOf(payPeriod),
  }));

/** The changes after which the dashboard reloads its payroll data. */
export const payrollTileChangeNames = [
  'PAYROLL_SUBMITTED',
  'PAYROLL_RELEASED',
  'PAYROLL_HEALTH_CHANGED',
  PAY_PERIODS_CHANGED,
  APPROVAL_REQUESTS_CHANGED,
];

export const payrollTileService = {
  /**
   * Resolves with the payroll to be done now. `null`: there is none. `undefined`: the user may not
   * run payroll.
   */
  current: (caid: string): Promise<TilePayPeriod | null | undefined> =>
    measured('getCurrentPayPeriod', {}, async () => {
      const betaHeaders = await getBetaEligibilityHeaders(caid);
      const options = withHeaders(betaHeaders, kvxServiceOptions);
      const serviceWithBeta = restService(kvxServiceAddress, calls, options);
      const loadCurrent = async () => {
        const found = await serviceWithBeta.payPeriods({ caid });
        const rights = await rightsOrNone(caid, payRightCodes);
        const guards = { totalCashRequired: totalGuard };
        const [current] = asSeen(rights, guards, payPeriodsIn(found));
        return current ?? null;
      };
      return loadCurrent().catch(undefinedIfForbidden).catch(rethrowLoadError('pay period'));
    }),

  async upcoming(
    caid: string,
    current: TilePayPeriod | null | undefined,
  ): Promise<TilePayPeriod[]> {
    const excludePK = current ? `${current.payPeriodId}` : undefined;
    const found = await service
      .upcoming({ caid, excludePK })
      .catch(rethrowLoadError('upcoming pay periods'));
    return payPeriodsIn(found);
  },
  async previous(caid: string): Promise<TilePayPeriod[]> {
    const found = await service.previous({ caid }).catch(rethrowLoadError('previous pay periods'));
    return payPeriodsIn(found);
  },
  /** Resolves with `undefined` if the user may not run payroll. */
  dates(caid: string): Promise<UpcomingDate[] | undefined> {
    return service
      .dates({ caid })
      .catch(undefinedIfForbidden)
      .catch(rethrowLoadError('upcoming dates'));
  },
};
