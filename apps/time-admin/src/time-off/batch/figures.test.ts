import { durationTypes } from '@vandrel/time/codes';

import { expect, test } from 'vitest';
import { accruedHours, adjustFault } from './figures';

test.each([
  [undefined, ['-2.5', '-7:30', '3', '0.25', '999.99']],
  ['missing', ['', ' ', '0', '0.00']],
  ['format', ['1.234', '.5', '5.', '+1', 'many', '1e3', '7:75']],
  ['range', ['1000', '-1000']],
])('A balance adjustment has the fault %s if the user types one of %j', (fault, entries) => {
  for (const typed of entries) expect(adjustFault(typed, { isAnchor: false }), typed).toBe(fault);
});

test('With hours shown as "7:30", the entry "7.30" is rejected', () => {
  const preference = { TimeDurationType: durationTypes.MINUTES };
  const faultOf = (typed: string) => adjustFault(typed, { isAnchor: false, preference });
  expect(faultOf('7.30')).toBe('format');
  for (const typed of ['7:30', '7.5', '-4']) expect(faultOf(typed), typed).toBeUndefined();
  expect(accruedHours('3.30', preference)).toBeUndefined();
  expect(accruedHours('3:30', preference)).toBe(3.5);
});

test('A time off balance can be set to zero', () =>
  expect(adjustFault('0', { isAnchor: true })).toBeUndefined());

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
