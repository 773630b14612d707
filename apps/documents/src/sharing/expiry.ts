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
const all = Object.keys(offsets) as Offset[];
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

const before = (day: Day, offset: Offset): Day => offsets[offset](day);

/** Returns the reminders that can be chosen. A reminder can't be in the past. */
export const remindersFor = (on: Day | undefined, today: Day): readonly ExpiryReminder[] => [
  'never',
  ...all.filter((offset) => on && before(on, offset) > today && before(on, offset) < on),
];

export function expiryIn({
  expirationDate,
  expirationReminderDays: days = noReminder,
}: WorkerDocumentRecord): Expiry {
  const on = dayIn(expirationDate);
  if (!on || days === noReminder) return { day: on, reminder: 'never' };
  const offset = days > 0 && all.find((one) => daysBetween(before(on, one), on) === days);
  return offset
    ? { day: on, reminder: offset }
    : { day: on, reminder: 'day', remindOn: addDays(on, -days) };
}

/**
 * Returns the expiry with a new day. If there is no time left for the chosen reminder, it is reset.
 * It comes back when a later day is entered.
 */
export function withExpiryDay(expiry: Expiry, on: Day | undefined, today: Day): Expiry {
  const earlier = earlierThan.get(expiry) ?? expiry;
  const { reminder, remindOn } = earlier;
  const stays =
    reminder === 'day'
      ? on !== undefined && (!remindOn || remindOn < on)
      : remindersFor(on, today).includes(reminder);
  if (stays) return { day: on, reminder, remindOn };
  const without: Expiry = { day: on, reminder: 'never' };
  earlierThan.set(without, earlier);
  return without;
}

export function reminderDays({ day, reminder, remindOn }: Expiry): number {
  if (!day || reminder === 'never') return noReminder;
  const reminderDay = reminder === 'day' ? remindOn : before(day, reminder);
  return reminderDay ? daysBetween(reminderDay, day) : noReminder;
}

export const isValidExpiry = ({ day, reminder, remindOn }: Expiry): boolean =>
  reminder !== 'day' || Boolean(day && remindOn && remindOn < day);

export const expirationOf = (expiry: Expiry) => ({
  expirationDate: expiry.day ? endInstantOf(expiry.day) : null,
  expirationReminderDays: expiry.day ? reminderDays(expiry) : null,
});
