import { type Day, daysBetween } from '@vandrel/core/day';
import { type EnteredTime, isTime, proposedLastDayOf, timeOfDay } from '../clock/clock';
import { laterBy } from '../periods/periods';
import type { Seconds, WallClock, WorkDetails } from '../records/records';
import type { ShiftSegment } from './schedule';

/** The start and end of a shift, as typed by the user. */
export interface ShiftTimes {
  startDay: Day;
  start: EnteredTime;
  endDay: Day;
  end: EnteredTime;
}

interface Segment<Stored> {
  /** Unique within the shift. */
  id: number;
  /** The saved version of the segment. Missing for a new one. */
  stored?: Stored;
  start: EnteredTime;
  /**
   * The number of days after the first day of the shift. Only used in shifts that last more than a
   * day. Otherwise, the time is enough.
   */
  day: number;
  /** 0 for details that the user hasn't chosen. */
  details: WorkDetails;
}
export interface MealOrBreak<Stored = unknown> extends Segment<Stored> {
  isBreak: boolean;
  end: EnteredTime;
}
/** From this time on, the person works in another unit or job. */
export type Transfer<Stored = unknown> = Segment<Stored>;

export interface EditedSegments<Stored = unknown> {
  meals: readonly MealOrBreak<Stored>[];
  transfers: readonly Transfer<Stored>[];
}
export type EditedShift<Stored = unknown> = ShiftTimes & EditedSegments<Stored>;

interface SegmentPolicy {
  /** The time after the start of the shift from which it can begin. */
  availableAfter?: Seconds;
  isPaid: boolean;
  /** The paid part. The rest is unpaid. */
  maxPaid?: Seconds;
  /** The usual length. */
  length?: Seconds;
}
export type SegmentPolicyCallback = (
  meal: MealOrBreak,
  start: WallClock,
) => SegmentPolicy | undefined;

const day = 1440;
const minutesIn = (time: EnteredTime) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3));
/** Returns the minutes from one time of day to the next occurrence of another one. */
const until = (from: number, to: number) => (to - from + day) % day;

/** Returns a time on the company's clock, where every day has 24 hours. */
export const wallClockOf = (on: Day, time: EnteredTime): WallClock => `${on}T${time}:00`;
const later = (time: WallClock, minutes: number): WallClock => laterBy(minutes * 60, time);

/**
 * The length in minutes. Returns `undefined` if a time is missing, or if the end isn't after the
 * start.
 */
export function shiftMinutesOf({ startDay, start, endDay, end }: ShiftTimes): number | undefined {
  if (!startDay || !endDay || !isTime(start) || !isTime(end)) return undefined;
  const length = daysBetween(startDay, endDay) * day + minutesIn(end) - minutesIn(start);
  return length > 0 ? length : undefined;
}

export const lastsDays = (times: ShiftTimes): boolean => (shiftMinutesOf(times) ?? 0) > day;

/** Start and end, in minutes after the start of the shift. */
interface Stretch {
  from: number;
  to: number;
}

function fromOf(
  times: ShiftTimes,
  { start, day: on }: Pick<Segment<unknown>, 'start' | 'day'>,
): number | undefined {
  if (!isTime(start) || !isTime(times.start)) return undefined;
  const began = minutesIn(times.start);
  const at = minutesIn(start);
  return lastsDays(times) ? on * day + at - began : until(began, at);
}
function stretchOf(times: ShiftTimes, meal: MealOrBreak): Stretch | undefined {
  const from = fromOf(times, meal);
  if (from === undefined || !isTime(meal.end)) return undefined;
  return { from, to: from + until(minutesIn(meal.start), minutesIn(meal.end)) };
}

const startOf = ({ startDay, start }: ShiftTimes) => wallClockOf(startDay, start);
/** Returns the start and end of a meal or break. Its times must be complete. */
export function mealStartAndEnd(
  times: ShiftTimes,
  meal: MealOrBreak,
): { start: WallClock; end: WallClock } {
  const { from, to } = stretchOf(times, meal)!;
  return { start: later(startOf(times), from), end: later(startOf(times), to) };
}
export const timeOf = (times: ShiftTimes, transfer: Transfer): WallClock =>
  later(startOf(times), fromOf(times, transfer)!);

const policyFor = (times: ShiftTimes, meal: MealOrBreak, policyOf: SegmentPolicyCallback) => {
  const from = fromOf(times, meal);
  return from === undefined || !times.startDay
    ? undefined
    : policyOf(meal, later(startOf(times), from));
};

export interface SegmentFault {
  field: 'start' | 'end';
  kind: 'outside' | 'overlaps' | 'tooEarly' | 'empty';
}

/** A saved meal without a length is accepted. */
function isStoredEmpty({ stored }: MealOrBreak): boolean {
  const { StartDateTime: start, EndDateTime: end } = (stored ?? {}) as Partial<ShiftSegment>;
  return start !== undefined && start === end;
}

/**
 * Returns what is wrong with a meal or break. It must be within the shift, must not overlap another
 * one, and must not begin earlier than its policy allows.
 */
