import { expect, test } from 'vitest';
import { limitsOf } from './transfer-limits';

const day = '2026-01-31';
const nextDay = '2026-02-01';

test.each([
  {
    when: 'by day',
    ActualDateTimeIn: `${day}T08:00:00`,
    ActualDateTimeOut: `${day}T16:00:00`,
    days: [day, day],
    timesOnFirstDay: ['08:00', '16:00'],
  },
  {
    when: 'by night',
    ActualDateTimeIn: `${day}T22:00:00`,
    ActualDateTimeOut: `${nextDay}T06:00:00`,
    days: [day, nextDay],
    timesOnFirstDay: ['22:00', '23:59'],
    timesOnNextDay: ['00:00', '06:00'],
  },
  {
    when: 'until midnight',
    ActualDateTimeIn: `${day}T16:00:00`,
    ActualDateTimeOut: `${nextDay}T00:00:00`,
    days: [day, day],
    timesOnFirstDay: ['16:00', '23:59'],
  },
])(
  'An employee who works $when can add a transfer only within the shift',
  ({ ActualDateTimeIn, ActualDateTimeOut, days, timesOnFirstDay, timesOnNextDay }) => {
    const limits = limitsOf([{ ActualDateTimeIn, ActualDateTimeOut }]);
    const timesOn = (one: string) => Object.values(limits.timesOn(one));
    expect([limits.firstDay, limits.lastDay]).toEqual(days);
    expect(timesOn(day)).toEqual(timesOnFirstDay);
    if (timesOnNextDay) expect(timesOn(nextDay)).toEqual(timesOnNextDay);
  },
);
