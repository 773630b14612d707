import { type TimeAccount, undefinedIfMissing } from '@vandrel/time/account';
import { dayIn, displayTime, endOf, startOf } from '@vandrel/time/clock';
import { employmentStatuses } from '@vandrel/time/codes';
import type { StatusBoardPerson } from '@vandrel/time/operations';
import { rowsWithTimes, type UserId } from '@vandrel/time/records';
import { mapValues, sortBy } from 'es-toolkit';
import { type StatusId, statuses } from './codes';

export type PeopleByStatus = Readonly<Record<StatusId, number>>;
export type DueTimes = ReadonlyMap<UserId, string>;

/** How many people are where. */
export async function countPeople(account: TimeAccount): Promise<PeopleByStatus> {
  const counts = await account.call('ADMIN.HUB.GET_EMPLOYEE_STATUS_TOTALS', {});
  return mapValues(statuses, ({ code }) => counts[code] ?? 0);
}

/** As the totals count them. */
const whoeverWorksHere = { UserSearchString: '', EmployeeStatuses: [employmentStatuses.ACTIVE] };
const firstFew = { filter: `StatusType eq ${statuses.absent.code}`, orderby: 'LastName, FirstName', top: 5 };

/** When each of them should have come today: the start of the latest shift that has begun. */
async function readDue(account: TimeAccount, asked: Promise<readonly StatusBoardPerson[]>): Promise<DueTimes> {
  const [people, now, preference] = await Promise.all([asked, account.now(), account.preference()]);
  if (people.length === 0) return new Map();
  const { WorkerScheduleList } = await account.call('ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULE', {
    RangeStartDate: startOf(dayIn(now)),
    RangeEndDate: endOf(dayIn(now)),
    EmployeeUserIDList: people.map(({ UserID }) => UserID),
  });
  const begun = rowsWithTimes(WorkerScheduleList).filter(
    ({ StartDateTime }) => dayIn(StartDateTime) === dayIn(now) && StartDateTime <= now,
  );
  return new Map(sortBy(begun, ['StartDateTime']).map((shift) => [shift.UserID, displayTime(shift.StartDateTime, preference)]));
}

/** How many people are where, and the first of those who are late or absent. When they were `due` follows: it is asked for once they are known. */
export async function loadAttendance(account: TimeAccount) {
  const listed = account.rows('ADMIN.HUB.GET_EMPLOYEE_STATUS_LIST', whoeverWorksHere, { query: firstFew }).catch(undefinedIfMissing);
  const asked = listed.then((found) => found ?? []);
  // Whoever may see the board may not always see the schedule.
  const due: Promise<DueTimes> = readDue(account, asked).catch(() => new Map());
  const [counts, late] = await Promise.all([countPeople(account), asked]);
  return { counts, late, due };
}
