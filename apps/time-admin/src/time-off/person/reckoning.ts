import { addYears, type Day, type DayRange, daysFrom, weekdayOf } from '@vandrel/core/day';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { typedFigure } from '@vandrel/framework/money';
import { type DurationFormat, dayIn, durationForInput, durationIn } from '@vandrel/time/clock';
import { secondsBetween } from '@vandrel/time/periods';
import type { Seconds, WallClock } from '@vandrel/time/records';
import type { ScheduleShift } from '@vandrel/time/schedule';
import { isWeekPlanned } from '@vandrel/time/schedules';
import { type BuyoutPayType, dayOffDurationIn, unlimitedBalance } from '@vandrel/time/time-off';
import { sumBy } from 'es-toolkit';
import type { Holidays } from '../month-days';

const usualHours = '8';

/** Of days off that are given at once, to one person or to many. */
export const longestTimeOff = 92;
/** On which they can begin. */
export const latestTimeOff = (today: Day): Day => addYears(today, 2);

/** Days that somebody is given off, as they are typed. */
export interface EnteredDays extends DayRange {
  /** By day, where they were changed: hours, and the time of day. */
  hours: Readonly<Record<Day, string>>;
  starts: Readonly<Record<Day, string>>;
  usualStart: string;
}
type PlannedShift = Pick<ScheduleShift, 'StartDateTime' | 'EndDateTime' | 'ShiftSeconds' | 'UnpaidSeconds'>;
export interface ScheduledDay {
  day: Day;
  hours: string;
  start: string;
  /** Its name. It counts no hours until somebody enters them. */
  holiday?: string;
}

interface Planned {
  shifts: readonly PlannedShift[];
  /** Of the company's weeks, where that is known. */
  firstDay?: number;
  holidays?: Holidays;
}
export const nothingPlanned: Planned = { shifts: [] };
const paidIn = ({ StartDateTime, EndDateTime, ShiftSeconds, UnpaidSeconds = 0 }: PlannedShift): Seconds =>
  (ShiftSeconds ?? secondsBetween(StartDateTime, EndDateTime)) - UnpaidSeconds;

/** Nobody is away who would not be there anyway: by their shifts, or on weekends in a week that isn’t planned yet. */
function usualOn(day: Day, { shifts, firstDay, holidays }: Planned, preference?: DurationFormat): string {
  if (holidays?.[day]) return '0';
  const dayOf = ({ StartDateTime }: PlannedShift) => dayIn(StartDateTime);
  const ofDay = shifts.filter((shift) => dayOf(shift) === day);
  const isFree = isWeekPlanned(day, shifts.map(dayOf), firstDay) || weekdayOf(day) % 6 === 0;
  return ofDay.length > 0 || isFree ? durationForInput(sumBy(ofDay, paidIn), preference) : usualHours;
}

export const scheduledDaysOf = (
  { from, to, hours, starts, usualStart }: EnteredDays,
  planned = nothingPlanned,
  preference?: DurationFormat,
): ScheduledDay[] =>
  daysFrom(from, to).map((day) => ({
    day,
    hours: hours[day] ?? usualOn(day, planned, preference),
    start: starts[day] ?? usualStart,
    holiday: planned.holidays?.[day],
  }));
export const secondsOf = (days: readonly ScheduledDay[]): Seconds => sumBy(days, ({ hours }) => dayOffDurationIn(hours) ?? 0);

/** The time of day is the one on the company’s clock, and travels as if that were in UTC. */
export const itemsOf = (days: readonly ScheduledDay[]) =>
  days
    .map(({ day, hours, start }) => ({
      TimeOffRequestedDate: `${day}T${start}:00.000Z`,
      HoursPerDay: (dayOffDurationIn(hours) ?? 0) / 3600,
    }))
    .filter(({ HoursPerDay }) => HoursPerDay > 0);

/** What isn’t known limits nothing here: the service knows. */
export function limitOf({
  CurrentAvailableSecs = unlimitedBalance,
  BuyOutType,
  MaxPercentageBuyout = 100,
  MaxHoursBuyout = Number.POSITIVE_INFINITY,
}: BuyoutPayType): Seconds {
  if (CurrentAvailableSecs <= 0) return 0;
  const available = CurrentAvailableSecs === unlimitedBalance ? Number.POSITIVE_INFINITY : CurrentAvailableSecs;
  return /percentage/i.test(`${BuyOutType}`)
    ? Math.floor((MaxPercentageBuyout * available) / 100)
    : Math.min(Math.round(MaxHoursBuyout * 3600), available);
}
/** On the first or on the last day of the pay period. */
export const payDayOf = ({ BuyOutApplyToDateType }: BuyoutPayType, { first, last }: { first: WallClock; last: WallClock }): WallClock =>
  BuyOutApplyToDateType === 'Beginning' ? first : last;

/** What somebody is paid for hours of time off, to the cent. */
export const worthOf = (hours: number, rate: number): BigDecimal => new BigDecimal(hours).times(new BigDecimal(rate)).round(2);

/** Why hours for a day cannot be taken. */
export function hoursFault(typed: string): 'missing' | 'negative' | 'range' | 'decimals' | undefined {
  const figure = typedFigure(typed) ?? '';
  if (Number(figure) < 0) return 'negative';
  const seconds = durationIn(typed);
  if (seconds === undefined) return 'missing';
  if (seconds > 24 * 3600) return 'range';
  return /\.\d{3}/.test(figure) ? 'decimals' : undefined;
}
