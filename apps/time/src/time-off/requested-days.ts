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
import {
  dayEndWallClock,
  dayIn,
  dayStartWallClock,
  secondsIn,
  timeOfDay,
} from '@vandrel/time/clock';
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
  noHoursReason?: 'blackout' | 'holiday' | 'asked' | 'free';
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
  // A shift can have several parts. All of them count for the day of the first one.
  const daysOfShifts = new Map<number, Day>();
  const shifts = new Map<Day, Shift>();
  for (const { ScheduleID, PayTypeID, StartDateTime, EndDateTime, DurationSeconds } of details) {
    if (PayTypeID === payTypes.MEAL) continue;
    const day = daysOfShifts.get(ScheduleID) ?? dayIn(StartDateTime);
    daysOfShifts.set(ScheduleID, day);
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
  const dates = { StartDate: dayStartWallClock(from), EndDate: dayEndWallClock(to) };
  const payroll = await account
    .policy()
    .catch(logAndSwallow('The week of the person is not known.'));
  const firstDay = payroll?.WorkWeekStartDay;
  const [schedule, calendar] = await Promise.all([
    preference.ScheduleEnabled
      ? account.rows('EMPLOYEE.SCHEDULEDETAIL.GET_EMPLOYEE_SCHEDULE_DETAIL', {
          StartDate: dayStartWallClock(weekStart(from, firstDay)),
          EndDate: dayEndWallClock(addDays(weekStart(to, firstDay), 6)),
          LoadLaborLevelHierarchyData: false,
        })
      : [],
    account.call('EMPLOYEE.EMPLOYEECALENDAR.GET_EMPLOYEE_CALENDAR', dates),
  ]);
  const shifts = shiftsOf(rowsWithTimes(schedule));
  const { Holidays = [], BlackOutDates = [] } = calendar;
  const calendarEntries = timeOffCalendarEntries(calendar);
  // A request only contains the average length of its days. One of them can be half a day, so the
  // planned times are used if they are known.
  const timeOffOn = (day: Day): Seconds => {
    const entriesOfDay = calendarEntries.filter(({ start }) => dayIn(start) === day);
    const plannedSeconds = sumBy(entriesOfDay, ({ start, end }) => secondsBetween(start, end));
    if (plannedSeconds) return plannedSeconds;
    const requestsForDay = requests.filter(
      ({ IsBuyoutRequest, days }) =>
        !IsBuyoutRequest && days.some((one) => isAwayOrPendingDay(one) && dayIn(one.start) === day),
    );
    // If the hours of a request are unknown, the day counts as fully requested.
    return sumBy(
      requestsForDay,
      ({ DurationPerDaySecs = Number.POSITIVE_INFINITY }) => DurationPerDaySecs,
    );
  };
  const { DefaultTimeOffStartTime, DefaultTORToSecs } = policy;
  const usualDay = { seconds: DefaultTORToSecs, start: timeOfDay(DefaultTimeOffStartTime) };

  return daysFrom(from, to).map((day): PlannedDay => {
    const isWeekend = weekdayOf(day) % 6 === 0;
    // If no shifts are planned in a week, Monday to Friday are working days.
    const isFree = isWeekend || isWeekPlanned(day, shifts.keys(), firstDay);
    const dayWithoutShift = isFree ? { ...usualDay, seconds: 0 } : usualDay;
    const { seconds, start } = shifts.get(day) ?? dayWithoutShift;
    const timeOff = timeOffOn(day);
    const holiday = Holidays.find((one) => dayIn(one.Date) === day);
    const noHours = { day, start, usualSeconds: 0 };
    if (BlackOutDates.some((one) => dayIn(one) === day))
      return { ...noHours, noHoursReason: 'blackout' };
    if (holiday) return { ...noHours, noHoursReason: 'holiday', name: holiday.Name };
    if (timeOff > 0 && timeOff >= seconds) return { ...noHours, noHoursReason: 'asked' };
    if (seconds === 0) return { ...noHours, noHoursReason: 'free' };
    return { day, start, usualSeconds: seconds - timeOff };
  });
}

/**
 * Returns the entered hours, such as "7.5" or "7:30". Without an entry, returns the planned ones.
 */
export const secondsOf = (
  { usualSeconds, noHoursReason }: PlannedDay,
  entered: string | undefined,
): Seconds => {
  if (noHoursReason === 'blackout') return 0;
  return entered === undefined ? usualSeconds : (secondsIn(entered) ?? 0);
};

/** A reason against a request. Requests with only warnings can still be sent. */
export interface Objection {
  kind: 'late' | 'lateWarning' | 'negative' | 'newYear' | 'farAway' | 'nothing' | 'blackout';
  day?: Day;
  seconds?: Seconds;
}

interface NewRequest {
  days: readonly { day: Day; seconds: Seconds }[];
  /** The balance on the last day, without this request. Undefined if it isn't known. */
  balance: Seconds | undefined;
  today: Day;
}

export function objectionsTo(
  { days, balance, today }: NewRequest,
  type: TimeOffPolicyDetail,
): Objection[] {
  const daysOff = days.filter(({ seconds }) => seconds > 0);
  const [firstDayOff] = daysOff;
  if (!firstDayOff) return [{ kind: 'nothing' }];
  const objections: Objection[] = [];
  const earliestDay = addDays(today, type.MinRequiredDaysBeforeTOR ?? 0);
  if (type.MinRequiredDaysBeforeTOR && firstDayOff.day < earliestDay)
    objections.push({ kind: type.RestrictTORByMinDays ? 'late' : 'lateWarning', day: earliestDay });
  if (daysOff.at(-1)!.day > addDays(today, 365)) objections.push({ kind: 'farAway' });
  const isLimited = type.DoNotAllowTORBelowMaxNegative && !type.HideBalanceOnEmpTOR;
  // If the limit isn't known, only the service can check it.
  const mostNegative = isLimited ? type.MaxNegativeSecs : undefined;
  const remainingBalance = balanceAfter(balance, days);
  if (
    mostNegative !== undefined &&
    remainingBalance !== undefined &&
    remainingBalance < -mostNegative
  ) {
    // Days in the old year may use time that would expire with it. This can't be checked here, so
    // only the days in the new year can lead to an error.
    const daysInLastYear = days.filter(({ day }) => yearOf(day) === yearOf(days.at(-1)!.day));
    const missingSeconds = -mostNegative - balanceAfter(balance, daysInLastYear)!;
    objections.push(
      missingSeconds > 0 ? { kind: 'negative', seconds: missingSeconds } : { kind: 'newYear' },
    );
  }
  return objections;
}
export const forbids = ({ kind }: Objection): boolean =>
  ['late', 'negative', 'nothing', 'blackout'].includes(kind);

export function balanceAfter(
  balance: Seconds | undefined,
  days: NewRequest['days'],
): Seconds | undefined {
  if (balance === undefined || balance === unlimitedBalance) return balance;
  return days.reduce((remaining, { seconds }) => remaining - seconds, balance);
}
