import { addDays, type Day, daysFrom, today, weekStart } from '@vandrel/core/day';
import { Load } from '@vandrel/framework/load';
import { startMeasure } from '@vandrel/framework/measured';
import { type Month, monthOf, weeksOf } from '@vandrel/schedule-grid/month-grid';
import type { TimeAccount } from '@vandrel/time/account';
import { endOf, startOf } from '@vandrel/time/clock';
import { onNotice } from '@vandrel/time/notices';
import { makeAutoObservable, when } from 'mobx';
import { openDayDetails } from '../schedule/open-day-details';
import { type CalendarView, calendarAnalytics, type HeaderAction, viewNames } from './calendar-analytics';
import { type Plans, plansOf } from './calendar-items';

const loadMark = 'Load [TimeApp TimeOffCalendar]';

async function loadSettings(account: TimeAccount) {
  const [preference, policy, features] = await Promise.all([account.preference(), account.policy(), account.features()]);
  return {
    preference,
    weekStart: policy.WorkWeekStartDay,
    hasShifts: preference.ScheduleEnabled === true && !features.has('TIMEOFFMANAGEMENT'),
    canSwap: features.has('ADVANCEDSCHEDULING'),
    /** A calendar may remind of what is copied into it. */
    hasReminders: features.has('ADMINUNIFICATIONSCHEDULEPUNCHREMINDERCALENDARINTEGRATION'),
  };
}
export type CalendarSettings = Awaited<ReturnType<typeof loadSettings>>;

/** The shifts and days off of one person, by month or by week. */
export class CalendarController {
  readonly settings = new Load(() => loadSettings(this.account));
  /** What was shown before stays until the new days have come. */
  readonly plans = new Load(() => this.load());
  view: CalendarView = 'month';
  month: Month = monthOf(today());
  /** A day of the week that is shown. */
  inWeek: Day = today();
  private action: HeaderAction = 'Load';

  constructor(readonly account: TimeAccount) {
    makeAutoObservable<this, 'action'>(
      this,
      { settings: false, plans: false, account: false, action: false },
      { autoBind: true, deep: false },
    );
  }

  connect() {
    void this.settings.run();
    return [
      when(
        () => this.settings.value !== undefined,
        () => void this.plans.run(),
      ),
      onNotice('MY_PLANS_CHANGED', () => void this.plans.again()),
      this.settings.end,
      this.plans.end,
    ];
  }

  get week(): Day[] {
    const start = weekStart(this.inWeek, this.settings.value?.weekStart);
    return daysFrom(start, addDays(start, 6));
  }
  /** None for the month while only the week is known. */
  get shown(): Plans | undefined {
    const { value } = this.plans;
    return value?.view === this.view ? value : undefined;
  }

  turnTo(view: CalendarView) {
    // Whoever looks at another month wants to see its weeks, and the other way round.
    if (view === 'month') this.month = monthOf(this.inWeek);
    else if (this.month !== monthOf(this.inWeek)) this.inWeek = this.month === monthOf(today()) ? today() : `${this.month}-01`;
    this.view = view;
    this.ask('Change View');
  }
  showMonth(month: Month) {
    const action = month < this.month ? 'Previous' : 'Next';
    this.month = month;
    this.ask(month === monthOf(today()) ? 'Today' : action);
  }
  showWeekOf(day: Day) {
    const action = day < this.inWeek ? 'Previous' : 'Next';
    this.inWeek = day;
    this.ask(day === today() ? 'Today' : action);
  }

  openDay(day: Day) {
    calendarAnalytics.viewDateDetails(this.view);
    openDayDetails(this.account, day);
  }

  private ask(action: HeaderAction) {
    this.action = action;
    void this.plans.again();
  }

  private async load() {
    const { account, view, month, week, action } = this;
    const { weekStart: first, hasShifts, canSwap } = this.settings.value!;
    const days = view === 'month' ? weeksOf(month, first).flat() : week;
    const range = { StartDate: startOf(days[0]!), EndDate: endOf(days.at(-1)!) };
    // What began the night before lasts into the first day.
    const withNight = { ...range, StartDate: startOf(addDays(days[0]!, -1)), LoadLaborLevelHierarchyData: false };
    const stop = startMeasure(loadMark, { category: 'TimeApp' });
    const [calendar, shifts, stretches, available] = await Promise.all([
      account.call('EMPLOYEE.EMPLOYEECALENDAR.GET_EMPLOYEE_CALENDAR', range),
      hasShifts && view === 'month' ? account.call('EMPLOYEE.SCHEDULE.GET_EMPLOYEE_SCHEDULE', range) : undefined,
      hasShifts && view === 'week' ? account.call('EMPLOYEE.SCHEDULEDETAIL.GET_EMPLOYEE_SCHEDULE_DETAIL', withNight) : undefined,
      hasShifts && canSwap ? account.call('EMPLOYEE.SCHEDULE.SHIFT_SWAP.GET_AVAILABLE_SHIFTS', range) : undefined,
    ]);
    const plans = plansOf({
      calendar,
      shifts: shifts?.value,
      stretches: stretches?.value.filter(({ EndDateTime }) => EndDateTime > range.StartDate),
      available: available?.value,
    });
    calendarAnalytics.trackEmployeeCalendarHeaderAction(action, view, plans.description);
    const name = viewNames[view];
    stop({ dimension127: name, tags: ['employee', 'timeoffcalendar', 'load', name, 'timeoffloaded', hasShifts ? 'scheduleloaded' : ''] });
    return { ...plans, view };
  }
}
