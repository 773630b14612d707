import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { displayDuration, displayTime } from './clock';

beforeEach(() => provide(LocaleService, { getLocaleId: () => 'en' } as LocaleService));
afterEach(() => vi.unstubAllEnvs());

describe.each(['America/New_York', 'Asia/Tokyo', 'Pacific/Honolulu'])('in a browser in %s', (zone) => {
  test.each([
    ['2026-03-05T04:00:00', '4:00 AM'],
    // Nights on which the clocks change there: one has no such time, the other has it twice.
    ['2026-03-08T02:30:00', '2:30 AM'],
    ['2026-11-01T01:30:00', '1:30 AM'],
    ['2026-03-05T23:59:00Z', '11:59 PM'],
    ['2026-03-05T00:05:00.000-05:00', '12:05 AM'],
  ])('%s is %s', (time, shown) => {
    vi.stubEnv('TZ', zone);
    expect(new Intl.DateTimeFormat().resolvedOptions().timeZone).toBe(zone);
    expect(displayTime(time, { TimeFormatType: 1 }).replace(/\s/g, ' ')).toBe(shown);
  });
});

test('times and hours are written as the company wants them', () => {
  expect(displayTime('2026-03-05T00:05:00', { TimeFormatType: 0 })).toBe('00:05');
  expect(displayDuration(29_699, { TimeDurationType: 0 })).toBe('8:14');
  expect(displayDuration(29_700, { TimeDurationType: 1 })).toBe('8.25');
  expect(displayDuration(4_350_600, { TimeDurationType: 1 })).toBe('1,208.50');
});
