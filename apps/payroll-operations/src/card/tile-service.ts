import { APPROVAL_REQUESTS } from '@vandrel/company/approvals';
import { rows } from '@vandrel/framework/answers';
import { RemoteOperationError, rethrowAs } from '@vandrel/framework/errors';
import { measured } from '@vandrel/framework/measured';
import { get, restService } from '@vandrel/framework/rest-service';
import { asSeen, rightsOrNone } from '@vandrel/framework/rights';
import { kvx, kvxAnswers, sending } from '@vandrel/payroll/kvx';
import type { PayrollTilePayPeriod, UpcomingDate } from '@vandrel/payroll/records';
import { flatStatusOf, frequencyTypeOf, noneIfForbidden, PAY_PERIODS, payCodes, total } from '@vandrel/payroll/service';
import { getBetaEligibilityHeaders } from '../shared/beta';

const reading = { timeout: 60_000 };
const calls = {
  payPeriods: rows(get<PayrollTilePayPeriod>()('/payrolltile/:caid', reading), 'payPeriods'),
  upcoming: rows(get<PayrollTilePayPeriod>()('/upcomingpayrolls/:caid?excludePK=:excludePK?', reading), 'payPeriods'),
  previous: rows(get<PayrollTilePayPeriod>()('/previouspayrolls/:caid', reading), 'payPeriods'),
  dates: rows(get<UpcomingDate>()('/companies/:caid/calendar/upcoming-dates', reading)),
};
const service = restService(kvx, calls, kvxAnswers);

const failedTo = (what: string) => rethrowAs(RemoteOperationError, `Failed to retrieve ${what} from the kvx remote`);

export interface TilePayPeriod extends PayrollTilePayPeriod {
  frequencyType?: ReturnType<typeof frequencyTypeOf>;
}
const payPeriodsIn = (found: PayrollTilePayPeriod[]): TilePayPeriod[] =>
  found.map((payPeriod) => ({ ...payPeriod, payPeriodStatusId: flatStatusOf(payPeriod), frequencyType: frequencyTypeOf(payPeriod) }));

/** After these the dashboard has something else to tell: a payroll is handed in, released or moved, or what was in its way is settled. */
export const payrollChanges = ['PAYROLL_SUBMITTED', 'PAYROLL_RELEASED', 'PAYROLL_HEALTH_CHANGED', PAY_PERIODS, APPROVAL_REQUESTS];

/** What the dashboard tells of a company's payrolls. */
export const payrollTile = {
  /** The payroll that is to be done now: null where there is none, and nothing for a user who may not run payroll. */
  current: (caid: string): Promise<TilePayPeriod | null | undefined> =>
    measured('getCurrentPayPeriod', {}, async () => {
      const beta = await getBetaEligibilityHeaders(caid);
      const answer = restService(kvx, calls, sending(beta, kvxAnswers)).payPeriods({ caid });
      const current = answer.then(async (found) => {
        const rights = await rightsOrNone(caid, payCodes);
        return asSeen(rights, { totalCashRequired: total }, payPeriodsIn(found))[0] ?? null;
      });
      return current.catch(noneIfForbidden).catch(failedTo('pay period'));
    }),

  async upcoming(caid: string, current: TilePayPeriod | null | undefined): Promise<TilePayPeriod[]> {
    const excludePK = current ? `${current.payPeriodId}` : undefined;
    return payPeriodsIn(await service.upcoming({ caid, excludePK }).catch(failedTo('upcoming pay periods')));
  },
  async previous(caid: string): Promise<TilePayPeriod[]> {
    return payPeriodsIn(await service.previous({ caid }).catch(failedTo('previous pay periods')));
  },
  /** Nothing for a user who may not run payroll. */
  dates(caid: string): Promise<UpcomingDate[] | undefined> {
    return service.dates({ caid }).catch(noneIfForbidden).catch(failedTo('upcoming dates'));
  },
};
