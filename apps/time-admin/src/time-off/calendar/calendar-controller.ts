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
import { calendarFilterOf, calendarFilters } from '../narrowing';
import { measureTimeOffStep } from '../steps';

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
  readonly marked = new Load(() => this.readMarks());

  constructor(
    readonly host: TimeOffEnvironment,
    readonly isPhone: boolean,
  ) {
    this.day = host.today;
    this.month = yearMonthOf(host.today);
    observed(this);
  }

  connect(place: Place) {
    const left = keptScreenState<Day>('timeOffDay', place);
    if (left) this.showDay(left);
    const chosen = keptScreenState<FilterValues<typeof calendarFilters>>('timeOffFilters', place);
    if (chosen) {
      this.filters.edit(chosen);
      this.filters.apply();
    }
    return [
      this.days.startFor(() => [this.range]),
      this.isPhone &&
        reaction(
          () => [this.month, this.filters.applied],
          () => void this.marked.replace(),
          { fireImmediately: true },
        ),
      reaction(
        () => this.filters.applied,
        (now) => {
          keepScreenState('timeOffFilters', place, now);
          void this.days.replace(this.range);
        },
      ),
      reaction(
        () =>
          this.isPhone || yearMonthOf(this.day) === this.month ? this.day : `${this.month}-01`,
        (day) => keepScreenState('timeOffDay', place, day),
      ),
      onNotice('TIME_OFF_CHANGED', () => {
        void this.days.again();
        void this.marked.again();
      }),
      this.marked.end,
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
    const way = month > this.month ? 'Next' : 'Previous';
    const shown = this.shown();
    this.month = month;
    if (!this.isPhone) return;
    this.day = month === yearMonthOf(this.host.today) ? this.host.today : `${month}-01`;
    calendarAnalytics.turn(shown, this.marked.value?.size ?? 0, way);
  }
  showToday(button: string) {
    const now = yearMonthOf(this.host.today);
    const from = this.month < now ? 'Past' : this.month > now ? 'Future' : 'Current';
    calendarAnalytics.turnToToday(this.shown(), this.marked.value?.size ?? 0, from, button);
    this.showDay(this.host.today);
  }
  showDay(day: Day) {
    this.day = day;
    this.month = yearMonthOf(day);
  }

  openDay(day: Day) {
    const { host, filters } = this;
    this.day = day;
    const groups = this.groupsOn(day);
    const { status, unit, type } = filters.applied;
    calendarAnalytics.openDay(day, host.today, {
      groups: groups.length,
      pending: groups.filter((one) => one.status === 'Pending').length,
      approved: groups.filter((one) => one.status === 'Approved').length,
      filters: [
        ...status.map((one) => (one === 'Requested' ? 'Pending' : one)),
        ...[...unit, ...type].map(({ name }) => name),
      ],
    });
    openDrawer(daySummary, { host, day, groups });
  }

  private get wholeMonth(): DayRange {
    const days = daysOf(this.month);
    return { from: days[0]!, to: days.at(-1)! };
  }
  private shown(
    value: MonthDays = this.days.value ?? { groups: {}, holidays: {}, blackouts: {} },
  ): CalendarFacts {
    return {
      counts: countsOf(value, this.isPhone ? this.range : this.wholeMonth),
      month: dateFormat({ month: 'short', year: 'numeric' })
        .format(parseISO(this.month))
        .replace(' ', ', '),
      isFiltered: this.filters.active.length > 0,
    };
  }

  private async read(range: DayRange) {
    const { host, filters, isPhone } = this;
    const found = await measureTimeOffStep(isPhone ? 'day' : 'month', (step) =>
      readDays(host.account, range, calendarFilterOf(filters.applied), step),
    );
    calendarAnalytics.show(this.shown(found), isPhone);
    return found;
  }

  private async readMarks() {
    const asked = { ...wholeDays(this.wholeMonth), Filter: calendarFilterOf(this.filters.applied) };
    const found = await measureTimeOffStep('marks', (step) =>
      this.host.account.rows('ADMIN.TIMEOFF.GET_ADMIN_CALENDAR_MOBILE_INDICATORS', asked, step),
    );
    return new Set(found.map(({ Date: date }) => dayIn(date)));
  }
}
