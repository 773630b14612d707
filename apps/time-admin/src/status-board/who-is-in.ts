import type { TimeAccount } from '@vandrel/time/account';
import { employmentStatuses } from '@vandrel/time/codes';
import { mapValues } from 'es-toolkit';
import { type StatusId, statuses } from './codes';

export type PeopleByStatus = Readonly<Record<StatusId, number>>;

/** How many people are where. */
export async function countPeople(account: TimeAccount): Promise<PeopleByStatus> {
  const counts = await account.call('ADMIN.HUB.GET_EMPLOYEE_STATUS_TOTALS', {});
  return mapValues(statuses, ({ code }) => counts[code] ?? 0);
}

/** As the totals count them. */
const whoeverWorksHere = { UserSearchString: '', EmployeeStatuses: [employmentStatuses.ACTIVE] };
const firstFew = { filter: `StatusType eq ${statuses.absent.code}`, orderby: 'LastName, FirstName', top: 5 };

/** How many people are where, and the first of those who are late or absent. */
export async function whoIsIn(account: TimeAccount) {
  const [counts, late] = await Promise.all([
    countPeople(account),
    account.rows('ADMIN.HUB.GET_EMPLOYEE_STATUS_LIST', whoeverWorksHere, { query: firstFew }),
  ]);
  return { counts, late };
}
