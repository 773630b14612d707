import { addYears, type Day, type DayRange, daysFrom, weekdayOf } from '@vandrel/core/day';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { typedFigure } from '@vandrel/framework/money';
import { type DurationFormat, dayIn, durationForInput, secondsIn } from '@vandrel/time/clock';
import { secondsBetween } from '@vandrel/time/periods';
import type { Seconds, WallClock } from '@vandrel/time/records';
import type { ScheduleShift } from '@vandrel/time/schedule';
import { isWeekPlanned } from '@vandrel/time/schedules';
import { type BuyoutPayType, dayOffDurationIn, unlimitedBalance } from '@vandrel/time/time-off';
import { sumBy } from 'es-toolkit';
import type { Holidays } from '../month-days';

const usualHoursPerDay = '8';

/** The most days that can be scheduled at once, for one or many employees. */
export const maxTimeOffDays = 92;
/** Returns the latest day on which time off can begin. */
export const latestTimeOffDay = (today: Day): Day => addYears(today, 2);

export interface EnteredDays extends DayRange {
  /** `hours` and `starts` contain only the days that the user has changed. */
  hours: Readonly<Record<Day, string>>;
  starts: Readonly<Record<Day, string>>;
  usualStart: string;
}
type PlannedShift = Pick<
  ScheduleShift,
  'StartDateTime' | 'EndDateTime' | 'ShiftSeconds' | 'UnpaidSeconds'
>;
export interface ScheduledDay {
  day: Day;
  hours: string;
  start: string;
  /** The holiday's name. A holiday has 0 hours unless the user enters some. */
  holiday?: string;
}

interface PlannedSchedule {
  shifts: readonly PlannedShift[];
  /** The first weekday of the company's weeks, if it is known. */
  firstDay?: number;
  holidays?: Holidays;
}
export const nothingPlanned: PlannedSchedule = { shifts: [] };
const paidSecondsOf = ({
  StartDateTime,
  EndDateTime,
  ShiftSeconds,
  UnpaidSeconds = 0,
}: PlannedShift): Seconds =>
  (ShiftSeconds ?? secondsBetween(StartDateTime, EndDateTime)) - UnpaidSeconds;

/**
 * Returns the proposed hours for a day. These are the hours of the planned shifts. If the week
 * isn't planned yet, it is 8 hours, but none on weekends.
 */
function proposedHoursOn(
  day: Day,
  { shifts, firstDay, holidays }: PlannedSchedule,
  preference?: DurationFormat,
): string {
  if (holidays?.[day]) return '0';
  const dayOf = ({ StartDateTime }: PlannedShift) => dayIn(StartDateTime);
  const shiftsOfDay = shifts.filter((shift) => dayOf(shift) === day);
  const isWeekend = weekdayOf(day) % 6 === 0;
  const isFree = isWeekend || isWeekPlanned(day, shifts.map(dayOf), firstDay);
  if (shiftsOfDay.length === 0 && !isFree) return usualHoursPerDay;
  return durationForInput(sumBy(shiftsOfDay, paidSecondsOf), preference);
}

export const scheduledDaysOf = (
  { from, to, hours, starts, usualStart }: EnteredDays,
  plannedSchedule = nothingPlanned,
  preference?: DurationFormat,
): ScheduledDay[] =>
  daysFrom(from, to).map((day) => ({
    day,
    hours: hours[day] ?? proposedHoursOn(day, plannedSchedule, preference),
    start: starts[day] ?? usualStart,
    holiday: plannedSchedule.holidays?.[day],
  }));
export const secondsOf = (days: readonly ScheduledDay[]): Seconds =>
  sumBy(days, ({ hours }) => dayOffDurationIn(hours) ?? 0);

/**
 * Returns the days as the service expects them. The start is the company's local time, written as
 * if it were in UTC.
 */
export const itemsOf = (days: readonly ScheduledDay[]) =>
  days
    .map(({ day, hours, start }) => ({
      TimeOffRequestedDate: `${day}T${start}:00.000Z`,
      HoursPerDay: (dayOffDurationIn(hours) ?? 0) / 3600,
    }))
    .filter(({ HoursPerDay }) => HoursPerDay > 0);

/**
 * Returns how much time off can be paid out. Limits that the service doesn't send are ignored here,
 * as it checks them itself.
 */
export function limitOf({
  CurrentAvailableSecs = unlimitedBalance,
  BuyOutType,
  MaxPercentageBuyout = 100,
  MaxHoursBuyout = Number.POSITIVE_INFINITY,
}: BuyoutPayType): Seconds {
  if (CurrentAvailableSecs <= 0) return 0;
  const available =
    CurrentAvailableSecs === unlimitedBalance ? Number.POSITIVE_INFINITY : CurrentAvailableSecs;
  const isPercentage = /percentage/i.test(`${BuyOutType}`);
  if (isPercentage) return Math.floor((MaxPercentageBuyout * available) / 100);
  return Math.min(Math.round(MaxHoursBuyout * 3600), available);
}
/** Returns the first or the last day of the pay period, depending on the type of time off. */
export const payDayOf = (
  { BuyOutApplyToDateType }: BuyoutPayType,
  { first, last }: { first: WallClock; last: WallClock },
): WallClock => (BuyOutApplyToDateType === 'Beginning' ? first : last);

/** Returns the pay for these hours, rounded to cents. */
export const worthOf = (hours: number, rate: number): BigDecimal =>
  new BigDecimal(hours).times(new BigDecimal(rate)).round(2);

export function hoursFault(
  typed: string,
): 'missing' | 'negative' | 'range' | 'decimals' | undefined {
  const figure = typedFigure(typed) ?? '';
  if (Number(figure) < 0) return 'negative';
  const seconds = secondsIn(typed);
  if (seconds === undefined) return 'missing';
  if (seconds > 24 * 3600) return 'range';
  return /\.\d{3}/.test(figure) ? 'decimals' : undefined;
}
