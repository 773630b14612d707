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
import type { CapacityShift, PeopleShiftConflict } from '@vandrel/time/advanced';
import { dayIn, displayDuration, startOf } from '@vandrel/time/clock';
import { onNotice } from '@vandrel/time/notices';
import { nameWithNumber, type UserId, type WallClock } from '@vandrel/time/records';
import type { ScheduleEmployee, ScheduleShift } from '@vandrel/time/schedule';
import { sortedByName } from '@vandrel/time/schedule-client';
import { groupBy, isEqual, sumBy } from 'es-toolkit';
import { reaction, when } from 'mobx';
import { entriesOf, type ScheduleEntry } from '../schedule/entries';
import { requestOf, type ScheduleFilterValues, scheduleFilters, searchMatcher } from '../schedule/schedule-filters';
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
import type { CapacityRow, ChosenGrouping, DurationSelection, PlanHost, PlanQuery, ScheduleGrouping } from './plan-records';
import { transfersOf } from './planned-shift';
import type { Key } from './texts/en';
import type { ScheduleWarning } from './warnings';

const own = 'vandrel.app.time.admin.scheduler';
/** Where its failures show. */
export const schedulerMessageArea = 'timeAdminScheduler.messages';
export const defaultPageSize = 25;
/** From six in the morning to six in the evening. */
const usualHours = { startHour: 6, hours: 12 } as const;
/** By which the hours are moved. */
export const stepOfHours = 3;

type Perspective = 'people' | 'capacity';

export interface SchedulerHost extends PlanHost {
  /** On the company's clock, which goes on. */
  readonly now: WallClock;
}
interface Kept {
  window: TimeWindow;
  duration: DurationSelection;
  perspective: Perspective;
  filters: ScheduleFilterValues;
}

/** What of the plan somebody looks at, and what they do with it. */
export class SchedulerController {
  readonly filters = new Filters(scheduleFilters);
  readonly employees: Load<readonly ScheduleEmployee[]>;
  readonly groupings: Load<readonly ScheduleGrouping[]>;
  /** Of people. */
  readonly paging = new PaginationService<ScheduleEmployee>(defaultPageSize);
  readonly plan: Plan;
  /** Names of the places where people work. */
  readonly units: Load<ReadonlyMap<number, string>>;
  readonly publishing = new Action(() => this.publish(), schedulerMessageArea);
  readonly removing = new Action(() => this.removeAll(), schedulerMessageArea);
  perspective: Perspective = 'people';
  duration: DurationSelection = 'WEEK';
  /** The hours of a day. Its day is the one that is shown, also as part of a week. */
  window: TimeWindow;
  grouping: ChosenGrouping | undefined = undefined;
  search = '';
  isReversed = false;
  /** Groups of which only the name is shown. */
  collapsed: ReadonlySet<number> = new Set();
  now: WallClock;
  /** Whose row comes into view. */
  reveal: { row: number } | undefined = undefined;

  constructor(
    readonly host: SchedulerHost,
    /** Whoever comes back from the templates begins anew. */
    private readonly forceDefaultView: boolean,
  ) {
    const { account, now } = host;
    this.now = now;
    this.window = { day: dayIn(now), ...usualHours };
    this.plan = new Plan(host, (warning) => this.isAgreed(warning));
    this.units = new Load(async () => {
      const units = await account.rows('ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_LABORLEVEL_DETAIL', {});
      return new Map(units.map(({ DetailID, DetailName = '' }) => [DetailID, DetailName]));
    });
    this.groupings = new Load(() => readGroupings(account));
    this.employees = new Load(async () => {
      const asked = { ...requestOf(this.filters.applied, this.view, this.day), SelectedUserGroupIDs: [], EffectiveDate: startOf(this.day) };
      const { EmployeeList = [] } = await account.call('ADMIN.SCHEDULE.GET_EMPLOYEE_LIST', asked);
      return sortedByName(EmployeeList);
    });
    observed(this);
  }

