import { expect, test } from 'vitest';
import { type PeriodName, periodOf } from './periods';

test.each<[PeriodName, firstDay: number, now: string, from: string, to: string]>([
  ['currentWeek', 1, '2026-03-05', '2026-03-02', '2026-03-08'],
  // The current pay week may have started before today's calendar week.
  ['currentWeek', 5, '2026-03-05', '2026-02-27', '2026-03-05'],
  ['lastWeek', 3, '2026-03-05', '2026-02-25', '2026-03-03'],
  ['currentMonth', 0, '2026-12-31', '2026-12-01', '2026-12-31'],
  ['lastMonth', 0, '2026-03-31', '2026-02-01', '2026-02-28'],
  ['lastMonth', 0, '2027-01-01', '2026-12-01', '2026-12-31'],
])(
  'Finds the dates of %s for weeks starting on day %d, as of %s',
  (name, firstDay, now, from, to) => {
    expect(periodOf(name, firstDay, now)).toEqual({ from, to });
  },
);
