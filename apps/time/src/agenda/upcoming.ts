import { addDays } from '@vandrel/core/day';
import { RefreshingLoad } from '@vandrel/framework/refreshing-load';
import type { TimeAccount } from '@vandrel/time/account';
import { dayEndWallClock, dayIn } from '@vandrel/time/clock';
import { onNotice } from '@vandrel/time/notices';
import {
  type CalendarEntry,
  shiftCalendarEntries,
  timeOffCalendarEntries,
} from '@vandrel/time/schedules';

const defaultUnitColor = '#9b9b9b';
const daysAhead = 6;
const minute = 60_000;

/** Loads the shifts and days off of the next week, and a night shift that began yesterday. */
async function loadUpcoming(account: TimeAccount) {
  const now = await account.now();
  const today = dayIn(now);
  const until = addDays(today, daysAhead);
  const range = {
    StartDate: `${addDays(today, -1)}${now.slice(10)}`,
    EndDate: dayEndWallClock(until),
  };
  const [calendar, schedule, preference, features] = await Promise.all([
    account.call('EMPLOYEE.EMPLOYEECALENDAR.GET_EMPLOYEE_CALENDAR', range),
    account.rows('EMPLOYEE.SCHEDULE.GET_EMPLOYEE_SCHEDULE', range),
    account.preference(),
    account.features(),
  ]);
  // Companies with this feature choose new colors, so the old ones no longer apply.
  const colorOf = ({ color }: CalendarEntry) =>
    features.has('UPDATEORGANIZATIONCOLORS') ? defaultUnitColor : (color ?? defaultUnitColor);
  const shifts = shiftCalendarEntries(schedule).map((shift) => ({
    ...shift,
    color: colorOf(shift),
  }));
  const isToCome = ({ end }: CalendarEntry) => end.slice(0, 19) >= now;
  const events = [...shifts, ...timeOffCalendarEntries(calendar)]
    .filter(isToCome)
    .sort((one, other) => one.start.localeCompare(other.start));
  return { events, preference, now, until };
}
export type UpcomingWeek = Awaited<ReturnType<typeof loadUpcoming>>;

/**
 * The employee's next week. It is loaded again regularly, because managers can change it at any
 * time.
 */
export class Upcoming {
  private readonly refreshing = new RefreshingLoad(() => loadUpcoming(this.account), minute);
  readonly week = this.refreshing.load;

  constructor(private readonly account: TimeAccount) {}

  connect() {
    return [this.refreshing.start(), onNotice('MY_PLANS_CHANGED', this.refreshing.renew)];
  }
}
