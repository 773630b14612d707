import { addDays, type Day, type DayRange, weekStart } from '@vandrel/core/day';
import { Action } from '@vandrel/framework/action';
import { afterPaint } from '@vandrel/framework/after-paint';
import { UserCancellationError } from '@vandrel/framework/errors';
import { Filters } from '@vandrel/framework/filters';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { repeatWhileVisible } from '@vandrel/framework/refreshing-load';
import { toast } from '@vandrel/framework/toasts';
import { keepScreenState, keptScreenState } from '@vandrel/framework/way-back';
import {
  minutesIn,
  minutesIntoWindow,
  moveWindow,
  type TimeWindow,
} from '@vandrel/schedule-grid/geometry';
import type { TimeAccount } from '@vandrel/time/account';
import { scheduleGuardId } from '@vandrel/time/admin-stage';
import { dayIn } from '@vandrel/time/clock';
import { onNotice } from '@vandrel/time/notices';
import type { AccessTemplate, TimePreference, UserId, WallClock } from '@vandrel/time/records';
import { rightsIn, type SectionRights } from '@vandrel/time/rights';
import type { ScheduleEmployee, ScheduleShift, ScheduleView } from '@vandrel/time/schedule';
import {
  notifyWorkers,
  readEmployees,
  readSchedule,
  type Schedule,
  type ScheduleQuery,
} from '@vandrel/time/schedule-client';
import type { MeasuredStep } from '@vandrel/time/step';
import { delay, isEqual, isSubset } from 'es-toolkit';
import { computedStruct, reaction } from 'mobx';
import { entriesOf, type ScheduleEntry } from './entries';
import { askToNotify } from './leaving';
import { type ShownSchedule, scheduleAnalytics } from './schedule-analytics';
import {
  requestOf,
  type ScheduleFilterValues,
  scheduleFilters,
  searchMatcher,
} from './schedule-filters';
import { ScheduleShiftActions, scheduleMessageArea } from './schedule-shift-actions';
import { type ScheduleStep, startScheduleStep } from './schedule-steps';
import { ShiftChanges } from './shift-changes';
import { storeMove } from './shift-times';

const firstHour = 6;
const dayHours = 14;
/** The longest time to wait for current data before notifying employees, in milliseconds. */
const longestCheck = 2000;

/** The data that stays the same while the schedule is open. */
export interface ScheduleHost {
  account: TimeAccount;
  preference: TimePreference;
  access: AccessTemplate;
  /** The current time in the company's time zone. It changes with each read. */
  readonly now: WallClock;
}

interface Plan extends Schedule {
  query: ScheduleQuery;
  /** The number of changes that were saved when this was requested. */
  savedCountAtRequest: number;
}
interface KeptScheduleView {
  window: TimeWindow;
  view: ScheduleView;
  filters: ScheduleFilterValues;
}

export class ScheduleController {
  readonly filters = new Filters(scheduleFilters);
  readonly people: Load<readonly ScheduleEmployee[]>;
  readonly plan = new Load(() => this.readPlan());
  readonly changes: ShiftChanges<ScheduleShift>;
  readonly planning = new ScheduleShiftActions(this);
  readonly rights: SectionRights;
  readonly notifying = new Action(() => this.notify(), scheduleMessageArea);
  /** The hours of the day view. Its day is the selected one in every view. */
  window: TimeWindow;
  search = '';
  pageSize = 100;
  now: WallClock;
  /** The employee whose row is scrolled into view. */
  reveal: { row: UserId } | undefined = undefined;
  /** False after the user has left. Late responses are then ignored. */
  isOpen = false;
  private wideView: Exclude<ScheduleView, 'MOBILE_VIEW'> = 'WEEK_VIEW';
  private requestedPage = 1;
  /** The measured step that the current requests belong to. */
  private measuredStep: MeasuredStep | undefined = undefined;
  /** The user’s action whose result isn’t visible yet. It is measured. */
  private step: ScheduleStep | undefined = 'load';

  constructor(
    readonly host: ScheduleHost,
    /** True if the screen is too narrow for a grid. */
    public isNarrow = false,
  ) {
    const { account, access, now } = host;
    this.changes = new ShiftChanges<ScheduleShift>((shift, last) =>
      storeMove(account, shift, last!),
    );
    this.now = now;
    this.window = { day: dayIn(now), startHour: firstHour, hours: dayHours };
    this.rights = rightsIn(access).section('SCHEDULES_VISUALSCHEDULER');
    this.people = new Load(() => readEmployees(account, this.request));
    observed(this, { query: computedStruct });
  }

