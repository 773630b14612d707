import { logAndSwallow, objection } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { isEqual, pick, range } from 'es-toolkit';
import type { TimeAccount } from '../account/account';
import { dayIn, timeOfDay } from '../clock/clock';
import { sendNotice } from '../notices/notices';
import { laterBy } from '../periods/periods';
import type { PayrollPolicy, TimeUser, UserId } from '../records/records';

/**
 * A range of hours on a weekday, as the service has it. Only the times of day count, not the dates.
 * All day is from midnight to midnight.
 */
export interface AvailabilityEntry {
  /** 0 is Sunday. */
  DayIndex: number;
  StartDateTime: string;
  EndDateTime: string;
  /** 0 for a new entry. */
  EmployeeAvailabilityID: number;
  IsDefaultAvailability: boolean;
}

export interface AvailableRange {
  id: number;
  /** As typed by the user, such as "08:30". May be no valid time. An end at midnight is "00:00". */
  start: string;
  end: string;
}
export interface AvailableDay {
  weekday: number;
  isAllDay: boolean;
  ranges: readonly AvailableRange[];
}

const idPrefix = 'vandrel.app.time.shared.employee.availability';
const midnight = '00:00';
const isWholeDay = ({ start, end }: AvailableRange) => start === midnight && end === midnight;

/** Returns the seven days of a week, beginning with `firstWeekday`. */
function daysOf(entries: readonly AvailabilityEntry[], firstWeekday: number): AvailableDay[] {
  return range(7).map((index) => {
    const weekday = (firstWeekday + index) % 7;
    const entriesOfDay = entries.filter(({ DayIndex }) => DayIndex === weekday);
    const ranges = entriesOfDay.map((entry) => ({
      id: entry.EmployeeAvailabilityID,
      start: timeOfDay(entry.StartDateTime),
      end: timeOfDay(entry.EndDateTime),
    }));
    return { weekday, isAllDay: ranges.some(isWholeDay), ranges };
  });
}

export function entriesOf(days: readonly AvailableDay[]): AvailabilityEntry[] {
  const dateTimeOf = (time: string) => `1900-01-01T${time}:00+00:00`;
  return days.flatMap(({ weekday, isAllDay, ranges }) => {
    const savedWholeDay = ranges.find(isWholeDay);
    const newWholeDay = isAllDay ? { id: 0, start: midnight, end: midnight } : undefined;
    const wholeDay = savedWholeDay ?? newWholeDay;
    const sentRanges = wholeDay ? [wholeDay] : ranges;
    return sentRanges.map(({ id, start, end }) => ({
      DayIndex: weekday,
      StartDateTime: dateTimeOf(start),
      EndDateTime: dateTimeOf(end),
      EmployeeAvailabilityID: id,
      IsDefaultAvailability: false,
    }));
  });
}

const endOf = ({ end }: AvailableRange) => (end === midnight ? '24:00' : end);

export const isReversed = (one: AvailableRange): boolean => endOf(one) <= one.start;

/** Returns the ranges that overlap or touch another one. */
export function overlappingRanges(ranges: readonly AvailableRange[]): ReadonlySet<AvailableRange> {
  const overlap = (one: AvailableRange, other: AvailableRange) =>
    one.start <= endOf(other) && other.start <= endOf(one);
  const overlapping = ranges.filter((one) =>
    ranges.some((other) => other !== one && overlap(one, other)),
  );
  return new Set(overlapping);
}

/** The range that a new entry begins with: the person's usual working hours. */
function usualRange(user?: TimeUser, policy?: PayrollPolicy): AvailableRange {
  const start = timeOfDay(user?.DefaultClockIn) || '09:00';
  const { DefaultShiftLengthSecs = 8 * 3600 } = policy ?? {};
  const day = '1900-01-01';
  const end = laterBy(DefaultShiftLengthSecs, `${day}T${start}:00`);
  // A range that goes on after midnight has to be entered on both days. So this one ends at
  // midnight.
  return { id: 0, start, end: dayIn(end) === day ? timeOfDay(end) : midnight };
}

