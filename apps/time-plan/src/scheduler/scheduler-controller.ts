import { addDays, type Day, type DayRange, weekStart } from '@vandrel/core/day';
import { standardFormatName } from '@vandrel/core/person-name';
import { Action } from '@vandrel/framework/action';
import { DrawerManager } from '@vandrel/framework/drawers';
import { Filters } from '@vandrel/framework/filters';
import { inject } from '@vandrel/framework/injector';
import { dates } from '@vandrel/framework/kit/dates';
import { Load } from '@vandrel/framework/load';
import { VandrelMessage } from '@vandrel/framework/messages';
import { agreed } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import { PaginationService } from '@vandrel/framework/paging';
import type { Place } from '@vandrel/framework/place';
import { repeatWhileVisible } from '@vandrel/framework/refreshing-load';
import { toast } from '@vandrel/framework/toasts';
import { keepScreenState, keptScreenState } from '@vandrel/framework/way-back';
import { moveWindow, type TimeSpan, type TimeWindow } from '@vandrel/schedule-grid/geometry';
import type { CapacityShift } from '@vandrel/time/advanced';
import { dayIn, dayStartWallClock, displayDuration } from '@vandrel/time/clock';
import { onNotice } from '@vandrel/time/notices';
import { nameWithNumber, type UserId, type WallClock } from '@vandrel/time/records';
import type { ScheduleEmployee, ScheduleShift } from '@vandrel/time/schedule';
import { sortedByName } from '@vandrel/time/schedule-client';
import { compact, isEqual } from 'es-toolkit';
import { reaction, when } from 'mobx';
import { entriesOf, type ScheduleEntry } from '../schedule/entries';
import {
  requestOf,
  type ScheduleFilterValues,
  scheduleFilters,
  searchMatcher,
} from '../schedule/schedule-filters';
import { hasValidSegmentsAfterMove, spanOf } from '../schedule/shift-times';
import { shiftDescription } from '../shifts/which-shift';
import { totalsOf } from './capacity';
import { openCopyAllDialog } from './drawers/copy-all-dialog';
import { openCopyDialog } from './drawers/copy-one-dialog';
import { keptGrouping } from './drawers/grouping';
import { askGrouping } from './drawers/grouping-dialog';
import { agreesToDelete, openNeedDrawer, openShiftDrawer } from './drawers/overlays';
import { onSchedulerEvent } from './events';
import { getConflictUserIds, getWarningUserIds, isConflicting, isWarning } from './marks';
import { Plan } from './plan';
import { readGroupings } from './plan-reading';
import type {
  CapacityRow,
  ChosenGrouping,
  DurationSelection,
  PlanHost,
  PlanQuery,
  ScheduleGrouping,
} from './plan-records';
import { transfersOf } from './planned-shift';
import type { Key } from './texts/en';
import type { ScheduleWarning } from './warnings';

const idPrefix = 'vandrel.app.time.admin.scheduler';
export const schedulerMessageArea = 'timeAdminScheduler.messages';
export const defaultPageSize = 25;
const usualHours = { startHour: 6, hours: 12 } as const;
/** The number of hours by which the day view moves. */
export const stepOfHours = 3;

type Perspective = 'people' | 'capacity';

export interface SchedulerHost extends PlanHost {
  /** The current time in the company's time zone. It changes with each read. */
  readonly now: WallClock;
}
interface KeptSchedulerView {
  window: TimeWindow;
  duration: DurationSelection;
  perspective: Perspective;
  filters: ScheduleFilterValues;
}

/** Controls which part of the plan is shown, and the user's actions in it. */
export class SchedulerController {
  readonly filters = new Filters(scheduleFilters);
  readonly employees: Load<readonly ScheduleEmployee[]>;
  readonly groupings: Load<readonly ScheduleGrouping[]>;
  readonly paging = new PaginationService<ScheduleEmployee>(defaultPageSize);
  readonly plan: Plan;
  /** The names of the places of work, by unit id. */
  readonly units: Load<ReadonlyMap<number, string>>;
  readonly publishing = new Action(() => this.publish(), schedulerMessageArea);
  readonly removing = new Action(() => this.removeAll(), schedulerMessageArea);
  perspective: Perspective = 'people';
  duration: DurationSelection = 'WEEK';
  /** The hours of the day view. Its day is the selected one, also in the week view. */
  window: TimeWindow;
  grouping: ChosenGrouping | undefined = undefined;
  search = '';
  isReversed = false;
  /** The ids of collapsed groups. */
  collapsedGroupIds: ReadonlySet<number> = new Set();
  now: WallClock;
  /** The employee or group whose row is scrolled into view. */
  reveal: { row: number } | undefined = undefined;

