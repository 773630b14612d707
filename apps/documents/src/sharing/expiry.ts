import { addDays, addMonths, type Day, daysBetween } from '@vandrel/core/day';
import { noReminder } from '../data/codes';
import { dayIn, endInstantOf } from '../data/days';
import type { WorkerDocumentRecord } from '../data/records';

const offsets = {
  '1week': (day: Day) => addDays(day, -7),
  '2weeks': (day: Day) => addDays(day, -14),
  '1month': (day: Day) => addMonths(day, -1),
  '6months': (day: Day) => addMonths(day, -6),
};
type Offset = keyof typeof offsets;
const allOffsets = Object.keys(offsets) as Offset[];
/**
 * When the reminder is sent: a fixed time before the document expires, or on a day that the user
 * chooses (`day`).
 */
export type ExpiryReminder = 'never' | Offset | 'day';

/** When a person's document expires, and when they are asked for a new one. */
export interface Expiry {
  /** If missing, the document doesn't expire. */
  day?: Day;
  reminder: ExpiryReminder;
  /** The day of the reminder, if `reminder` is "day". It may still be missing. */
  remindOn?: Day;
}

export const noExpiry: Expiry = { reminder: 'never' };

/**
 * The choice before a reminder was reset because there was no time left for it. This happens while
 * the user types a year, which starts with a small number. It is kept outside the value, because
 * the service doesn't send it. Otherwise a saved value would look like a colleague's change.
 */
const earlierThan = new WeakMap<Expiry, Expiry>();

const reminderDayFor = (expiryDay: Day, offset: Offset): Day => offsets[offset](expiryDay);

/** Returns the reminders that can be chosen. A reminder can't be in the past. */
export function remindersFor(expiryDay: Day | undefined, today: Day): readonly ExpiryReminder[] {
  if (!expiryDay) return ['never'];
  const isPossible = (offset: Offset) => {
    const reminderDay = reminderDayFor(expiryDay, offset);
    return today < reminderDay && reminderDay < expiryDay;
  };
  return ['never', ...allOffsets.filter(isPossible)];
}

export function expiryIn({
  expirationDate,
  expirationReminderDays: days = noReminder,
}: WorkerDocumentRecord): Expiry {
  const day = dayIn(expirationDate);
  if (!day || days === noReminder) return { day, reminder: 'never' };
  const daysBefore = (offset: Offset) => daysBetween(reminderDayFor(day, offset), day);
  const offset = days > 0 && allOffsets.find((one) => daysBefore(one) === days);
  return offset
    ? { day, reminder: offset }
    : { day, reminder: 'day', remindOn: addDays(day, -days) };
}

/**
 * Returns the expiry with a new day. If there is no time left for the chosen reminder, it is reset.
 * It comes back when a later day is entered.
 */
export function withExpiryDay(expiry: Expiry, day: Day | undefined, today: Day): Expiry {
  const earlier = earlierThan.get(expiry) ?? expiry;
  const { reminder, remindOn } = earlier;
  const stays =
    reminder === 'day'
      ? day !== undefined && (!remindOn || remindOn < day)
      : remindersFor(day, today).includes(reminder);
  if (stays) return { day, reminder, remindOn };
  const withoutReminder: Expiry = { day, reminder: 'never' };
  earlierThan.set(withoutReminder, earlier);
  return withoutReminder;
}

export function reminderDays({ day, reminder, remindOn }: Expiry): number {
  if (!day || reminder === 'never') return noReminder;
  const reminderDay = reminder === 'day' ? remindOn : reminderDayFor(day, reminder);
  return reminderDay ? daysBetween(reminderDay, day) : noReminder;
}

export const isValidExpiry = ({ day, reminder, remindOn }: Expiry): boolean =>
  reminder !== 'day' || Boolean(day && remindOn && remindOn < day);

export const expirationOf = (expiry: Expiry) => ({
  expirationDate: expiry.day ? endInstantOf(expiry.day) : null,
  expirationReminderDays: expiry.day ? reminderDays(expiry) : null,
});