  connect(place: Place) {
    const { filters, people, plan, host } = this;
    const kept = keptScreenState<KeptScheduleView>('schedule', place);
    if (kept) {
      Object.assign(this, { window: kept.window, wideView: kept.view });
      filters.edit(kept.filters);
      filters.apply();
    }
    const day = keptScreenState<Day>('scheduleDay', place);
    if (day) this.window = { ...this.window, day };
    this.isOpen = true;
    scheduleAnalytics.openTab();
    return [
      people.start(),
      // The filter by shifts depends on the days, so the employees are loaded again when the days
      // change.
      reaction(
        () => [filters.applied, filters.applied.data.length > 0 && [this.view, this.days]],
        () => {
          this.requestedPage = 1;
          void people.keepAndLoad();
        },
        { equals: isEqual },
      ),
      reaction(
        () => this.people.value && this.query,
        (query) => query && this.showPlan(query),
        { equals: isEqual },
      ),
      reaction(
        (): KeptScheduleView => ({
          window: this.window,
          view: this.wideView,
          filters: filters.applied,
        }),
        (now) => keepScreenState('schedule', place, now),
      ),
      // The scheduler next to this view opens on the same day.
      reaction(
        () => this.day,
        (now) => keepScreenState('scheduleDay', place, now),
      ),
      onNotice('ADMIN_SCHEDULE_AVAILABILITY_UPDATED', () => void plan.reload()),
      onNotice('TIME_OFF_CHANGED', () => void plan.reload()),
      repeatWhileVisible(() => {
        this.now = host.now;
      }, 60_000),
      inject(FormManager).registerGuard(scheduleGuardId, { prompt: () => this.mayLeave() }),
      plan.end,
      () => {
        this.isOpen = false;
      },
    ];
  }

  get view(): ScheduleView {
    return this.isNarrow ? 'MOBILE_VIEW' : this.wideView;
  }
  get day(): Day {
    return this.window.day;
  }
  get today(): Day {
    return dayIn(this.now);
  }
  /** The week starts on Sunday. Hours, conflicts and notifications always cover the whole week. */
  get week(): DayRange {
    const from = weekStart(this.day);
    return { from, to: addDays(from, 6) };
  }
  /** The days to load. The day view also needs the nights before and after. */
  get days(): DayRange {
    return this.view === 'WEEK_VIEW'
      ? this.week
      : { from: addDays(this.day, -1), to: addDays(this.day, 1) };
  }

  /** All employees that match the search. */
  get matchingPeople(): readonly ScheduleEmployee[] {
    return this.people.value?.filter(searchMatcher(this.search)) ?? [];
  }
  get pages(): number {
    return Math.max(1, Math.ceil(this.matchingPeople.length / this.pageSize));
  }
  get page(): number {
    return Math.min(this.requestedPage, this.pages);
  }
  /** The employees on the current page. */
  get rows(): readonly ScheduleEmployee[] {
    return this.matchingPeople.slice((this.page - 1) * this.pageSize, this.page * this.pageSize);
  }
  get query(): ScheduleQuery {
    const idsOf = (people: readonly ScheduleEmployee[]) => people.map(({ UserID }) => UserID);
    return {
      shownUserIds: idsOf(this.rows),
      days: this.days,
      week: this.week,
      allUserIds: idsOf(this.matchingPeople),
    };
  }

  /** The loaded shifts, with the user's moves applied. */
  get shifts(): readonly ScheduleShift[] {
    const { value } = this.plan;
    return value ? this.changes.withChanges(value.shifts, value.savedCountAtRequest) : [];
  }
  /** Employees whose loaded hours are out of date, because one of their shifts was moved. */
  get userIdsWithOldHours(): ReadonlySet<UserId> {
    const { value } = this.plan;
    if (!value) return new Set();
    const shiftsBefore = value.shifts.filter((shift) =>
      this.changes.isAhead(shift, value.savedCountAtRequest),
    );
    const shiftsAfter = this.changes.withChanges(shiftsBefore, value.savedCountAtRequest);
    return new Set([...shiftsBefore, ...shiftsAfter].map(({ UserID }) => UserID));
  }
  get entries(): Readonly<Record<UserId, ScheduleEntry[]>> {
    return entriesOf(this.shifts, this.plan.value?.timeOff ?? [], this.changes.keyOf);
  }
  get conflictingShiftIds(): ReadonlySet<number> {
    return new Set(this.plan.value?.conflicts?.map(({ ScheduleID }) => ScheduleID));
  }
  get shownSchedule(): ShownSchedule {
    const { search, rows, request: filter, view, pageSize, page, pages } = this;
    return { search, people: rows.length, filter, view, pageSize, page, pages };
  }
  private get request() {
    return requestOf(this.filters.applied, this.view, this.day);
  }

  setNarrow(isNarrow: boolean) {
    this.isNarrow = isNarrow;
  }
  searchFor(text: string) {
    this.search = text;
    this.requestedPage = 1;
    scheduleAnalytics.search(this.shownSchedule);
  }
  resize(size: number) {
    this.pageSize = size;
    scheduleAnalytics.resize(this.shownSchedule);
    this.turnTo(1);
  }
  turnTo(page: number, action?: string) {
    const by = page - this.page;
    if (by === 0) return;
    const isJump = Math.abs(by) > 1;
    const stepName = by > 0 ? 'NextPage' : 'PreviousPage';
    const usualAction = isJump ? 'Jump To Page' : stepName;
    scheduleAnalytics.turnPage(action ?? usualAction, isJump, { ...this.shownSchedule, page });
    this.requestedPage = page;
    this.reveal = undefined;
  }