export const withRange = (day: AvailableDay, usual: AvailableRange): AvailableDay => ({
  ...day,
  isAllDay: false,
  ranges: [...(day.isAllDay ? [] : day.ranges), { ...usual }],
});

/** If all day is switched off and the day has no other ranges, it gets the usual one. */
export function withAllDayToggled(day: AvailableDay, usual: AvailableRange): AvailableDay {
  const ranges = day.ranges.filter((one) => !isWholeDay(one));
  if (!day.isAllDay) return { ...day, isAllDay: true };
  return { ...day, isAllDay: false, ranges: ranges.length > 0 ? ranges : [{ ...usual }] };
}

/** The employee whose availability a manager edits. */
type Worker = { weid: string; workerId: string } | { userId: UserId };
export interface Availability {
  days: AvailableDay[];
  usualRange: AvailableRange;
  worker?: Worker;
  /** The employee's user id, needed to save. */
  userId?: UserId;
}

async function loadEntriesOfWorker(account: TimeAccount, worker: Worker) {
  if ('userId' in worker) {
    const { userId } = worker;
    const { WorkerEmployeeAvailabilities } = await account.call(
      'ADMIN.SCHEDULE.AVAILABILITY.GET_WORKER_AVAILABILITY',
      { UserIds: [userId] },
    );
    const found = WorkerEmployeeAvailabilities?.find(({ UserId }) => UserId === userId);
    return { entries: found?.EmployeeAvailability, userId };
  }
  const { WorkerEmployeeAvailability: found } = await account.call(
    'ADMIN.SCHEDULE.AVAILABILITY.GET_WORKER_AVAILABILITY_BY_WEID',
    { Weid: worker.weid, PayrollEmployeeId: worker.workerId },
  );
  return { entries: found?.EmployeeAvailability, userId: found?.UserId };
}
async function loadOwnEntries(account: TimeAccount) {
  const entries = await account.rows(
    'EMPLOYEE.SCHEDULE.AVAILABILITY.GET_EMPLOYEE_AVAILABILITY',
    {},
  );
  return { entries, userId: undefined };
}

export async function loadAvailability(
  account: TimeAccount,
  worker?: Worker,
): Promise<Availability> {
  const [{ entries = [], userId }, user, policy] = await Promise.all([
    worker ? loadEntriesOfWorker(account, worker) : loadOwnEntries(account),
    worker ? undefined : account.user(),
    account.policy().catch(logAndSwallow('The week of the person is not known.')),
  ]);
  return {
    days: daysOf(entries, policy?.WorkWeekStartDay ?? 0),
    usualRange: usualRange(user, policy),
    worker,
    userId,
  };
}

export async function saveAvailability(
  account: TimeAccount,
  { days, worker, userId }: Availability,
): Promise<void> {
  // Without an id, the service would change the manager's own availability.
  if (worker && userId === undefined) throw objection(`${idPrefix}.nobody`);
  const entries = entriesOf(days);
  const send = () =>
    userId === undefined
      ? account.call('EMPLOYEE.SCHEDULE.AVAILABILITY.UPDATE_EMPLOYEE_AVAILABILITY', {
          AvailabilityList: entries,
        })
      : account.call('ADMIN.SCHEDULE.AVAILABILITY.UPDATE_WORKER_AVAILABILITY', {
          UserId: userId,
          Availability: entries,
        });
  const hoursOf = (some: readonly AvailabilityEntry[]) =>
    some.map((entry) => pick(entry, ['DayIndex', 'StartDateTime', 'EndDateTime']));
  const isSaved = async () => {
    const saved = await loadAvailability(account, worker);
    return isEqual(hoursOf(entriesOf(saved.days)), hoursOf(entries));
  };
  await new IdempotentRequest().send(send, isSaved);
  if (userId !== undefined)
    sendNotice('ADMIN_SCHEDULE_AVAILABILITY_UPDATED', { WorkerUserId: userId });
}
