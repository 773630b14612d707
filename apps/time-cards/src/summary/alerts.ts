import { Load } from '@vandrel/framework/load';
import { noneIfUnknown, type TimeAccount } from '@vandrel/time/account';
import { endOf, startOf } from '@vandrel/time/clock';
import type { ShownPeriod } from '@vandrel/time/period-navigator';

/** What keeps a period from being paid. */
export type Alert = 'missing' | 'exceptions';
export const alerts: readonly Alert[] = ['missing', 'exceptions'];

/** Of how many people, whoever is looked for. Not every service tells. */
export const loadAlerts = (account: TimeAccount) =>
  new Load(async ({ from, to }: ShownPeriod): Promise<Readonly<Record<Alert, number>>> => {
    const range = { fromDate: startOf(from), toDate: endOf(to), filterID: 0 };
    const answer = await account.call('ADMIN.TIMETRACK.USERINFO.GET_EMPLOYEE_LIST', range).catch(noneIfUnknown);
    const people = answer?.Employees ?? [];
    return {
      missing: people.filter((one) => one.HasMissingPunches).length,
      exceptions: people.filter((one) => one.HasExceptions).length,
    };
  });