  /** Moves to the next or previous day or week. */
  move(by: -1 | 1) {
    const isWeek = this.view === 'WEEK_VIEW';
    this.step = isWeek ? 'navigateWeek' : 'navigateDay';
    this.showDay(addDays(this.day, isWeek ? 7 * by : by));
    scheduleAnalytics.turn(by > 0 ? 'Next' : 'Previous', this.day, this.shownSchedule);
  }
  showDay(day: Day) {
    this.window = { ...this.window, day };
  }
  moveHours(by: number) {
    scheduleAnalytics.turnHours(by > 0 ? 'Next' : 'Previous', this.shownSchedule);
    this.window = moveWindow(this.window, by);
  }
  /**
   * Switches the view. The day view opens on today, or on Monday if the week is another one.
   * Choosing the current view again returns to today.
   */
  turnView(view: Exclude<ScheduleView, 'MOBILE_VIEW'>) {
    if (view === this.view) {
      this.showDay(this.today);
      return;
    }
    const { from, to } = this.week;
    this.step = view === 'WEEK_VIEW' ? 'toWeek' : 'toDay';
    const isCurrentWeek = from <= this.today && this.today <= to;
    if (view === 'DAY_VIEW') this.showDay(isCurrentWeek ? this.today : addDays(from, 1));
    this.wideView = view;
  }

  navigateToUserandTime(userId: UserId, time: WallClock) {
    const index = this.matchingPeople.findIndex(({ UserID }) => UserID === userId);
    if (index >= 0) this.requestedPage = Math.floor(index / this.pageSize) + 1;
    if (this.view === 'DAY_VIEW') this.showTime(time);
    else this.showDay(dayIn(time));
    this.reveal = { row: userId };
  }
  /** If the time isn't visible, shows the usual hours of its day, or others if it is outside them. */
  private showTime(time: WallClock) {
    const minutes = minutesIntoWindow(time, this.window);
    const isVisible = minutes >= 0 && minutes < minutesIn(this.window);
    if (isVisible) return;
    const usualWindow = { ...this.window, day: dayIn(time), startHour: firstHour };
    const hour = Number(time.slice(11, 13));
    const isUsualHour = hour >= firstHour && hour < firstHour + dayHours - 2;
    this.window = isUsualHour ? usualWindow : moveWindow(usualWindow, hour - 2 - firstHour);
  }

  /**
   * True if employees don't know about changes to future days yet. On narrow screens they are
   * notified immediately, so it is always false.
   */
  get isNoticeDue(): boolean {
    const { from, to } = this.week;
    if (this.isNarrow || to < this.today) return false;
    return this.shifts.some(({ UserHasBeenNotified, StartDateTime }) => {
      const day = dayIn(StartDateTime);
      return !UserHasBeenNotified && from <= day && day <= to;
    });
  }
  private async mayLeave() {
    if (!this.isNoticeDue) return;
    // A search could hide the affected employees.
    this.search = '';
    // A colleague may have notified them already. The user only waits a short time for this check.
    await Promise.race([this.plan.reload(), delay(longestCheck)]);
    if (!this.isNoticeDue) return;
    const answer = await askToNotify();
    if (answer === 'SaveForLater') return;
    if (answer === 'Notify') await this.notifying.run();
    throw new UserCancellationError('Some people have yet to be told of their shifts.');
  }
  private async notify() {
    await notifyWorkers(this.host.account, this.week, this.query.allUserIds);
    void toast('vandrel.app.time.admin.schedule.notify.toast.success');
    await this.plan.reload();
  }

  /** Each step of the user is measured until its result is visible. */
  private async showPlan(query: ScheduleQuery) {
    const { step, plan } = this;
    this.step = undefined;
    // The search only affects employees that are already loaded.
    if (!step && plan.state === 'loaded' && covers(plan.value!.query, query)) return;
    const isMeasured = step === 'load' || !this.isNarrow;
    const measure = step && isMeasured ? startScheduleStep(step) : undefined;
    this.measuredStep = measure?.step;
    const answer = plan.keepAndLoad();
    this.measuredStep = undefined;
    await answer;
    await afterPaint();
    measure?.stop();
    if (step && plan.state === 'loaded') scheduleAnalytics.show(this.shownSchedule);
  }
  private async readPlan(): Promise<Plan> {
    const { query, measuredStep } = this;
    const savedCountAtRequest = this.changes.savedCount;
    const schedule = await readSchedule(this.host.account, query, measuredStep);
    return { ...schedule, query, savedCountAtRequest };
  }
}

const covers = (known: ScheduleQuery, wanted: ScheduleQuery) =>
  isEqual([known.days, known.week], [wanted.days, wanted.week]) &&
  isSubset(known.shownUserIds, wanted.shownUserIds) &&
  isSubset(known.allUserIds, wanted.allUserIds);
