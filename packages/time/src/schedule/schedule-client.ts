import type { Day, DayRange } from '@vandrel/core/day';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { measured } from '@vandrel/framework/measured';
import { Tracker } from '@vandrel/framework/tracking';
import { type TimeAccount, TimeRefusal } from '../account/account';
import type { AvailabilityEntry } from '../availability/availability';
import { dayIn, endOf, orNaN, startOf } from '../clock/clock';
import { rowsWithTimes, type Seconds, type TimePerson, type UserId } from '../records/records';
import type { MeasuredStep } from '../step/step';
import type { ScheduledTimeOff } from '../time-off/time-off';
import { isAwayOrPending } from '../time-off-status/time-off-status';
import type { TimeOffByDay } from './advanced';
import type { ScheduleEmployee, ScheduleFilterRequest, ScheduleShift, ShiftConflict, ShiftIdentity } from './schedule';

/** Who is planned, in the order of their names. */
export async function readEmployees(
  account: TimeAccount,
  filter: ScheduleFilterRequest & { ReturnHomeOrgs?: boolean },
): Promise<ScheduleEmployee[]> {
  const { EmployeeList = [] } = await account.call('ADMIN.SCHEDULE.SCHEDULEINFO.GET_EMPLOYEE_LIST', filter);
  return sortedByName(EmployeeList);
}

export function sortedByName<P extends TimePerson>(people: readonly P[]): P[] {
  const { compare } = new Intl.Collator(undefined, { numeric: true });
  return people.toSorted(
    (one, other) =>
      compare(one.LastName ?? '', other.LastName ?? '') ||
      compare(one.FirstName ?? '', other.FirstName ?? '') ||
      compare(one.EmpIdentifier ?? '', other.EmpIdentifier ?? ''),
  );
}

export interface ScheduleQuery {
  /** Whose shifts are shown, and on which days. */
  shownUserIds: readonly UserId[];
  days: DayRange;
  /** For hours and conflicts: a whole week. */
  week: DayRange;
  /** Everybody on the list, also on its other pages. */
  allUserIds: readonly UserId[];
}
/** What cannot be read is left out: the shifts are there all the same. */
export interface Schedule extends DaysOff {
  shifts: readonly ScheduleShift[];
  /** What is planned to be paid in the week. */
  hours: ReadonlyMap<UserId, Seconds> | undefined;
  conflicts: readonly ShiftConflict[] | undefined;
  /** Somebody has yet to be told of a change. */
  hasPendingNotifications: boolean;
  /** Whoever is missing prefers not to work at all. */
  availability: Availabilities | undefined;
}
export interface DaysOff {
  timeOff: readonly ScheduledTimeOff[];
  /** Else people may be away who seem free. */
  isTimeOffComplete: boolean;
}
/** When people can work. */
export type Availabilities = ReadonlyMap<UserId, readonly AvailabilityEntry[]>;

/** As most requests want it, from the first instant to the last. */
export const rangeParamsOf = ({ from, to }: DayRange) => ({ RangeStartDate: startOf(from), RangeEndDate: endOf(to) });

/** What is planned for some people. */
export async function readSchedule(
  account: TimeAccount,
  { shownUserIds, days, week, allUserIds }: ScheduleQuery,
  step?: MeasuredStep,
): Promise<Schedule> {
  // Without anybody there is nothing to ask.
  const [plan, rest] = await Promise.all([
    shownUserIds.length > 0
      ? readPlan(account, shownUserIds, days, week, step)
      : { shifts: [], timeOff: [], isTimeOffComplete: true, hours: new Map() },
    allUserIds.length > 0
      ? readForAll(account, allUserIds, week, step)
      : { conflicts: [], hasPendingNotifications: false, availability: new Map() },
  ]);
  return { ...plan, ...rest };
}

async function readPlan(account: TimeAccount, EmployeeUserIDList: readonly UserId[], days: DayRange, week: DayRange, step?: MeasuredStep) {
  const [{ WorkerScheduleList }, daysOff, scheduled] = await Promise.all([
    account.call('ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULE', { ...rangeParamsOf(days), EmployeeUserIDList }, step),
    awaitDaysOff(readTimeOff(account, EmployeeUserIDList, days, step)),
    account
      .call('ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULED_TIME', { ...rangeParamsOf(week), EmployeeUserIDList }, step)
      .catch(Tracker.errors.log),
  ]);
  return {
    shifts: rowsWithTimes(WorkerScheduleList),
    ...daysOff,
    hours: scheduled && new Map((scheduled.ScheduledTimeList ?? []).map(({ UserID, Seconds }) => [UserID, orNaN(Seconds)])),
  };
}

async function readForAll(account: TimeAccount, people: readonly UserId[], week: DayRange, step?: MeasuredStep) {
  const [info, availability] = await Promise.all([
    readInfo(account, people, week, step).catch(Tracker.errors.log),
    readAvailability(account, people, step).catch(Tracker.errors.log),
  ]);
  return {
    conflicts: info && (info.ShiftConflictList ?? []),
    hasPendingNotifications: info?.HasPendingNotifications ?? false,
    availability,
  };
}

