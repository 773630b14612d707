import { addDays, type Day, type DayRange, endOfMonth, today, weekStart } from '@vandrel/core/day';
import { logAndSwallow } from '@vandrel/framework/errors';
import { prepareChart } from '@vandrel/framework/kit/chart';
import type { TimeAccount } from '@vandrel/time/account';
import { localMidnightInUtc } from '@vandrel/time/clock';

export const periodNames = ['lastWeek', 'currentWeek', 'lastMonth', 'currentMonth'] as const;
export type PeriodName = (typeof periodNames)[number];

const monthOf = (day: Day): DayRange => ({ from: `${day.slice(0, 7)}-01`, to: endOfMonth(day) });
const weekOf = (day: Day, firstDay: number): DayRange => {
  const from = weekStart(day, firstDay);
  return { from, to: addDays(from, 6) };
};

/**
 * Returns the days of a period. `firstDay` is the first weekday of the company's pay week, 0 for
 * Sunday.
 */
export function periodOf(name: PeriodName, firstDay: number, now: Day = today()): DayRange {
  if (name === 'currentWeek') return weekOf(now, firstDay);
  if (name === 'lastWeek') return weekOf(addDays(now, -7), firstDay);
  const month = monthOf(now);
  return name === 'currentMonth' ? month : monthOf(addDays(month.from, -1));
}

const firstDays = new WeakMap<TimeAccount, Promise<number>>();

/**
 * Returns the first weekday of the company's pay week. The result is cached, as it hardly ever
 * changes and several cards need it at once.
 */
export function firstDayOfWeek(account: TimeAccount): Promise<number> {
  const cached = firstDays.get(account);
  if (cached) return cached;
  const firstDay = account
    .call('ADMIN.TIMETRACK.TIMECARD.GET_TIMECARD_PAY_PERIOD_DATE_RANGE', {
      ReferenceDate: localMidnightInUtc(today()),
      DateNavigation: 0,
    })
    .then(({ WorkWeekStartDay = 0 }) => WorkWeekStartDay);
  firstDays.set(account, firstDay);
  firstDay.catch(() => firstDays.delete(account));
  return firstDay;
}

/** Starts to load what the overview needs, while the user's rights are still loading. */
export function prepareOverview(account: TimeAccount): void {
  void prepareChart('columns');
  firstDayOfWeek(account).catch(logAndSwallow('The overview asks again.'));
}
