import { addDays, type Day, type DayRange } from '@vandrel/core/day';
import { namedError, UserCancellationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { LocaleService } from '@vandrel/framework/locale';
import { criticalTransaction, measured } from '@vandrel/framework/measured';
import { observed } from '@vandrel/framework/observed';
import { SingleEntry } from '@vandrel/framework/sent-once';
import { Tracker } from '@vandrel/framework/tracking';
import { WrittenOnce } from '@vandrel/framework/written-once';
import type { Span } from '@vandrel/schedule-grid/geometry';
import type { TimeAccount } from '@vandrel/time/account';
import { isUnknown, noneIfUnknown, TimeRefusal } from '@vandrel/time/account';
import { byUserGroup, type CapacityShift, type PeopleShiftConflict } from '@vandrel/time/advanced';
import { dayIn, endOf, orUnknown, startOf, withoutZone } from '@vandrel/time/clock';
import { lastOrganizationLevel, transactions } from '@vandrel/time/codes';
import { laterBy, secondsBetween } from '@vandrel/time/periods';
import {
  type AccessTemplate,
  type Envelope,
  placed,
  rowsOf,
  type Seconds,
  type TimePreference,
  type UserId,
  type WallClock,
} from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';
import type { ScheduleEmployee, ScheduleShift, ShiftIdentity, WorkerSchedulePreferences } from '@vandrel/time/schedule';
import { type Availabilities, type DaysOff, daysOffOf, noted, readAvailability } from '@vandrel/time/schedule-client';
import { entryOf, type ShiftEntry, type Step, saveShift, sendShift, shiftsOf } from '@vandrel/time/shift-entry';
import { groupBy, isEqual, isSubset, keyBy, sortBy, sumBy } from 'es-toolkit';
import { ShiftChanges } from '../schedule/shift-changes';
import type { CopiedOnce } from '../shifts/copied-once';
import type { WageEstimate } from './capacity';
import { tellScheduler } from './events';
import type { Key } from './texts/en';
import { checkScheduleWarnings, type ScheduleWarning } from './warnings';

const loadPeople = 'Load [TimeApp AdminAdvancedSchedules]';

/** How much is shown. */
export type DurationSelection = 'DAY' | 'WEEK';

/** What the scheduler stands on, which stays while it is open. */
export interface PlanHost {
  account: TimeAccount;
  preference: TimePreference;
  access: AccessTemplate;
  /** 0 is Sunday. */
  weekStartDay: number;
}

export type Rights = ReturnType<ReturnType<typeof rightsIn>['section']>;

/** What is looked at. */
export interface PlanQuery {
  duration: DurationSelection;
  /** A day, or a week. */
  days: DayRange;
  /** For hours and wages, also while a day is shown. */
  week: DayRange;
  /** Everybody whom filters and search let through, and those of them who are on the page. */
  employeeList: readonly ScheduleEmployee[];
  shown: readonly ScheduleEmployee[];
  /** By groups and what they need; left out, by people. */
  grouping?: Grouping;
}
export interface Grouping extends Pick<ScheduleGrouping, 'ID' | 'Name'> {
  /** Ids of the groups that are shown; none for all of them. */
  details: readonly number[];
}

/** What is planned for the people of the page. Whatever could not be read is left out: the shifts are there all the same. */
interface PeoplePlan extends DaysOff {
  query: PlanQuery;
  /** How many changes had been saved when it was asked for. */
  saved: number;
  /** With those of the day before and after: whoever works late wants to rest. */
  shifts: readonly ScheduleShift[];
  availability: Availabilities | undefined;
  conflicts: readonly PeopleShiftConflict[] | undefined;
  preferences: PreferencesByUser | undefined;
  /** Planned in the week, drafts included. */
  hours: ReadonlyMap<UserId, Seconds> | undefined;
}
/** A group, also one that needs nobody. */
export interface CapacityRow {
  ID: number;
  Name: string;
  CapacityShifts: CapacityShift[];
}
/** By what needs can be grouped, and the groups that there are. */
export interface ScheduleGrouping {
  ID: number;
  Name: string;
  Details: { ID: number; Name: string }[];
}
/** What is needed of the groups. */
interface CapacityPlan {
  query: PlanQuery;
  rows: readonly CapacityRow[];
}
type PreferencesByUser = Readonly<Record<UserId, WorkerSchedulePreferences>>;

/** The drawer adds a shift, or changes the one that it is opened with. */
export interface PeopleShiftDrawerContext {
  plan: Plan;
  userToSchedule: UserId;
  dateOfSchedule: Day;
  matchedShift?: ScheduleShift;
  /** To which somebody has just stretched it. */
  to?: Span;
}
/** The same for what a group needs. */
export interface CapacityShiftDrawerContext {
  plan: Plan;
  row: CapacityRow;
  dateOfSchedule: Day;
  matchedShift?: CapacityShift;
}

/**
 * What is planned, and everything that can be done to it: the grid and the drawers over it call this, and none of them the service.
 *
 * Each change resolves once it is stored, and the plan is then loaded anew by itself. It rejects with what the service says: `Action`
 * and `EditDrawer` show that. A `SingleEntry` belongs to whoever keeps what is sent, so that another try makes no twin.
 */
export class Plan {
  readonly people = new Load(() => this.readPeople());
  readonly capacity = new Load(() => this.readCapacity());
  /** Dollars by person and day. Who may not see pay, and whose service knows none, has none. */
  readonly wages = new Load(() => this.readWages());
  readonly drafts = new Load(() => this.readDrafts());
  readonly changes = new ShiftChanges<ScheduleShift>((shift, last) => this.store(shift, last));
  /** On people’s shifts, and on what groups need. */
  readonly rights: { people: Rights; capacity: Rights };
  query: PlanQuery | undefined = undefined;
  /** Somebody looks at it. */
  private isOpen = false;

  constructor(
    readonly host: PlanHost,
    /** Asks whether a shift may break its person’s limits. */
    private readonly isAgreed: (warning: ScheduleWarning) => Promise<boolean>,
  ) {
    const access = rightsIn(host.access);
    this.rights = { people: access.section('SCHEDULES_VISUALSCHEDULER'), capacity: access.section('SCHEDULES_ADVANCEDSCHEDULER') };
    observed(this);
  }

  // ---- what is there

  /** Loads what is looked at. What was there stays until it comes, unless it is of another kind. */
  async show(query: PlanQuery): Promise<void> {
    this.isOpen = true;
    const { value, state } = this.people;
    // Somebody is looked for among those who are there already.
    if (!query.grouping && !this.query?.grouping && value && state === 'loaded' && covers(value.query, query)) {
      this.query = query;
      await this.drafts.again();
      return;
    }
    const isOther =
      !this.query || Boolean(this.query.grouping) !== Boolean(query.grouping) || this.query.grouping?.ID !== query.grouping?.ID;
    this.query = query;
    const load = (one: { run(): Promise<void>; again(): Promise<void> }) => (isOther ? one.run() : one.again());
    void load(this.drafts);
    if (!query.grouping) void load(this.wages);
    await load(query.grouping ? this.capacity : this.people);
    // Who works in a group is known only now.
    if (query.grouping && query === this.query) await load(this.wages);
  }
  /** The same once more, since something has changed. */
  async again(): Promise<void> {
    if (!this.query) return;
    void this.drafts.again();
    await (this.query.grouping ? this.capacity : this.people).again();
    await this.wages.again();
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
  /** Everybody whom filters and search let through. */
  get employeeList(): readonly ScheduleEmployee[] {
    return this.query?.employeeList ?? [];
  }
  get workerAvailabilityMap(): Availabilities {
    return this.people.value?.availability ?? new Map();
  }
  get workerSchedulePreferencesMap(): PreferencesByUser {
    return this.people.value?.preferences ?? {};
  }
  /** Of the people of the page, each where somebody has put it, the first one first. */
  get shifts(): readonly ScheduleShift[] {
    const { value } = this.people;
    return value ? sortBy(this.changes.over(value.shifts, value.saved), ['StartDateTime']) : [];
  }
  /** On what is shown. */
  get rightsHere(): Rights {
    return this.query?.grouping ? this.rights.capacity : this.rights.people;
  }
  /** Of what is told beside the shifts, something is missing. */
  get isIncomplete(): boolean {
    const { value } = this.people;
    return (
      !this.query?.grouping &&
      value !== undefined &&
      !(value.isTimeOffWhole && value.availability && value.conflicts && value.preferences && value.hours)
    );
  }
  /** Something can be published. Not while it is being found out: what is there may be on other days. */
  get hasDrafts(): boolean {
    return this.drafts.state === 'loaded' && this.drafts.value === true;
  }

  /** By person and day; none where nobody may see them, and until those of the days come that are shown. */
  get estimates(): readonly WageEstimate[] | undefined {
    const { wages, people, capacity } = this;
    const shown = (this.query?.grouping ? capacity.value?.query.days : people.value?.query.week) ?? undefined;
    return isEqual(wages.value?.range, shown) ? wages.value?.estimates : undefined;
  }

  // ---- shifts of people

  /** A shift as it is stored: one that has just been moved gets other ids with that. */
  async stored(shift: ScheduleShift): Promise<ScheduleShift> {
    const { people, changes } = this;
    const stored = await changes.storedOf(shift, people.value?.saved);
    return stored ?? this.shifts.find((one) => changes.keyOf(one) === changes.keyOf(shift)) ?? shift;
  }

  /** Adds a shift, or changes one. It is a draft until it is published. */
  async saveShift(entry: ShiftEntry, before: ScheduleShift | undefined, once: SingleEntry): Promise<void> {
    await this.sent(saveShift(this.host.account, entry, before, once, { isDraft: true }));
    this.changed({ userID: entry.userId });
  }

  /** Puts a shift elsewhere: it stands there at once, and is back when the service refuses, or its user after a warning. */
  async moveShift(shift: ScheduleShift, to: Span, userId: UserId): Promise<void> {
    // As it is now: what is moved after this one is asked about itself.
    const warning = this.warningOf(userId, to, shift).catch(noted);
    const ask = async () => {
      const found = await warning;
      if (found && !(await this.isAgreed(found))) throw new UserCancellationError();
    };
    try {
      await this.changes.save(movedTo(shift, to, userId), { seen: this.people.value?.saved, ask });
    } finally {
      void this.again();
    }
  }

  /** Asks where a shift would break its person’s limits. Answers whether it may stand there. */
  async confirmScheduleWarnings(userId: UserId, to: Span, shift?: ShiftIdentity): Promise<boolean> {
    const warning = await this.warningOf(userId, to, shift);
    return !warning || this.isAgreed(warning);
  }

  /** People who are not on the page are looked up. */
  private async warningOf(userId: UserId, to: Span, shift?: ShiftIdentity): Promise<ScheduleWarning | undefined> {
    const { value } = this.people;
    const around = { from: addDays(dayIn(to.start), -1), to: addDays(dayIn(to.end), 1) };
    const known = value && aroundOf(value.query.days);
    const isKnown =
      known && known.from <= around.from && around.to <= known.to && value.query.shown.some(({ UserID }) => UserID === userId);
    const [shifts, preferences] = isKnown
      ? [this.shifts, value.preferences]
      : await Promise.all([shiftsOf(this.host.account, [userId], around, true), this.readPreferences([userId])]);
    const { keyOf } = this.changes;
    const others = shifts.filter((one) => one.UserID === userId && !(shift && keyOf(one) === keyOf(shift)));
    return checkScheduleWarnings(preferences?.[userId], others, to);
  }

  async removeShift(shift: ScheduleShift): Promise<void> {
    const { account } = this.host;
    const { ScheduleID, ScheduleDraftID, UserID } = await this.stored(shift);
    const change = { ScheduleId: ScheduleID, ScheduleDraftId: ScheduleDraftID, UserID };
    await this.sent(account.call('ADMIN.SCHEDULE.DELETE_PEOPLE_SHIFT', change));
    this.changed({ userID: UserID });
  }

  /** To a day, for one or several people. The scheduler then shows that day. */
  async copyShift(seen: ScheduleShift, day: Day, people: readonly UserId[], once: CopiedOnce): Promise<void> {
    const { account } = this.host;
    const shift = await this.stored(seen);
    const change = {
      ScheduleId: shift.ScheduleID,
      ScheduleDraftId: shift.ScheduleDraftID,
      CopyStartDate: startOf(day),
      EmployeeUserIDList: [...people],
    };
    const start = `${day}${withoutZone(shift.StartDateTime).slice(10)}`;
    const isCopy = (one: ScheduleShift) => spanOf(one).start === start && spanOf(one).end.slice(10) === spanOf(shift).end.slice(10);
    const send = () => account.call('ADMIN.SCHEDULE.COPY_PEOPLE_SHIFT_TO_MULTIPLE', change);
    const count = async () => (await shiftsOf(account, people, { from: day, to: day }, true)).filter(isCopy).length;
    await this.sent(once.copy({ day, people }, { send, count }));
    this.changed(people[0] === undefined ? undefined : { userID: people[0] }, day);
  }

  // ---- what groups need

  /** For one that is added. */
  newNeed(row: CapacityRow): WrittenOnce<CapacityShift, CapacityShift | undefined> {
    return new WrittenOnce<CapacityShift, CapacityShift | undefined>({
      create: (need) => this.sendNeed(need),
      find: (need) => this.readNeeds(row, need),
      idOf: ({ CapacityDetailID, IsDraft }) => `${CapacityDetailID} ${IsDraft}`,
      isIt: (one, need) => isSameNeed(one, need, idsOf(this.query!.employeeList)),
      change: ({ CapacityDetailID, IsDraft }, need) => this.sendNeed({ ...need, CapacityDetailID, IsDraft }),
    });
  }
  /** Adds a need, or changes one. People who are newly assigned get a draft of a shift. */
  async saveNeed(row: CapacityRow, need: CapacityShift, added: ReturnType<Plan['newNeed']>): Promise<void> {
    const known = idsOf(this.query!.employeeList);
    const isThere = async () => (await this.readNeeds(row, need)).some((one) => isSameNeed(one, need, known));
    await this.sent(need.CapacityDetailID > 0 ? new SingleEntry().send(() => this.sendNeed(need), isThere) : added.save(need));
    this.changed(this.rowOf(row));
  }
  private async sendNeed(CapacityShift: CapacityShift): Promise<undefined> {
    const { ID, Name } = this.query!.grouping!;
    const change = { IsScheduleByLL: ID !== byUserGroup, ScheduleByType: ID, ScheduleByName: Name, CapacityShift };
    mustBeDone(await this.host.account.call('UPSERT_CAPACITY_SHIFT', change));
  }
  private async readNeeds({ ID }: CapacityRow, { StartDateTime }: CapacityShift): Promise<readonly CapacityShift[]> {
    const day = dayIn(StartDateTime);
    const rows = await this.readRows({ from: day, to: day }, this.query!.grouping!);
    return rows.find((one) => one.ID === ID)?.CapacityShifts ?? [];
  }

  async removeNeed(row: CapacityRow, { CapacityDetailID, IsDraft }: CapacityShift): Promise<void> {
    await this.sent(this.host.account.call('ADMIN.SCHEDULE.DELETE_CAPACITY_SHIFT', { CapacityDetailID, IsDraft }).then(mustBeDone));
    this.changed(this.rowOf(row));
  }

  /** To another day, with those who are assigned or without them. The scheduler then shows that day. */
  async copyNeed(row: CapacityRow, need: CapacityShift, day: Day, withPeople: boolean, once: CopiedOnce): Promise<void> {
    const grouping = this.query!.grouping!;
    const change = {
      newCopyStartDate: startOf(day),
      idOfShiftToCopy: need.CapacityDetailID,
      isDraft: need.IsDraft,
      copyEmployeeAssignments: withPeople,
    };
    // The same need is often there already, with other people.
    const count = async () => {
      const rows = await this.readRows({ from: day, to: day }, grouping);
      return sumBy(rows.find(({ ID }) => ID === row.ID)?.CapacityShifts ?? [], ({ AssignedUserIDs }) => 1 + AssignedUserIDs.length);
    };
    const send = () => this.host.account.call('ADMIN.SCHEDULE.COPY_SINGLE_CAPACITY_SCHEDULE', change);
    await this.sent(once.copy({ day, withPeople }, { send, count }));
    this.changed(this.rowOf(row), day);
  }

  // ---- all that is shown

  /** How many shifts or needs begin on the days that are shown. */
  async count(days = this.query!.days, { grouping, employeeList } = this.query!): Promise<number> {
    if (grouping) {
      const needs = (await this.readRows(days, grouping)).flatMap(({ CapacityShifts }) => CapacityShifts);
      return needs.filter(({ StartDateTime }) => beginsOn(days, StartDateTime)).length;
    }
    const asked = { ...rangeOf(days), UserIds: idsOf(employeeList) };
    if (asked.UserIds.length === 0) return 0;
    return orUnknown((await this.host.account.call('ADMIN.SCHEDULE.GET_WORKER_SCHEDULE_COUNT', asked)).ShiftCount);
  }

  /** Copies the day or the week that is shown, to one that begins on that day. `withPeople` is for needs. */
  async copyAll(day: Day, withPeople: boolean, once: CopiedOnce): Promise<void> {
    const { account } = this.host;
    const query = this.query!;
    const { days, duration, grouping } = query;
    const length = duration === 'WEEK' ? 7 : 1;
    const target = { from: day, to: addDays(day, length - 1) };
    await this.changes.settled();
    const count = () => this.count(target, query);
    const send = async () =>
      grouping
        ? mustBeDone(
            await account.call('COPY_CAPACITY_SCHEDULES', {
              ...byOf(grouping),
              ExistingScheduleStartDate: days.from,
              NumberOfDays: length,
              NewCopyStartDate: day,
              CopyEmployeeAssignments: withPeople,
            }),
          )
        : account.call('ADMIN.SCHEDULE.COPY_PEOPLE_SCHEDULES', {
            existingScheduleStartDate: startOf(days.from),
            numberOfDays: length,
            newCopyStartDate: startOf(day),
            filteredEmployees: idsOf(query.employeeList),
          });
    await this.sent(once.copy({ day, withPeople }, { send, count }));
    this.changed(undefined, day);
  }

  /** From now on people know of what is shown, also on the other pages. */
  async publish(): Promise<void> {
    const { account } = this.host;
    const { days, grouping } = this.query!;
    const asked = { ...rangeOf(days), EmployeeUserIDList: idsOf(this.employeeList) };
    // What has just been moved is published where it is now.
    await this.changes.settled();
    const publishing = grouping
      ? account.call('ADMIN.SCHEDULE.PUBLISH_DRAFTED_SCHEDULES', { ...between(days), ...byOf(grouping) })
      : account.call('ADMIN.SCHEDULE.PUBLISH_DRAFTED_WORKER_SCHEDULES', asked);
    await this.sent(publishing.then(mustBeDone));
    this.changed();
  }

  async removeAll(): Promise<void> {
    const { account } = this.host;
    const { days, grouping, employeeList } = this.query!;
    // Nobody asked for would mean everybody.
    if (!grouping && employeeList.length === 0) return;
    await this.changes.settled();
    await this.sent(
      grouping
        ? account.call('ADMIN.SCHEDULE.DELETE_MULTIPLE_CAPACITY_SHIFTS', { ...between(days), ...byOf(grouping) })
        : account.call('ADMIN.SCHEDULE.DELETE_MULTIPLE_PEOPLE_SHIFTS', { ...between(days), UserIDs: idsOf(employeeList) }),
    );
    this.changed();
  }

  /** By what needs can be grouped. Where the service doesn’t say: by the levels of the organization, whose names nobody knows. */
  async groupings(): Promise<readonly ScheduleGrouping[]> {
    const { account } = this.host;
    const found = await account.call('ADMIN.SCHEDULE.GET_SCHEDULE_GROUPINGS', {}).catch(noneIfUnknown);
    if (found) return rowsOf(found.ScheduleGroupings).map(({ ID, Name = '', Details = [] }) => ({ ID, Name, Details: Details.map(named) }));
    const details = rowsOf(await account.call('ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_LABORLEVEL_DETAIL', {}));
    const units = details.filter(({ OrdinalPosition = Number.NaN }) => OrdinalPosition <= lastOrganizationLevel);
    const levels = Object.values(groupBy(sortBy(units, ['OrdinalPosition']), ({ LaborLevelID }) => LaborLevelID));
    return levels
      .filter(({ length }) => length > 1)
      .map((some) => ({
        ID: some[0]!.LaborLevelID,
        Name: inject(LocaleService).text('vandrel.app.time.admin.scheduler.level' satisfies Key, [some[0]!.OrdinalPosition]),
        Details: some.map(({ DetailID: ID, DetailName: Name }) => named({ ID, Name })),
      }));
  }

  // ---- reading and writing

  private rowOf(row: CapacityRow) {
    return { rowIndex: this.capacity.value?.rows.findIndex(({ ID }) => ID === row.ID) ?? 0 };
  }
  /** A change whose answer is lost may have been made, and what is refused has often changed meanwhile: then the plan is loaded anew, too. */
  private async sent(change: Promise<unknown>): Promise<void> {
    try {
      await change;
    } catch (error) {
      if (this.isOpen) void this.again();
      throw error;
    }
  }
  /** Whoever copies something is led to its day. Where that is not shown yet, the scheduler loads it as it turns there. */
  private changed(row?: Parameters<typeof tellScheduler<'TAA_ADVANCED_SCHEDULER_SCROLL_TO_ROW'>>[1], day?: Day) {
    // Another company's scheduler may be open by now.
    if (!this.isOpen) return;
    const isShown = !day || beginsOn(this.query!.days, day);
    if (day) tellScheduler('TAA_ADVANCED_SCHEDULER_UPDATE_DATE', day);
    if (row) tellScheduler('TAA_ADVANCED_SCHEDULER_SCROLL_TO_ROW', row);
    if (isShown) void this.again();
  }

  private async readPeople(): Promise<PeoplePlan> {
    const query = this.query!;
    const saved = this.changes.count;
    const { account } = this.host;
    const { days, week, shown } = query;
    const people = idsOf(shown);
    // Nobody asked for would mean everybody.
    if (people.length === 0) {
      const nothing = {
        shifts: [],
        timeOff: [],
        isTimeOffWhole: true,
        availability: new Map(),
        conflicts: [],
        preferences: {},
        hours: new Map(),
      };
      return { query, saved, ...nothing };
    }
    const asked = { EmployeeUserIDList: people };
    const conflicting = { DateRangeStart: startOf(days.from), DateRangeEnd: endOf(days.to), SelectedUserIDs: people };
    const step = { transaction: transactions.ADMIN_ADVSCHEDULE_PEOPLEGRID_LOAD, txid: Tracker.generateUUID() };
    const reading = Promise.all([
      shiftsOf(account, people, aroundOf(days), true, step),
      this.readTimeOff(people, aroundOf(days), step),
      readAvailability(account, people, step).catch(noted),
      account.call('ADMIN.SCHEDULE.GET_PEOPLE_SCHEDULE_CONFLICTS', conflicting).catch(noted),
      this.readPreferences(people).catch(noted),
      account.call('ADMIN.SCHEDULE.GET_WORKER_SCHEDULED_TIME_WITH_DRAFTS', { ...rangeOf(week), ...asked }).catch(noted),
    ]);
    const record = {
      category: 'TimeApp',
      tags: ['admin', 'AdminAdvancedSchedules'],
      criticalTransaction: criticalTransaction(step.transaction, step.txid),
    };
    const [shifts, daysOff, availability, found, preferences, planned] = await measured(loadPeople, record, () => reading);
    return {
      query,
      saved,
      shifts,
      ...daysOff,
      availability,
      conflicts: found && rowsOf(found.ShiftConflictList),
      preferences,
      hours: planned && new Map(rowsOf(planned.ScheduledTimeList).map(({ UserID, Seconds }) => [UserID, orUnknown(Seconds)])),
    };
  }

  readTimeOff(people: readonly UserId[], days: DayRange, step?: Step): Promise<DaysOff> {
    return daysOffOf(this.host.account.call('GETTIMEOFFREQUESTS', { UserIDs: [...people], ...between(days) }, step));
  }

  async readPreferences(people: readonly UserId[]): Promise<PreferencesByUser> {
    const asked = { UserIDs: [...people] };
    const { WorkerPreferences } = await this.host.account.call('ADMIN.SCHEDULE.GET_WORKER_SCHEDULE_PREFERENCES', asked);
    return keyBy(rowsOf(WorkerPreferences), ({ UserID }) => UserID);
  }

  /** Also of people on other pages. Where the service does not say, there may be some. */
  private async readDrafts(): Promise<boolean> {
    const { days, grouping, employeeList } = this.query!;
    const people = idsOf(employeeList);
    if (!grouping && people.length === 0) return false;
    const asked = grouping
      ? this.host.account.call('ADMIN.SCHEDULE.GET_RANGE_HAS_DRAFT_CAPACITY_SCHEDULES', { ...between(days), ...byOf(grouping) })
      : this.host.account.call('ADMIN.SCHEDULE.GET_RANGE_HAS_DRAFT_WORKER_SHIFTS', { ...rangeOf(days), UserIds: people });
    return (await asked.catch(noted))?.HasDrafts ?? true;
  }

  private async readCapacity(): Promise<CapacityPlan> {
    const query = this.query!;
    // Nights reach into a day; in a week, each stands on the day on which it begins.
    const days = query.duration === 'DAY' ? aroundOf(query.days) : query.days;
    return { query, rows: await this.readRows(days, query.grouping!) };
  }
  private async readRows(days: DayRange, grouping: Grouping): Promise<CapacityRow[]> {
    const { CapacityRows } = await this.host.account.call('GET_CAPACITY_SCHEDULE', { ...between(days), ...byOf(grouping) });
    return rowsOf(CapacityRows).map((row) => ({
      ...named(row),
      CapacityShifts: sortBy(
        placed(row.CapacityShifts).map((need) => ({ ...need, AssignedUserIDs: need.AssignedUserIDs ?? [], Note: need.Note ?? '' })),
        ['StartDateTime'],
      ),
    }));
  }

  private async readWages(): Promise<{ range: DayRange; estimates: readonly WageEstimate[] | undefined }> {
    const { account } = this.host;
    const { week, days, shown, grouping } = this.query!;
    const assigned = this.capacity.value?.rows.flatMap(({ CapacityShifts }) => CapacityShifts.flatMap((need) => need.AssignedUserIDs));
    const people = grouping ? [...new Set(assigned)] : idsOf(shown);
    const range = grouping ? days : week;
    if (people.length === 0) return { range, estimates: [] };
    try {
      const { WageEstimates } = await account.call('ADMIN.SCHEDULE.GET_WAGE_ESTIMATES', { ...rangeOf(range), EmployeeUserIDList: people });
      return {
        range,
        estimates: WageEstimates?.flatMap(({ UserID, Day, Amount }) => (Day && Amount !== undefined ? { UserID, Day, Amount } : [])),
      };
    } catch (error) {
      if (!(error instanceof TimeRefusal) && !isUnknown(error)) Tracker.errors.log(error);
      return { range, estimates: undefined };
    }
  }

  /** Answers how the shift is stored from now on. */
  private async store(shift: ScheduleShift, last: ScheduleShift | undefined): Promise<ScheduleShift> {
    const { account } = this.host;
    const to = spanOf(shift);
    const changed = last ? movedTo(last, to, shift.UserID) : shift;
    const { ScheduleID, ScheduleDraftID } = await sendShift(account, entryOf(changed), changed, { isDraft: true });
    const segments = changed.WorkerScheduleDetailList ?? [];
    if (ScheduleID !== undefined && ScheduleDraftID !== undefined && segments.length === 0)
      return { ...changed, ScheduleID, ScheduleDraftID };
    // Whoever moves it once more has to know the ids of its segments, too.
    const days = { from: dayIn(to.start), to: dayIn(to.end) };
    const found = await shiftsOf(account, [shift.UserID], days, true).catch(noted);
    return found?.find((one) => one.UserID === shift.UserID && isEqual(spanOf(one), to)) ?? changed;
  }
}

const named = ({ ID, Name = '' }: { ID: number; Name?: string }) => ({ ID, Name });
const idsOf = (people: readonly ScheduleEmployee[]): UserId[] => people.map(({ UserID }) => UserID);
/** For operations that say so when they have done it: after any other answer nobody knows. */
function mustBeDone(answer: Partial<Envelope> | null): void {
  if (!answer?.Success) throw namedError('NoAnswerError', 'The time service has not said that it is done.');
}
/** As two kinds of requests want it, from the first instant to the last. */
const rangeOf = ({ from, to }: DayRange) => ({ RangeStartDate: startOf(from), RangeEndDate: endOf(to) });
const between = ({ from, to }: DayRange) => ({ StartDate: startOf(from), EndDate: endOf(to) });
const byOf = ({ ID, details }: Grouping) => ({ ScheduleByType: ID, ScheduleByDetailFilterIDs: [...details] });
const aroundOf = ({ from, to }: DayRange): DayRange => ({ from: addDays(from, -1), to: addDays(to, 1) });

const covers = (known: PlanQuery, wanted: PlanQuery) =>
  isEqual([known.days, known.week], [wanted.days, wanted.week]) && isSubset(idsOf(known.shown), idsOf(wanted.shown));

/** Whether something that begins then does so on these days. */
export const beginsOn = ({ from, to }: DayRange, start: WallClock): boolean => from <= dayIn(start) && dayIn(start) <= to;

export const spanOf = ({ StartDateTime, EndDateTime }: Pick<ScheduleShift, 'StartDateTime' | 'EndDateTime'>): Span => ({
  start: withoutZone(StartDateTime),
  end: withoutZone(EndDateTime),
});
/** `known`: whom its user may see. Others stay assigned, whatever is sent. */
function isSameNeed(one: CapacityShift, other: CapacityShift, known: readonly UserId[]): boolean {
  const standing = (need: CapacityShift) => {
    const assigned = known.filter((id) => need.AssignedUserIDs.includes(id));
    return [spanOf(need), need.TotalCapacity, need.Note ?? '', assigned];
  };
  return isEqual(standing(one), standing(other));
}

function isStretched(shift: ScheduleShift, to: Span): boolean {
  const { start, end } = spanOf(shift);
  return secondsBetween(start, end) !== secondsBetween(to.start, to.end);
}
/** Whether all its meals, breaks and transfers still lie within it. */
export const holdsItsSegments = (shift: ScheduleShift, to: Span): boolean =>
  !isStretched(shift, to) ||
  placed(shift.WorkerScheduleDetailList)
    .map(spanOf)
    .every(({ start, end }) => to.start <= start && start < to.end && end <= to.end);

/** Its meals, breaks and transfers go along. When it is only stretched, they stay. */
function movedTo(shift: ScheduleShift, to: Span, UserID: UserId): ScheduleShift {
  const by = isStretched(shift, to) ? 0 : secondsBetween(spanOf(shift).start, to.start);
  const later = (time: WallClock) => laterBy(by, time);
  return {
    ...shift,
    UserID,
    StartDateTime: to.start,
    EndDateTime: to.end,
    WorkerScheduleDetailList: placed(shift.WorkerScheduleDetailList).map((segment) => ({
      ...segment,
      StartDateTime: later(segment.StartDateTime),
      EndDateTime: later(segment.EndDateTime),
    })),
  };
}