  connect(place: Place) {
    const { filters, employees, groupings, plan, paging, host } = this;
    const left = this.forceDefaultView ? undefined : keptScreenState<Kept>('scheduler', place);
    if (left) {
      Object.assign(this, { window: left.window, duration: left.duration, perspective: left.perspective });
      filters.edit(left.filters);
      filters.apply();
    }
    const day = this.forceDefaultView ? undefined : keptScreenState<Day>('scheduleDay', place);
    if (day) this.showDay(day);
    return [
      employees.start(),
      groupings.start(),
      // Who is planned on a day, or isn't, is another question on the next one.
      reaction(
        () => [filters.applied, filters.applied.data.length > 0 && this.days],
        () => void employees.again(),
        { equals: isEqual },
      ),
      reaction(
        () => (this.isReversed ? employees.value?.toReversed() : employees.value),
        (people) => people && paging.setCollection(people),
      ),
      reaction(
        () => groupings.value,
        (found) => {
          this.grouping = found && (keptGrouping(host.account, found) ?? firstOf(found));
        },
      ),
      reaction(
        () => this.query,
        (query) => query && void plan.show(query),
        { equals: isEqual },
      ),
      reaction(
        (): Kept => ({ window: this.window, duration: this.duration, perspective: this.perspective, filters: filters.applied }),
        (now) => keepScreenState('scheduler', place, now),
        { fireImmediately: true },
      ),
      // The calendar beside it shows the same day.
      reaction(
        () => this.day,
        (now) => keepScreenState('scheduleDay', place, now),
        { fireImmediately: true },
      ),
      when(
        () => plan.shifts.some((shift) => transfersOf(shift).length > 0),
        () => void this.units.run(),
      ),
      onNotice('ADMIN_SCHEDULE_AVAILABILITY_UPDATED', () => void plan.reload()),
      onNotice('TIME_OFF_CHANGED', () => void plan.reload()),
      onSchedulerEvent('TAA_ADVANCED_SCHEDULER_SCROLL_TO_ROW', this.scrollTo),
      onSchedulerEvent('TAA_ADVANCED_SCHEDULER_UPDATE_DATE', this.showDay),
      onSchedulerEvent('TAA_ADVANCED_SCHEDULER_REFRESH_GRID', () => void plan.reload()),
      onSchedulerEvent('TAA_ADVANCED_SCHEDULER_RECHECK_DRAFT_WORKER_SHIFTS', () => void plan.drafts.again()),
      onSchedulerEvent('TAA_ADVANCED_SCHEDULER_CLOSE_DRAWER', closeDrawer),
      repeatWhileVisible(() => {
        this.now = host.now;
      }, 60_000),
      this.units.end,
      plan.end,
    ];
  }

  // ---- what is looked at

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
  /** None until it is known who and what there is. */
  private get query(): PlanQuery | undefined {
    const { duration, days, week, grouping, employees, paging, isByNeed } = this;
    if (!employees.value || (isByNeed && !grouping)) return undefined;
    const shown = { duration, days, week };
    // Anybody can be assigned to a need, also while somebody is being looked for.
    if (isByNeed) return { ...shown, employeeList: employees.value, shownPeople: [], grouping };
    return { ...shown, employeeList: paging.matches, shownPeople: paging.items };
  }
  /** Where people or groups could not be read, or there are none, no plan is on its way. */
  get isLoading(): boolean {
    const { employees, groupings, plan, query, isByNeed } = this;
    return employees.state === 'loading' || (isByNeed && groupings.state === 'loading') || (query !== undefined && plan.isLoading);
  }
  /** What is on the screen is what would be copied, deleted or published: not until it is known who and what is on these days. */
  get isShown(): boolean {
    const { employees, plan, isByNeed, paging, days } = this;
    const shown = (isByNeed ? plan.capacity : plan.people).value?.query.days;
    return employees.state === 'loaded' && isEqual(shown, days) && (isByNeed || paging.matches.length > 0);
  }
  /** Those of the page. */
  get rows(): readonly ScheduleEmployee[] {
    return this.paging.items;
  }
  get groups(): readonly CapacityRow[] {
    const rows = this.plan.capacity.value?.rows ?? [];
    return this.isReversed ? rows.toReversed() : rows;
  }