export function mealFault(
  shift: EditedShift,
  meal: MealOrBreak,
  policyOf: SegmentPolicyCallback,
): SegmentFault | undefined {
  const length = shiftMinutesOf(shift);
  const own = stretchOf(shift, meal);
  if (length === undefined || !own) return undefined;
  if (own.from < 0 || own.from >= length) return { field: 'start', kind: 'outside' };
  if (own.to > length) return { field: 'end', kind: 'outside' };
  if (own.from === own.to) return isStoredEmpty(meal) ? undefined : { field: 'end', kind: 'empty' };
  const others = shift.meals.filter(({ id }) => id !== meal.id).map((one) => stretchOf(shift, one));
  if (others.some((other) => other && other.from < own.to && own.from < other.to))
    return { field: 'start', kind: 'overlaps' };
  return own.from * 60 < (policyFor(shift, meal, policyOf)?.availableAfter ?? 0)
    ? { field: 'start', kind: 'tooEarly' }
    : undefined;
}

export const earliestFor = (
  shift: ShiftTimes,
  meal: MealOrBreak,
  policyOf: SegmentPolicyCallback,
): WallClock => later(startOf(shift), (policyFor(shift, meal, policyOf)?.availableAfter ?? 0) / 60);

/**
 * Returns what is wrong with a transfer. It must be after the start of the shift and before its
 * end.
 */
export function transferFault(shift: EditedShift, transfer: Transfer): SegmentFault | undefined {
  const length = shiftMinutesOf(shift);
  const from = fromOf(shift, transfer);
  if (length === undefined || from === undefined) return undefined;
  if (from <= 0 || from >= length) return { field: 'start', kind: 'outside' };
  const isTwin = (one: Transfer) => one.id !== transfer.id && fromOf(shift, one) === from;
  return shift.transfers.some(isTwin) ? { field: 'start', kind: 'overlaps' } : undefined;
}

/** True if all meals, breaks and transfers fit into the shift. Policies are ignored. */
export const hasValidSegments = (shift: EditedShift): boolean =>
  !shift.meals.some((meal) => mealFault(shift, meal, () => undefined)) &&
  !shift.transfers.some((one) => transferFault(shift, one));

/**
 * `known` is the length of the whole shift according to the service. It is right even if the clocks
 * change during the shift.
 */
export function paidAndUnpaidSecondsOf(
  shift: EditedShift,
  policyOf: SegmentPolicyCallback,
  known?: Seconds,
): { paid: Seconds; unpaid: Seconds } {
  const length = shiftMinutesOf(shift);
  if (length === undefined) return { paid: 0, unpaid: 0 };
  const unpaidOf = (meal: MealOrBreak) => {
    const stretch = stretchOf(shift, meal);
    const policy = policyFor(shift, meal, policyOf);
    if (!stretch || !policy) return 0;
    const seconds = (stretch.to - stretch.from) * 60;
    return policy.isPaid
      ? Math.max(0, seconds - (policy.maxPaid ?? Number.POSITIVE_INFINITY))
      : seconds;
  };
  const unpaid = shift.meals.reduce((sum, meal) => sum + unpaidOf(meal), 0);
  return { paid: (known ?? length * 60) - unpaid, unpaid };
}

const nextId = (segments: readonly { id: number }[]) =>
  Math.max(0, ...segments.map(({ id }) => id)) + 1;
/** The work is booked like its shift, or on the employee's usual unit. */
export const usualPlace: WorkDetails = {
  LaborLevelDetailID: 0,
  JobCostingDetailID: 0,
  LaborDistributionDetailID: 0,
};

export const isBooked = (details: WorkDetails): boolean =>
  Object.values(details).some((id) => id > 0);

export const newMeal = (meals: readonly MealOrBreak[], isBreak: boolean): MealOrBreak<never> => ({
  id: nextId(meals),
  isBreak,
  start: '',
  end: '',
  day: 0,
  details: usualPlace,
});
export const newTransfer = (transfers: readonly Transfer[]): Transfer<never> => ({
  id: nextId(transfers),
  start: '',
  day: 0,
  details: usualPlace,
});

/**
 * Returns the meal with a new start. Its end follows from the usual length. Without a policy, the
 * end stays the same.
 */
export function withStart<M extends MealOrBreak>(
  times: ShiftTimes,
  meal: M,
  start: EnteredTime,
  policyOf: SegmentPolicyCallback,
): M {
  const moved = { ...meal, start };
  if (start === '') return { ...moved, end: '' };
  const { length = 0 } = policyFor(times, moved, policyOf) ?? {};
  return length > 0
    ? { ...moved, end: timeOfDay(later(wallClockOf('2000-01-01', start), length / 60)) }
    : moved;
}

const stretchIn = ({ startDay, start, endDay, end }: ShiftTimes) => ({
  day: startDay,
  begin: start,
  lastDay: endDay,
  end,
});
/**
 * Returns the suggested end day of a shift. `before` is the shift as it was when the drawer opened.
 */
export const endDayProposal = (times: ShiftTimes, before: ShiftTimes) => ({
  endDay: proposedLastDayOf(stretchIn(times), stretchIn(before)),
});