/** Each day of it on its own. Hours that are paid out keep nobody away. */
export function daysOffIn({ TimeOffRequests = [] }: TimeOffByDay): ScheduledTimeOff[] {
  const types = TimeOffRequests.flatMap(({ PayTypeRequests = [] }) => PayTypeRequests);
  return types.flatMap(({ Requests }) => rowsWithTimes(Requests)).filter(({ IsBuyoutRequest }) => !IsBuyoutRequest);
}

/** Who of them is off on one of these days, or will be if nobody is against it. */
export async function awayOn(account: TimeAccount, people: readonly UserId[], days: readonly Day[]): Promise<readonly UserId[]> {
  if (days.length === 0) return [];
  const answer = await readTimeOff(account, people, { from: days[0]!, to: days.at(-1)! }).catch(noneIfRefused);
  const asked = daysOffIn(answer).filter(({ StatusType }) => isAwayOrPending(StatusType));
  return asked.filter(({ StartDateTime }) => days.includes(dayIn(StartDateTime))).map(({ UserID }) => UserID);
}
/** A role may not include them. */
const noneIfRefused = (error: unknown): TimeOffByDay => {
  if (error instanceof TimeRefusal) return {};
  throw error;
};

/** A refusal may name some all the same. */
export const awaitDaysOff = (asked: Promise<TimeOffByDay>): Promise<DaysOff> =>
  asked.then(
    (answer) => ({ timeOff: daysOffIn(answer), isTimeOffComplete: true }),
    (error) => {
      Tracker.errors.log(error);
      return { timeOff: error instanceof TimeRefusal ? daysOffIn(error.answer as TimeOffByDay) : [], isTimeOffComplete: false };
    },
  );

/** What people have off in the coming weeks, the next day first. */
export const getUpcomingTimeOffRequests = (
  account: TimeAccount,
  page: { Cursor?: string; PageSize?: number; DirectReportsOnly?: boolean },
) =>
  measured(
    'Load [TimeApp UpcomingTimeOffRequests]',
    { category: 'TimeApp', type: 'measure', tags: ['admin', 'upcoming shifts', 'timeoff'] },
    () => account.call('GETUPCOMINGTIMEOFFREQUESTS', page),
  );

function readTimeOff(account: TimeAccount, people: readonly UserId[], days: DayRange, step?: MeasuredStep) {
  const asked = { userIDs: people, startDate: startOf(days.from), endDate: endOf(days.to) };
  return account.call('ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.GET_TIME_OFF_REQUESTS', asked, step);
}

export async function readAvailability(account: TimeAccount, people: readonly UserId[], step?: MeasuredStep): Promise<Availabilities> {
  const found = await account.call('ADMIN.SCHEDULE.AVAILABILITY.GET_WORKER_AVAILABILITY', { UserIds: people }, step);
  return new Map((found.WorkerEmployeeAvailabilities ?? []).map((one) => [one.UserId, rowsWithTimes(one.EmployeeAvailability)]));
}

/** Takes the meals along. Stretched, the shift leaves them where they are. Answers the ids by which it is known from now on. */
export async function moveShift(
  account: TimeAccount,
  { ScheduleID }: Pick<ScheduleShift, 'ScheduleID'>,
  to: Pick<ScheduleShift, 'UserID' | 'StartDateTime' | 'EndDateTime'>,
): Promise<ShiftIdentity> {
  const change = { ScheduleId: ScheduleID, UserId: to.UserID, NewShiftStart: to.StartDateTime, NewShiftEnd: to.EndDateTime };
  const moved = await account.call('ADMIN.SCHEDULE.SCHEDULEINFO.UPSERT_SHIFT', change);
  return { ScheduleID: moved.ScheduleID || ScheduleID, ScheduleDraftID: 0 };
}

export const deleteShift = (account: TimeAccount, { UserID, ScheduleID, StartDateTime, EndDateTime }: ScheduleShift) =>
  account.call('ADMIN.SCHEDULE.SCHEDULEINFO.DELETE_SHIFT', {
    userId: UserID,
    scheduleId: ScheduleID,
    startDateTime: StartDateTime,
    endDateTime: EndDateTime,
  });

function readInfo(account: TimeAccount, SelectedUserIDs: readonly UserId[], { from, to }: DayRange, step?: MeasuredStep) {
  const asked = { DateRangeStart: startOf(from), DateRangeEnd: endOf(to), SelectedUserIDs };
  return account.call('ADMIN.SCHEDULE.SCHEDULEINFO.GET_BASIC_SCHEDULE_VIEW_INFO', asked, step);
}

/** Tells those people whose shifts of these days have changed since they were last told. */
export async function notifyWorkers(account: TimeAccount, days: DayRange, people: readonly UserId[]): Promise<void> {
  const asked = { ...rangeParamsOf(days), EmployeeUserIDList: people };
  await new IdempotentRequest().send(
    () => account.call('ADMIN.SCHEDULE.SCHEDULEINFO.SEND_SCHEDULE_NOTIFICATIONS', asked),
    async () => !(await readInfo(account, people, days)).HasPendingNotifications,
  );
}
