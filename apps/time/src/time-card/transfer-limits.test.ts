import { expect, test } from 'vitest';
import { limitsOf } from './transfer-limits';

const day = '2026-01-31';
const next = '2026-02-01';

test.each([
  ['by day', `${day}T08:00:00`, `${day}T16:00:00`, [day, day], ['08:00', '16:00'], undefined],
  [
    'by night',
    `${day}T22:00:00`,
    `${next}T06:00:00`,
    [day, next],
    ['22:00', '23:59'],
    ['00:00', '06:00'],
  ],
  [
    'until midnight',
    `${day}T16:00:00`,
    `${next}T00:00:00`,
    [day, day],
    ['16:00', '23:59'],
    undefined,
  ],
])(
  'An employee who works %s can add a transfer only within the shift',
  (_when, ActualDateTimeIn, ActualDateTimeOut, days, onFirst, onNext) => {
    const limits = limitsOf([{ ActualDateTimeIn, ActualDateTimeOut }]);
    const on = (one: string) => Object.values(limits.timesOn(one));
    expect([limits.first, limits.last]).toEqual(days);
    expect(on(day)).toEqual(onFirst);
    if (onNext) expect(on(next)).toEqual(onNext);
  },
);