  constructor(
    readonly host: SchedulerHost,
    /**
     * True if the user comes back from the templates. The scheduler then starts with its default
     * view.
     */
    private readonly forceDefaultView: boolean,
  ) {
    const { account, now } = host;
    this.now = now;
    this.window = { day: dayIn(now), ...usualHours };
    this.plan = new Plan(host, (warning) => this.confirmWarning(warning));
    this.units = new Load(async () => {
      const units = await account.rows(
        'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_LABORLEVEL_DETAIL',
        {},
      );
      return new Map(units.map(({ DetailID, DetailName = '' }) => [DetailID, DetailName]));
    });
    this.groupings = new Load(() => readGroupings(account));
    this.employees = new Load(async () => {
      const { EmployeeList = [] } = await account.call('ADMIN.SCHEDULE.GET_EMPLOYEE_LIST', {
        ...requestOf(this.filters.applied, this.view, this.day),
        SelectedUserGroupIDs: [],
        EffectiveDate: dayStartWallClock(this.day),
      });
      return sortedByName(EmployeeList);
    });
    observed(this);
  }

  connect(place: Place) {
    const { filters, employees, groupings, plan, paging, host } = this;
    const keptView = this.forceDefaultView
      ? undefined
      : keptScreenState<KeptSchedulerView>('scheduler', place);
    if (keptView) {
      Object.assign(this, {
        window: keptView.window,
        duration: keptView.duration,
        perspective: keptView.perspective,
      });
      filters.edit(keptView.filters);
      filters.apply();
    }
    const day = this.forceDefaultView ? undefined : keptScreenState<Day>('scheduleDay', place);
    if (day) this.showDay(day);
    return [
      employees.start(),
      groupings.start(),
      // The filter by shifts depends on the days, so the employees are loaded again when the days
      // change.
      reaction(
        () => [filters.applied, filters.applied.data.length > 0 && this.days],
        () => void employees.reload(),
        { equals: isEqual },
      ),
      reaction(
        () => (this.isReversed ? employees.value?.toReversed() : employees.value),
        (people) => people && paging.setCollection(people),
      ),
      reaction(
        () => groupings.value,
        (loadedGroupings) => {
          this.grouping =
            loadedGroupings &&
            (keptGrouping(host.account, loadedGroupings) ?? firstOf(loadedGroupings));
        },
      ),
      reaction(
        () => this.query,
        (query) => query && void plan.show(query),
        { equals: isEqual },
      ),
      reaction(
        (): KeptSchedulerView => ({
          window: this.window,
          duration: this.duration,
          perspective: this.perspective,
          filters: filters.applied,
        }),
        (view) => keepScreenState('scheduler', place, view),
        { fireImmediately: true },
      ),
      // The schedule next to this view opens on the same day.
      reaction(
        () => this.day,
        (day) => keepScreenState('scheduleDay', place, day),
        { fireImmediately: true },
      ),
      when(
        () => plan.shifts.some((shift) => transfersOf(shift).length > 0),
        () => void this.units.clearAndLoad(),
      ),
      onNotice('ADMIN_SCHEDULE_AVAILABILITY_UPDATED', () => void plan.reload()),
      onNotice('TIME_OFF_CHANGED', () => void plan.reload()),
      onSchedulerEvent('TAA_ADVANCED_SCHEDULER_SCROLL_TO_ROW', this.scrollTo),
      onSchedulerEvent('TAA_ADVANCED_SCHEDULER_UPDATE_DATE', this.showDay),
      onSchedulerEvent('TAA_ADVANCED_SCHEDULER_REFRESH_GRID', () => void plan.reload()),
      onSchedulerEvent(
        'TAA_ADVANCED_SCHEDULER_RECHECK_DRAFT_WORKER_SHIFTS',
        () => void plan.drafts.reload(),
      ),
      onSchedulerEvent('TAA_ADVANCED_SCHEDULER_CLOSE_DRAWER', closeDrawer),
      repeatWhileVisible(() => {
        this.now = host.now;
      }, 60_000),
      this.units.end,
      plan.end,
    ];
  }

  // ---- the shown part of the plan

