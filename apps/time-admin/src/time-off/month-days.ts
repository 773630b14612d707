import { type Day, type DayRange, daysFrom } from '@vandrel/core/day';
import { logAndSwallow } from '@vandrel/framework/errors';
import type { TimeAccount } from '@vandrel/time/account';
import { dayIn, dayInUtc } from '@vandrel/time/clock';
import type { UtcDateTime, WithOptionalTimes } from '@vandrel/time/records';
import type { MeasuredStep } from '@vandrel/time/step';
import type { AdminTimeOffOperations, ScheduledTimeOff } from '@vandrel/time/time-off';
import { isAwayOrPending, requestStatusIds, statusDisplayOf } from '@vandrel/time/time-off-status';
import { groupBy, sum } from 'es-toolkit';

type CalendarQuery = AdminTimeOffOperations['ADMIN.TIMEOFF.ADMINCALENDAR.GET_ADMIN_CALENDAR_DATA'];
export type CalendarFilter = CalendarQuery['params']['Filter'];

/** One request on one day. The date is in its group. */
export type DayOff = WithOptionalTimes<ScheduledTimeOff>;
/** All employees who are off on one day with the same type of time off, or have asked for it. */
export interface TimeOffGroup {
  day: Day;
  payTypeName: string;
  status: 'Pending' | 'Approved' | 'PendingAndApproved' | 'NonWork';
  requests: readonly DayOff[];
}
export type Holidays = Readonly<Record<Day, string>>;
export interface MonthDays {
  groups: Readonly<Record<Day, TimeOffGroup[]>>;
  holidays: Holidays;
  /** By day, the types of time off that can't be taken then. */
  blackouts: Readonly<Record<Day, readonly string[]>>;
}

/**
 * Returns the range as the service expects it: the company's days, written as if they were in UTC.
 * So the browser's time zone and daylight saving time don't matter.
 */
export const wholeDays = ({
  from,
  to,
}: DayRange): { FromDate: UtcDateTime; ToDate: UtcDateTime } => ({
  FromDate: dayInUtc(from),
  ToDate: `${to}T23:59:59.000Z`,
});

export function statusOfGroup(
  requests: readonly Pick<ScheduledTimeOff, 'StatusType'>[],
): TimeOffGroup['status'] {
  const statuses = requests.map(({ StatusType }) => statusDisplayOf(StatusType)?.inCalendar);
  const isPending = statuses.includes('Pending');
  const isApproved = statuses.includes('Approved');
  if (isPending && isApproved) return 'PendingAndApproved';
  if (isPending) return 'Pending';
  return isApproved ? 'Approved' : 'NonWork';
}

export function monthDaysIn({
  TimeOffRequests = [],
  BlackOutDates = [],
  Holidays = [],
}: CalendarQuery['answer']): MonthDays {
  const types = TimeOffRequests.flatMap(({ PayTypeRequests = [] }) => PayTypeRequests);
  const groups = types.flatMap(({ PayTypeGroupKey, Requests = [] }): TimeOffGroup[] => {
    const requests = Requests.filter(({ StatusType }) => isAwayOrPending(StatusType));
    if (requests.length === 0) return [];
    const { PayTypeName: payTypeName = '', StartDateTime } = requests[0]!;
    return [
      {
        day: dayIn(PayTypeGroupKey ?? StartDateTime),
        payTypeName,
        status: statusOfGroup(requests),
        requests,
      },
    ];
  });
  return {
    groups: groupBy(groups, ({ day }) => day),
    holidays: Object.fromEntries(
      Holidays.map((holiday) => [dayIn(holiday.Date), holiday.Name ?? '']),
    ),
    blackouts: Object.fromEntries(
      BlackOutDates.map((blackout) => [dayIn(blackout.Date), blackout.PayTypeNames ?? []]),
    ),
  };
}

export async function readDays(
  account: TimeAccount,
  days: DayRange,
  Filter?: CalendarFilter,
  step?: MeasuredStep,
): Promise<MonthDays> {
  const params = { ...wholeDays(days), ...(Filter && { Filter }) };
  const operation = 'ADMIN.TIMEOFF.ADMINCALENDAR.GET_ADMIN_CALENDAR_DATA';
  const answer = await account.call(operation, params, step);
  return monthDaysIn(answer);
}

/**
 * Loads only the holidays. The service returns them together with time off, so this asks for denied
 * requests, which the calendar never contains. If it fails, no day counts as a holiday.
 */
export const readHolidays = async (account: TimeAccount, days: DayRange): Promise<Holidays> => {
  const deniedOnly = { SelectedRequestStatusIDs: [requestStatusIds.Denied] };
  const monthDays = await readDays(account, days, deniedOnly).catch(
    logAndSwallow('The holidays are not known.'),
  );
  return monthDays?.holidays ?? {};
};

/** Counts the requests, holidays and blackout days in a range, for analytics. */
export function countsOf({ groups, holidays, blackouts }: MonthDays, { from, to }: DayRange) {
  const days = daysFrom(from, to);
  const countOn = (day: Day, status: 'Approved' | 'Pending') => {
    const requests = (groups[day] ?? []).flatMap((group) => group.requests);
    return requests.filter(({ StatusType }) => statusDisplayOf(StatusType)?.inCalendar === status)
      .length;
  };
  const approved = days.map((day) => countOn(day, 'Approved'));
  const pending = days.map((day) => countOn(day, 'Pending'));
  return {
    approved: sum(approved),
    approvedDays: approved.filter(Boolean).length,
    pending: sum(pending),
    pendingDays: pending.filter(Boolean).length,
    blackouts: days.filter((day) => blackouts[day]).length,
    holidays: days.filter((day) => holidays[day]).length,
  };
}
export type DayCounts = ReturnType<typeof countsOf>;
