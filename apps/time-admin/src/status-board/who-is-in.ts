import { type TimeAccount, undefinedIfMissing } from '@vandrel/time/account';
import { dayEndWallClock, dayIn, dayStartWallClock, displayTime } from '@vandrel/time/clock';
import { employmentStatuses } from '@vandrel/time/codes';
import type { StatusBoardPerson } from '@vandrel/time/operations';
import { rowsWithTimes, type UserId } from '@vandrel/time/records';
import { mapValues, sortBy } from 'es-toolkit';
import { type StatusId, statuses } from './codes';

export type PeopleByStatus = Readonly<Record<StatusId, number>>;
export type DueTimes = ReadonlyMap<UserId, string>;

export async function countPeople(account: TimeAccount): Promise<PeopleByStatus> {
  const counts = await account.call('ADMIN.HUB.GET_EMPLOYEE_STATUS_TOTALS', {});
  return mapValues(statuses, ({ code }) => counts[code] ?? 0);
}

/** Only active employees, as the totals also count only these. */
const activePeople = { UserSearchString: '', EmployeeStatuses: [employmentStatuses.ACTIVE] };
const firstLatePeople = {
  filter: `StatusType eq ${statuses.absent.code}`,
  orderby: 'LastName, FirstName',
  top: 5,
};

/**
 * Returns when each employee should have started today. This is the start of the latest planned
 * shift that has begun.
 */
async function loadDueTimes(
  account: TimeAccount,
  loadingPeople: Promise<readonly StatusBoardPerson[]>,
): Promise<DueTimes> {
  const [people, now, preference] = await Promise.all([
    loadingPeople,
    account.now(),
    account.preference(),
  ]);
  if (people.length === 0) return new Map();
  const { WorkerScheduleList } = await account.call(
    'ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULE',
    {
      RangeStartDate: dayStartWallClock(dayIn(now)),
      RangeEndDate: dayEndWallClock(dayIn(now)),
      EmployeeUserIDList: people.map(({ UserID }) => UserID),
    },
  );
  const begunToday = rowsWithTimes(WorkerScheduleList).filter(
    ({ StartDateTime }) => dayIn(StartDateTime) === dayIn(now) && StartDateTime <= now,
  );
  const dueTimes = new Map<UserId, string>();
  // A later shift replaces an earlier one of the same employee.
  for (const { UserID, StartDateTime } of sortBy(begunToday, ['StartDateTime']))
    dueTimes.set(UserID, displayTime(StartDateTime, preference));
  return dueTimes;
}

/**
 * Loads the totals, and the first employees who are late or absent. `due` has the times at which
 * they should have started. It resolves later, as the service needs to know the employees first.
 */
export async function loadAttendance(account: TimeAccount) {
  const loadingLate = account
    .rows('ADMIN.HUB.GET_EMPLOYEE_STATUS_LIST', activePeople, { query: firstLatePeople })
    .catch(undefinedIfMissing)
    .then((people) => people ?? []);
  // Some users may see the board but not the schedule. The names are then shown without times.
  const due: Promise<DueTimes> = loadDueTimes(account, loadingLate).catch(() => new Map());
  const [counts, late] = await Promise.all([countPeople(account), loadingLate]);
  return { counts, late, due };
}
