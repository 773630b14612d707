import { durationTypes } from '@vandrel/time/codes';
import { mapValues } from 'es-toolkit';
import { expect, test } from 'vitest';
import { accruedHours, adjustFault } from './figures';

const taken = ['-2.5', '-7:30', '3', '0.25', '999.99'];
const faulty = {
  missing: ['', ' ', '0', '0.00'],
  format: ['1.234', '.5', '5.', '+1', 'many', '1e3', '7:75'],
  range: ['1000', '-1000'],
};

test('A balance adjustment must be a nonzero number with at most two decimals', () => {
  const found = (all: readonly string[]) => all.map((typed) => adjustFault(typed, false));
  expect(found(taken)).toEqual(taken.map(() => undefined));
  expect(mapValues(faulty, found)).toEqual(mapValues(faulty, (all, fault) => all.map(() => fault)));
});

test('With hours shown as "7:30", the entry "7.30" is rejected', () => {
  const preference = { TimeDurationType: durationTypes.MINUTES };
  const faults = ['7.30', '7:30', '7.5', '-4'].map((typed) =>
    adjustFault(typed, false, preference),
  );
  expect(faults).toEqual(['format', undefined, undefined, undefined]);
  expect(accruedHours('3.30', preference)).toBe(undefined);
  expect(accruedHours('3:30', preference)).toBe(3.5);
});

test('A time-off balance can be set to zero', () => expect(adjustFault('0', true)).toBeUndefined());

test.each([
  ['', 0],
  ['0', 0],
  ['.5', 0.5],
  ['12.25', 12.25],
  ['3:45', 3.75],
  ['999.99', 999.99],
  ['1000', undefined],
  ['-1', undefined],
  ['-1:00', undefined],
  ['1:5', undefined],
  ['1.005', undefined],
  ['8h', undefined],
])('Accrued hours entered as "%s" are read as %s', (typed, hours) =>
  expect(accruedHours(typed)).toBe(hours),
);
