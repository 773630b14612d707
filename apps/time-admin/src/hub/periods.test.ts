import { expect, test } from 'vitest';
import { type PeriodName, periodOf } from './periods';

test.each<{ name: PeriodName; firstWeekday: number; today: string; from: string; to: string }>([
  {
    name: 'currentWeek',
    firstWeekday: 1,
    today: '2026-03-05',
    from: '2026-03-02',
    to: '2026-03-08',
  },
  // The current pay week may have started before today's calendar week.
  {
    name: 'currentWeek',
    firstWeekday: 5,
    today: '2026-03-05',
    from: '2026-02-27',
    to: '2026-03-05',
  },
  { name: 'lastWeek', firstWeekday: 3, today: '2026-03-05', from: '2026-02-25', to: '2026-03-03' },
  {
    name: 'currentMonth',
    firstWeekday: 0,
    today: '2026-12-31',
    from: '2026-12-01',
    to: '2026-12-31',
  },
  { name: 'lastMonth', firstWeekday: 0, today: '2026-03-31', from: '2026-02-01', to: '2026-02-28' },
  { name: 'lastMonth', firstWeekday: 0, today: '2027-01-01', from: '2026-12-01', to: '2026-12-31' },
])(
  'Finds the dates of $name for weeks starting on day $firstWeekday, as of $today',
  ({ name, firstWeekday, today, from, to }) => {
    expect(periodOf(name, firstWeekday, today)).toEqual({ from, to });
  },
);
