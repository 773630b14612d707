import { RemoteOperationError, rethrowAs } from '@vandrel/framework/errors';
import { onBroadcast } from '@vandrel/framework/eventing';
import { measured } from '@vandrel/framework/measured';
import { get, restService } from '@vandrel/framework/rest-service';
import type { PayrollTilePayPeriod, UpcomingDate } from '@vandrel/payroll/records';
import { noneIfForbidden } from '@vandrel/payroll/service';
import { getBetaEligibilityHeaders } from '../shared/beta';
import { kvx, kvxOptions } from '../shared/kvx';

type PayPeriods = { payPeriods?: PayrollTilePayPeriod[] } | undefined;

const reading = { timeout: 60_000 };
const rows = {
  payPeriods: get<PayPeriods>()('/payrolltile/:caid', reading),
  upcoming: get<PayPeriods>()('/upcomingpayrolls/:caid?excludePK=:excludePK?', reading),
  previous: get<PayPeriods>()('/previouspayrolls/:caid', reading),
  dates: get<UpcomingDate[] | undefined>()('/companies/:caid/calendar/upcoming-dates', reading),
};
const service = restService(kvx, rows, kvxOptions);

const failedTo = (what: string) => rethrowAs(RemoteOperationError, `Failed to retrieve ${what} from the kvx remote`);

/** The names by which payroll knows the frequencies, by their ids. */
export const PayrollFrequency: Readonly<Record<string, string>> = {
  1009913: 'WEEKLY',
  1010035: 'BI_WEEKLY',
  1009603: 'SEMI_MONTHLY',
  1010022: 'MONTHLY',
  1009583: 'QUARTERLY',
  1009561: 'SEMI_ANNUALLY',
  1009644: 'ANNUALLY',
};

export interface TilePayPeriod extends PayrollTilePayPeriod {
  /** As the payroll application knows it. */
  frequencyType?: { id: string; name?: string; sortOrder?: number; value?: string };
}

export function withFrequencyType(payPeriod: PayrollTilePayPeriod): TilePayPeriod {
  const { frequencyId: id, frequency: name, frequencyOrder: sortOrder } = payPeriod;
  return id ? { ...payPeriod, frequencyType: { id, name, sortOrder, value: PayrollFrequency[id] } } : payPeriod;
}

/** What the dashboard tells of a company's payrolls. */
export const payrollTile = {
  /** The payroll that is to be done now: null where there is none, and nothing for a user who may not run payroll. */
  current: (caid: string): Promise<TilePayPeriod | null | undefined> =>
    measured('getCurrentPayPeriod', {}, async () => {
      const beta = await getBetaEligibilityHeaders(caid);
      const answer = restService(kvx, rows, { ...kvxOptions, headers: () => ({ ...kvxOptions.headers(), ...beta }) }).payPeriods({ caid });
      const current = answer.then((found) => found?.payPeriods?.map(withFrequencyType)[0] ?? null);
      return current.catch(noneIfForbidden).catch(failedTo('pay period'));
    }),

  async upcoming(caid: string, current: TilePayPeriod | null | undefined): Promise<TilePayPeriod[]> {
    const excludePK = current ? `${current.payPeriodId}` : undefined;
    const found = await service.upcoming({ caid, excludePK }).catch(failedTo('upcoming pay periods'));
    return found?.payPeriods?.map(withFrequencyType) ?? [];
  },
  async previous(caid: string): Promise<TilePayPeriod[]> {
    const found = await service.previous({ caid }).catch(failedTo('previous pay periods'));
    return found?.payPeriods?.map(withFrequencyType) ?? [];
  },
  /** Nothing for a user who may not run payroll. */
  dates(caid: string): Promise<UpcomingDate[] | undefined> {
    const dates = service.dates({ caid }).then((found) => found ?? []);
    return dates.catch(noneIfForbidden).catch(failedTo('upcoming dates'));
  },

  /** A payroll has been handed in or released, or something that was in its way is settled. */
  onChange(changed: () => void) {
    const ends = ['PAYROLL_SUBMITTED', 'PAYROLL_RELEASED', 'PAYROLL_HEALTH_CHANGED'].map((name) => onBroadcast(name, changed));
    return () => {
      for (const end of ends) end();
    };
  },
};
