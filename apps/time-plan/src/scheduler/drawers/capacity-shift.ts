import { addDays, type Day, daysBetween } from '@vandrel/core/day';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { UserCancellationError } from '@vandrel/framework/errors';
import type { PickedPerson } from '@vandrel/framework/kit/person-picker';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { Tracker } from '@vandrel/framework/tracking';
import type { TimeSpan } from '@vandrel/schedule-grid/geometry';
import type { CapacityShift } from '@vandrel/time/advanced';
import { dayIn, dayStartWallClock, timeOfDay } from '@vandrel/time/clock';
import { employmentStatuses, userGroupGroupingId } from '@vandrel/time/codes';
import type { UserId } from '@vandrel/time/records';
import type { ScheduleEmployee } from '@vandrel/time/schedule';
import { type Availabilities, readAvailability, sortedByName } from '@vandrel/time/schedule-client';
import { wallClockOf } from '@vandrel/time/segments';
import { readShifts } from '@vandrel/time/shift-entry';
import { sortBy } from 'es-toolkit';
import { runInAction } from 'mobx';
import { spanOf } from '../../schedule/shift-times';
import type { Plan } from '../plan';
import { availabilityFor, type ShiftAvailability } from './availability-for';
import { openCopyDialog } from './copy-one-dialog';
import { agreesToDelete } from './overlays';
import { pickedOf } from './people';
import { nightsProposal, type PlannedTimes, plannedMinutesOf, shiftTimesOf } from './planned-times';
import type { CapacityShiftDrawerContext } from './shift-contexts';

const prefix = 'vandrel.app.time.admin.scheduler.drawer';

interface EditedNeed extends PlannedTimes {
  /** The number of employees, as entered. */
  wanted: string;
  /** The assigned employees that the user can see. */
  people: readonly UserId[];
  note: string;
}
/** Undefined if the text isn't a valid number of employees. */
export const countIn = (typed: string): number | undefined =>
  /^\d{1,4}$/.test(typed.trim()) ? Number(typed) : undefined;

/** What the user should know about an employee before assigning them. */
export interface Candidacy extends ShiftAvailability {
  /** Another shift of the employee at the same time. */
  otherShift?: TimeSpan;
}
/** Available employees come first, and those with another shift at the same time last. */
const ranks = { AVAILABLE: 0, PARTIALLY_AVAILABLE: 1, NOT_AVAILABLE: 2, WORKS_ELSEWHERE: 3 };
const rankOf = ({ status, otherShift }: Candidacy): number =>
  ranks[otherShift ? 'WORKS_ELSEWHERE' : status];

