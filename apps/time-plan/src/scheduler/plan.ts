import { addDays, type Day } from '@vandrel/core/day';
import { namedError, objection, UserCancellationError } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import type { TimeSpan } from '@vandrel/schedule-grid/geometry';
import { ensureGone } from '@vandrel/time/account';
import type { CapacityShift } from '@vandrel/time/advanced';
import { dayIn, localMidnightInUtc, orNaN, withoutZone } from '@vandrel/time/clock';
import { userGroupGroupingId } from '@vandrel/time/codes';
import type { Envelope, UserId } from '@vandrel/time/records';
import { rightsIn, type SectionRights } from '@vandrel/time/rights';
import type { ScheduleEmployee, ScheduleShift } from '@vandrel/time/schedule';
import { type Availabilities, rangeParamsOf } from '@vandrel/time/schedule-client';
import {
  entryOf,
  type IdempotentShiftSave,
  readCurrentShift,
  readShifts,
  type ShiftEntry,
  sendShift,
} from '@vandrel/time/shift-entry';
import { differenceWith, isEqual, isSubset, sortBy, sumBy } from 'es-toolkit';
import { ShiftChanges } from '../schedule/shift-changes';
import {
  asMovedTo,
  beginsOn,
  ensureShiftUnchanged,
  readMovedShift,
  spanOf,
} from '../schedule/shift-times';
import type { IdempotentCopy } from '../shifts/idempotent-copy';
import type { WageEstimate } from './capacity';
import { type SchedulerEvents, tellScheduler } from './events';
import {
  dateParamsOf,
  groupingParamsOf,
  idsOf,
  readCapacity,
  readHasDrafts,
  readPeoplePlan,
  readPreferences,
  readRows,
  readWages,
  withNeighborDays,
} from './plan-reading';
import type { CapacityRow, PlanHost, PlanQuery, PreferencesByUser } from './plan-records';
import { checkScheduleWarnings, type ScheduleWarning } from './warnings';

/** Where a need is copied to, with or without the assigned employees. */
interface CopyTarget {
  day: Day;
  withPeople: boolean;
}

export type IdempotentNeedSave = IdempotentSave<CapacityShift, CapacityShift | undefined>;

/**
 * The loaded plan and all changes to it. The grids and their drawers only call this class, not the
 * service.
 *
 * A change resolves after it is saved, and the plan is then loaded again. If the service refuses,
 * it rejects, and `Action` or `EditDrawer` shows the error. The caller keeps the
 * `IdempotentShiftSave` or `IdempotentCopy` for the next attempt, so that nothing is added twice.
 */
export class Plan {
  readonly people = new Load(() =>
    readPeoplePlan(this.host.account, this.query!, this.changes.savedCount),
  );
  readonly capacity = new Load(() => readCapacity(this.host.account, this.query!));
  /** The wages in dollars, by employee and day. */
  readonly wages = new Load(() => readWages(this.host, this.query!, this.capacity.value?.rows));
  readonly drafts = new Load(() => readHasDrafts(this.host.account, this.query!));
  readonly changes = new ShiftChanges<ScheduleShift>((shift, last) => this.store(shift, last!));
  /** The rights on employees' shifts and on the needs of groups. */
  readonly rights: Record<'people' | 'capacity', SectionRights>;
  query: PlanQuery | undefined = undefined;
  /** True while the scheduler is open. */
  private isOpen = false;

  constructor(
    readonly host: PlanHost,
    /** Asks the user whether a shift can exceed the employee's limits. */
    private readonly confirmWarning: (warning: ScheduleWarning) => Promise<boolean>,
  ) {
    const access = rightsIn(host.access);
    this.rights = {
      people: access.section('SCHEDULES_VISUALSCHEDULER'),
      capacity: access.section('SCHEDULES_ADVANCEDSCHEDULER'),
    };
    observed(this);
  }

  // ---- the loaded plan

