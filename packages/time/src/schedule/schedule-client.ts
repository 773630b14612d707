import type { DayRange } from '@vandrel/core/day';
import { measured } from '@vandrel/framework/measured';
import { SingleEntry } from '@vandrel/framework/sent-once';
import { Tracker } from '@vandrel/framework/tracking';
import { type TimeAccount, TimeRefusal } from '../account/account';
import type { AvailabilityEntry } from '../availability/availability';
import { endOf, orUnknown, startOf } from '../clock/clock';
import { placed, type Seconds, type TimePerson, type UserId } from '../records/records';
import type { ScheduledTimeOff } from '../time-off/time-off';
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
  shown: readonly UserId[];
  days: DayRange;
  /** For hours and conflicts: a whole week. */
  week: DayRange;
  /** Everybody on the list, also on its other pages. */
  all: readonly UserId[];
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
  isTimeOffWhole: boolean;
}
/** When people can work. */
export type Availabilities = ReadonlyMap<UserId, readonly AvailabilityEntry[]>;

/** As most requests want it, from the first instant to the last. */
export const rangeOf = ({ from, to }: DayRange) => ({ RangeStartDate: startOf(from), RangeEndDate: endOf(to) });

/** What is planned for some people. `options` name the measured step that it belongs to. */
export async function readSchedule(
  account: TimeAccount,
  { shown, days, week, all }: ScheduleQuery,
  options?: { transaction: string; txid: string },
): Promise<Schedule> {
  const EmployeeUserIDList = [...shown];
  const SelectedUserIDs = [...all];
  const people = { ...rangeOf(days), EmployeeUserIDList };
  const thisWeek = { ...rangeOf(week), EmployeeUserIDList };
  const conflicting = { DateRangeStart: startOf(week.from), DateRangeEnd: endOf(week.to), SelectedUserIDs };
  const [planned, daysOff, scheduled, info, availability] = await Promise.all([
    // Without anybody there is nothing to ask.
    shown.length > 0 ? account.call('ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULE', people, options) : undefined,
    shown.length > 0 ? daysOffOf(readTimeOff(account, shown, days, options)) : { timeOff: [], isTimeOffWhole: true },
    shown.length > 0
      ? account.call('ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULED_TIME', thisWeek, options).catch(noted)
      : { ScheduledTimeList: [] },
    all.length > 0
      ? account.call('ADMIN.SCHEDULE.SCHEDULEINFO.GET_BASIC_SCHEDULE_VIEW_INFO', conflicting, options).catch(noted)
      : { ShiftConflictList: [], HasPendingNotifications: false },
    all.length > 0 ? readAvailability(account, all, options).catch(noted) : new Map(),
  ]);
  return {
    shifts: placed(planned?.WorkerScheduleList),
    ...daysOff,
    hours: scheduled && new Map((scheduled.ScheduledTimeList ?? []).map(({ UserID, Seconds }) => [UserID, orUnknown(Seconds)])),
    conflicts: info && (info.ShiftConflictList ?? []),
    hasPendingNotifications: info?.HasPendingNotifications ?? false,
    availability,
  };
}

type Options = Parameters<typeof readSchedule>[2];

/** For what can be left out where it could not be read. */
export const noted = (error: unknown): undefined => void Tracker.errors.log(error);

/** Each day of it on its own. Hours that are paid out keep nobody away. */
export function daysOffIn({ TimeOffRequests = [] }: TimeOffByDay): ScheduledTimeOff[] {
  const types = TimeOffRequests.flatMap(({ PayTypeRequests = [] }) => PayTypeRequests);
  return types.flatMap(({ Requests }) => placed(Requests)).filter(({ IsBuyoutRequest }) => !IsBuyoutRequest);
}

/** A refusal may name some all the same. */
export const daysOffOf = (asked: Promise<TimeOffByDay>): Promise<DaysOff> =>
  asked.then(
    (answer) => ({ timeOff: daysOffIn(answer), isTimeOffWhole: true }),
    (error) => {
      noted(error);
      return { timeOff: error instanceof TimeRefusal ? daysOffIn(error.answer as TimeOffByDay) : [], isTimeOffWhole: false };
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

function readTimeOff(account: TimeAccount, people: readonly UserId[], days: DayRange, options: Options) {
  const asked = { userIDs: [...people], startDate: startOf(days.from), endDate: endOf(days.to) };
  return account.call('ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.GET_TIME_OFF_REQUESTS', asked, options);
}

export async function readAvailability(account: TimeAccount, people: readonly UserId[], options?: Options): Promise<Availabilities> {
  const asked = { UserIds: [...people] };
  const { WorkerEmployeeAvailabilities = [] } = await account.call('ADMIN.SCHEDULE.AVAILABILITY.GET_WORKER_AVAILABILITY', asked, options);
  return new Map(WorkerEmployeeAvailabilities.map((one) => [one.UserId, placed(one.EmployeeAvailability)]));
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

/** Somebody has yet to hear of a change in these days. */
async function hasNews(account: TimeAccount, { from, to }: DayRange, people: readonly UserId[]): Promise<boolean> {
  const asked = { DateRangeStart: startOf(from), DateRangeEnd: endOf(to), SelectedUserIDs: [...people] };
  return (await account.call('ADMIN.SCHEDULE.SCHEDULEINFO.GET_BASIC_SCHEDULE_VIEW_INFO', asked)).HasPendingNotifications ?? false;
}

/** Tells those people whose shifts of these days have changed since they were last told. */
export async function notifyWorkers(account: TimeAccount, days: DayRange, people: readonly UserId[]): Promise<void> {
  const asked = { ...rangeOf(days), EmployeeUserIDList: [...people] };
  await new SingleEntry().send(
    () => account.call('ADMIN.SCHEDULE.SCHEDULEINFO.SEND_SCHEDULE_NOTIFICATIONS', asked),
    async () => !(await hasNews(account, days, people)),
  );
}
