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
/** So long before it expires, or on a day of the user's choice, which may be still to come. */
export type ExpiryReminder = 'never' | Offset | 'day';

/** How long a person's document holds, and when they are asked for the next one. */
export interface Expiry {
  /** Left out, for ever. */
  day?: Day;
  reminder: ExpiryReminder;
  /** With the reminder "day". */
  remindOn?: Day;
}

export const noExpiry: Expiry = { reminder: 'never' };

/**
 * What was chosen before there was no time left for it: a year that is being typed is long ago at first. It stands beside the value, which
 * would look like somebody else's when it comes back from the service without it.
 */
const earlierThan = new WeakMap<Expiry, Expiry>();

const before = (day: Day, offset: Offset): Day => offsets[offset](day);

/** Of a day that has gone by, nobody can be reminded any more. */
export const remindersFor = (on: Day | undefined, today: Day): readonly ExpiryReminder[] => [
  'never',
  ...all.filter((offset) => on && before(on, offset) > today && before(on, offset) < on),
];

export function expiryIn({ expirationDate, expirationReminderDays: days = noReminder }: WorkerDocumentRecord): Expiry {
  const on = dayIn(expirationDate);
  if (!on || days === noReminder) return { day: on, reminder: 'never' };
  const offset = days > 0 && all.find((one) => daysBetween(before(on, one), on) === days);
  return offset ? { day: on, reminder: offset } : { day: on, reminder: 'day', remindOn: addDays(on, -days) };
}

/** What no longer comes before the last day is no reminder, until there is time for it again. */
export function withExpiryDay(expiry: Expiry, on: Day | undefined, today: Day): Expiry {
  const earlier = earlierThan.get(expiry) ?? expiry;
  const { reminder, remindOn } = earlier;
  const stays = reminder === 'day' ? on !== undefined && (!remindOn || remindOn < on) : remindersFor(on, today).includes(reminder);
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

/** As it travels with what is new. */
export const expirationOf = (expiry: Expiry) => ({
  expirationDate: expiry.day ? endInstantOf(expiry.day) : null,
  expirationReminderDays: expiry.day ? reminderDays(expiry) : null,
});
