/*
 * Checks which spellings of a time are accepted or refused, and that a displayed time can be read
 * back.
 */
import { expect, test } from 'vitest';
import { displayTime, parseTimeInput } from './time-input';

// '930' is read as 9 and 30, because the hour takes as few digits as possible. '960' is refused
// for its 60 minutes.
test.each([
  ['9', '09:00'],
  ['930', '09:30'],
  ['0930', '09:30'],
  ['1730', '17:30'],
  [' 5:30 PM ', '17:30'],
  ['5:30 p.m.', '17:30'],
  ['5:30 p. m.', '17:30'],
  ['9p', '21:00'],
  ['12a', '00:00'],
  ['12am', '00:00'],
  ['12pm', '12:00'],
  ['9:5', '09:05'],
  ['9:30:15', '09:30'],
  ['9:30x', '09:30'],
  ['12', '12:00'],
  ['0', '00:00'],
  ['13pm', undefined],
  ['2400', undefined],
  ['960', undefined],
  ['9:', undefined],
  [':30', undefined],
  ['-1:30pm', undefined],
  ['12345', undefined],
  ['9 30', undefined],
  ['noon', undefined],
  ['am', undefined],
  ['', undefined],
])('The input "%s" is read as %s', (typed, time) => expect(parseTimeInput(typed)).toBe(time));

test.each(['00:00', '09:05', '12:00', '23:59'])(
  'The time %s is still the same after it is displayed and read back',
  (time) => {
    // '00:00' is displayed as "12:00 AM", and the "a" turns hour 12 back into 0.
    expect(parseTimeInput(displayTime(time))).toBe(time);
  },
);
