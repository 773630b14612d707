import type { Day, DayRange } from '@vandrel/core/day';
import { refusalReasonOf } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { measured } from '@vandrel/framework/measured';
import { Tracker } from '@vandrel/framework/tracking';
import { type TimeAccount, TimeRefusal } from '../account/account';
import type { AvailabilityEntry } from '../availability/availability';
import { dayEndWallClock, dayIn, dayStartWallClock, orNaN } from '../clock/clock';
import { rowsWithTimes, type Seconds, type TimePerson, type UserId } from '../records/records';
import type { MeasuredStep } from '../step/step';
import type { ScheduledTimeOff } from '../time-off/time-off';
import { isAwayOrPending } from '../time-off-status/time-off-status';
import type { TimeOffByDay } from './advanced';
import type {
  ScheduleEmployee,
  ScheduleFilterRequest,
  ScheduleShift,
  ShiftConflict,
  ShiftIdentity,
} from './schedule';

/** Returns the employees who can be scheduled, sorted by name. */
export async function readEmployees(
  account: TimeAccount,
  filter: ScheduleFilterRequest & { ReturnHomeOrgs?: boolean },
): Promise<ScheduleEmployee[]> {
  const { EmployeeList = [] } = await account.call(
    'ADMIN.SCHEDULE.SCHEDULEINFO.GET_EMPLOYEE_LIST',
    filter,
  );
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
  /** The employees whose shifts are shown. `days` are the shown days. */
  shownUserIds: readonly UserId[];
  days: DayRange;
  /** The whole week, for working hours and conflicts. */
  week: DayRange;
  /** All employees of the list, including those on other pages. */
  allUserIds: readonly UserId[];
}
/**
 * The schedule of some employees. Members that couldn't be loaded are missing, so that the shifts
 * still show.
 */
export interface Schedule extends DaysOff {
  shifts: readonly ScheduleShift[];
  /** The paid hours that are planned for this week. */
  hours: ReadonlyMap<UserId, Seconds> | undefined;
  conflicts: readonly ShiftConflict[] | undefined;
  /** True if some employees haven't been notified of a change. */
  hasPendingNotifications: boolean;
  /** When each employee can work. Employees who aren't in this map have no availability at all. */
  availability: Availabilities | undefined;
}
export interface DaysOff {
  timeOff: readonly ScheduledTimeOff[];
  /**
   * If false, some days off may be missing, and people may seem to be available when they aren't.
   */
  isTimeOffComplete: boolean;
}
export type Availabilities = ReadonlyMap<UserId, readonly AvailabilityEntry[]>;

/** Returns a range as most requests need it: its first and last instant. */
export const rangeParamsOf = ({ from, to }: DayRange) => ({
  RangeStartDate: dayStartWallClock(from),
  RangeEndDate: dayEndWallClock(to),
});

/** Loads the shifts, days off, hours and conflicts of some employees. */
export async function readSchedule(
  account: TimeAccount,
  { shownUserIds, days, week, allUserIds }: ScheduleQuery,
  step?: MeasuredStep,
): Promise<Schedule> {
  const [shown, all] = await Promise.all([
    shownUserIds.length > 0
      ? readForShown(account, shownUserIds, days, week, step)
      : { shifts: [], timeOff: [], isTimeOffComplete: true, hours: new Map() },
    allUserIds.length > 0
      ? readForAll(account, allUserIds, week, step)
      : { conflicts: [], hasPendingNotifications: false, availability: new Map() },
  ]);
  return { ...shown, ...all };
}

/** Loads what is shown for the employees on this page. */
async function readForShown(
  account: TimeAccount,
  EmployeeUserIDList: readonly UserId[],
  days: DayRange,
  week: DayRange,
  step?: MeasuredStep,
) {
  const [{ WorkerScheduleList }, daysOff, scheduledTime] = await Promise.all([
    account.call(
      'ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULE',
      { ...rangeParamsOf(days), EmployeeUserIDList },
      step,
    ),
    awaitDaysOff(readTimeOff(account, EmployeeUserIDList, days, step)),
    account
      .call(
        'ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULED_TIME',
        { ...rangeParamsOf(week), EmployeeUserIDList },
        step,
      )
      .catch(Tracker.errors.log),
  ]);
  const hoursOf = ({ ScheduledTimeList = [] }: NonNullable<typeof scheduledTime>) =>
    new Map(ScheduledTimeList.map(({ UserID, Seconds }) => [UserID, orNaN(Seconds)]));
  return {
    shifts: rowsWithTimes(WorkerScheduleList),
    ...daysOff,
    hours: scheduledTime && hoursOf(scheduledTime),
  };
}

