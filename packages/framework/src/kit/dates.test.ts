import { expect, test, vi } from 'vitest';
import { provide } from '../injector/injector';
import { LocaleService } from '../locale/locale';
import { dates } from './dates';

test('A missing date is formatted as empty text, and a period shows only its known date', () => {
  provide(LocaleService, { getLocaleId: () => 'en' });
  for (const none of [undefined, null, '', 'soon']) {
    expect(dates.day(none)).toBe('');
    expect(dates.day(none, 'weekday')).toBe('');
    expect(dates.moment(none)).toBe('');
    expect(dates.deadline(none)).toBe('');
    expect(dates.period({ startDate: none, endDate: none })).toBe('');
    expect(dates.period({ startDate: '2020-12-07', endDate: none })).toBe('Dec 7, 2020 –');
    expect(dates.period({ startDate: none, endDate: '2020-12-20' })).toBe('– Dec 20, 2020');
  }
});

test.each(['America/Los_Angeles', 'UTC', 'Asia/Tokyo'])(
  'In the time zone %s, a calendar date stays the same, and a point in time shows the local date',
  (zone) => {
    vi.stubEnv('TZ', zone);
    provide(LocaleService, { getLocaleId: () => 'en' });
    const days = [
      '2026-01-15',
      '2026-01-15T00:00:00Z',
      '2026-01-15T00:00:00.000+00:00',
      '2026-01-15T00:00:00',
    ];
    expect(days.map((day) => dates.day(day))).toEqual(Array(4).fill('Jan 15, 2026'));
    expect(dates.day(new Date('2026-01-15T03:00:00Z'))).toBe(
      zone === 'America/Los_Angeles' ? 'Jan 14, 2026' : 'Jan 15, 2026',
    );
  },
);
