import { logAndSwallow, objection } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { isEqual, range } from 'es-toolkit';
import type { TimeAccount } from '../account/account';
import { timeOfDay } from '../clock/clock';
import { sendNotice } from '../notices/notices';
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

/** Returns the seven days of a week, beginning with weekday `first`. */
function daysOf(entries: readonly AvailabilityEntry[], first: number): AvailableDay[] {
  return range(7).map((at) => {
    const weekday = (first + at) % 7;
    const ranges = entries
      .filter(({ DayIndex }) => DayIndex === weekday)
      .map((entry) => ({
        id: entry.EmployeeAvailabilityID,
        start: timeOfDay(entry.StartDateTime),
        end: timeOfDay(entry.EndDateTime),
      }));
    return { weekday, isAllDay: ranges.some(isWholeDay), ranges };
  });
}

export function entriesOf(days: readonly AvailableDay[]): AvailabilityEntry[] {
  const at = (time: string) => `1900-01-01T${time}:00+00:00`;
  return days.flatMap(({ weekday, isAllDay, ranges }) => {
    const wholeDay =
      ranges.find(isWholeDay) ?? (isAllDay && { id: 0, start: midnight, end: midnight });
    return (wholeDay ? [wholeDay] : ranges).map(({ id, start, end }) => ({
      DayIndex: weekday,
      StartDateTime: at(start),
      EndDateTime: at(end),
      EmployeeAvailabilityID: id,
      IsDefaultAvailability: false,
    }));
  });
}

const endOf = ({ end }: AvailableRange) => (end === midnight ? '24:00' : end);

export const isReversed = (one: AvailableRange): boolean => endOf(one) <= one.start;

/** Returns the ranges that overlap or touch another one. */
export const overlappingRanges = (ranges: readonly AvailableRange[]): ReadonlySet<AvailableRange> =>
  new Set(
    ranges.filter((one) =>
      ranges.some(
        (other) => other !== one && one.start <= endOf(other) && other.start <= endOf(one),
      ),
    ),
  );

/** The range that a new entry begins with: the person's usual working hours. */
function usualRange(user?: TimeUser, policy?: PayrollPolicy): AvailableRange {
  const { DefaultClockIn = '09:00' } = user ?? {};
  const { DefaultShiftLengthSecs = 8 * 3600 } = policy ?? {};
  const start = timeOfDay(DefaultClockIn) || '09:00';
  const end = new Date(
    Date.parse(`1900-01-01T${start}:00Z`) + DefaultShiftLengthSecs * 1000,
  ).toISOString();
  // A range that goes on after midnight has to be entered on both days. So this one ends at
  // midnight.
  return { id: 0, start, end: end.startsWith('1900-01-01') ? timeOfDay(end) : midnight };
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

async function entriesOfWorker(account: TimeAccount, worker: Worker) {
  if ('userId' in worker) {
    const { userId } = worker;
    const asked = { UserIds: [userId] };
    const { WorkerEmployeeAvailabilities } = await account.call(
      'ADMIN.SCHEDULE.AVAILABILITY.GET_WORKER_AVAILABILITY',
      asked,
    );
    return {
      entries: WorkerEmployeeAvailabilities?.find(({ UserId }) => UserId === userId)
        ?.EmployeeAvailability,
      userId,
    };
  }
  const asked = { Weid: worker.weid, PayrollEmployeeId: worker.workerId };
  const { WorkerEmployeeAvailability: found } = await account.call(
    'ADMIN.SCHEDULE.AVAILABILITY.GET_WORKER_AVAILABILITY_BY_WEID',
    asked,
  );
  return { entries: found?.EmployeeAvailability, userId: found?.UserId };
}
async function ownEntries(account: TimeAccount) {
  const value = await account.rows('EMPLOYEE.SCHEDULE.AVAILABILITY.GET_EMPLOYEE_AVAILABILITY', {});
  return { entries: value, userId: undefined };
}

export async function loadAvailability(
  account: TimeAccount,
  worker?: Worker,
): Promise<Availability> {
  const [{ entries = [], userId }, user, policy] = await Promise.all([
    worker ? entriesOfWorker(account, worker) : ownEntries(account),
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
  const hoursOf = (some: readonly AvailableDay[]) =>
    entriesOf(some).map(({ DayIndex, StartDateTime, EndDateTime }) => [
      DayIndex,
      StartDateTime,
      EndDateTime,
    ]);
  const isThere = async () =>
    isEqual(hoursOf((await loadAvailability(account, worker)).days), hoursOf(days));
  await new IdempotentRequest().send(
    () =>
      userId === undefined
        ? account.call('EMPLOYEE.SCHEDULE.AVAILABILITY.UPDATE_EMPLOYEE_AVAILABILITY', {
            AvailabilityList: entries,
          })
        : account.call('ADMIN.SCHEDULE.AVAILABILITY.UPDATE_WORKER_AVAILABILITY', {
            UserId: userId,
            Availability: entries,
          }),
    isThere,
  );
  if (userId !== undefined)
    sendNotice('ADMIN_SCHEDULE_AVAILABILITY_UPDATED', { WorkerUserId: userId });
}