  /** What stands in the rows of people. */
  get entries(): Readonly<Record<UserId, ScheduleEntry[]>> {
    const { plan } = this;
    return entriesOf(plan.shifts, plan.people.value?.timeOff ?? [], plan.changes.keyOf);
  }
  /** Which people and which of their shifts need a look. */
  get marks() {
    const { plan, duration, day } = this;
    const found = plan.people.value?.conflicts ?? [];
    const keysOf = (some: readonly PeopleShiftConflict[]) => new Set(some.map(plan.changes.keyOf));
    return {
      conflicts: getConflictUserIds(found, duration, day),
      warnings: getWarningUserIds(found, duration, day),
      conflictingShiftKeys: keysOf(found.filter(isConflicting)),
      warningShiftKeys: keysOf(found.filter(isWarning)),
    };
  }
  /** Of the groups, on the days that are shown. */
  get totals() {
    const { capacity, estimates } = this.plan;
    return totalsOf(capacity.value?.rows ?? [], this.days, estimates);
  }
  /** About what people earn in the week. Nothing for who is paid a salary, and none where nobody may see it. */
  get wages(): ReadonlyMap<UserId, number> | undefined {
    const { estimates } = this.plan;
    return (
      estimates &&
      new Map(
        Object.entries(groupBy(estimates, ({ UserID }) => UserID)).map(([id, some]) => [Number(id), sumBy(some, ({ Amount }) => Amount)]),
      )
    );
  }
  /** Of those who may work in a group. */
  get names(): ReadonlyMap<UserId, string> {
    return new Map(this.employees.value?.map(({ UserID, FirstName, LastName }) => [UserID, standardFormatName(FirstName, LastName)]));
  }
  /** Those who are being looked for, if anybody is. */
  get found(): ReadonlySet<UserId> | undefined {
    return this.paging.filter && new Set(this.paging.matches.map(({ UserID }) => UserID));
  }
  /** On which something is added that has no day yet. */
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
    const collapsed = new Set(this.collapsed);
    if (!collapsed.delete(ID)) collapsed.add(ID);
    this.collapsed = collapsed;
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
    const chosen = await askGrouping(host.account, groupings.value ?? [], grouping);
    if (chosen) this.grouping = chosen;
  }

  // ---- what is done

  readonly canOpen = ({ shift }: ScheduleEntry): boolean => shift !== undefined && this.plan.rights.people.edit;
  readonly canMove = (entry: ScheduleEntry): boolean => this.canOpen(entry) && !this.publishing.isRunning;
  /** Whoever gives a shift to somebody else takes it from one and adds it to another. */
  readonly canTake = (): boolean => this.plan.rights.people.add && this.plan.rights.people.delete;

  /** Where the pointer has put it. */
  readonly moveShift = ({ shift }: ScheduleEntry, to: TimeSpan, { UserID }: ScheduleEmployee): void => {
    if (!shift) return;
    const { plan } = this;
    // The drawer says what is wrong, and lets it be put right.
    if (!hasValidSegmentsAfterMove(shift, to))
      openShiftDrawer({ plan, userToSchedule: UserID, dateOfSchedule: dayIn(to.start), matchedShift: shift, to });
    else void new Action(() => plan.moveShift(shift, to, UserID), schedulerMessageArea).run();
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
    const which = shiftDescription(owner && nameWithNumber(owner), spanOf(shift), this.host.preference);
    if (await agreesToDelete('one', which)) await new Action(() => this.plan.removeShift(shift), schedulerMessageArea).run();
  }
  async removeNeed(row: CapacityRow, need: CapacityShift): Promise<void> {
    const which = shiftDescription(row.Name, spanOf(need), this.host.preference);
    if (await agreesToDelete('need', which)) await new Action(() => this.plan.removeNeed(row, need), schedulerMessageArea).run();
  }

  private async removeAll() {
    const days = dates.period({ startDate: this.days.from, endDate: this.days.to });
    if (!(await agreesToDelete(this.isByNeed ? 'allNeeds' : 'all', days))) return;
    await this.plan.removeAll();
  }

  private async publish() {
    await this.plan.publish();
    void toast(`${own}.published`);
  }

  private isAgreed({ maxDuration, proximityDuration }: ScheduleWarning): Promise<boolean> {
    const hoursOf = (minutes: number) => displayDuration(minutes * 60, this.host.preference);
    const args = [maxDuration, proximityDuration].flatMap((minutes) => (minutes === undefined ? [] : [hoursOf(minutes)]));
    const kind = args.length > 1 ? 'both' : maxDuration === undefined ? 'rest' : 'day';
    const actions = [
      { actionId: 'goBack', actionName: `${own}.warning.goBack`, isDefault: false },
      { actionId: 'continue', actionName: `${own}.warning.continue`, isDefault: true },
    ];
    const text = `${own}.warning.${kind}` satisfies Key;
    return agreed(new VandrelMessage('schedulerWarning', text, 'WARNING', actions, `${own}.warning.title`, args));
  }
}

function closeDrawer() {
  const drawers = inject(DrawerManager);
  if (drawers.peek('appDrawer')) void drawers.closeDrawer('appDrawer');
}

const firstOf = (found: readonly ScheduleGrouping[]): ChosenGrouping | undefined =>
  found[0] && { ID: found[0].ID, Name: found[0].Name, groupIds: [] };
