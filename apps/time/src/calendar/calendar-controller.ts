import { addDays, type Day, daysFrom, weekStart } from '@vandrel/core/day';
import { logAndSwallow } from '@vandrel/framework/errors';
import { startMeasure } from '@vandrel/framework/measured';
import { observed } from '@vandrel/framework/observed';
import { RefreshingLoad } from '@vandrel/framework/refreshing-load';
import { type Month, weeksOf, yearMonthOf } from '@vandrel/schedule-grid/month-grid';
import type { TimeAccount } from '@vandrel/time/account';
import { dayEndWallClock, dayIn, dayStartWallClock } from '@vandrel/time/clock';
import { onNotice } from '@vandrel/time/notices';
import { rowsWithTimes } from '@vandrel/time/records';
import { openDayDetails } from '../schedule/open-day-details';
import {
  type CalendarView,
  calendarAnalytics,
  type HeaderAction,
  viewAnalyticsNames,
} from './calendar-analytics';
import { type CalendarContent, calendarContentOf } from './calendar-items';

const loadMark = 'Load [TimeApp TimeOffCalendar]';
const minute = 60_000;

export async function loadSettings(account: TimeAccount) {
  const [preference, policy, features, clock] = await Promise.all([
    account.preference(),
    account.policy().catch(logAndSwallow('The week of the person is not known.')),
    account.features(),
    account.clock(),
  ]);
  return {
    preference,
    /** Today's date in the company's time zone. */
    get today() {
      return dayIn(clock());
    },
    weekStart: policy?.WorkWeekStartDay ?? 0,
    hasShifts: preference.ScheduleEnabled === true && !features.has('TIMEOFFMANAGEMENT'),
    canSwap: features.has('ADVANCEDSCHEDULING'),
    /** True if an external calendar can remind the employee of copied shifts. */
    hasReminders: features.has('ADMINUNIFICATIONSCHEDULEPUNCHREMINDERCALENDARINTEGRATION'),
  };
}
export type CalendarSettings = Awaited<ReturnType<typeof loadSettings>>;

/**
 * An employee's shifts and days off, by month or by week. They are loaded again regularly, because
 * managers can change them at any time.
 */
export class CalendarController {
  private readonly refreshing = new RefreshingLoad(() => this.load(), minute);
  /** The previous days stay visible until the new ones are loaded. */
  readonly content = this.refreshing.load;
  view: CalendarView = 'month';
  month: Month;
  /** Any day of the shown week. */
  dayInWeek: Day;
  /** The user's last action, until analytics gets it. */
  private lastAction: HeaderAction | undefined = 'Load';

  constructor(
    private readonly account: TimeAccount,
    readonly settings: CalendarSettings,
  ) {
    this.dayInWeek = settings.today;
    this.month = yearMonthOf(settings.today);
    observed(this);
  }

  connect() {
    return [this.refreshing.start(), onNotice('MY_PLANS_CHANGED', this.refreshing.renew)];
  }

  get week(): Day[] {
    const start = weekStart(this.dayInWeek, this.settings.weekStart);
    return daysFrom(start, addDays(start, 6));
  }
  /** Undefined for the month view while only the week is loaded. */
  get shownContent(): CalendarContent | undefined {
    const { value } = this.content;
    return value?.view === this.view ? value : undefined;
  }

  turnTo(view: CalendarView) {
    const { today } = this.settings;
    // The month view opens on the month of the shown week. The week view opens on a week of the
    // shown month.
    if (view === 'month') this.month = yearMonthOf(this.dayInWeek);
    else if (this.month !== yearMonthOf(this.dayInWeek))
      this.dayInWeek = this.month === yearMonthOf(today) ? today : `${this.month}-01`;
    this.view = view;
    this.reload('Change View');
  }
  showMonth(month: Month) {
    const action = month < this.month ? 'Previous' : 'Next';
    this.month = month;
    this.reload(month === yearMonthOf(this.settings.today) ? 'Today' : action);
  }
  showWeekOf(day: Day) {
    const action = day < this.dayInWeek ? 'Previous' : 'Next';
    this.dayInWeek = day;
    this.reload(day === this.settings.today ? 'Today' : action);
  }

  openDay(day: Day) {
    calendarAnalytics.openDay(this.view);
    openDayDetails(this.account, day);
  }

  private reload(action: HeaderAction) {
    this.lastAction = action;
    void this.content.keepAndLoad();
  }

  private async load() {
    const { view, lastAction } = this;
    this.lastAction = undefined;
    if (!lastAction) {
      const content = await this.loadContent();
      return { ...content, view };
    }
    const stop = startMeasure(loadMark, { category: 'TimeApp' });
    const content = await this.loadContent();
    calendarAnalytics.turn(lastAction, view, content.description);
    const name = viewAnalyticsNames[view];
    const schedule = this.settings.hasShifts ? 'scheduleloaded' : '';
    stop({
      dimension127: name,
      tags: ['employee', 'timeoffcalendar', 'load', name, 'timeoffloaded', schedule],
    });
    return { ...content, view };
  }

  private async loadContent(): Promise<CalendarContent> {
    const { account, view, month, week } = this;
    const { hasShifts, canSwap } = this.settings;
    const days = view === 'month' ? weeksOf(month, this.settings.weekStart).flat() : week;
    const range = {
      StartDate: dayStartWallClock(days[0]!),
      EndDate: dayEndWallClock(days.at(-1)!),
    };
    // Includes the night before, because its shift can last into the first day.
    const rangeWithNight = {
      ...range,
      StartDate: dayStartWallClock(addDays(days[0]!, -1)),
      LoadLaborLevelHierarchyData: false,
    };
    const [calendar, shifts = [], stretches = [], available = []] = await Promise.all([
      account.call('EMPLOYEE.EMPLOYEECALENDAR.GET_EMPLOYEE_CALENDAR', range),
      hasShifts && view === 'month'
        ? account.rows('EMPLOYEE.SCHEDULE.GET_EMPLOYEE_SCHEDULE', range)
        : undefined,
      hasShifts && view === 'week'
        ? account.rows('EMPLOYEE.SCHEDULEDETAIL.GET_EMPLOYEE_SCHEDULE_DETAIL', rangeWithNight)
        : undefined,
      hasShifts && canSwap
        ? account
            .rows('EMPLOYEE.SCHEDULE.SHIFT_SWAP.GET_AVAILABLE_SHIFTS', range)
            .catch(logAndSwallow('The available shifts are not known.'))
        : undefined,
    ]);
    const shownStretches = rowsWithTimes(stretches).filter(
      ({ EndDateTime }) => EndDateTime > range.StartDate,
    );
    return calendarContentOf({ calendar, shifts, stretches: shownStretches, available });
  }
}