  get day(): Day {
    return this.window.day;
  }
  get today(): Day {
    return dayIn(this.now);
  }
  get week(): DayRange {
    const from = weekStart(this.day, this.host.weekStartDay);
    return { from, to: addDays(from, 6) };
  }
  get days(): DayRange {
    return this.duration === 'WEEK' ? this.week : { from: this.day, to: this.day };
  }
  private get view() {
    return this.duration === 'WEEK' ? 'WEEK_VIEW' : 'DAY_VIEW';
  }
  get isByNeed(): boolean {
    return this.perspective === 'capacity';
  }
  /** Undefined until the employees and the grouping are loaded. */
  private get query(): PlanQuery | undefined {
    const { duration, days, week, grouping, employees, paging, isByNeed } = this;
    if (!employees.value || (isByNeed && !grouping)) return undefined;
    const shownRange = { duration, days, week };
    // The search doesn't limit who can be assigned to a need.
    if (isByNeed)
      return { ...shownRange, employeeList: employees.value, shownPeople: [], grouping };
    return { ...shownRange, employeeList: paging.matches, shownPeople: paging.items };
  }
  /** Without a query, no plan is being loaded, for example if there are no employees or groups. */
  get isLoading(): boolean {
    const { employees, groupings, plan, query, isByNeed } = this;
    return (
      employees.state === 'loading' ||
      (isByNeed && groupings.state === 'loading') ||
      (query !== undefined && plan.isLoading)
    );
  }
  /**
   * True if the screen shows the current query. Only then can the plan be copied, deleted or
   * published, because these actions affect what is shown.
   */
  get isShown(): boolean {
    const { employees, plan, isByNeed, paging, days } = this;
    const loadedDays = (isByNeed ? plan.capacity : plan.people).value?.query.days;
    return (
      employees.state === 'loaded' &&
      isEqual(loadedDays, days) &&
      (isByNeed || paging.matches.length > 0)
    );
  }
  /** The employees on the current page. */
  get rows(): readonly ScheduleEmployee[] {
    return this.paging.items;
  }
  get groups(): readonly CapacityRow[] {
    const rows = this.plan.capacity.value?.rows ?? [];
    return this.isReversed ? rows.toReversed() : rows;
  }

  get entries(): Readonly<Record<UserId, ScheduleEntry[]>> {
    const { plan } = this;
    return entriesOf(plan.shifts, plan.people.value?.timeOff ?? [], plan.changes.keyOf);
  }
  /** The employees and shifts that have conflicts or warnings. */
  get marks() {
    const { plan, duration, day } = this;
    const conflicts = plan.people.value?.conflicts ?? [];
    const conflictingShifts = conflicts.filter(isConflicting);
    const warningShifts = conflicts.filter(isWarning);
    return {
      conflictingUserIds: getConflictUserIds(conflicts, duration, day),
      warningUserIds: getWarningUserIds(conflicts, duration, day),
      conflictingShiftKeys: new Set(conflictingShifts.map(plan.changes.keyOf)),
      warningShiftKeys: new Set(warningShifts.map(plan.changes.keyOf)),
    };
  }
  /** The totals by group, for the shown days. */
  get totals() {
    const { capacity, estimates } = this.plan;
    return totalsOf(capacity.value?.rows ?? [], this.days, estimates);
  }
  /**
   * The estimated wages of the week, by employee. Salaried employees are not included. Undefined if
   * the user can't see wages.
   */
  get wages(): ReadonlyMap<UserId, number> | undefined {
    const { estimates } = this.plan;
    if (!estimates) return undefined;
    const wages = new Map<UserId, number>();
    for (const { UserID, Amount } of estimates)
      wages.set(UserID, (wages.get(UserID) ?? 0) + Amount);
    return wages;
  }
  /** The names of employees who can be assigned to a group. */
  get names(): ReadonlyMap<UserId, string> {
    return new Map(
      this.employees.value?.map(({ UserID, FirstName, LastName }) => [
        UserID,
        standardFormatName(FirstName, LastName),
      ]),
    );
  }
  /** The employees that match the search. Undefined without a search. */
  get matchingUserIds(): ReadonlySet<UserId> | undefined {
    return this.paging.filter && new Set(this.paging.matches.map(({ UserID }) => UserID));
  }
  /** The day for new entries that have no day yet. */
  get firstDay(): Day {
    const { days, today, day } = this;
    return days.from <= today && today <= days.to ? today : day;
  }

  turnTo(perspective: Perspective) {
    this.perspective = perspective;
    this.reveal = undefined;
  }
  show(duration: DurationSelection) {
    this.duration = duration;
  }
  showDay(day: Day) {
    this.window = { ...this.window, day };
  }
  move(by: -1 | 1) {
    this.showDay(addDays(this.day, this.duration === 'WEEK' ? 7 * by : by));
  }
  moveHours(by: number) {
    this.window = moveWindow(this.window, by);
  }
  reverse() {
    this.isReversed = !this.isReversed;
  }
  searchFor(text: string) {
    this.search = text;
    this.paging.setFilter(text.trim() ? searchMatcher(text) : undefined);
  }
  toggle({ ID }: CapacityRow) {
    const collapsed = new Set(this.collapsedGroupIds);
    if (!collapsed.delete(ID)) collapsed.add(ID);
    this.collapsedGroupIds = collapsed;
  }
  private scrollTo(to: { userID: number } | { rowIndex: number }) {
    if ('userID' in to) {
      const index = this.paging.matches.findIndex(({ UserID }) => UserID === to.userID);
      if (index >= 0) this.paging.turnTo(Math.floor(index / this.paging.pageSize) + 1);
      this.reveal = { row: to.userID };
    } else {
      const row = this.plan.capacity.value?.rows[to.rowIndex];
      this.reveal = row && { row: row.ID };
    }
  }
  async regroup(): Promise<void> {
    const { groupings, host, grouping } = this;
    const chosenGrouping = await askGrouping(host.account, groupings.value ?? [], grouping);
    if (chosenGrouping) this.grouping = chosenGrouping;
  }

