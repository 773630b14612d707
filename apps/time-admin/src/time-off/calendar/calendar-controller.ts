import type { Day, DayRange } from '@vandrel/core/day';
import { openDrawer } from '@vandrel/framework/drawers';
import { Filters, type FilterValues } from '@vandrel/framework/filters';
import { dateFormat } from '@vandrel/framework/kit/dates';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { keepScreenState, keptScreenState } from '@vandrel/framework/way-back';
import { daysOf, type Month, weeksOf, yearMonthOf } from '@vandrel/schedule-grid/month-grid';
import { dayIn } from '@vandrel/time/clock';
import { onNotice } from '@vandrel/time/notices';
import { parseISO } from 'date-fns';
import { reaction } from 'mobx';
import { type CalendarFacts, calendarAnalytics } from '../calendar-analytics';
import type { TimeOffEnvironment } from '../environment';
import { countsOf, type MonthDays, readDays, type TimeOffGroup, wholeDays } from '../month-days';
import { measureTimeOffStep } from '../steps';
import { calendarFilterOf, calendarFilters } from '../time-off-filters';

export const firstWeekday = 0;
const daySummary = 'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.TimeOffRequestsSummary';

/**
 * The state of the calendar that shows who is away. It shows a month, or a single day on a phone.
 */
export class CalendarController {
  month: Month;
  day: Day;
  readonly filters = new Filters(calendarFilters);
  readonly days = new Load((days: DayRange) => this.read(days));
  /** The days of the month that have a mark. Only used on phones. */
  readonly markedDays = new Load(() => this.readMarkedDays());

  constructor(
    readonly environment: TimeOffEnvironment,
    readonly isPhone: boolean,
  ) {
    this.day = environment.today;
    this.month = yearMonthOf(environment.today);
    observed(this);
  }

  connect(place: Place) {
    const lastDay = keptScreenState<Day>('timeOffDay', place);
    if (lastDay) this.showDay(lastDay);
    const lastFilters = keptScreenState<FilterValues<typeof calendarFilters>>(
      'timeOffFilters',
      place,
    );
    if (lastFilters) {
      this.filters.edit(lastFilters);
      this.filters.apply();
    }
    return [
      this.days.startFor(() => [this.range]),
      this.isPhone &&
        reaction(
          () => [this.month, this.filters.applied],
          () => void this.markedDays.keepAndLoad(),
          { fireImmediately: true },
        ),
      reaction(
        () => this.filters.applied,
        (applied) => {
          keepScreenState('timeOffFilters', place, applied);
          void this.days.keepAndLoad(this.range);
        },
      ),
      reaction(
        () =>
          this.isPhone || yearMonthOf(this.day) === this.month ? this.day : `${this.month}-01`,
        (day) => keepScreenState('timeOffDay', place, day),
      ),
      onNotice('TIME_OFF_CHANGED', () => {
        void this.days.reload();
        void this.markedDays.reload();
      }),
      this.markedDays.end,
    ];
  }

  /**
   * The days to load. For a month, this includes the days of other months in its first and last
   * week.
   */
  get range(): DayRange {
    if (this.isPhone) return { from: this.day, to: this.day };
    const weeks = weeksOf(this.month, firstWeekday);
    return { from: weeks[0]![0]!, to: weeks.at(-1)!.at(-1)! };
  }
  groupsOn(day: Day): readonly TimeOffGroup[] {
    return this.days.value?.groups[day] ?? [];
  }

  showMonth(month: Month) {
    const direction = month > this.month ? 'Next' : 'Previous';
    const factsBefore = this.facts();
    this.month = month;
    if (!this.isPhone) return;
    this.day =
      month === yearMonthOf(this.environment.today) ? this.environment.today : `${month}-01`;
    calendarAnalytics.changeMonth(factsBefore, this.markedDays.value?.size ?? 0, direction);
  }
  showToday(button: string) {
    const markedDayCount = this.markedDays.value?.size ?? 0;
    calendarAnalytics.showToday(this.facts(), markedDayCount, this.relativeMonth, button);
    this.showDay(this.environment.today);
  }
  private get relativeMonth(): 'Past' | 'Future' | 'Current' {
    const currentMonth = yearMonthOf(this.environment.today);
    if (this.month === currentMonth) return 'Current';
    return this.month < currentMonth ? 'Past' : 'Future';
  }
  showDay(day: Day) {
    this.day = day;
    this.month = yearMonthOf(day);
  }

  openDay(day: Day) {
    const { environment, filters } = this;
    this.day = day;
    const groups = this.groupsOn(day);
    const { status, unit, type } = filters.applied;
    calendarAnalytics.openDay(day, environment.today, {
      groups: groups.length,
      pending: groups.filter((group) => group.status === 'Pending').length,
      approved: groups.filter((group) => group.status === 'Approved').length,
      filters: [
        ...status.map((name) => (name === 'Requested' ? 'Pending' : name)),
        ...[...unit, ...type].map(({ name }) => name),
      ],
    });
    openDrawer(daySummary, { environment, day, groups });
  }

  private get wholeMonth(): DayRange {
    const days = daysOf(this.month);
    return { from: days[0]!, to: days.at(-1)! };
  }
  private facts(
    value: MonthDays = this.days.value ?? { groups: {}, holidays: {}, blackouts: {} },
  ): CalendarFacts {
    const monthFormat = dateFormat({ month: 'short', year: 'numeric' });
    return {
      counts: countsOf(value, this.isPhone ? this.range : this.wholeMonth),
      month: monthFormat.format(parseISO(this.month)).replace(' ', ', '),
      isFiltered: this.filters.active.length > 0,
    };
  }

  private async read(range: DayRange) {
    const { environment, filters, isPhone } = this;
    const monthDays = await measureTimeOffStep(isPhone ? 'day' : 'month', (step) =>
      readDays(environment.account, range, calendarFilterOf(filters.applied), step),
    );
    calendarAnalytics.show(this.facts(monthDays), { isPhone });
    return monthDays;
  }

  private async readMarkedDays() {
    const params = {
      ...wholeDays(this.wholeMonth),
      Filter: calendarFilterOf(this.filters.applied),
    };
    const markedDays = await measureTimeOffStep('marks', (step) =>
      this.environment.account.rows(
        'ADMIN.TIMEOFF.GET_ADMIN_CALENDAR_MOBILE_INDICATORS',
        params,
        step,
      ),
    );
    return new Set(markedDays.map(({ Date: date }) => dayIn(date)));
  }
}
