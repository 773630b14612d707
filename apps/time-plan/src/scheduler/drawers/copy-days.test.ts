import { expect, test, vi } from 'vitest';
import { faultOfCopy, faultOfCopyAll, usualTarget } from './copy-days';

/** Sets today's date. */
const setToday = (day: string) => vi.useFakeTimers({ now: new Date(`${day}T12:00:00`) });
const mustStartFrom = (day: string) => ({ kind: 'MustStartOnOrAfter', day });
const mustStartOn = (day: string) => ({ kind: 'MustStartOn', day });

// May 5, 2024 is a Sunday, with which the week starts. May 8 is the Wednesday after it.
test.each([
  {
    today: '2024-05-08',
    copied: '2024-05-05',
    target: '2024-05-07',
    fault: mustStartFrom('2024-05-12'),
  },
  {
    today: '2024-05-08',
    copied: '2024-05-05',
    target: '2024-05-05',
    fault: mustStartFrom('2024-05-12'),
  },
  {
    today: '2024-05-08',
    copied: '2024-05-05',
    target: '2024-05-16',
    fault: mustStartOn('2024-05-12'),
  },
  { today: '2024-05-08', copied: '2024-05-05', target: '2024-05-12', fault: undefined },
  {
    today: '2024-05-08',
    copied: '2024-05-15',
    target: '2024-05-12',
    fault: { kind: 'CannotCopyToSameWeek' },
  },
  {
    today: '2024-05-12',
    copied: '2024-05-12',
    target: '2024-05-11',
    fault: mustStartFrom('2024-05-19'),
  },
  {
    today: '2024-05-12',
    copied: '2024-05-12',
    target: '2024-05-12',
    fault: { kind: 'CannotCopyToSameWeek' },
  },
  {
    today: '2024-05-12',
    copied: '2024-05-05',
    target: '2024-05-11',
    fault: mustStartFrom('2024-05-12'),
  },
  {
    today: '2024-05-12',
    copied: '2024-05-05',
    target: '2206-05-12',
    fault: { kind: 'GenericDateError' },
  },
])(
  'On $today the week of $copied, copied to $target: $fault',
  ({ today, copied, target, fault }) => {
    setToday(today);
    expect(faultOfCopyAll(target, { duration: 'WEEK', day: copied, weekStartDay: 0 })).toEqual(
      fault,
    );
  },
);

test.each([
  { copied: '2024-05-08', target: '2024-05-07', fault: mustStartFrom('2024-05-09') },
  { copied: '2024-05-08', target: '2024-05-08', fault: { kind: 'CannotCopyToSameDay' } },
  { copied: '2024-05-01', target: '2024-05-07', fault: mustStartFrom('2024-05-08') },
  { copied: '2024-05-01', target: '2024-05-08', fault: undefined },
])('On May 8 the day $copied, copied to $target: $fault', ({ copied, target, fault }) => {
  setToday('2024-05-08');
  expect(faultOfCopyAll(target, { duration: 'DAY', day: copied, weekStartDay: 0 })).toEqual(fault);
});

test.each([
  { duration: 'WEEK', copied: '2024-05-05', target: '2024-05-12' },
  { duration: 'WEEK', copied: '2024-05-15', target: '2024-05-19' },
  { duration: 'WEEK', copied: '2024-04-07', target: '2024-05-12' },
  { duration: 'DAY', copied: '2024-05-08', target: '2024-05-09' },
  { duration: 'DAY', copied: '2024-05-03', target: '2024-05-08' },
] as const)(
  'on May 8 the $duration of $copied usually goes to $target',
  ({ duration, copied, target }) => {
    setToday('2024-05-08');
    expect(usualTarget({ duration, day: copied, weekStartDay: 0 })).toBe(target);
  },
);

test('A shift can be copied to another employee on its own day, but a staffing need can’t be', () => {
  const today = '2024-05-08';
  setToday(today);
  expect(faultOfCopy({ target: today, ownDay: today, isForOwner: false })).toBeUndefined();
  expect(faultOfCopy({ target: today, ownDay: today, isForOwner: true })).toEqual({
    kind: 'CannotCopyToSameDay',
  });
  expect(faultOfCopy({ target: '2024-05-07', ownDay: '2024-05-06', isForOwner: false })).toEqual(
    mustStartFrom(today),
  );
});
