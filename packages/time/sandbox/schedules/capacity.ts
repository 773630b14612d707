import { addDays, type Day, daysBetween } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { groupBy, uniq, uniqBy } from 'es-toolkit';
import { serviceStatusCodes, userGroupGroupingId } from '../../src/codes/codes';
import type { WallClock, WorkDetails } from '../../src/records/records';
import type { CapacityOperations, CapacityShift } from '../../src/schedule/advanced';
import {
  type RequestContext,
  refuse,
  refuseBecause,
  requestedRange,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { visibleCrew } from '../people/administrators';
import { mustHaveRight } from '../people/rights';
import { addMinutes, dayIn, midnightWallClock, minutesBetween } from '../wall-clock';
import {
  copiesOf,
  nothingToCopyText,
  type PersonShift,
  publish,
  withRefusalMessage,
} from './advanced';
import {
  groupingsOf,
  isNeedCovered,
  type NewStaffingNeed,
  needsOf,
  type Presence,
  presences,
  type StaffingNeed,
  userGroupsOf,
} from './needs';
import { movedSegments, type NewShift, type PlannedShift, usualWorkDetails } from './planned-shift';
import { schedulerSection } from './schedule-queries';
import { mustBePossible, validShiftTimes } from './shifts';
import { userIdOf } from './usual';

const section = 'SCHEDULES_ADVANCEDSCHEDULER';
const texts = {
  gone: {
    en: 'Someone else has changed this since you opened it.',
    es: 'Alguien lo ha cambiado desde que lo abrió.',
  },
  count: {
    en: 'Enter how many employees are needed.',
    es: 'Indique cuántas personas se necesitan.',
  },
  there: {
    en: 'All of this is already scheduled there.',
    es: 'Todo esto ya está programado allí.',
  },
} as const;
const worksLonger = ({ firstName, lastName }: Person) => ({
  en: `${firstName} ${lastName} works longer than that. Change the shift itself.`,
  es: `${firstName} ${lastName} trabaja más tiempo. Cambie el turno mismo.`,
});
const isElsewhere = ({ firstName, lastName }: Person) => ({
  en: `${firstName} ${lastName} does not belong to this group.`,
  es: `${firstName} ${lastName} no pertenece a este grupo.`,
});

// ---- which groups and needs are meant

interface GroupsParams {
  ScheduleByType: number;
  ScheduleByDetailFilterIDs: readonly number[];
}
function requestedGroups(
  context: RequestContext,
  { ScheduleByType, ScheduleByDetailFilterIDs: ids }: GroupsParams,
): { ID: number; Name?: string }[] {
  const grouping =
    groupingsOf(context).find(({ ID }) => ID === ScheduleByType) ??
    refuse(serviceStatusCodes.INVALID_REQUEST);
  const groups = grouping.Details!;
  return ids.length > 0 ? groups.filter(({ ID }) => ids.includes(ID)) : groups;
}
function requestedNeeds(
  context: RequestContext,
  params: GroupsParams,
  from: Day,
  to: Day,
): StaffingNeed[] {
  const groupIds = new Set(requestedGroups(context, params).map(({ ID }) => ID));
  return needsOf(context.book).between(params.ScheduleByType, groupIds, from, to);
}
const needFor = (context: RequestContext, id: number, isDraft: boolean): StaffingNeed =>
  needsOf(context.book).find(id, isDraft) ?? refuseBecause(context, texts.gone);

// ---- who fills them

/** Returns who works in a group during the whole time of a need. */
type AssignmentFinder = (need: Pick<StaffingNeed, 'group' | 'start' | 'end'>) => Presence[];
function assignmentFinder(
  { book }: RequestContext,
  type: number,
  from: Day,
  to: Day,
): AssignmentFinder {
  const presencesByGroup = presences(book, type, from, to);
  return (need) =>
    (presencesByGroup.get(need.group) ?? []).filter((one) => isNeedCovered(need, one));
}
function assignedTo(context: RequestContext, need: NewStaffingNeed): Presence[] {
  const find = assignmentFinder(context, need.type, dayIn(need.start), dayIn(need.end));
  return find(need);
}

/** All needs must be for the same kind of group. */
function assignedToAny(context: RequestContext, needs: readonly StaffingNeed[]): Presence[] {
  const days = needs.flatMap(({ start, end }) => [dayIn(start), dayIn(end)]).sort();
  return needs.flatMap(assignmentFinder(context, needs[0]!.type, days[0]!, days.at(-1)!));
}

/** Returns the shifts of employees whom the user may schedule, each only once. */
function shiftsOf(context: RequestContext, assigned: readonly Presence[]): PersonShift[] {
  const visibleEmployees = new Set(visibleCrew(context));
  const ofVisible = assigned.filter(({ person }) => visibleEmployees.has(person));
  return uniqBy(ofVisible, ({ shift }) => shift);
}

/** Returns where the employee has to be scheduled, so that they work in the group of the need. */
function placeInGroup(
  context: RequestContext,
  person: Person,
  { type, group }: NewStaffingNeed,
): WorkDetails {
  const { book } = context;
  if (type === userGroupGroupingId) {
    const userGroup = userGroupsOf(book).find(({ ID }) => ID === group);
    return userGroup?.has(person) ? usualWorkDetails : refuseBecause(context, isElsewhere(person));
  }
  const { laborLevels } = book;
  const ownUnits = laborLevels.pathTo(laborLevels.homeOf(person).LLDetailID);
  const isOwnUnit = ownUnits.some((unit) => unit.LLDetailID === group);
  return isOwnUnit ? usualWorkDetails : { ...usualWorkDetails, LaborLevelDetailID: group };
}

interface ShiftChanges {
  removedShifts: readonly PlannedShift[];
  /** `before` is the shift that is changed. */
  drafts: readonly { shift: NewShift; changedShift?: PlannedShift }[];
}
/**
 * Returns what has to change, so that the selected employees work in the group. Employees whom the
 * user may not see aren't changed.
 */
function shiftChangesFor(
  context: RequestContext,
  need: NewStaffingNeed,
  userIds: readonly number[],
  needBefore?: StaffingNeed,
): ShiftChanges {
  const visibleById = new Map(visibleCrew(context).map((person) => [userIdOf(person), person]));
  const selectedIds = new Set(userIds);
  const formerlyAssigned = needBefore ? assignedTo(context, needBefore) : [];
  const wasCreatedForNeed = ({ shift }: Presence) =>
    shift.start === needBefore?.start && shift.end === needBefore.end;

  const unselectedPresences = formerlyAssigned.filter(
    ({ person }) => visibleById.has(userIdOf(person)) && !selectedIds.has(userIdOf(person)),
  );
  if (unselectedPresences.length > 0) mustHaveRight(context, schedulerSection, 'delete');
  for (const one of unselectedPresences)
    if (!wasCreatedForNeed(one)) refuseBecause(context, worksLonger(one.person));

  const alreadyAssigned = new Set(assignedTo(context, need).map(({ person }) => userIdOf(person)));
  const drafts = [...selectedIds].flatMap((id) => {
    if (alreadyAssigned.has(id)) return [];
    const formerPresence = formerlyAssigned.find(({ person }) => userIdOf(person) === id);
    const person = visibleById.get(id);
    if (!person) return formerPresence ? [] : refuse(serviceStatusCodes.USER_NOT_FOUND);
    const times = { start: need.start, end: need.end };
    // A shift that was created for this need moves with it.
    if (formerPresence && wasCreatedForNeed(formerPresence)) {
      const { shift } = formerPresence;
      const segments = movedSegments(shift.segments, shift.start, need.start);
      return { shift: { ...shift, ...times, segments }, before: shift };
    }
    const workDetails = placeInGroup(context, person, need);
    return { shift: { ...times, weid: person.weid, workDetails, segments: [], note: '' } };
  });
  if (drafts.length > 0) mustHaveRight(context, schedulerSection, 'add');
  for (const { shift } of drafts) mustBePossible(context, shift);
  return { removedShifts: unselectedPresences.map(({ shift }) => shift), drafts };
}

// ---- drafts and copies

/** Returns what isn't published yet: the needs, and the shifts of the assigned employees. */
function requestedDrafts(
  context: RequestContext,
  params: GroupsParams & { StartDate: WallClock; EndDate: WallClock },
) {
  const range = requestedRange(context, params.StartDate, params.EndDate);
  const needs = requestedNeeds(context, params, ...range);
  const findAssigned = assignmentFinder(context, params.ScheduleByType, ...range);
  const shifts = shiftsOf(context, needs.flatMap(findAssigned)).map(({ shift }) => shift);
  return {
    needs: needs.filter(({ isDraft }) => isDraft),
    shifts: shifts.filter(({ draftId }) => draftId),
  };
}

/**
 * Copies needs to other days, together with the shifts of the assigned employees. Existing needs
 * and shifts aren't changed.
 */
function copyNeeds(
  context: RequestContext,
  needs: readonly StaffingNeed[],
  days: number,
  { withPeople }: { withPeople: boolean },
): void {
  if (needs.length === 0) refuseBecause(context, nothingToCopyText);
  const storedNeeds = needsOf(context.book);
  const copies = needs.flatMap((need) => {
    const day = addDays(dayIn(need.start), days);
    const start = `${day}${need.start.slice(10)}`;
    const copy = {
      ...need,
      isDraft: true,
      start,
      end: addMinutes(start, minutesBetween(need.start, need.end)),
    };
    const existingNeeds = storedNeeds.between(need.type, new Set([need.group]), day, day);
    return existingNeeds.some((one) => one.start === copy.start && one.end === copy.end)
      ? []
      : copy;
  });
  const assignedPresences = withPeople ? assignedToAny(context, needs) : [];
  if (assignedPresences.length > 0) mustHaveRight(context, schedulerSection, 'add');
  const shifts = copiesOf(context, shiftsOf(context, assignedPresences), days);
  if (copies.length + shifts.length === 0) refuseBecause(context, texts.there);
  for (const copy of copies) storedNeeds.add(copy);
  for (const shift of shifts) context.book.roster.drafts.save(shift);
}

export const capacityHandlers: TimeHandlers<CapacityOperations> = {
  'ADMIN.SCHEDULE.GET_SCHEDULE_GROUPINGS': (_, context) => {
    mustHaveRight(context, section, 'view');
    return { ScheduleGroupings: groupingsOf(context) };
  },
  GET_CAPACITY_SCHEDULE: (params, context) => {
    mustHaveRight(context, section, 'view');
    const [from, to] = requestedRange(context, params.StartDate, params.EndDate);
    // A need at night may have begun on the day before.
    const needs = requestedNeeds(context, params, addDays(from, -1), to).filter(
      ({ end }) => end > midnightWallClock(from),
    );
    const findAssigned = assignmentFinder(context, params.ScheduleByType, from, addDays(to, 1));
    const recordOf = (need: StaffingNeed): CapacityShift => ({
      CapacityDetailID: need.id,
      IsDraft: need.isDraft,
      StartDateTime: need.start,
      EndDateTime: need.end,
      TotalCapacity: need.total,
      AssignedUserIDs: uniq(findAssigned(need).map(({ person }) => userIdOf(person))),
      Note: need.note,
      ScheduleByItem: need.group,
    });
    const byGroup = groupBy(needs, ({ group }) => group);
    return {
      CapacityRows: requestedGroups(context, params).map((group) => ({
        ...group,
        CapacityShifts: (byGroup[group.ID] ?? []).map(recordOf),
      })),
    };
  },
  'ADMIN.SCHEDULE.GET_RANGE_HAS_DRAFT_CAPACITY_SCHEDULES': (params, context) => {
    mustHaveRight(context, section, 'view');
    const { needs, shifts } = requestedDrafts(context, params);
    return { HasDrafts: needs.length + shifts.length > 0 };
  },

  UPSERT_CAPACITY_SHIFT: ({ ScheduleByType: type, CapacityShift: change }, context) => {
    const isNew = !(change.CapacityDetailID > 0);
    mustHaveRight(context, section, isNew ? 'add' : 'edit');
    const needBefore = isNew
      ? undefined
      : needFor(context, change.CapacityDetailID, change.IsDraft);
    const { ScheduleByItem: group, TotalCapacity: total, Note: note } = change;
    const groups = requestedGroups(context, {
      ScheduleByType: type,
      ScheduleByDetailFilterIDs: [group],
    });
    if (groups.length === 0) refuse(serviceStatusCodes.INVALID_REQUEST);
    if (!Number.isInteger(total) || total < 0) refuseBecause(context, texts.count);
    const need = {
      type,
      group,
      ...validShiftTimes(context, change.StartDateTime, change.EndDateTime),
      total,
      note,
      isDraft: true,
    };
    const shifts = shiftChangesFor(context, need, change.AssignedUserIDs, needBefore);

    // If only the assigned employees change, the need itself doesn't become a draft.
    const isChanged = (['start', 'end', 'total', 'note'] as const).some(
      (name) => needBefore?.[name] !== need[name],
    );
    if (!needBefore) needsOf(context.book).add(need);
    else if (isChanged) needsOf(context.book).change(needBefore, need);
    const { drafts } = context.book.roster;
    for (const shift of shifts.removedShifts) drafts.remove(shift);
    for (const draft of shifts.drafts) drafts.save(draft.shift, draft.changedShift);
    return successEnvelope;
  },
  'ADMIN.SCHEDULE.DELETE_CAPACITY_SHIFT': ({ CapacityDetailID, IsDraft }, context) => {
    mustHaveRight(context, section, 'delete');
    needsOf(context.book).remove(needFor(context, CapacityDetailID, IsDraft));
    return successEnvelope;
  },
  'ADMIN.SCHEDULE.DELETE_MULTIPLE_CAPACITY_SHIFTS': (params, context) => {
    mustHaveRight(context, section, 'delete');
    const range = requestedRange(context, params.StartDate, params.EndDate);
    const needs = requestedNeeds(context, params, ...range);
    for (const need of needs) needsOf(context.book).remove(need);
    return successEnvelope;
  },
  'ADMIN.SCHEDULE.COPY_SINGLE_CAPACITY_SCHEDULE': (
    { newCopyStartDate, idOfShiftToCopy, isDraft, copyEmployeeAssignments },
    context,
  ) => {
    mustHaveRight(context, section, 'add');
    const need = needFor(context, idOfShiftToCopy, isDraft);
    const days = daysBetween(dayIn(need.start), dayIn(newCopyStartDate));
    copyNeeds(context, [need], days, { withPeople: copyEmployeeAssignments });
    return successEnvelope;
  },
  COPY_CAPACITY_SCHEDULES: withRefusalMessage((params, context) => {
    mustHaveRight(context, section, 'add');
    const {
      ExistingScheduleStartDate: from,
      NumberOfDays,
      NewCopyStartDate,
      CopyEmployeeAssignments,
    } = params;
    const needs = requestedNeeds(context, params, from, addDays(from, NumberOfDays - 1));
    const days = daysBetween(from, NewCopyStartDate);
    copyNeeds(context, needs, days, { withPeople: CopyEmployeeAssignments });
    return successEnvelope;
  }),
  'ADMIN.SCHEDULE.PUBLISH_DRAFTED_SCHEDULES': withRefusalMessage((params, context) => {
    mustHaveRight(context, section, 'edit');
    const { needs, shifts } = requestedDrafts(context, params);
    publish(
      context,
      shifts,
      visibleCrew(context),
      requestedRange(context, params.StartDate, params.EndDate),
    );
    for (const need of needs) needsOf(context.book).change(need, { isDraft: false });
    return successEnvelope;
  }),
};