  /**
   * Loads the plan for the query. The old plan stays visible until then, unless it is of another
   * kind.
   */
  async show(query: PlanQuery): Promise<void> {
    this.isOpen = true;
    const { value, state } = this.people;
    const isByPeople = !query.grouping && !this.query?.grouping;
    // The search only affects employees that are already loaded.
    if (isByPeople && value && state === 'loaded' && covers(value.query, query)) {
      this.query = query;
      await this.drafts.keepAndLoad();
      return;
    }
    const isOther = this.query?.grouping?.ID !== query.grouping?.ID;
    this.query = query;
    const load = (one: Pick<Load<unknown>, 'clearAndLoad' | 'keepAndLoad'>) =>
      isOther ? one.clearAndLoad() : one.keepAndLoad();
    void load(this.drafts);
    if (!query.grouping) void load(this.wages);
    await load(query.grouping ? this.capacity : this.people);
    // The wages need the assigned employees, so they are loaded after the groups.
    if (query.grouping && query === this.query) await load(this.wages);
  }
  async reload(): Promise<void> {
    if (!this.query) return;
    void this.drafts.reload();
    await (this.query.grouping ? this.capacity : this.people).reload();
    await this.wages.reload();
  }
  readonly end = (): void => {
    this.isOpen = false;
    this.people.end();
    this.capacity.end();
    this.wages.end();
    this.drafts.end();
  };

  get isLoading(): boolean {
    return (this.query?.grouping ? this.capacity : this.people).state === 'loading';
  }
  /** All employees that match the filters and the search. */
  get employeeList(): readonly ScheduleEmployee[] {
    return this.query?.employeeList ?? [];
  }
  get workerAvailabilityMap(): Availabilities {
    return this.people.value?.availability ?? new Map();
  }
  get workerSchedulePreferencesMap(): PreferencesByUser {
    return this.people.value?.preferences ?? {};
  }
  /**
   * The shifts of the employees on the current page, with the user's moves applied. Sorted by
   * start.
   */
  get shifts(): readonly ScheduleShift[] {
    const { value } = this.people;
    return value
      ? sortBy(this.changes.withChanges(value.shifts, value.savedCountAtRequest), ['StartDateTime'])
      : [];
  }
  get rightsHere(): SectionRights {
    return this.query?.grouping ? this.rights.capacity : this.rights.people;
  }
  /** True if some of the additional data, such as time off or conflicts, couldn't be loaded. */
  get isIncomplete(): boolean {
    const { value } = this.people;
    if (this.query?.grouping || !value) return false;
    const { isTimeOffComplete, availability, conflicts, preferences, hours } = value;
    return !(isTimeOffComplete && availability && conflicts && preferences && hours);
  }
  /**
   * True if there are drafts to publish. False while this is being loaded, because the old value
   * can be of other days.
   */
  get hasDrafts(): boolean {
    return this.drafts.state === 'loaded' && this.drafts.value === true;
  }

  /**
   * The wages by employee and day. Undefined if the user can't see them, or until those of the
   * shown days are loaded.
   */
  get estimates(): readonly WageEstimate[] | undefined {
    const { wages, people, capacity } = this;
    const shownDays = this.query?.grouping ? capacity.value?.query.days : people.value?.query.week;
    return isEqual(wages.value?.range, shownDays) ? wages.value?.estimates : undefined;
  }

  // ---- shifts of people

  /** Returns the shift as it is stored now. Its ids change when it is moved or edited. */
  async readStoredShift(shift: ScheduleShift): Promise<ScheduleShift> {
    const { people, changes } = this;
    const storedShift = await changes.storedOf(shift, people.value?.savedCountAtRequest);
    if (storedShift) return storedShift;
    await people.settled();
    return (
      this.shifts.find((one) => one.UserID === shift.UserID && this.isSame(one, shift)) ?? shift
    );
  }

  /** Adds or changes a shift. It stays a draft until it is published. */
  async saveShift(
    entry: ShiftEntry,
    storedShift: ScheduleShift | undefined,
    idempotentSave: IdempotentShiftSave,
  ): Promise<void> {
    await this.reloadIfFailed(
      idempotentSave.save(this.host.account, entry, storedShift, { isDraft: true }),
    );
    this.showChange({ row: { userID: entry.userId } });
  }

