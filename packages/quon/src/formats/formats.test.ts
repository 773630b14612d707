/*
 * Tests the display formats in English and Spanish against a fixed clock, because "Today" and
 * "Yesterday" depend on the current day. The provided locale service reads `locale` at each call,
 * so a test can change the language halfway by assigning the variable.
 */
import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { formats } from './formats';

let locale = 'en';
beforeEach(() => {
  provide(LocaleService, { getLocaleId: () => locale });
  vi.useFakeTimers({ now: new Date(2026, 11, 22, 9) });
});
afterEach(() => {
  locale = 'en';
});

// Calendar days count, not hours: 23:59 on the 21st is only about nine hours before the fixed
// time, yet it is "Yesterday". Tomorrow gives -1 days ago, which has no word, so the full date
// appears.
test.each([
  ['2026-12-22', 'Today'],
  [new Date(2026, 11, 21, 23, 59), 'Yesterday'],
  ['2026-12-23', 'Dec 23, 2026'],
  ['2026-01-01', 'Jan 1, 2026'],
  [null, undefined],
  ['soon', undefined],
])('The date %s is shown as %s', (day, text) => expect(formats.date.display(day)).toBe(text));

test('Formats date ranges, amounts and phone numbers in English and Spanish', () => {
  // `\s` also matches the thin spaces that `Intl` may put around the dash.
  expect(formats.daterange.display(['2026-12-07', '2026-12-20'])).toMatch(/^Dec 7\s–\s20, 2026$/);
  expect(formats.daterange.display({ from: '2026-12-07', to: null })).toBeUndefined();
  expect(formats.phone.display('15551234567')).toBe('(555) 123-4567');
  expect(formats.phone.display('+44 20 7946')).toBe('+44 20 7946');
  expect(formats.phone.save('(555) 123-4567')).toBe('5551234567');
  locale = 'es';
  expect(formats.currency.display('48216.9')).toBe('$48,216.90');
  expect(formats.date.display('2026-12-21')).toBe('Ayer');
  expect(formats.date.display('2026-01-01')).toBe('1 ene 2026');
});