/** Loads what concerns all employees of the list. */
async function readForAll(
  account: TimeAccount,
  people: readonly UserId[],
  week: DayRange,
  step?: MeasuredStep,
) {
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

/**
 * Returns each day off separately. Leaves out hours that are paid out, as the employee works on
 * these days.
 */
export function daysOffIn({ TimeOffRequests = [] }: TimeOffByDay): ScheduledTimeOff[] {
  const types = TimeOffRequests.flatMap(({ PayTypeRequests = [] }) => PayTypeRequests);
  return types
    .flatMap(({ Requests }) => rowsWithTimes(Requests))
    .filter(({ IsBuyoutRequest }) => !IsBuyoutRequest);
}

/** The ids of the people who are off on each day, or have requested it. */
export type PeopleOffByDay = Readonly<Record<Day, readonly UserId[]>>;

/** Returns who of these people is already off on these days. */
export async function readPeopleOff(
  account: TimeAccount,
  people: readonly UserId[],
  days: readonly Day[],
): Promise<PeopleOffByDay> {
  if (days.length === 0) return {};
  const range = { from: days[0]!, to: days.at(-1)! };
  const answer = await readTimeOff(account, people, range).catch(noneIfNotAllowed);
  const daysOff = daysOffIn(answer).filter(({ StatusType }) => isAwayOrPending(StatusType));
  const peopleOffOn = (day: Day) =>
    daysOff.filter(({ StartDateTime }) => dayIn(StartDateTime) === day).map(({ UserID }) => UserID);
  return Object.fromEntries(days.map((day) => [day, peopleOffOn(day)]));
}
/** Some managers can schedule time off, but never see it. For them, a retry wouldn't help. */
const noneIfNotAllowed = (error: unknown): TimeOffByDay => {
  if (refusalReasonOf(error) === 'notAllowed') return {};
  throw error;
};

/** Even if the service refuses the request, its response may contain some days off. */
export const awaitDaysOff = (request: Promise<TimeOffByDay>): Promise<DaysOff> =>
  request.then(
    (answer) => ({ timeOff: daysOffIn(answer), isTimeOffComplete: true }),
    (error) => {
      Tracker.errors.log(error);
      return {
        timeOff: error instanceof TimeRefusal ? daysOffIn(error.answer as TimeOffByDay) : [],
        isTimeOffComplete: false,
      };
    },
  );

/** Returns the days off of the next weeks, earliest first. */
export const getUpcomingTimeOffRequests = (
  account: TimeAccount,
  page: { Cursor?: string; PageSize?: number; DirectReportsOnly?: boolean },
) =>
  measured(
    'Load [TimeApp UpcomingTimeOffRequests]',
    { category: 'TimeApp', type: 'measure', tags: ['admin', 'upcoming shifts', 'timeoff'] },
    () => account.call('GETUPCOMINGTIMEOFFREQUESTS', page),
  );

function readTimeOff(
  account: TimeAccount,
  people: readonly UserId[],
  days: DayRange,
  step?: MeasuredStep,
) {
  const query = {
    userIDs: people,
    startDate: dayStartWallClock(days.from),
    endDate: dayEndWallClock(days.to),
  };
  return account.call('ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.GET_TIME_OFF_REQUESTS', query, step);
}

export async function readAvailability(
  account: TimeAccount,
  people: readonly UserId[],
  step?: MeasuredStep,
): Promise<Availabilities> {
  const { WorkerEmployeeAvailabilities = [] } = await account.call(
    'ADMIN.SCHEDULE.AVAILABILITY.GET_WORKER_AVAILABILITY',
    { UserIds: people },
    step,
  );
  return new Map(
    WorkerEmployeeAvailabilities.map(({ UserId, EmployeeAvailability }) => [
      UserId,
      rowsWithTimes(EmployeeAvailability),
    ]),
  );
}

/**
 * Moves a shift with its meals. If only its length changes, the meals stay at their times. Returns
 * the shift's new ids.
 */
export async function moveShift(
  account: TimeAccount,
  { ScheduleID }: Pick<ScheduleShift, 'ScheduleID'>,
  to: Pick<ScheduleShift, 'UserID' | 'StartDateTime' | 'EndDateTime'>,
): Promise<ShiftIdentity> {
  const change = {
    ScheduleId: ScheduleID,
    UserId: to.UserID,
    NewShiftStart: to.StartDateTime,
    NewShiftEnd: to.EndDateTime,
  };
  const moved = await account.call('ADMIN.SCHEDULE.SCHEDULEINFO.UPSERT_SHIFT', change);
  return { ScheduleID: moved.ScheduleID || ScheduleID, ScheduleDraftID: 0 };
}

export const deleteShift = (
  account: TimeAccount,
  { UserID, ScheduleID, StartDateTime, EndDateTime }: ScheduleShift,
) =>
  account.call('ADMIN.SCHEDULE.SCHEDULEINFO.DELETE_SHIFT', {
    userId: UserID,
    scheduleId: ScheduleID,
    startDateTime: StartDateTime,
    endDateTime: EndDateTime,
  });

function readInfo(
  account: TimeAccount,
  SelectedUserIDs: readonly UserId[],
  { from, to }: DayRange,
  step?: MeasuredStep,
) {
  const query = {
    DateRangeStart: dayStartWallClock(from),
    DateRangeEnd: dayEndWallClock(to),
    SelectedUserIDs,
  };
  return account.call('ADMIN.SCHEDULE.SCHEDULEINFO.GET_BASIC_SCHEDULE_VIEW_INFO', query, step);
}

/** Notifies the employees whose shifts in this range have changed since their last notification. */
export async function notifyWorkers(
  account: TimeAccount,
  days: DayRange,
  people: readonly UserId[],
): Promise<void> {
  const request = { ...rangeParamsOf(days), EmployeeUserIDList: people };
  const send = () =>
    account.call('ADMIN.SCHEDULE.SCHEDULEINFO.SEND_SCHEDULE_NOTIFICATIONS', request);
  const isSent = async () => {
    const { HasPendingNotifications } = await readInfo(account, people, days);
    return !HasPendingNotifications;
  };
  await new IdempotentRequest().send(send, isSent);
}