  /**
   * Moves a shift. The screen shows the new place immediately. The old one returns if the service
   * refuses, or if the user cancels after a warning.
   */
  async moveShift(shift: ScheduleShift, to: TimeSpan, userId: UserId): Promise<void> {
    // The warning is based on the current plan. Later moves get their own check.
    const checking = this.warningOf(userId, to, shift);
    // It may fail before `ask` waits for it.
    checking.catch(() => undefined);
    const ask = async () => {
      const warning = await checking;
      const isConfirmed = !warning || (await this.confirmWarning(warning));
      if (!isConfirmed) throw new UserCancellationError();
    };
    try {
      await this.changes.save(asMovedTo(shift, to, userId), {
        savedCountAtRequest: this.people.value?.savedCountAtRequest,
        shiftBefore: shift,
        ask,
      });
    } finally {
      void this.reload();
    }
  }

  /**
   * Asks the user if the shift exceeds the employee's limits. Returns true if the shift is allowed.
   */
  async confirmScheduleWarnings(
    userId: UserId,
    to: TimeSpan,
    shift?: ScheduleShift,
  ): Promise<boolean> {
    const warning = await this.warningOf(userId, to, shift);
    return !warning || this.confirmWarning(warning);
  }

  /** Changing or publishing a shift changes its ids, even if the response is lost. */
  private isSame(one: ScheduleShift, seenShift: ScheduleShift): boolean {
    const { keyOf } = this.changes;
    if (keyOf(one) === keyOf(seenShift)) return true;
    return seenShift.ScheduleID > 0
      ? one.ScheduleID === seenShift.ScheduleID
      : isEqual(spanOf(one), spanOf(seenShift));
  }

  /** If the employee isn't on the current page, their shifts are loaded. */
  private async warningOf(
    userId: UserId,
    to: TimeSpan,
    shift?: ScheduleShift,
  ): Promise<ScheduleWarning | undefined> {
    const { value } = this.people;
    const neededDays = withNeighborDays({ from: dayIn(to.start), to: dayIn(to.end) });
    const loadedDays = value && withNeighborDays(value.query.days);
    const isLoaded =
      loadedDays &&
      loadedDays.from <= neededDays.from &&
      neededDays.to <= loadedDays.to &&
      value.query.shownPeople.some(({ UserID }) => UserID === userId);
    const [shifts, preferences] = isLoaded
      ? [this.shifts, value.preferences]
      : await Promise.all([
          readShifts(this.host.account, [userId], neededDays, { withDrafts: true }),
          readPreferences(this.host.account, [userId]),
        ]);
    const shiftsOfUser = shifts.filter((one) => one.UserID === userId);
    const others = shiftsOfUser.filter((one) => !shift || !this.isSame(one, shift));
    return checkScheduleWarnings(preferences?.[userId], others, to);
  }

  async removeShift(shift: ScheduleShift): Promise<void> {
    const { account } = this.host;
    const storedShift = await this.readStoredShift(shift);
    const { ScheduleID, ScheduleDraftID, UserID } = storedShift;
    const change = { ScheduleId: ScheduleID, ScheduleDraftId: ScheduleDraftID, UserID };
    const isGone = async () => {
      const found = await readCurrentShift(account, storedShift, { withDrafts: true });
      return !found;
    };
    const remove = async () => {
      await ensureShiftUnchanged(account, storedShift, { withDrafts: true });
      await ensureGone(account.call('ADMIN.SCHEDULE.DELETE_PEOPLE_SHIFT', change), isGone);
    };
    await this.reloadIfFailed(remove());
    this.changes.remove(storedShift);
    void toast('vandrel.app.time.admin.schedule.delete.done');
    this.showChange({ row: { userID: UserID } });
  }

