import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { durationTypes } from '../codes/codes';
import {
  displayDuration,
  displayMoment,
  displayTime,
  durationForInput,
  hoursInputMode,
  proposedLastDayOf,
  secondsIn,
  signedSecondsIn,
  timeIn,
} from './clock';

beforeEach(() => provide(LocaleService, { getLocaleId: () => 'en' }));

describe.each(['America/New_York', 'Asia/Tokyo', 'Pacific/Honolulu'])(
  'With the browser’s time zone set to %s',
  (zone) => {
    test.each([
      ['2026-03-05T04:00:00', '4:00 AM'],
      // The nights on which this zone changes its clocks. 2:30 AM doesn't exist on the first one,
      // and 1:30 AM exists twice on the second.
      ['2026-03-08T02:30:00', '2:30 AM'],
      ['2026-11-01T01:30:00', '1:30 AM'],
      ['2026-03-05T23:59:00Z', '11:59 PM'],
      ['2026-03-05T00:05:00.000-05:00', '12:05 AM'],
    ])('Shows the time %s as %s', (time, shown) => {
      vi.stubEnv('TZ', zone);
      expect(new Intl.DateTimeFormat().resolvedOptions().timeZone).toBe(zone);
      expect(displayTime(time, { TimeFormatType: 1 }).replace(/\s/g, ' ')).toBe(shown);
    });
  },
);

test('Times and durations follow the company’s format preferences', () => {
  expect(displayTime('2026-03-05T00:05:00', { TimeFormatType: 0 })).toBe('00:05');
  vi.stubEnv('TZ', 'America/New_York');
  expect(displayMoment('2026-03-06T03:05:00', { TimeFormatType: 0 })).toBe('Mar 5, 2026, 22:05');
  expect(displayDuration(29_699, { TimeDurationType: 0 })).toBe('8:14');
  expect(displayDuration(29_700, { TimeDurationType: 1 })).toBe('8.25');
  expect(displayDuration(4_350_600, { TimeDurationType: 1 })).toBe('1,208.50');
  // Charts round durations in the same way.
  expect(displayDuration(1_302_390, { TimeDurationType: 1 })).toBe('361.78');
});

test.each([
  ['8', '08:00'],
  ['830', '08:30'],
  ['1730', '17:30'],
  ['5:30 PM', '17:30'],
  ['5:30\u202fp. m.', '17:30'],
  ['5:30:00 PM', '17:30'],
  ['12a', '00:00'],
  ['12:05 pm', '12:05'],
  ['0 pm', undefined],
  ['13:00 pm', undefined],
  ['24:00', undefined],
  ['8:75', undefined],
  ['noon', undefined],
])('Typing "%s" as a time means %s', (typed, time) => {
  expect(timeIn(typed)).toBe(time);
});

test.each([
  ['5:30', '09:00', '17:30'],
  ['6', '06:00', '18:00'],
  ['12', '20:00', '00:00'],
  ['6', '22:00', '06:00'],
  ['10', '09:00', '10:00'],
  ['5:30 am', '09:00', '05:30'],
  ['0530', '09:00', '05:30'],
])('Typing "%s" as the end of work that started at %s means %s', (typed, after, time) => {
  expect(timeIn(typed, after)).toBe(time);
});

test.each([
  ['8.25', 29_700],
  ['8:15', 29_700],
  ['.5', 1800],
  ['8:75', undefined],
  ['-1', undefined],
  ['', undefined],
])('Typing "%s" as a duration means %s seconds', (typed, seconds) => {
  expect(secondsIn(typed)).toBe(seconds);
});

test.each([
  ['7:30', 27_000],
  ['7.5', 27_000],
  ['7.75', 27_900],
  ['7.00', 25_200],
  ['7.30', undefined],
])('With durations written like "7:30", typing "%s" means %s seconds', (typed, seconds) => {
  expect(secondsIn(typed, { TimeDurationType: durationTypes.MINUTES })).toBe(seconds);
});