/** Edits how many employees a group needs at a time, and who they are. */
export class CapacityShiftEditing {
  readonly edit = new EditDrawer<EditedNeed, CapacityShiftDrawerContext>({
    open: (context) => this.open(context),
    proposed: (times, before) => nightsProposal(times, before),
    loadCurrent: ({ plan, row }) =>
      this.before && plan.readCurrentNeed(row, this.before).then((need) => this.formOf(need)),
    save: (need, context) => this.save(need, context),
    toast: `${prefix}.needSaved`,
  });
  /** The need as it was last loaded. Undefined for a new one. */
  private before: CapacityShift | undefined = undefined;
  /** The employees who can be assigned. */
  private members: readonly ScheduleEmployee[] = [];
  private availabilities: Availabilities | undefined = undefined;
  /** The shifts of these employees around the day of the need. */
  readonly planned = new Load((day: Day) => this.readPlanned(day));
  /** Adds a new need only once, even if the user has to save again. */
  private newNeedSave: ReturnType<Plan['newNeedSave']> | undefined = undefined;

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.edit.connect(place);
    return this.planned.startFor(() => this.edit.value?.startDay && [this.edit.value.startDay]);
  }

  get isNew(): boolean {
    return this.edit.context?.matchedShift === undefined;
  }
  get rights() {
    return this.edit.context!.plan.rights.capacity;
  }
  /** The time of the need. Undefined while the fields are incomplete. */
  get span() {
    const { value } = this.edit;
    if (!value?.startDay || plannedMinutesOf(value) === undefined) return undefined;
    const { startDay, start, endDay, end } = shiftTimesOf(value);
    return { start: wallClockOf(startDay, start), end: wallClockOf(endDay, end) };
  }
  /** Assigned employees that the user can't see. They stay assigned. */
  get hidden(): readonly UserId[] {
    const assigned = this.before?.AssignedUserIDs ?? [];
    return assigned.filter((id) => !this.isMember(id));
  }
  private isMember(id: UserId): boolean {
    return this.members.some(({ UserID }) => UserID === id);
  }
  get canSave(): boolean {
    if (this.edit.value === undefined) return false;
    return this.isNew ? this.rights.add : this.rights.edit && this.edit.isUnsaved;
  }

  get people(): PickedPerson[] {
    const assigned = this.members.filter(({ UserID }) => this.edit.value?.people.includes(UserID));
    return assigned.map((member) => pickedOf(member));
  }
  assign(people: readonly PickedPerson[]): void {
    const ids = people.map(({ id }) => Number(id));
    this.edit.change({ people: inOrder(ids) });
  }

  /** Returns the employees who can be assigned, with available ones first. */
  candidates(textBesideName: (candidacy: Candidacy) => string): PickedPerson[] {
    const { span, availabilities, members } = this;
    if (!span || !availabilities) return members.map((member) => pickedOf(member));
    const candidates = members.map((member) => {
      const availability = availabilityFor(availabilities.get(member.UserID) ?? [], span);
      const candidacy: Candidacy = {
        ...availability,
        otherShift: this.otherShiftOf(member.UserID, span),
      };
      return { member, candidacy };
    });
    const sorted = sortBy(candidates, [({ candidacy }) => rankOf(candidacy)]);
    return sorted.map(({ member, candidacy }) => pickedOf(member, textBesideName(candidacy)));
  }
  /**
   * Returns the time of another shift that overlaps the need. An assigned employee's shift is the
   * one for this need.
   */
  private otherShiftOf(userId: UserId, need: TimeSpan): TimeSpan | undefined {
    if (this.edit.value?.people.includes(userId)) return undefined;
    const shifts = (this.planned.value ?? []).filter(({ UserID }) => UserID === userId);
    return shifts.map(spanOf).find(({ start, end }) => start < need.end && need.start < end);
  }

  async copy(): Promise<void> {
    const { plan, row, matchedShift: need } = this.edit.context!;
    if (need && (await openCopyDialog(plan, { row, need }))) await this.edit.cancel();
  }

  remove(): Promise<void> {
    return this.edit.send(async (_, { plan, row }) => {
      const isConfirmed = await agreesToDelete('need');
      if (!isConfirmed) throw new UserCancellationError();
      const now = await plan.readCurrentNeed(row, this.before!);
      // If a response was lost, the stored version is the user's own change.
      const seen = this.edit.known.isInDoubt ? now : this.before!;
      // The user has been informed of the new version, so deleting again is allowed.
      this.before = now;
      await plan.removeNeed(row, seen, now);
    });
  }

  private async open(context: CapacityShiftDrawerContext): Promise<EditedNeed> {
    const { plan, row, dateOfSchedule, matchedShift } = context;
    this.newNeedSave = plan.newNeedSave(row);
    const members = await this.readMembers(context);
    const people = members.map(({ UserID }) => UserID);
    const availabilities =
      people.length > 0
        ? await readAvailability(plan.host.account, people).catch(Tracker.errors.log)
        : undefined;
    runInAction(() => Object.assign(this, { members, availabilities }));
    if (!matchedShift)
      return {
        startDay: dateOfSchedule,
        start: '',
        end: '',
        nights: 0,
        wanted: '',
        people: [],
        note: '',
      };
    return this.formOf(matchedShift);
  }

  private formOf(need: CapacityShift): EditedNeed {
    this.before = need;
    const { StartDateTime, EndDateTime, TotalCapacity, AssignedUserIDs, Note } = need;
    const startDay = dayIn(StartDateTime);
    return {
      startDay,
      start: timeOfDay(StartDateTime),
      end: timeOfDay(EndDateTime),
      nights: daysBetween(startDay, dayIn(EndDateTime)),
      wanted: `${TotalCapacity}`,
      people: inOrder(AssignedUserIDs.filter((id) => this.isMember(id))),
      note: Note ?? '',
    };
  }

  private save(
    { wanted, people, note }: EditedNeed,
    { plan, row }: CapacityShiftDrawerContext,
  ): Promise<void> {
    const { before } = this;
    const { start, end } = this.span!;
    const need: CapacityShift = {
      StartDateTime: start,
      EndDateTime: end,
      TotalCapacity: countIn(wanted)!,
      IsDraft: before?.IsDraft ?? true,
      CapacityDetailID: before?.CapacityDetailID ?? 0,
      ScheduleByItem: row.ID,
      Note: note.trim(),
      AssignedUserIDs: [...people, ...this.hidden],
    };
    return plan.saveNeed(row, need, this.newNeedSave!);
  }

  private async readPlanned(day: Day) {
    const { account } = this.edit.context!.plan.host;
    const people = this.members.map(({ UserID }) => UserID);
    return people.length > 0
      ? readShifts(account, people, { from: day, to: addDays(day, 1) }, { withDrafts: true })
      : [];
  }

  /** Loads the members of the group and the employees who are assigned from other groups. */
  private async readMembers({
    plan,
    row,
    dateOfSchedule,
    matchedShift,
  }: CapacityShiftDrawerContext): Promise<ScheduleEmployee[]> {
    const isByUserGroup = plan.query?.grouping?.ID === userGroupGroupingId;
    const asked = {
      SelectedTemplateIDs: [],
      SelectedEmploymentStatuses: [employmentStatuses.ACTIVE],
      SelectedOrganizationIDs: isByUserGroup ? [] : [row.ID],
      SelectedUserGroupIDs: isByUserGroup ? [row.ID] : [],
      SelectedCheckBoxItems: {
        scheduleView: 'DAY_VIEW' as const,
        selectedDate: dayStartWallClock(dateOfSchedule),
        checkBoxItems: [],
      },
      SelectedCustomFilter: 0,
      EffectiveDate: dayStartWallClock(dateOfSchedule),
    };
    const found = await plan.host.account
      .call('ADMIN.SCHEDULE.GET_EMPLOYEE_LIST', asked)
      .catch(Tracker.errors.log);
    const members = found?.EmployeeList ?? [];
    const others = plan.employeeList.filter(
      ({ UserID }) =>
        matchedShift?.AssignedUserIDs.includes(UserID) &&
        !members.some((one) => one.UserID === UserID),
    );
    return sortedByName([...members, ...others]);
  }
}

const inOrder = (ids: readonly UserId[]) => ids.toSorted((one, other) => one - other);