  /** Copies a shift to a day, for one or several employees. The scheduler then shows that day. */
  async copyShift(
    seenShift: ScheduleShift,
    day: Day,
    people: readonly UserId[],
    idempotentCopy: IdempotentCopy,
  ): Promise<void> {
    const { account } = this.host;
    const shift = await this.readStoredShift(seenShift);
    const change = {
      ScheduleId: shift.ScheduleID,
      ScheduleDraftId: shift.ScheduleDraftID,
      CopyStartDate: localMidnightInUtc(day),
      EmployeeUserIDList: people,
    };
    const start = `${day}${withoutZone(shift.StartDateTime).slice(10)}`;
    const isCopy = (one: ScheduleShift) =>
      spanOf(one).start === start && spanOf(one).end.slice(10) === spanOf(shift).end.slice(10);
    const send = (requestId: string) =>
      account.call('ADMIN.SCHEDULE.COPY_PEOPLE_SHIFT_TO_MULTIPLE', change, { requestId });
    const countPlanned = async () => {
      const shifts = await readShifts(
        account,
        people,
        { from: day, to: day },
        { withDrafts: true },
      );
      return shifts.filter(isCopy).length;
    };
    await this.reloadIfFailed(idempotentCopy.copy({ day, people }, { send, count: countPlanned }));
    const [firstPerson] = people;
    this.showChange({ row: firstPerson === undefined ? undefined : { userID: firstPerson }, day });
  }

  // ---- needs of groups

  /** Returns the request that adds a need. Retries never add it twice. */
  createNeedSave(row: CapacityRow): IdempotentNeedSave {
    return new IdempotentSave<CapacityShift, CapacityShift | undefined>({
      create: (need, requestId) => this.sendNeed(need, requestId),
      find: (need) => this.readNeeds(row, need),
      idOf: ({ CapacityDetailID, IsDraft }) => `${CapacityDetailID} ${IsDraft}`,
      isIt: (one, need) => isSameNeed(one, need, idsOf(this.query!.employeeList)),
      change: ({ CapacityDetailID, IsDraft }, need) =>
        this.sendNeed({ ...need, CapacityDetailID, IsDraft }),
    });
  }
  /**
   * Returns the need as it is stored now, even if a colleague has moved it to another day. If it
   * was deleted, returns the old one, and the service reports the error on saving.
   */
  async readCurrentNeed(row: CapacityRow, need: CapacityShift): Promise<CapacityShift> {
    const needs = await this.readNeeds(row, need, { daysAround: 7 });
    const found = needs.filter(
      ({ CapacityDetailID }) => CapacityDetailID === need.CapacityDetailID,
    );
    // A change turns the need into a draft, and publishing turns the draft into a normal need. So
    // the other form is accepted as well.
    return found.find(({ IsDraft }) => IsDraft === need.IsDraft) ?? found[0] ?? need;
  }
  /** Adds or changes a need. Newly assigned employees get a draft shift. */
  async saveNeed(
    row: CapacityRow,
    need: CapacityShift,
    idempotentSave: IdempotentNeedSave,
  ): Promise<void> {
    const visibleUserIds = idsOf(this.query!.employeeList);
    const isSaved = async () => {
      const needs = await this.readNeeds(row, need);
      return needs.some((one) => isSameNeed(one, need, visibleUserIds));
    };
    await this.reloadIfFailed(
      need.CapacityDetailID > 0
        ? new IdempotentRequest().send(() => this.sendNeed(need), isSaved)
        : idempotentSave.save(need),
    );
    this.showChange({ row: this.rowOf(row) });
  }
  private async sendNeed(CapacityShift: CapacityShift, requestId?: string): Promise<undefined> {
    const { ID, Name } = this.query!.grouping!;
    const change = {
      IsScheduleByLL: ID !== userGroupGroupingId,
      ScheduleByType: ID,
      ScheduleByName: Name,
      CapacityShift,
    };
    ensureSuccess(await this.host.account.call('UPSERT_CAPACITY_SHIFT', change, { requestId }));
  }
  /** Loads the group's needs on the same day, and on the days before and after it. */
  private async readNeeds(
    { ID }: CapacityRow,
    { StartDateTime }: CapacityShift,
    { daysAround = 0 } = {},
  ): Promise<readonly CapacityShift[]> {
    const day = dayIn(StartDateTime);
    const days = { from: addDays(day, -daysAround), to: addDays(day, daysAround) };
    const rows = await readRows(this.host.account, days, this.query!.grouping!);
    return rows.find((one) => one.ID === ID)?.CapacityShifts ?? [];
  }