test.each([
  ['-1.5', 'DECIMAL', -5400],
  ['−1:45', 'MINUTES', -6300],
  ['- 2', 'MINUTES', -7200],
  ['-2.20', 'MINUTES', undefined],
  ['--2', 'DECIMAL', undefined],
] as const)(
  'a balance that changes by "%s", with hours in %s, changes by %s seconds',
  (typed, type, seconds) => {
    expect(signedSecondsIn(typed, { TimeDurationType: durationTypes[type] })).toBe(seconds);
  },
);

test.each([
  [27_000, '7.5', '7:30'],
  [1200, '0.3333', '0:20'],
  [-8100, '-2.25', '-2:15'],
  [8388, '2.33', '2.3300'],
  [4_350_600, '1208.5', '1208:30'],
])(
  'Shows %s seconds in a field as "%s" or "%s", and reads them back unchanged',
  (seconds, decimal, minutes) => {
    const inDecimals = { TimeDurationType: durationTypes.DECIMAL };
    expect(durationForInput(seconds, inDecimals)).toBe(decimal);
    expect(signedSecondsIn(decimal, inDecimals)).toBe(seconds);
    const inMinutes = { TimeDurationType: durationTypes.MINUTES };
    expect(durationForInput(seconds, inMinutes)).toBe(minutes);
    expect(signedSecondsIn(minutes, inMinutes)).toBe(seconds);
  },
);

test('With durations written like "7:30", phones show a keyboard that has a colon', () => {
  expect(hoursInputMode({ TimeDurationType: durationTypes.MINUTES })).toBe('text');
  expect(hoursInputMode({ TimeDurationType: durationTypes.DECIMAL })).toBe('decimal');
  expect(hoursInputMode({ TimeDurationType: undefined })).toBe('decimal');
});

/** Reads days of March and times, such as "02 03" and "22:00 06:00". The last day may be missing. */
const enteredStretch = (days: string, times: string) => {
  const [day = '', lastDay = day] = days.split(' ');
  const [begin = '', end = ''] = times.split(' ');
  return { day: day && `2026-03-${day}`, lastDay: `2026-03-${lastDay || '02'}`, begin, end };
};
test.each<{
  what: string;
  before: [days: string, times: string];
  now: [day: string, times: string];
  lastDay: string;
}>([
  { what: 'work by day', before: ['02', '08:00 16:00'], now: ['05', '08:00 17:00'], lastDay: '05' },
  {
    what: 'work through the night',
    before: ['02', '08:00 16:00'],
    now: ['05', '22:00 06:00'],
    lastDay: '06',
  },
  {
    what: 'night work that now begins after midnight',
    before: ['02 03', '22:00 06:00'],
    now: ['02', '05:00 06:00'],
    lastDay: '02',
  },
  {
    what: 'night work that moves to another day',
    before: ['02 03', '22:00 06:00'],
    now: ['05', '22:00 06:00'],
    lastDay: '06',
  },
  {
    what: '24 hours that move to another day',
    before: ['02 03', '08:00 08:00'],
    now: ['05', '08:00 08:00'],
    lastDay: '06',
  },
  {
    what: 'an end that was set to the start by mistake',
    before: ['02', '08:00 16:00'],
    now: ['02', '08:00 08:00'],
    lastDay: '02',
  },
  {
    what: 'work over two nights',
    before: ['02 04', '08:00 16:00'],
    now: ['05', '08:00 07:00'],
    lastDay: '07',
  },
  { what: 'work without an end', before: ['02', '08:00'], now: ['05', '09:00'], lastDay: '05' },
  {
    what: 'a start day that was just cleared',
    before: ['02 03', '22:00 06:00'],
    now: ['', '22:00 05:00'],
    lastDay: '03',
  },
])('Suggests the day on which work ends: $what', ({ before, now, lastDay }) => {
  const proposed = proposedLastDayOf(enteredStretch(...now), enteredStretch(...before));
  expect(proposed).toBe(`2026-03-${lastDay}`);
});