  // ---- the user's actions

  readonly canOpen = ({ shift }: ScheduleEntry): boolean =>
    shift !== undefined && this.plan.rights.people.edit;
  readonly canMove = (entry: ScheduleEntry): boolean =>
    this.canOpen(entry) && !this.publishing.isRunning;
  /**
   * Giving a shift to another employee removes it from one and adds it to the other, so it needs
   * both rights.
   */
  readonly canTake = (): boolean => this.plan.rights.people.add && this.plan.rights.people.delete;

  readonly moveShift = (
    { shift }: ScheduleEntry,
    to: TimeSpan,
    { UserID }: ScheduleEmployee,
  ): void => {
    if (!shift) return;
    const { plan } = this;
    if (hasValidSegmentsAfterMove(shift, to)) {
      void new Action(() => plan.moveShift(shift, to, UserID), schedulerMessageArea).run();
      return;
    }
    // The drawer shows what is wrong, and lets the user correct it.
    openShiftDrawer({
      plan,
      userToSchedule: UserID,
      dateOfSchedule: dayIn(to.start),
      matchedShift: shift,
      to,
    });
  };

  openShift(userToSchedule: UserId, dateOfSchedule: Day, matchedShift?: ScheduleShift) {
    openShiftDrawer({ plan: this.plan, userToSchedule, dateOfSchedule, matchedShift });
  }
  openNeed(row: CapacityRow, dateOfSchedule: Day, matchedShift?: CapacityShift) {
    openNeedDrawer({ plan: this.plan, row, dateOfSchedule, matchedShift });
  }
  copyShift(shift: ScheduleShift) {
    void openCopyDialog(this.plan, { shift });
  }
  copyNeed(row: CapacityRow, need: CapacityShift) {
    void openCopyDialog(this.plan, { row, need });
  }
  copyAll() {
    openCopyAllDialog(this.plan);
  }
  async removeShift(shift: ScheduleShift): Promise<void> {
    const owner = this.employees.value?.find(({ UserID }) => UserID === shift.UserID);
    const which = shiftDescription(
      owner && nameWithNumber(owner),
      spanOf(shift),
      this.host.preference,
    );
    const isConfirmed = await agreesToDelete('one', which);
    if (!isConfirmed) return;
    await new Action(() => this.plan.removeShift(shift), schedulerMessageArea).run();
  }
  async removeNeed(row: CapacityRow, need: CapacityShift): Promise<void> {
    const which = shiftDescription(row.Name, spanOf(need), this.host.preference);
    const isConfirmed = await agreesToDelete('need', which);
    if (!isConfirmed) return;
    await new Action(() => this.plan.removeNeed(row, need), schedulerMessageArea).run();
  }

  private async removeAll() {
    const days = dates.period({ startDate: this.days.from, endDate: this.days.to });
    const isConfirmed = await agreesToDelete(this.isByNeed ? 'allNeeds' : 'all', days);
    if (!isConfirmed) return;
    await this.plan.removeAll();
  }

  private async publish() {
    await this.plan.publish();
    void toast(`${idPrefix}.published`);
  }

  private confirmWarning({ maxDuration, proximityDuration }: ScheduleWarning): Promise<boolean> {
    const hoursOf = (minutes: number) => displayDuration(minutes * 60, this.host.preference);
    const args = compact([
      maxDuration !== undefined && hoursOf(maxDuration),
      proximityDuration !== undefined && hoursOf(proximityDuration),
    ]);
    const exceededLimit = maxDuration === undefined ? 'rest' : 'day';
    const kind = args.length > 1 ? 'both' : exceededLimit;
    const actions = [
      { actionId: 'goBack', actionName: `${idPrefix}.warning.goBack`, isDefault: false },
      { actionId: 'continue', actionName: `${idPrefix}.warning.continue`, isDefault: true },
    ];
    const text = `${idPrefix}.warning.${kind}` satisfies Key;
    return agreed(
      new VandrelMessage(
        'schedulerWarning',
        text,
        'WARNING',
        actions,
        `${idPrefix}.warning.title`,
        args,
      ),
    );
  }
}

function closeDrawer() {
  const drawers = inject(DrawerManager);
  if (drawers.peek('appDrawer')) void drawers.closeDrawer('appDrawer');
}

const firstOf = ([first]: readonly ScheduleGrouping[]): ChosenGrouping | undefined =>
  first && { ID: first.ID, Name: first.Name, groupIds: [] };
