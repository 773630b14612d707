import { expect, test, vi } from 'vitest';
import { faultOfCopy, faultOfCopyAll, usualTarget } from './copy-days';

const at = (now: string) => vi.useFakeTimers({ now: new Date(`${now}T12:00:00`) });
const from = (day: string) => ({ kind: 'MustStartOnOrAfter', day });

test.each([
  ['2024-05-08', '2024-05-05', '2024-05-07', from('2024-05-12')],
  ['2024-05-08', '2024-05-05', '2024-05-05', from('2024-05-12')],
  ['2024-05-08', '2024-05-05', '2024-05-16', { kind: 'MustStartOn', day: '2024-05-12' }],
  ['2024-05-08', '2024-05-05', '2024-05-12', undefined],
  ['2024-05-08', '2024-05-15', '2024-05-12', { kind: 'CannotCopyToSameWeek' }],
  ['2024-05-12', '2024-05-12', '2024-05-11', from('2024-05-19')],
  ['2024-05-12', '2024-05-12', '2024-05-12', { kind: 'CannotCopyToSameWeek' }],
  ['2024-05-12', '2024-05-05', '2024-05-11', from('2024-05-12')],
  ['2024-05-12', '2024-05-05', '2206-05-12', { kind: 'GenericDateError' }],
])('on %s the week of %s, copied to %s: %o', (now, day, target, fault) => {
  at(now);
  expect(faultOfCopyAll(target, { duration: 'WEEK', day, weekStartDay: 0 })).toEqual(fault);
});

test.each([
  ['2024-05-08', '2024-05-07', from('2024-05-09')],
  ['2024-05-08', '2024-05-08', { kind: 'CannotCopyToSameDay' }],
  ['2024-05-01', '2024-05-07', from('2024-05-08')],
  ['2024-05-01', '2024-05-08', undefined],
])('on May 8 the day %s, copied to %s: %o', (day, target, fault) => {
  at('2024-05-08');
  expect(faultOfCopyAll(target, { duration: 'DAY', day, weekStartDay: 0 })).toEqual(fault);
});

test.each([
  ['WEEK', '2024-05-05', '2024-05-12'],
  ['WEEK', '2024-05-15', '2024-05-19'],
  ['WEEK', '2024-04-07', '2024-05-12'],
  ['DAY', '2024-05-08', '2024-05-09'],
  ['DAY', '2024-05-03', '2024-05-08'],
] as const)('on May 8 the %s of %s usually goes to %s', (duration, day, target) => {
  at('2024-05-08');
  expect(usualTarget({ duration, day, weekStartDay: 0 })).toBe(target);
});

test('somebody else can take over a shift on its own day; what a group needs is there already', () => {
  at('2024-05-08');
  expect(faultOfCopy('2024-05-08', '2024-05-08', false)).toBeUndefined();
  expect(faultOfCopy('2024-05-08', '2024-05-08', true)).toEqual({ kind: 'CannotCopyToSameDay' });
  expect(faultOfCopy('2024-05-07', '2024-05-06', false)).toEqual(from('2024-05-08'));
});