  /** `storedNeed` is the current version, if it was just loaded. */
  async removeNeed(
    row: CapacityRow,
    needSeenByUser: CapacityShift,
    { storedNeed }: { storedNeed?: CapacityShift } = {},
  ): Promise<void> {
    const remove = async () => {
      const need = storedNeed ?? (await this.readCurrentNeed(row, needSeenByUser));
      const isUnchanged = isSameNeed(need, needSeenByUser, idsOf(this.query!.employeeList));
      if (!isUnchanged) throw changedElsewhere();
      const { CapacityDetailID, IsDraft } = need;
      const isIt = (one: CapacityShift) =>
        one.CapacityDetailID === CapacityDetailID && one.IsDraft === IsDraft;
      const isGone = async () => {
        const needs = await this.readNeeds(row, need, { daysAround: 7 });
        return !needs.some(isIt);
      };
      await ensureGone(
        this.host.account
          .call('ADMIN.SCHEDULE.DELETE_CAPACITY_SHIFT', { CapacityDetailID, IsDraft })
          .then(ensureSuccess),
        isGone,
      );
    };
    await this.reloadIfFailed(remove());
    void toast('vandrel.app.time.admin.scheduler.deleted.need');
    this.showChange({ row: this.rowOf(row) });
  }

  /**
   * Copies a need to another day, with or without the assigned employees. The scheduler then shows
   * that day.
   */
  async copyNeed(
    row: CapacityRow,
    need: CapacityShift,
    target: CopyTarget,
    idempotentCopy: IdempotentCopy,
  ): Promise<void> {
    const { day, withPeople } = target;
    const grouping = this.query!.grouping!;
    const change = {
      newCopyStartDate: localMidnightInUtc(day),
      idOfShiftToCopy: need.CapacityDetailID,
      isDraft: need.IsDraft,
      copyEmployeeAssignments: withPeople,
    };
    // The day often has the same need with other employees, so the count includes the assignments.
    const count = async () => {
      const rows = await readRows(this.host.account, { from: day, to: day }, grouping);
      const needs = rows.find(({ ID }) => ID === row.ID)?.CapacityShifts ?? [];
      return sumBy(needs, ({ AssignedUserIDs }) => 1 + AssignedUserIDs.length);
    };
    const send = () =>
      this.host.account.call('ADMIN.SCHEDULE.COPY_SINGLE_CAPACITY_SCHEDULE', change);
    await this.reloadIfFailed(idempotentCopy.copy(target, { send, count }));
    this.showChange({ row: this.rowOf(row), day });
  }

  // ---- all shown shifts or needs

  /** Returns how many shifts or needs begin on the given days. */
  async count(days = this.query!.days, { grouping, employeeList } = this.query!): Promise<number> {
    if (grouping) {
      const rows = await readRows(this.host.account, days, grouping);
      const needs = rows.flatMap(({ CapacityShifts }) => CapacityShifts);
      return needs.filter(({ StartDateTime }) => beginsOn(days, StartDateTime)).length;
    }
    if (employeeList.length === 0) return 0;
    const { ShiftCount } = await this.host.account.call(
      'ADMIN.SCHEDULE.GET_WORKER_SCHEDULE_COUNT',
      { ...rangeParamsOf(days), UserIds: idsOf(employeeList) },
    );
    return orNaN(ShiftCount);
  }

