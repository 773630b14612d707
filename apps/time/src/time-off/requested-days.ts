import {
  addDays,
  type Day,
  daysBetween,
  daysFrom,
  weekdayOf,
  weekStart,
  yearOf,
} from '@vandrel/core/day';
import { logAndSwallow } from '@vandrel/framework/errors';
import type { TimeAccount } from '@vandrel/time/account';
import { dayIn, durationIn, endOf, startOf, timeOfDay } from '@vandrel/time/clock';
import { payTypes } from '@vandrel/time/codes';
import type { ScheduleDetail } from '@vandrel/time/operations';
import { secondsBetween } from '@vandrel/time/periods';
import { rowsWithTimes, type Seconds } from '@vandrel/time/records';
import { isWeekPlanned, timeOffCalendarEntries } from '@vandrel/time/schedules';
import {
  isAwayOrPendingDay,
  type TimeOffPolicyDetail,
  unlimitedBalance,
} from '@vandrel/time/time-off';
import { sumBy } from 'es-toolkit';
import type { TimeOffData } from './own-time-off';

/** A day that can be part of a request. */
export interface PlannedDay {
  day: Day;
  /** The working hours of the day, without time off that is already requested. */
  usualSeconds: Seconds;
  /** In the form "04:00". */
  start: string;
  /** Why the day starts with 0 hours. */
  reason?: 'blackout' | 'holiday' | 'asked' | 'free';
  /** The name of the holiday. */
  name?: string;
}

/** In days. A mistyped year would otherwise create thousands of rows. */
export const longestRequest = 92;
export const isRange = (from: Day, to: Day): boolean =>
  from >= '2000' && to >= from && to < '9999' && daysBetween(from, to) < longestRequest;

interface Shift {
  seconds: Seconds;
  start: string;
}
/** Returns the shifts by the day on which they begin, without meals. */
function shiftsOf(details: readonly ScheduleDetail[]): Map<Day, Shift> {
  const days = new Map<number, Day>();
  const shifts = new Map<Day, Shift>();
  for (const { ScheduleID, PayTypeID, StartDateTime, EndDateTime, DurationSeconds } of details) {
    if (PayTypeID === payTypes.MEAL) continue;
    const day = days.get(ScheduleID) ?? dayIn(StartDateTime);
    days.set(ScheduleID, day);
    const { seconds = 0, start = timeOfDay(StartDateTime) } = shifts.get(day) ?? {};
    shifts.set(day, {
      seconds: seconds + (DurationSeconds ?? secondsBetween(StartDateTime, EndDateTime)),
      start,
    });
  }
  return shifts;
}

/** Loads the data for each day of a range. By default, only working days are requested. */
export async function loadDays(
  account: TimeAccount,
  { policy, requests, preference }: TimeOffData,
  from: Day,
  to: Day,
): Promise<PlannedDay[]> {
  const dates = { StartDate: startOf(from), EndDate: endOf(to) };
  const payroll = await account
    .policy()
    .catch(logAndSwallow('The week of the person is not known.'));
  const firstDay = payroll?.WorkWeekStartDay;
  const [schedule, calendar] = await Promise.all([
    preference.ScheduleEnabled
      ? account.rows('EMPLOYEE.SCHEDULEDETAIL.GET_EMPLOYEE_SCHEDULE_DETAIL', {
          StartDate: startOf(weekStart(from, firstDay)),
          EndDate: endOf(addDays(weekStart(to, firstDay), 6)),
          LoadLaborLevelHierarchyData: false,
        })
      : [],
    account.call('EMPLOYEE.EMPLOYEECALENDAR.GET_EMPLOYEE_CALENDAR', dates),
  ]);
  const shifts = shiftsOf(rowsWithTimes(schedule));
  const { Holidays = [], BlackOutDates = [] } = calendar;
  const plans = timeOffCalendarEntries(calendar);
  // A request only contains the average length of its days. One of them can be half a day, so the
  // planned times are used if they are known.
  const askedOn = (day: Day) =>
    sumBy(
      plans.filter(({ start }) => dayIn(start) === day),
      ({ start, end }) => secondsBetween(start, end),
    ) ||
    sumBy(
      requests.filter(
        ({ IsBuyoutRequest, days }) =>
          !IsBuyoutRequest &&
          days.some((one) => isAwayOrPendingDay(one) && dayIn(one.start) === day),
      ),
      // If the hours of a request are unknown, the day counts as fully requested.
      ({ DurationPerDaySecs = Number.POSITIVE_INFINITY }) => DurationPerDaySecs,
    );
  const { DefaultTimeOffStartTime, DefaultTORToSecs } = policy;
  const usualDay = { seconds: DefaultTORToSecs, start: timeOfDay(DefaultTimeOffStartTime) };

  return daysFrom(from, to).map((day): PlannedDay => {
    // Without planned shifts, Monday to Friday are working days.
    const isFree = isWeekPlanned(day, shifts.keys(), firstDay) || weekdayOf(day) % 6 === 0;
    const shift = shifts.get(day) ?? (isFree ? undefined : usualDay);
    const { seconds, start } = shift ?? { ...usualDay, seconds: 0 };
    const off = askedOn(day);
    const holiday = Holidays.find((one) => dayIn(one.Date) === day);
    const none = { day, start, usualSeconds: 0 };
    if (BlackOutDates.some((one) => dayIn(one) === day)) return { ...none, reason: 'blackout' };
    if (holiday) return { ...none, reason: 'holiday', name: holiday.Name };
    if (off > 0 && off >= seconds) return { ...none, reason: 'asked' };
    if (seconds === 0) return { ...none, reason: 'free' };
    return { day, start, usualSeconds: seconds - off };
  });
}

