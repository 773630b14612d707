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

const reading = { timeout: 60_000 };
const calls = {
  payPeriods: rows(get<PayrollTilePayPeriod>()('/payrolltile/:caid', reading), 'payPeriods'),
  upcoming: rows(
    get<PayrollTilePayPeriod>()('/upcomingpayrolls/:caid?excludePK=:excludePK?', reading),
    'payPeriods',
  ),
  previous: rows(get<PayrollTilePayPeriod>()('/previouspayrolls/:caid', reading), 'payPeriods'),
  dates: rows(get<UpcomingDate>()('/companies/:caid/calendar/upcoming-dates', reading)),
};
const service = restService(kvxServiceAddress, calls, kvxServiceOptions);

const failedTo = (what: string) =>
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
      const beta = await getBetaEligibilityHeaders(caid);
      const answer = restService(
        kvxServiceAddress,
        calls,
        withHeaders(beta, kvxServiceOptions),
      ).payPeriods({ caid });
      const current = answer.then(async (found) => {
        const rights = await rightsOrNone(caid, payRightCodes);
        return asSeen(rights, { totalCashRequired: totalGuard }, payPeriodsIn(found))[0] ?? null;
      });
      return current.catch(undefinedIfForbidden).catch(failedTo('pay period'));
    }),

  async upcoming(
    caid: string,
    current: TilePayPeriod | null | undefined,
  ): Promise<TilePayPeriod[]> {
    const excludePK = current ? `${current.payPeriodId}` : undefined;
    return payPeriodsIn(
      await service.upcoming({ caid, excludePK }).catch(failedTo('upcoming pay periods')),
    );
  },
  async previous(caid: string): Promise<TilePayPeriod[]> {
    return payPeriodsIn(await service.previous({ caid }).catch(failedTo('previous pay periods')));
  },
  /** Resolves with `undefined` if the user may not run payroll. */
  dates(caid: string): Promise<UpcomingDate[] | undefined> {
    return service.dates({ caid }).catch(undefinedIfForbidden).catch(failedTo('upcoming dates'));
  },
};
