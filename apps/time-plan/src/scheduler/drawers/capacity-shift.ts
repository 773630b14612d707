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
import type { IdempotentNeedSave } from '../plan';
import { availabilityFor, type ShiftAvailability } from './availability-for';
import { openCopyDialog } from './copy-one-dialog';
import { agreesToDelete } from './overlays';
import { pickedOf } from './people';
import { nightsProposal, type PlannedTimes, plannedMinutesOf, shiftTimesOf } from './planned-times';
import type { CapacityShiftDrawerContext } from './shift-contexts';

const prefix = 'vandrel.app.time.admin.scheduler.drawer';

interface EditedNeed extends PlannedTimes {
  /** The number of employees, as entered. */
  employeeCount: string;
  /** The assigned employees that the user can see. */
  assignedIds: readonly UserId[];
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
      this.loadedNeed &&
      plan.readCurrentNeed(row, this.loadedNeed).then((need) => this.startEditing(need)),
    save: (need, context) => this.save(need, context),
    toast: `${prefix}.needSaved`,
  });
  /** The need as it was last loaded. Undefined for a new one. */
  private loadedNeed: CapacityShift | undefined = undefined;
  /** The employees who can be assigned. */
  private members: readonly ScheduleEmployee[] = [];
  private availabilities: Availabilities | undefined = undefined;
  /** The shifts of these employees around the day of the need. */
  readonly memberShifts = new Load((day: Day) => this.readMemberShifts(day));
  /** Adds a new need only once, even if the user has to save again. */
  private idempotentSave: IdempotentNeedSave | undefined = undefined;

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.edit.connect(place);
    const readArguments = (): [Day] | undefined => {
      const { startDay } = this.edit.value ?? {};
      return startDay ? [startDay] : undefined;
    };
    return this.memberShifts.startFor(readArguments);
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
  get hiddenUserIds(): readonly UserId[] {
    const assigned = this.loadedNeed?.AssignedUserIDs ?? [];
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
    const assigned = this.members.filter(({ UserID }) =>
      this.edit.value?.assignedIds.includes(UserID),
    );
    return assigned.map((member) => pickedOf(member));
  }
  assign(people: readonly PickedPerson[]): void {
    const ids = people.map(({ id }) => Number(id));
    this.edit.change({ assignedIds: sortedIds(ids) });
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
    if (this.edit.value?.assignedIds.includes(userId)) return undefined;
    const shifts = (this.memberShifts.value ?? []).filter(({ UserID }) => UserID === userId);
    return shifts.map(spanOf).find(({ start, end }) => start < need.end && need.start < end);
  }

  async copy(): Promise<void> {
    const { plan, row, matchedShift: need } = this.edit.context!;
    if (!need) return;
    const isCopied = await openCopyDialog(plan, { row, need });
    // The scheduler now shows the copy, so the drawer closes.
    if (isCopied) await this.edit.cancel();
  }

  remove(): Promise<void> {
    return this.edit.send(async (_, { plan, row }) => {
      const isConfirmed = await agreesToDelete('need');
      if (!isConfirmed) throw new UserCancellationError();
      const storedNeed = await plan.readCurrentNeed(row, this.loadedNeed!);
      // If a response was lost, the stored version is the user's own change.
      const needSeenByUser = this.edit.knownRecord.isInDoubt ? storedNeed : this.loadedNeed!;
      // The user has been informed of the new version, so deleting again is allowed.
      this.loadedNeed = storedNeed;
      await plan.removeNeed(row, needSeenByUser, { storedNeed });
    });
  }

  private async open(context: CapacityShiftDrawerContext): Promise<EditedNeed> {
    const { plan, row, dateOfSchedule, matchedShift } = context;
    this.idempotentSave = plan.createNeedSave(row);
    const members = await this.readMembers(context);
    const memberIds = members.map(({ UserID }) => UserID);
    const availabilities =
      memberIds.length > 0
        ? await readAvailability(plan.host.account, memberIds).catch(Tracker.errors.log)
        : undefined;
    runInAction(() => Object.assign(this, { members, availabilities }));
    if (!matchedShift)
      return {
        startDay: dateOfSchedule,
        start: '',
        end: '',
        nights: 0,
        employeeCount: '',
        assignedIds: [],
        note: '',
      };
    return this.startEditing(matchedShift);
  }

  private startEditing(need: CapacityShift): EditedNeed {
    this.loadedNeed = need;
    const { StartDateTime, EndDateTime, TotalCapacity, AssignedUserIDs, Note } = need;
    const startDay = dayIn(StartDateTime);
    return {
      startDay,
      start: timeOfDay(StartDateTime),
      end: timeOfDay(EndDateTime),
      nights: daysBetween(startDay, dayIn(EndDateTime)),
      employeeCount: `${TotalCapacity}`,
      assignedIds: sortedIds(AssignedUserIDs.filter((id) => this.isMember(id))),
      note: Note ?? '',
    };
  }

  private save(
    { employeeCount, assignedIds, note }: EditedNeed,
    { plan, row }: CapacityShiftDrawerContext,
  ): Promise<void> {
    const { loadedNeed } = this;
    const { start, end } = this.span!;
    const need: CapacityShift = {
      StartDateTime: start,
      EndDateTime: end,
      TotalCapacity: countIn(employeeCount)!,
      IsDraft: loadedNeed?.IsDraft ?? true,
      CapacityDetailID: loadedNeed?.CapacityDetailID ?? 0,
      ScheduleByItem: row.ID,
      Note: note.trim(),
      AssignedUserIDs: [...assignedIds, ...this.hiddenUserIds],
    };
    return plan.saveNeed(row, need, this.idempotentSave!);
  }

  private async readMemberShifts(day: Day) {
    const { account } = this.edit.context!.plan.host;
    const memberIds = this.members.map(({ UserID }) => UserID);
    return memberIds.length > 0
      ? readShifts(account, memberIds, { from: day, to: addDays(day, 1) }, { withDrafts: true })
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
    const request = {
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
    const answer = await plan.host.account
      .call('ADMIN.SCHEDULE.GET_EMPLOYEE_LIST', request)
      .catch(Tracker.errors.log);
    const members = answer?.EmployeeList ?? [];
    const others = plan.employeeList.filter(
      ({ UserID }) =>
        matchedShift?.AssignedUserIDs.includes(UserID) &&
        !members.some((one) => one.UserID === UserID),
    );
    return sortedByName([...members, ...others]);
  }
}

/** Otherwise choosing the same employees again would look like a change. */
const sortedIds = (ids: readonly UserId[]) => ids.toSorted((one, other) => one - other);
