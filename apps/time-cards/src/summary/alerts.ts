import { Load } from '@vandrel/framework/load';
import { type TimeAccount, undefinedIfMissing } from '@vandrel/time/account';
import { dayEndWallClock, dayStartWallClock } from '@vandrel/time/clock';
import type { ShownPeriod } from '@vandrel/time/period-navigator';
import { type TimePerson, withoutPeopleLackingId } from '@vandrel/time/records';
import { sortedByName } from '@vandrel/time/schedule-client';

/** Problems that block the payment of a period. */
export type Alert = 'missing' | 'exceptions';
export const alertKinds: readonly Alert[] = ['missing', 'exceptions'];

const readEmployees = (account: TimeAccount, { from, to }: ShownPeriod) =>
  account.call('ADMIN.TIMETRACK.USERINFO.GET_EMPLOYEE_LIST', {
    fromDate: dayStartWallClock(from),
    toDate: dayEndWallClock(to),
    filterID: 0,
  });

/** Returns all employees with missing punches, regardless of the list's filters. */
export async function readPeopleWithMissingPunches(
  account: TimeAccount,
  period: ShownPeriod,
): Promise<readonly TimePerson[]> {
  const { Employees } = await readEmployees(account, period);
  const people = withoutPeopleLackingId(Employees);
  return sortedByName(people.filter((one) => one.HasMissingPunches));
}

/**
 * Loads how many employees each alert affects, regardless of the list's filters. Not every service
 * sends this.
 */
export const alertCountsLoad = (account: TimeAccount) =>
  new Load(async (period: ShownPeriod): Promise<Readonly<Record<Alert, number>>> => {
    const answer = await readEmployees(account, period).catch(undefinedIfMissing);
    const people = answer?.Employees ?? [];
    return {
      missing: people.filter((one) => one.HasMissingPunches).length,
      exceptions: people.filter((one) => one.HasExceptions).length,
    };
  });
