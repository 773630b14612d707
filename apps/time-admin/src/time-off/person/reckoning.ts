import { type Day, type DayRange, daysFrom, weekdayOf } from '@vandrel/core/day';
import { typedFigure } from '@vandrel/framework/money';
import type { Seconds, WallClock } from '@vandrel/time/records';
import { type BuyoutPayType, readHours, unlimitedBalance } from '@vandrel/time/time-off';
import { sumBy } from 'es-toolkit';

const usualHours = '8';

/** Days that somebody is given off, as they are typed. */
export interface EnteredDays {
  days: DayRange;
  /** By day, where they were changed: hours, and the time of day. */
  hours: Readonly<Record<Day, string>>;
  starts: Readonly<Record<Day, string>>;
  usualStart: string;
}
export interface ScheduledDay {
  day: Day;
  hours: string;
  start: string;
}

/** On weekends nobody is away who would not be there anyway. */
const usualOn = (day: Day) => (weekdayOf(day) % 6 === 0 ? '0' : usualHours);
export const daysOff = ({ days, hours, starts, usualStart }: EnteredDays): ScheduledDay[] =>
  daysFrom(days.from, days.to).map((day) => ({ day, hours: hours[day] ?? usualOn(day), start: starts[day] ?? usualStart }));
export const secondsOf = (days: readonly ScheduledDay[]): Seconds => sumBy(days, ({ hours }) => readHours(hours) ?? 0);

/** The time of day is the one on the company’s clock, and travels as if that were in UTC. */
export const itemsOf = (days: readonly ScheduledDay[]) =>
  days
    .map(({ day, hours, start }) => ({ TimeOffRequestedDate: `${day}T${start}:00.000Z`, HoursPerDay: (readHours(hours) ?? 0) / 3600 }))
    .filter(({ HoursPerDay }) => HoursPerDay > 0);

/** In hours. What isn’t known limits nothing here: the service knows. */
export function limitOf({
  CurrentAvailableSecs = unlimitedBalance,
  BuyOutType,
  MaxPercentageBuyout = 100,
  MaxHoursBuyout = Number.POSITIVE_INFINITY,
}: BuyoutPayType): number {
  if (CurrentAvailableSecs <= 0) return 0;
  const available = CurrentAvailableSecs === unlimitedBalance ? Number.POSITIVE_INFINITY : CurrentAvailableSecs / 3600;
  return BuyOutType === 'Percentage' ? (MaxPercentageBuyout / 100) * available : Math.min(MaxHoursBuyout, available);
}
/** On the first or on the last day of the pay period. */
export const payDayOf = ({ BuyOutApplyToDateType }: BuyoutPayType, { first, last }: { first: WallClock; last: WallClock }): WallClock =>
  BuyOutApplyToDateType === 'Beginning' ? first : last;

/** Why hours for a day cannot be taken. */
export function hoursFault(typed: string): 'missing' | 'negative' | 'range' | 'decimals' | undefined {
  const figure = typedFigure(typed);
  if (figure === undefined) return 'missing';
  if (Number(figure) < 0) return 'negative';
  if (Number(figure) > 24) return 'range';
  return /\.\d{3}/.test(figure) ? 'decimals' : undefined;
}
