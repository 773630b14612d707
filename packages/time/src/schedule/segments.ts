import { type Day, daysBetween } from '@vandrel/core/day';
import { sumBy } from 'es-toolkit';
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
  storedSegment?: Stored;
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

const minutesPerDay = 1440;
const minutesOf = (time: EnteredTime) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3));
/** Returns the minutes from one time of day to the next occurrence of another one. */
const minutesUntilNext = (from: EnteredTime, to: EnteredTime) =>
  (minutesOf(to) - minutesOf(from) + minutesPerDay) % minutesPerDay;

/** Returns a time on the company's clock, where every day has 24 hours. */
export const wallClockOf = (on: Day, time: EnteredTime): WallClock => `${on}T${time}:00`;
const laterByMinutes = (minutes: number, time: WallClock): WallClock => laterBy(minutes * 60, time);

/**
 * The length in minutes. Returns `undefined` if a time is missing, or if the end isn't after the
 * start.
 */
export function shiftMinutesOf({ startDay, start, endDay, end }: ShiftTimes): number | undefined {
  if (!startDay || !endDay || !isTime(start) || !isTime(end)) return undefined;
  const days = daysBetween(startDay, endDay);
  const length = days * minutesPerDay + minutesOf(end) - minutesOf(start);
  return length > 0 ? length : undefined;
}

export const lastsDays = (times: ShiftTimes): boolean =>
  (shiftMinutesOf(times) ?? 0) > minutesPerDay;

/** Returns how many minutes after the start of the shift a segment begins. */
function startMinuteOf(
  shift: ShiftTimes,
  { start, day }: Pick<Segment<unknown>, 'start' | 'day'>,
): number | undefined {
  if (!isTime(start) || !isTime(shift.start)) return undefined;
  return lastsDays(shift)
    ? day * minutesPerDay + minutesOf(start) - minutesOf(shift.start)
    : minutesUntilNext(shift.start, start);
}
/** The start and end of a meal, in minutes after the start of the shift. */
interface MinutesInShift {
  from: number;
  to: number;
}
function minutesInShiftOf(shift: ShiftTimes, meal: MealOrBreak): MinutesInShift | undefined {
  const startMinute = startMinuteOf(shift, meal);
  if (startMinute === undefined || !isTime(meal.end)) return undefined;
  return { from: startMinute, to: startMinute + minutesUntilNext(meal.start, meal.end) };
}

const startOf = ({ startDay, start }: ShiftTimes) => wallClockOf(startDay, start);
/** Returns the start and end of a meal or break. Its times must be complete. */
export function mealStartAndEnd(
  shift: ShiftTimes,
  meal: MealOrBreak,
): { start: WallClock; end: WallClock } {
  const { from, to } = minutesInShiftOf(shift, meal)!;
  const shiftStart = startOf(shift);
  return { start: laterByMinutes(from, shiftStart), end: laterByMinutes(to, shiftStart) };
}
/** Returns the start of a transfer. Its time must be complete. */
export const transferTimeOf = (shift: ShiftTimes, transfer: Transfer): WallClock =>
  laterByMinutes(startMinuteOf(shift, transfer)!, startOf(shift));

function policyFor(shift: ShiftTimes, meal: MealOrBreak, policyOf: SegmentPolicyCallback) {
  const startMinute = startMinuteOf(shift, meal);
  if (startMinute === undefined || !shift.startDay) return undefined;
  return policyOf(meal, laterByMinutes(startMinute, startOf(shift)));
}

export interface SegmentFault {
  field: 'start' | 'end';
  kind: 'outside' | 'overlaps' | 'tooEarly' | 'empty';
}

/** A saved meal without a length is accepted. */
function isStoredEmpty({ storedSegment }: MealOrBreak): boolean {
  const { StartDateTime: start, EndDateTime: end } = (storedSegment ?? {}) as Partial<ShiftSegment>;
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
  const shiftMinutes = shiftMinutesOf(shift);
  const minutes = minutesInShiftOf(shift, meal);
  if (shiftMinutes === undefined || !minutes) return undefined;
  const { from, to } = minutes;
  if (from < 0 || from >= shiftMinutes) return { field: 'start', kind: 'outside' };
  if (to > shiftMinutes) return { field: 'end', kind: 'outside' };
  if (from === to) return isStoredEmpty(meal) ? undefined : { field: 'end', kind: 'empty' };
  const overlaps = shift.meals.some((other) => {
    if (other.id === meal.id) return false;
    const otherMinutes = minutesInShiftOf(shift, other);
    return otherMinutes !== undefined && otherMinutes.from < to && from < otherMinutes.to;
  });
  if (overlaps) return { field: 'start', kind: 'overlaps' };
  const isTooEarly = from * 60 < availableAfter(shift, meal, policyOf);
  return isTooEarly ? { field: 'start', kind: 'tooEarly' } : undefined;
}

