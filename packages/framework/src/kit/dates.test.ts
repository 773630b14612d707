import { afterEach, expect, test, vi } from 'vitest';
import { provide } from '../injector/injector';
import { LocaleService } from '../locale/locale';
import { dates } from './dates';

afterEach(() => void vi.unstubAllEnvs());

test.each(['America/Los_Angeles', 'UTC', 'Asia/Tokyo'])('a day is the same in %s, a moment is not', (zone) => {
  vi.stubEnv('TZ', zone);
  provide(LocaleService, { getLocaleId: () => 'en' } as LocaleService);
  const days = ['2026-01-15', '2026-01-15T00:00:00Z', '2026-01-15T00:00:00.000+00:00', '2026-01-15T00:00:00'];
  expect(days.map((day) => dates.day(day))).toEqual(Array(4).fill('Jan 15, 2026'));
  expect(dates.day(new Date('2026-01-15T03:00:00Z'))).toBe(zone === 'America/Los_Angeles' ? 'Jan 14, 2026' : 'Jan 15, 2026');
});
