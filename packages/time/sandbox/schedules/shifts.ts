import type { Day } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import { sortBy } from 'es-toolkit';
import { payTypes, serviceStatusCodes } from '../../src/codes/codes';
import type { WallClock } from '../../src/records/records';
import type {
  MealOrBreakChange,
  ScheduleOperations,
  ShiftIdentity,
  TransferChange,
} from '../../src/schedule/schedule';
import {
  type RequestContext,
  refuse,
  refuseBecause,
  requestedRange,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { visibleCrewWithIds, visiblePerson } from '../people/administrators';
import { mustHaveRight } from '../people/rights';
import { addMinutes, dayIn, minutesBetween } from '../wall-clock';
import { availabilityOf } from './availability';
import { limitsOf, publishedConflicts } from './conflicts';
import { notify } from './notices';
import {
  longestPaidBreak,
  movedSegments,
  type NewShift,
  type PlannedSegment,
  type PlannedShift,
  placeIn,
  usualWorkDetails,
} from './planned-shift';
import type { Roster } from './roster';
import {
  listDaysOff,
  listEmployees,
  listScheduledTime,
  listShifts,
  schedulerSection,
  shiftFor,
  shiftGoneText,
} from './schedule-queries';
import { userIdOf } from './usual';

const { MEAL, BREAK, TRANSFER } = payTypes;
const texts = {
  order: {
    en: 'A shift, meal or break ends before it starts.',
    es: 'Un turno, una comida o un descanso termina antes de empezar.',
  },
  ended: { en: 'No one works there anymore by then.', es: 'Para entonces ya nadie trabaja ahí.' },
} as const;

const notStartedText = ({ firstName, lastName }: Person) => ({
  en: `${firstName} ${lastName} hasn’t started by then.`,
  es: `Para entonces, ${firstName} ${lastName} aún no ha empezado.`,
});

const withoutSeconds = (time: WallClock): WallClock => `${time.slice(0, 16)}:00`;

/** Checks the times, and removes their seconds. */
export function validShiftTimes(
  context: RequestContext,
  from: WallClock,
  to: WallClock,
): { start: WallClock; end: WallClock } {
  const start = withoutSeconds(from);
  const end = withoutSeconds(to);
  const areTimes = [start, end].every((time) => !Number.isNaN(Date.parse(`${time}Z`)));
  return areTimes && start < end ? { start, end } : refuseBecause(context, texts.order);
}

function changedSegments(
  context: RequestContext,
  storedSegments: readonly PlannedSegment[],
  pauses: readonly MealOrBreakChange[],
  transfers: readonly TransferChange[],
): PlannedSegment[] {
  const segments = new Map(storedSegments.map((one) => [one.id, one]));
  for (const change of [...pauses, ...transfers]) {
    const knownId = Math.max(change.ScheduleDetailID, change.ScheduleDetailDraftID, 0);
    if (knownId && !segments.has(knownId)) refuseBecause(context, shiftGoneText);
    const id = knownId || context.book.roster.newId();
    if (change.IsDeleted) segments.delete(id);
    else if ('TransferStartTime' in change)
      segments.set(id, {
        id,
        type: TRANSFER,
        start: withoutSeconds(change.TransferStartTime),
        end: '',
        workDetails: placeIn(change),
      });
    else {
      const workDetails = change.OverrideLaborLevel ? placeIn(change) : usualWorkDetails;
      segments.set(id, {
        id,
        type: change.IsBreak ? BREAK : MEAL,
        ...validShiftTimes(context, change.StartDateTime, change.EndDateTime),
        workDetails,
      });
    }
  }
  return sortBy([...segments.values()], ['start']);
}

/** Returns the end of the first unit or job in the shift that ends before the shift does. */
function placeEndWithin(
  { end, workDetails, segments }: Pick<PlannedShift, 'end' | 'workDetails' | 'segments'>,
  { book }: RequestContext,
): WallClock | undefined {
  const places = [workDetails, ...segments.map((one) => one.workDetails)];
  const placeEnds = places.flatMap((place) => book.laborLevels.endOf(place) ?? []);
  return placeEnds.sort().find((placeEnd) => placeEnd < end);
}
export function mustBePossible(
  context: RequestContext,
  shift: Pick<PlannedShift, 'weid' | 'start' | 'end' | 'workDetails' | 'segments'>,
): void {
  if (placeEndWithin(shift, context))
    refuse(serviceStatusCodes.INVALID_ORG_LEVELS_SELECTED, texts.ended[context.language]);
  mustHaveBegun(context, shift);
}
/** Refuses shifts before the employee's first day, as they couldn't be paid yet. */
function mustHaveBegun(
  context: RequestContext,
  { weid, start }: Pick<PlannedShift, 'weid' | 'start'>,
): void {
  const newcomer = context.book.company.inactivePeople.find((person) => person.weid === weid);
  if (newcomer?.firstDay && dayIn(start) < newcomer.firstDay)
    refuseBecause(context, notStartedText(newcomer));
}

export function copyOf(
  shift: PlannedShift,
  { weid }: Pick<Person, 'weid'>,
  day: Day,
  roster: Roster,
): NewShift {
  const start = `${day}${shift.start.slice(10)}`;
  return {
    weid,
    start,
    end: addMinutes(start, minutesBetween(shift.start, shift.end)),
    workDetails: shift.workDetails,
    segments: movedSegments(shift.segments, shift.start, start).map((one) => ({
      ...one,
      id: roster.newId(),
    })),
    note: shift.note,
  };
}

const identityOf = ({ id, draftId = 0 }: PlannedShift): Partial<ShiftIdentity> =>
  sandboxOnly({ ScheduleID: id, ScheduleDraftID: draftId });

const always = { StartDateTime: '2000-01-01T00:00:00', EndDateTime: '2099-12-31T23:59:59' };
const policies = {
  WorkerMealPolicies: [
    {
      ...always,
      LunchAvailableAfterSecs: 3 * 3600,
      IsLunchPaid: false,
      MaxPaidLunchSecs: 0,
      LunchLengthSecs: 1800,
    },
  ],
  WorkerBreakPolicies: [
    {
      ...always,
      BreakAvailableAfterSecs: 3600,
      IsBreakPaid: true,
      MaxPaidBreakSecs: longestPaidBreak,
      BreakLengthSecs: longestPaidBreak,
    },
  ],
};

export const scheduleHandlers: TimeHandlers<ScheduleOperations> = {
  'ADMIN.SCHEDULE.SCHEDULEINFO.GET_EMPLOYEE_LIST': (filter, context) => {
    const { laborLevels, nameOf, roster } = context.book;
    return {
      EmployeeList: listEmployees(context, roster, filter).map((person) => ({
        ...nameOf(person),
        ...(filter.ReturnHomeOrgs && { HomeOrgDisplayName: laborLevels.homeOf(person).DetailName }),
      })),
    };
  },
  'ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULE': (params, context) =>
    listShifts(context, context.book.roster, params),
  'ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULED_TIME': (params, context) =>
    listScheduledTime(context, context.book.roster, params),
  'ADMIN.SCHEDULE.SCHEDULEINFO.GET_BASIC_SCHEDULE_VIEW_INFO': (
    { DateRangeStart, DateRangeEnd, SelectedUserIDs },
    context,
  ) => {
    mustHaveRight(context, schedulerSection, 'view');
    const { book, language } = context;
    const range = requestedRange(context, DateRangeStart, DateRangeEnd);
    const people = visibleCrewWithIds(context, SelectedUserIDs);
    return {
      ShiftConflictList: people.flatMap((person) =>
        publishedConflicts(person, book, range, language),
      ),
      HasPendingNotifications: people.some((person) =>
        book.roster.hasChangesToNotify(person, ...range),
      ),
    };
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.GET_TIME_OFF_REQUESTS': (
    { userIDs, startDate, endDate },
    context,
  ) => listDaysOff(context, userIDs, startDate, endDate),
  'ADMIN.SCHEDULE.AVAILABILITY.GET_WORKER_AVAILABILITY': ({ UserIds }, context) => ({
    WorkerEmployeeAvailabilities: visibleCrewWithIds(context, UserIds).map((person) => ({
      UserId: userIdOf(person),
      EmployeeAvailability: availabilityOf(person, context.book),
    })),
  }),
  'ADMIN.SCHEDULE.GET_WORKER_SCHEDULE_PREFERENCES': ({ UserIDs }, context) => ({
    WorkerPreferences: visibleCrewWithIds(context, UserIDs).map((person) => ({
      UserID: userIdOf(person),
      ...limitsOf(person),
      ...sandboxOnly(policies),
    })),
  }),
  'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_ASSIGNMENTS_FOR_USER': (
    { ApplyToDate, UserId },
    context,
  ) => ({
    value: context.book.laborLevels.assignmentsOf(
      visiblePerson(context, UserId),
      dayIn(ApplyToDate),
    ),
  }),
  'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_HIERARCHY_FOR_USER': ({ UserId }, context) => {
    visiblePerson(context, UserId);
    return { value: context.book.laborLevels.hierarchy };
  },

  'ADMIN.SCHEDULE.ADD_SCHEDULE_SHIFT': (shift, context) => {
    mustHaveRight(context, schedulerSection, 'add');
    const person = visiblePerson(context, shift.EmployeeUserId);
    const newShift = {
      ...validShiftTimes(context, shift.ShiftStartDateTime, shift.ShiftEndDateTime),
      weid: person.weid,
      workDetails: placeIn(shift),
      segments: changedSegments(context, [], shift.MealsOrBreaks, shift.Transfers),
      note: shift.Note,
    };
    mustBePossible(context, newShift);
    const { roster } = context.book;
    const savedShift = shift.IsPublished ? roster.add(newShift) : roster.drafts.save(newShift);
    return { ...successEnvelope, ...identityOf(savedShift) };
  },
  'ADMIN.SCHEDULE.EDIT_SCHEDULE_SHIFT': (change, context) => {
    mustHaveRight(context, schedulerSection, 'edit');
    const { shift } = shiftFor(
      context,
      change.ScheduleID,
      change.IsPublished ? undefined : change.ScheduleDraftID,
    );
    const { weid } = visiblePerson(context, change.EmployeeUserId);
    if (weid !== shift.weid) mustHaveRight(context, schedulerSection, 'add', 'delete');
    const workDetails = placeIn(change);
    const changedShift = {
      ...validShiftTimes(context, change.NewShiftStart, change.NewShiftEnd),
      weid,
      workDetails: change.OrgIsModified
        ? workDetails
        : { ...workDetails, LaborLevelDetailID: shift.workDetails.LaborLevelDetailID },
      segments: changedSegments(context, shift.segments, change.MealsOrBreaks, change.Transfers),
      note: change.Note,
    };
    mustBePossible(context, changedShift);
    const { roster } = context.book;
    const savedShift = change.IsPublished
      ? roster.change(shift, changedShift)
      : roster.drafts.save(changedShift, shift);
    return { ...successEnvelope, ...identityOf(savedShift) };
  },
  'ADMIN.SCHEDULE.SCHEDULEINFO.UPSERT_SHIFT': (
    { ScheduleId, UserId, NewShiftStart, NewShiftEnd },
    context,
  ) => {
    mustHaveRight(context, schedulerSection, 'edit');
    const { shift } = shiftFor(context, ScheduleId);
    const { weid } = visiblePerson(context, UserId);
    if (weid !== shift.weid) mustHaveRight(context, schedulerSection, 'add', 'delete');
    const times = validShiftTimes(context, NewShiftStart, NewShiftEnd);
    // If the shift is moved, its meals move with it. If only its length changes, they stay at their
    // times.
    const isMoved =
      minutesBetween(times.start, times.end) === minutesBetween(shift.start, shift.end);
    const changes = {
      weid,
      ...times,
      segments: isMoved ? movedSegments(shift.segments, shift.start, times.start) : shift.segments,
    };
    mustBePossible(context, { ...shift, ...changes });
    return { ...successEnvelope, ScheduleID: context.book.roster.change(shift, changes).id };
  },
  'ADMIN.SCHEDULE.SCHEDULEINFO.DELETE_SHIFT': ({ scheduleId }, context) => {
    mustHaveRight(context, schedulerSection, 'delete');
    context.book.roster.remove(shiftFor(context, scheduleId).shift);
    return successEnvelope;
  },
  'ADMIN.SCHEDULE.SCHEDULEINFO.DUPLICATE_SHIFT': (
    { ScheduleId, DestinationUserIDs, DestinationDates },
    context,
  ) => {
    mustHaveRight(context, schedulerSection, 'add');
    const { roster } = context.book;
    const { shift, person } = shiftFor(context, ScheduleId);
    const people =
      DestinationUserIDs.length > 0
        ? DestinationUserIDs.map((id) => visiblePerson(context, id))
        : [person];
    const copies = people.flatMap((one) =>
      DestinationDates.map((date) => copyOf(shift, one, dayIn(date), roster)),
    );
    const placeEnds = copies.flatMap((copy) => placeEndWithin(copy, context) ?? []);
    const [LaborLevelEndDate] = placeEnds.sort();
    if (LaborLevelEndDate)
      return {
        Success: false,
        StatusCode: serviceStatusCodes.INVALID_ORG_LEVELS_SELECTED,
        LaborLevelEndDate,
      };
    for (const copy of copies) mustHaveBegun(context, copy);
    for (const copy of copies) roster.add(copy);
    return successEnvelope;
  },
  'ADMIN.SCHEDULE.SCHEDULEINFO.SEND_SCHEDULE_NOTIFICATIONS': (
    { RangeStartDate, RangeEndDate, EmployeeUserIDList },
    context,
  ) => {
    mustHaveRight(context, schedulerSection, 'edit');
    notify(
      visibleCrewWithIds(context, EmployeeUserIDList),
      context.book,
      ...requestedRange(context, RangeStartDate, RangeEndDate),
    );
    return successEnvelope;
  },
};