/** Returns how long after the start of the shift the meal can begin, according to its policy. */
const availableAfter = (
  shift: ShiftTimes,
  meal: MealOrBreak,
  policyOf: SegmentPolicyCallback,
): Seconds => policyFor(shift, meal, policyOf)?.availableAfter ?? 0;

/** Returns the time from which the meal can begin. */
export const earliestStartOf = (
  shift: ShiftTimes,
  meal: MealOrBreak,
  policyOf: SegmentPolicyCallback,
): WallClock => laterBy(availableAfter(shift, meal, policyOf), startOf(shift));

/**
 * Returns what is wrong with a transfer. It must be after the start of the shift and before its
 * end.
 */
export function transferFault(shift: EditedShift, transfer: Transfer): SegmentFault | undefined {
  const shiftMinutes = shiftMinutesOf(shift);
  const transferMinute = startMinuteOf(shift, transfer);
  if (shiftMinutes === undefined || transferMinute === undefined) return undefined;
  if (transferMinute <= 0 || transferMinute >= shiftMinutes)
    return { field: 'start', kind: 'outside' };
  const hasSameTime = (other: Transfer) =>
    other.id !== transfer.id && startMinuteOf(shift, other) === transferMinute;
  return shift.transfers.some(hasSameTime) ? { field: 'start', kind: 'overlaps' } : undefined;
}

/** True if all meals, breaks and transfers fit into the shift. Policies are ignored. */
export const hasValidSegments = (shift: EditedShift): boolean =>
  !shift.meals.some((meal) => mealFault(shift, meal, () => undefined)) &&
  !shift.transfers.some((one) => transferFault(shift, one));

/**
 * `shiftSeconds` is the length of the whole shift according to the service. It is right even if the
 * clocks change during the shift.
 */
export function paidAndUnpaidSecondsOf(
  shift: EditedShift,
  policyOf: SegmentPolicyCallback,
  shiftSeconds?: Seconds,
): { paid: Seconds; unpaid: Seconds } {
  const shiftMinutes = shiftMinutesOf(shift);
  if (shiftMinutes === undefined) return { paid: 0, unpaid: 0 };
  const unpaidSecondsOf = (meal: MealOrBreak): Seconds => {
    const minutes = minutesInShiftOf(shift, meal);
    const policy = policyFor(shift, meal, policyOf);
    if (!minutes || !policy) return 0;
    const seconds = (minutes.to - minutes.from) * 60;
    if (!policy.isPaid) return seconds;
    return Math.max(0, seconds - (policy.maxPaid ?? Number.POSITIVE_INFINITY));
  };
  const unpaid = sumBy(shift.meals, unpaidSecondsOf);
  return { paid: (shiftSeconds ?? shiftMinutes * 60) - unpaid, unpaid };
}

const nextId = (segments: readonly { id: number }[]) =>
  Math.max(0, ...segments.map(({ id }) => id)) + 1;
/** The work is booked like its shift, or on the employee's usual unit. */
export const bookedAsUsual: WorkDetails = {
  LaborLevelDetailID: 0,
  JobCostingDetailID: 0,
  LaborDistributionDetailID: 0,
};

export const isBooked = (details: WorkDetails): boolean =>
  Object.values(details).some((id) => id > 0);

export const newMeal = (
  meals: readonly MealOrBreak[],
  { isBreak }: { isBreak: boolean },
): MealOrBreak<never> => ({
  id: nextId(meals),
  isBreak,
  start: '',
  end: '',
  day: 0,
  details: bookedAsUsual,
});
export const newTransfer = (transfers: readonly Transfer[]): Transfer<never> => ({
  id: nextId(transfers),
  start: '',
  day: 0,
  details: bookedAsUsual,
});

/**
 * Returns the meal with a new start. Its end follows from the usual length. Without a policy, the
 * end stays the same.
 */
export function withStart<M extends MealOrBreak>(
  shift: ShiftTimes,
  meal: M,
  start: EnteredTime,
  policyOf: SegmentPolicyCallback,
): M {
  const moved = { ...meal, start };
  if (start === '') return { ...moved, end: '' };
  const { length = 0 } = policyFor(shift, moved, policyOf) ?? {};
  if (length <= 0) return moved;
  const end = laterBy(length, wallClockOf('2000-01-01', start));
  return { ...moved, end: timeOfDay(end) };
}

const enteredStretchOf = ({ startDay, start, endDay, end }: ShiftTimes) => ({
  day: startDay,
  begin: start,
  lastDay: endDay,
  end,
});
/**
 * Returns the suggested end day of a shift. `timesBefore` are those with which the drawer opened.
 */
export const endDayProposal = (times: ShiftTimes, timesBefore: ShiftTimes) => ({
  endDay: proposedLastDayOf(enteredStretchOf(times), enteredStretchOf(timesBefore)),
});
