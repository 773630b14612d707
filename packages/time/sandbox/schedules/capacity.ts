import { addDays, type Day, daysBetween } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { groupBy, uniq } from 'es-toolkit';
import { statusCodes, userGroupGroupingId } from '../../src/codes/codes';
import type { WallClock } from '../../src/records/records';
import type { CapacityOperations, CapacityShift } from '../../src/schedule/advanced';
import {
  decline,
  type RequestContext,
  rangeAsked,
  refuse,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { crewFor } from '../people/administrators';
import { mustHave } from '../people/rights';
import { after, dayIn, midnight, minutesBetween } from '../wall-clock';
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
import { type NewShift, type PlannedShift, usualPlace, withTimesMoved } from './planned-shift';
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

interface GroupsAsked {
  ScheduleByType: number;
  ScheduleByDetailFilterIDs: readonly number[];
}
function groupsAsked(
  who: RequestContext,
  { ScheduleByType, ScheduleByDetailFilterIDs: ids }: GroupsAsked,
): { ID: number; Name?: string }[] {
  const grouping =
    groupingsOf(who).find(({ ID }) => ID === ScheduleByType) ?? refuse(statusCodes.INVALID_REQUEST);
  const wanted = new Set(ids);
  return wanted.size > 0 ? grouping.Details!.filter(({ ID }) => wanted.has(ID)) : grouping.Details!;
}
const needsAsked = (who: RequestContext, asked: GroupsAsked, from: Day, to: Day): StaffingNeed[] =>
  needsOf(who.book).between(
    asked.ScheduleByType,
    new Set(groupsAsked(who, asked).map(({ ID }) => ID)),
    from,
    to,
  );
const needFor = (who: RequestContext, id: number, isDraft: boolean): StaffingNeed =>
  needsOf(who.book).find(id, isDraft) ?? decline(who, texts.gone);

// ---- who fills them

type Assigned = (need: Pick<StaffingNeed, 'group' | 'start' | 'end'>) => Presence[];
function assignedIn({ book }: RequestContext, type: number, from: Day, to: Day): Assigned {
  const present = presences(book, type, from, to);
  return (need) => (present.get(need.group) ?? []).filter((one) => isNeedCovered(need, one));
}
const assignedTo = (who: RequestContext, { type, ...need }: NewStaffingNeed): Presence[] =>
  assignedIn(who, type, dayIn(need.start), dayIn(need.end))(need);

/** Returns the shifts of employees whom the user may schedule, each only once. */
function shiftsOf(who: RequestContext, assigned: readonly Presence[]): PersonShift[] {
  const visible = new Set(crewFor(who));
  const own = assigned
    .filter(({ person }) => visible.has(person))
    .map(({ person, shift }) => [shift, { person, shift }] as const);
  return [...new Map(own).values()];
}

interface Staffing {
  taken: readonly PlannedShift[];
  drafted: readonly { shift: NewShift; before?: PlannedShift }[];
}
/**
 * Returns the shifts to add and to remove, so that the selected employees work in the group.
 * Employees whom the user may not see aren't changed.
 */
function staffingOf(
  who: RequestContext,
  need: NewStaffingNeed,
  ids: readonly number[],
  before?: StaffingNeed,
): Staffing {
  const { laborLevels } = who.book;
  const own = new Map(crewFor(who).map((person) => [userIdOf(person), person]));
  const wanted = new Set(ids);
  const former = before ? assignedTo(who, before) : [];
  const isMade = ({ shift }: Presence) => shift.start === before?.start && shift.end === before.end;

  const left = former.filter(
    ({ person }) => own.has(userIdOf(person)) && !wanted.has(userIdOf(person)),
  );
  if (left.length > 0) mustHave(who, schedulerSection, 'delete');
  for (const one of left) if (!isMade(one)) decline(who, worksLonger(one.person));

  const present = new Set(assignedTo(who, need).map(({ person }) => userIdOf(person)));
  const drafted = [...wanted].flatMap((id) => {
    if (present.has(id)) return [];
    const known = former.find(({ person }) => userIdOf(person) === id);
    const person = own.get(id);
    if (!person) return known ? [] : refuse(statusCodes.USER_NOT_FOUND);
    const times = { start: need.start, end: need.end };
    // A shift that was created for this need moves with it.
    if (known && isMade(known)) {
      const { shift } = known;
      return {
        shift: {
          ...shift,
          ...times,
          segments: withTimesMoved(shift.segments, shift.start, need.start),
        },
        before: shift,
      };
    }
    const isHome = laborLevels
      .pathTo(laborLevels.homeOf(person).LLDetailID)
      .some((unit) => unit.LLDetailID === need.group);
    if (
      need.type === userGroupGroupingId &&
      !userGroupsOf(who.book).some((group) => group.ID === need.group && group.has(person))
    )
      decline(who, isElsewhere(person));
    const where =
      isHome || need.type === userGroupGroupingId
        ? usualPlace
        : { ...usualPlace, LaborLevelDetailID: need.group };
    return { shift: { ...times, weid: person.weid, where, segments: [], note: '' } };
  });
  if (drafted.length > 0) mustHave(who, schedulerSection, 'add');
  for (const { shift } of drafted) mustBePossible(who, shift);
  return { taken: left.map(({ shift }) => shift), drafted };
}

// ---- drafts and copies

/** Returns what isn't published yet: the needs, and the shifts of the assigned employees. */
function draftsAsked(
  who: RequestContext,
  asked: GroupsAsked & { StartDate: WallClock; EndDate: WallClock },
) {
  const range = rangeAsked(who, asked.StartDate, asked.EndDate);
  const needs = needsAsked(who, asked, ...range);
  const assigned = assignedIn(who, asked.ScheduleByType, ...range);
  const shifts = shiftsOf(who, needs.flatMap(assigned)).map(({ shift }) => shift);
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
  who: RequestContext,
  needs: readonly StaffingNeed[],
  days: number,
  withPeople: boolean,
): void {
  if (needs.length === 0) decline(who, nothingToCopyText);
  const book = needsOf(who.book);
  const copies = needs.flatMap((need) => {
    const day = addDays(dayIn(need.start), days);
    const start = `${day}${need.start.slice(10)}`;
    const copy = {
      ...need,
      isDraft: true,
      start,
      end: after(start, minutesBetween(need.start, need.end)),
    };
    const known = book.between(need.type, new Set([need.group]), day, day);
    return known.some((one) => one.start === copy.start && one.end === copy.end) ? [] : copy;
  });
  const own = needs.flatMap(({ start, end }) => [dayIn(start), dayIn(end)]).sort();
  const assigned = withPeople
    ? needs.flatMap(assignedIn(who, needs[0]!.type, own[0]!, own.at(-1)!))
    : [];
  if (assigned.length > 0) mustHave(who, schedulerSection, 'add');
  const shifts = copiesOf(who, shiftsOf(who, assigned), days);
  if (copies.length + shifts.length === 0) decline(who, texts.there);
  for (const copy of copies) book.add(copy);
  for (const shift of shifts) who.book.roster.drafts.save(shift);
}

export const capacityHandlers: TimeHandlers<CapacityOperations> = {
  'ADMIN.SCHEDULE.GET_SCHEDULE_GROUPINGS': (_, who) => {
    mustHave(who, section, 'view');
    return { ScheduleGroupings: groupingsOf(who) };
  },
  GET_CAPACITY_SCHEDULE: (asked, who) => {
    mustHave(who, section, 'view');
    const [from, to] = rangeAsked(who, asked.StartDate, asked.EndDate);
    // A need at night may have begun on the day before.
    const needs = needsAsked(who, asked, addDays(from, -1), to).filter(
      ({ end }) => end > midnight(from),
    );
    const assigned = assignedIn(who, asked.ScheduleByType, from, addDays(to, 1));
    const recordOf = (need: StaffingNeed): CapacityShift => ({
      CapacityDetailID: need.id,
      IsDraft: need.isDraft,
      StartDateTime: need.start,
      EndDateTime: need.end,
      TotalCapacity: need.total,
      AssignedUserIDs: uniq(assigned(need).map(({ person }) => userIdOf(person))),
      Note: need.note,
      ScheduleByItem: need.group,
    });
    const byGroup = groupBy(needs, ({ group }) => group);
    return {
      CapacityRows: groupsAsked(who, asked).map((group) => ({
        ...group,
        CapacityShifts: (byGroup[group.ID] ?? []).map(recordOf),
      })),
    };
  },
  'ADMIN.SCHEDULE.GET_RANGE_HAS_DRAFT_CAPACITY_SCHEDULES': (asked, who) => {
    mustHave(who, section, 'view');
    const { needs, shifts } = draftsAsked(who, asked);
    return { HasDrafts: needs.length + shifts.length > 0 };
  },

  UPSERT_CAPACITY_SHIFT: ({ ScheduleByType: type, CapacityShift: asked }, who) => {
    const isNew = !(asked.CapacityDetailID > 0);
    mustHave(who, section, isNew ? 'add' : 'edit');
    const before = isNew ? undefined : needFor(who, asked.CapacityDetailID, asked.IsDraft);
    const { ScheduleByItem: group, TotalCapacity: total, Note: note } = asked;
    if (groupsAsked(who, { ScheduleByType: type, ScheduleByDetailFilterIDs: [group] }).length === 0)
      refuse(statusCodes.INVALID_REQUEST);
    if (!Number.isInteger(total) || total < 0) decline(who, texts.count);
    const need = {
      type,
      group,
      ...validShiftTimes(who, asked.StartDateTime, asked.EndDateTime),
      total,
      note,
      isDraft: true,
    };
    const { taken, drafted } = staffingOf(who, need, asked.AssignedUserIDs, before);

    // If only the assigned employees change, the need itself doesn't become a draft.
    const isAsBefore =
      before &&
      (['start', 'end', 'total', 'note'] as const).every((name) => before[name] === need[name]);
    if (!before) needsOf(who.book).add(need);
    else if (!isAsBefore) needsOf(who.book).change(before, need);
    const { drafts } = who.book.roster;
    for (const shift of taken) drafts.remove(shift);
    for (const one of drafted) drafts.save(one.shift, one.before);
    return successEnvelope;
  },
  'ADMIN.SCHEDULE.DELETE_CAPACITY_SHIFT': ({ CapacityDetailID, IsDraft }, who) => {
    mustHave(who, section, 'delete');
    needsOf(who.book).remove(needFor(who, CapacityDetailID, IsDraft));
    return successEnvelope;
  },
  'ADMIN.SCHEDULE.DELETE_MULTIPLE_CAPACITY_SHIFTS': (asked, who) => {
    mustHave(who, section, 'delete');
    for (const need of needsAsked(who, asked, ...rangeAsked(who, asked.StartDate, asked.EndDate)))
      needsOf(who.book).remove(need);
    return successEnvelope;
  },
  'ADMIN.SCHEDULE.COPY_SINGLE_CAPACITY_SCHEDULE': (
    { newCopyStartDate, idOfShiftToCopy, isDraft, copyEmployeeAssignments },
    who,
  ) => {
    mustHave(who, section, 'add');
    const need = needFor(who, idOfShiftToCopy, isDraft);
    copyNeeds(
      who,
      [need],
      daysBetween(dayIn(need.start), dayIn(newCopyStartDate)),
      copyEmployeeAssignments,
    );
    return successEnvelope;
  },
  COPY_CAPACITY_SCHEDULES: withRefusalMessage((asked, who) => {
    mustHave(who, section, 'add');
    const {
      ExistingScheduleStartDate: from,
      NumberOfDays,
      NewCopyStartDate,
      CopyEmployeeAssignments,
    } = asked;
    const needs = needsAsked(who, asked, from, addDays(from, NumberOfDays - 1));
    copyNeeds(who, needs, daysBetween(from, NewCopyStartDate), CopyEmployeeAssignments);
    return successEnvelope;
  }),
  'ADMIN.SCHEDULE.PUBLISH_DRAFTED_SCHEDULES': withRefusalMessage((asked, who) => {
    mustHave(who, section, 'edit');
    const { needs, shifts } = draftsAsked(who, asked);
    publish(who, shifts, crewFor(who), rangeAsked(who, asked.StartDate, asked.EndDate));
    for (const need of needs) needsOf(who.book).change(need, { isDraft: false });
    return successEnvelope;
  }),
};