/**
 * Returns the entered hours, such as "7.5" or "7:30". Without an entry, returns the planned ones.
 */
export const secondsOf = (
  { usualSeconds, reason }: PlannedDay,
  entered: string | undefined,
): Seconds => {
  if (reason === 'blackout') return 0;
  return entered === undefined ? usualSeconds : (durationIn(entered) ?? 0);
};

/** A reason against a request. Requests with only warnings can still be sent. */
export interface Objection {
  kind: 'late' | 'lateWarning' | 'negative' | 'newYear' | 'farAway' | 'nothing' | 'blackout';
  day?: Day;
  seconds?: Seconds;
}

interface Asked {
  days: readonly { day: Day; seconds: Seconds }[];
  /** The balance on the last day, without this request. Undefined if it isn't known. */
  balance: Seconds | undefined;
  today: Day;
}

export function objectionsTo(
  { days, balance, today }: Asked,
  type: TimeOffPolicyDetail,
): Objection[] {
  const taken = days.filter(({ seconds }) => seconds > 0);
  const [first] = taken;
  if (!first) return [{ kind: 'nothing' }];
  const found: Objection[] = [];
  const earliest = addDays(today, type.MinRequiredDaysBeforeTOR ?? 0);
  if (type.MinRequiredDaysBeforeTOR && first.day < earliest)
    found.push({ kind: type.RestrictTORByMinDays ? 'late' : 'lateWarning', day: earliest });
  if (taken.at(-1)!.day > addDays(today, 365)) found.push({ kind: 'farAway' });
  // If the limit isn't known, only the service can check it.
  const lowest =
    type.DoNotAllowTORBelowMaxNegative && !type.HideBalanceOnEmpTOR
      ? type.MaxNegativeSecs
      : undefined;
  const left = balanceAfter(balance, days);
  if (lowest !== undefined && left !== undefined && left < -lowest) {
    // Days in the old year may use time that would expire with it. This can't be checked here, so
    // only the days in the new year can lead to an error.
    const inLastYear = days.filter(({ day }) => yearOf(day) === yearOf(days.at(-1)!.day));
    const seconds = -lowest - balanceAfter(balance, inLastYear)!;
    found.push(seconds > 0 ? { kind: 'negative', seconds } : { kind: 'newYear' });
  }
  return found;
}
export const forbids = ({ kind }: Objection): boolean =>
  ['late', 'negative', 'nothing', 'blackout'].includes(kind);

export function balanceAfter(
  balance: Seconds | undefined,
  days: Asked['days'],
): Seconds | undefined {
  if (balance === undefined || balance === unlimitedBalance) return balance;
  return days.reduce((left, { seconds }) => left - seconds, balance);
}