  /**
   * Copies the shown day or week to one that begins on `day`. `withPeople` only applies to needs.
   */
  async copyAll(target: CopyTarget, idempotentCopy: IdempotentCopy): Promise<void> {
    const { day, withPeople } = target;
    const { account } = this.host;
    const query = this.query!;
    const { days, duration, grouping } = query;
    const length = duration === 'WEEK' ? 7 : 1;
    const newDays = { from: day, to: addDays(day, length - 1) };
    await this.changes.settled();
    const count = () => this.count(newDays, query);
    const needs = grouping && {
      ...groupingParamsOf(grouping),
      ExistingScheduleStartDate: days.from,
      NumberOfDays: length,
      NewCopyStartDate: day,
      CopyEmployeeAssignments: withPeople,
    };
    const shifts = {
      existingScheduleStartDate: localMidnightInUtc(days.from),
      numberOfDays: length,
      newCopyStartDate: localMidnightInUtc(day),
      filteredEmployees: idsOf(query.employeeList),
    };
    const send = async (requestId: string) =>
      needs
        ? ensureSuccess(await account.call('COPY_CAPACITY_SCHEDULES', needs, { requestId }))
        : account.call('ADMIN.SCHEDULE.COPY_PEOPLE_SCHEDULES', shifts, { requestId });
    await this.reloadIfFailed(idempotentCopy.copy(target, { send, count }));
    this.showChange({ day });
  }

  /**
   * Publishes all drafts on the shown days, including those on other pages. Employees can then see
   * them.
   */
  async publish(): Promise<void> {
    const { account } = this.host;
    const query = this.query!;
    const { days, grouping } = query;
    const EmployeeUserIDList = idsOf(this.employeeList);
    // Waits for running moves, so that they are published with their new times.
    await this.changes.settled();
    const send = async () => {
      const answer = grouping
        ? await account.call('ADMIN.SCHEDULE.PUBLISH_DRAFTED_SCHEDULES', {
            ...dateParamsOf(days),
            ...groupingParamsOf(grouping),
          })
        : await account.call('ADMIN.SCHEDULE.PUBLISH_DRAFTED_WORKER_SCHEDULES', {
            ...rangeParamsOf(days),
            EmployeeUserIDList,
          });
      ensureSuccess(answer);
    };
    // If the response was lost, publishing has worked if there are no more drafts. The employees
    // still have to be notified.
    const isDone = async () => {
      const hasDrafts = await readHasDrafts(account, query);
      return !hasDrafts;
    };
    const publish = async () => {
      await this.ensurePlanUnchanged(query);
      await new IdempotentRequest().send(send, isDone);
    };
    await this.reloadIfFailed(publish());
    this.showChange();
  }

  async removeAll(): Promise<void> {
    const { account } = this.host;
    const query = this.query!;
    const { days, grouping, employeeList } = query;
    // The service treats an empty list as all employees.
    if (!grouping && employeeList.length === 0) return;
    await this.changes.settled();
    const send = async (): Promise<unknown> =>
      grouping
        ? account.call('ADMIN.SCHEDULE.DELETE_MULTIPLE_CAPACITY_SHIFTS', {
            ...dateParamsOf(days),
            ...groupingParamsOf(grouping),
          })
        : account.call('ADMIN.SCHEDULE.DELETE_MULTIPLE_PEOPLE_SHIFTS', {
            ...dateParamsOf(days),
            UserIDs: idsOf(employeeList),
          });
    const isGone = async () => {
      const count = await this.count(days, query);
      return count === 0;
    };
    const remove = async () => {
      await this.ensurePlanUnchanged(query);
      await ensureGone(send(), isGone);
    };
    await this.reloadIfFailed(remove());
    void toast(`vandrel.app.time.admin.scheduler.deleted.${grouping ? 'allNeeds' : 'all'}`);
    this.showChange();
  }
  /**
   * Throws if a colleague has changed the plan since it was loaded. Users must not publish or
   * delete what they haven't seen.
   */
  private async ensurePlanUnchanged({ days, grouping, shownPeople }: PlanQuery): Promise<void> {
    const { account } = this.host;
    const needTimesIn = (rows: readonly CapacityRow[] = []) =>
      rows.flatMap(({ ID, CapacityShifts }) => CapacityShifts.map((need) => [ID, spanOf(need)]));
    const shiftTimesIn = (shifts: readonly ScheduleShift[]) =>
      shifts.map((one) => [one.UserID, spanOf(one)]);
    const seenTimes = grouping ? needTimesIn(this.capacity.value?.rows) : shiftTimesIn(this.shifts);
    const storedTimes = grouping
      ? needTimesIn(await readRows(account, days, grouping))
      : shiftTimesIn(await readShifts(account, idsOf(shownPeople), days, { withDrafts: true }));
    if (differenceWith(storedTimes, seenTimes, isEqual).length > 0) throw changedElsewhere();
  }

