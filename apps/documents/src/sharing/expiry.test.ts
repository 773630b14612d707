import { expect, test, vi } from 'vitest';
import type { WorkerDocumentRecord } from '../data/records';
import { type Expiry, expiryIn, reminderDays, remindersFor, withExpiryDay } from './expiry';

test.each([
  ['2026-12-27', ['never']],
  ['2027-01-03', ['never', '1week']],
  ['2027-12-24', ['never', '1week', '2weeks', '1month', '6months']],
  [undefined, ['never']],
])('A document that expires on %s offers the reminders %j', (on, offered) => {
  expect(remindersFor(on, '2026-12-24')).toEqual(offered);
});

test.each(['America/Los_Angeles', 'Asia/Tokyo'])(
  'An expiration date and its reminder are read back as they were saved in the time zone %s',
  (zone) => {
    vi.stubEnv('TZ', zone);
    const storedExpiry = (days: number) =>
      expiryIn({
        expirationDate: '2027-03-31T00:00:00.000Z',
        expirationReminderDays: days,
      } as WorkerDocumentRecord);
    const chosen: [Expiry, number][] = [
      [{ day: '2027-03-31', reminder: 'never' }, -1],
      [{ day: '2027-03-31', reminder: '1week' }, 7],
      // The number of days depends on the length of the month.
      [{ day: '2027-03-31', reminder: '1month' }, 31],
      [{ day: '2027-03-31', reminder: 'day', remindOn: '2027-03-21' }, 10],
    ];
    for (const [expiry, days] of chosen) {
      expect(reminderDays(expiry)).toBe(days);
      expect(storedExpiry(days)).toEqual(expiry);
    }
  },
);

test.each<[Expiry, string | undefined, Expiry['reminder']]>([
  [{ reminder: '1week' }, '2026-12-27', 'never'],
  [{ reminder: '1week' }, '2027-02-01', '1week'],
  [{ reminder: 'day', remindOn: '2027-01-10' }, '2027-01-09', 'never'],
  [{ reminder: 'day', remindOn: '2027-01-10' }, undefined, 'never'],
])('With %j and the new expiration date %s, the reminder is "%s"', (expiry, on, reminder) => {
  expect(withExpiryDay(expiry, on, '2026-12-24').reminder).toBe(reminder);
});

test.each<Expiry>([
  { day: '2027-10-20', reminder: '1month' },
  { day: '2027-10-20', reminder: 'day', remindOn: '2027-09-15' },
])('%j keeps its reminder while the user types another year', (chosen) => {
  const typed = ['0002-10-20', undefined, '0202-10-20', '2028-10-20'];
  expect(
    typed.reduce<Expiry>((expiry, on) => withExpiryDay(expiry, on, '2026-12-24'), chosen),
  ).toEqual({ ...chosen, day: '2028-10-20' });
});