  // ---- after a change

  private rowOf(row: CapacityRow) {
    return { rowIndex: this.capacity.value?.rows.findIndex(({ ID }) => ID === row.ID) ?? 0 };
  }
  /**
   * Waits for a change and loads the plan again if it fails. The change may be saved although the
   * response was lost, or a colleague may have changed the plan.
   */
  private async reloadIfFailed(change: Promise<unknown>): Promise<void> {
    try {
      await change;
    } catch (error) {
      if (this.isOpen) void this.reload();
      throw error;
    }
  }
  /**
   * After copying, the scheduler goes to the target day. If that day isn't shown yet, the scheduler
   * loads it anyway.
   */
  private showChange({
    row,
    day,
  }: {
    /** The row to scroll to. */
    row?: SchedulerEvents['TAA_ADVANCED_SCHEDULER_SCROLL_TO_ROW'];
    day?: Day;
  } = {}) {
    // The scheduler of another company may be open by now.
    if (!this.isOpen) return;
    const isShown = !day || beginsOn(this.query!.days, day);
    if (day) tellScheduler('TAA_ADVANCED_SCHEDULER_UPDATE_DATE', day);
    if (row) tellScheduler('TAA_ADVANCED_SCHEDULER_SCROLL_TO_ROW', row);
    if (isShown) void this.reload();
  }

  /**
   * Saves a moved shift and returns how it is stored now. Only the time and the employee change, so
   * that a colleague's notes and meals are kept.
   */
  private async store(shift: ScheduleShift, storedBefore: ScheduleShift): Promise<ScheduleShift> {
    const { account } = this.host;
    const movedShift = await readMovedShift(account, shift, storedBefore, { withDrafts: true });
    const newSpan = spanOf(movedShift);
    const { ScheduleID, ScheduleDraftID } = await sendShift(
      account,
      entryOf(movedShift),
      movedShift,
      {
        isDraft: true,
      },
    );
    const segments = movedShift.WorkerScheduleDetailList ?? [];
    if (ScheduleID !== undefined && ScheduleDraftID !== undefined && segments.length === 0)
      return { ...movedShift, ScheduleID, ScheduleDraftID };
    // The next move also needs the new ids of the segments.
    const days = { from: dayIn(newSpan.start), to: dayIn(newSpan.end) };
    const found = await readShifts(account, [shift.UserID], days, { withDrafts: true }).catch(
      Tracker.errors.log,
    );
    return (
      found?.find((one) => one.UserID === shift.UserID && isEqual(spanOf(one), newSpan)) ??
      movedShift
    );
  }
}

/** The error if a colleague has changed the plan since it was loaded. */
const changedElsewhere = () => objection('vandrel.app.time.admin.scheduler.changed');

/** For operations that confirm success. Without the confirmation, the result is unknown. */
function ensureSuccess({ Success }: Envelope): void {
  if (!Success) throw namedError('NoAnswerError', 'The time service has not said that it is done.');
}
const covers = (known: PlanQuery, wanted: PlanQuery) =>
  isEqual([known.days, known.week], [wanted.days, wanted.week]) &&
  isSubset(idsOf(known.shownPeople), idsOf(wanted.shownPeople));

/**
 * Compares two needs. Only the employees that the user can see count, because the others stay
 * assigned, whatever is sent.
 */
function isSameNeed(
  one: CapacityShift,
  other: CapacityShift,
  visibleUserIds: readonly UserId[],
): boolean {
  const contentOf = (need: CapacityShift) => {
    const assigned = visibleUserIds.filter((id) => need.AssignedUserIDs.includes(id));
    return [spanOf(need), need.TotalCapacity, need.Note ?? '', assigned];
  };
  return isEqual(contentOf(one), contentOf(other));
}
