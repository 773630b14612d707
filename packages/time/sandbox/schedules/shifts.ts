import type { Day } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import { sortBy } from 'es-toolkit';
import { payTypes, statusCodes } from '../../src/codes/codes';
import type { WallClock } from '../../src/records/records';
import type {
  MealOrBreakChange,
  ScheduleOperations,
  ShiftIdentity,
  TransferChange,
} from '../../src/schedule/schedule';
import {
  decline,
  type RequestContext,
  rangeAsked,
  refuse,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { crewWith, personFor } from '../people/administrators';
import { mustHave } from '../people/rights';
import { after, dayIn, minutesBetween } from '../wall-clock';
import { availabilityOf } from './availability';
import { limitsOf, publishedConflicts } from './conflicts';
import { notify } from './notices';
import {
  longestPaidBreak,
  type NewShift,
  type PlannedSegment,
  type PlannedShift,
  placeIn,
  usualPlace,
  withTimesMoved,
} from './planned-shift';
import type { Roster } from './roster';
import {
  daysOffAsked,
  employeesListed,
  hoursAsked,
  schedulerSection,
  shiftFor,
  shiftGoneText,
  shiftsAsked,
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

const beginsLater = ({ firstName, lastName }: Person) => ({
  en: `${firstName} ${lastName} hasn’t started by then.`,
  es: `Para entonces, ${firstName} ${lastName} aún no ha empezado.`,
});

/** Checks the times, and removes their seconds. */
export function validShiftTimes(
  who: RequestContext,
  from: WallClock,
  to: WallClock,
): { start: WallClock; end: WallClock } {
  const [start, end] = [from, to].map((time) => `${time.slice(0, 16)}:00`) as [
    WallClock,
    WallClock,
  ];
  const areTimes = [start, end].every((time) => !Number.isNaN(Date.parse(`${time}Z`)));
  return areTimes && start < end ? { start, end } : decline(who, texts.order);
}

function segmentsAfter(
  who: RequestContext,
  before: readonly PlannedSegment[],
  pauses: readonly MealOrBreakChange[],
  transfers: readonly TransferChange[],
): PlannedSegment[] {
  const segments = new Map(before.map((one) => [one.id, one]));
  for (const change of [...pauses, ...transfers]) {
    const known = Math.max(change.ScheduleDetailID, change.ScheduleDetailDraftID, 0);
    if (known && !segments.has(known)) decline(who, shiftGoneText);
    const id = known || who.book.roster.newId();
    if (change.IsDeleted) segments.delete(id);
    else if ('TransferStartTime' in change)
      segments.set(id, {
        id,
        type: TRANSFER,
        start: `${change.TransferStartTime.slice(0, 16)}:00`,
        end: '',
        where: placeIn(change),
      });
    else {
      const where = change.OverrideLaborLevel ? placeIn(change) : usualPlace;
      segments.set(id, {
        id,
        type: change.IsBreak ? BREAK : MEAL,
        ...validShiftTimes(who, change.StartDateTime, change.EndDateTime),
        where,
      });
    }
  }
  return sortBy([...segments.values()], ['start']);
}

/** Returns the end of the first unit or job in the shift that ends before the shift does. */
const endedBefore = (
  { end, where, segments }: Pick<PlannedShift, 'end' | 'where' | 'segments'>,
  { book }: RequestContext,
): WallClock | undefined =>
  [where, ...segments.map((one) => one.where)]
    .flatMap((place) => book.laborLevels.endOf(place) ?? [])
    .sort()
    .find((last) => last < end);
export function mustBePossible(
  who: RequestContext,
  shift: Pick<PlannedShift, 'weid' | 'start' | 'end' | 'where' | 'segments'>,
): void {
  if (endedBefore(shift, who))
    refuse(statusCodes.INVALID_ORG_LEVELS_SELECTED, texts.ended[who.language]);
  mustHaveBegun(who, shift);
}
/** Refuses shifts before the employee's first day, as they couldn't be paid yet. */
function mustHaveBegun(
  who: RequestContext,
  { weid, start }: Pick<PlannedShift, 'weid' | 'start'>,
): void {
  const newcomer = who.book.company.inactivePeople.find((person) => person.weid === weid);
  if (newcomer?.firstDay && dayIn(start) < newcomer.firstDay) decline(who, beginsLater(newcomer));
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
    end: after(start, minutesBetween(shift.start, shift.end)),
    where: shift.where,
    segments: withTimesMoved(shift.segments, shift.start, start).map((one) => ({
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
  'ADMIN.SCHEDULE.SCHEDULEINFO.GET_EMPLOYEE_LIST': (filter, who) => {
    const { laborLevels, nameOf, roster } = who.book;
    return {
      EmployeeList: employeesListed(who, roster, filter).map((person) => ({
        ...nameOf(person),
        ...(filter.ReturnHomeOrgs && { HomeOrgDisplayName: laborLevels.homeOf(person).DetailName }),
      })),
    };
  },
  'ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULE': (asked, who) =>
    shiftsAsked(who, who.book.roster, asked),
  'ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULED_TIME': (asked, who) =>
    hoursAsked(who, who.book.roster, asked),
  'ADMIN.SCHEDULE.SCHEDULEINFO.GET_BASIC_SCHEDULE_VIEW_INFO': (
    { DateRangeStart, DateRangeEnd, SelectedUserIDs },
    who,
  ) => {
    mustHave(who, schedulerSection, 'view');
    const { book, language } = who;
    const range = rangeAsked(who, DateRangeStart, DateRangeEnd);
    const people = crewWith(who, SelectedUserIDs);
    return {
      ShiftConflictList: people.flatMap((person) =>
        publishedConflicts(person, book, range, language),
      ),
      HasPendingNotifications: people.some((person) => book.roster.hasNews(person, ...range)),
    };
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.GET_TIME_OFF_REQUESTS': (
    { userIDs, startDate, endDate },
    who,
  ) => daysOffAsked(who, userIDs, startDate, endDate),
  'ADMIN.SCHEDULE.AVAILABILITY.GET_WORKER_AVAILABILITY': ({ UserIds }, who) => ({
    WorkerEmployeeAvailabilities: crewWith(who, UserIds).map((person) => ({
      UserId: userIdOf(person),
      EmployeeAvailability: availabilityOf(person, who.book),
    })),
  }),
  'ADMIN.SCHEDULE.GET_WORKER_SCHEDULE_PREFERENCES': ({ UserIDs }, who) => ({
    WorkerPreferences: crewWith(who, UserIDs).map((person) => ({
      UserID: userIdOf(person),
      ...limitsOf(person),
      ...sandboxOnly(policies),
    })),
  }),
  'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_ASSIGNMENTS_FOR_USER': ({ ApplyToDate, UserId }, who) => ({
    value: who.book.laborLevels.assignmentsOf(personFor(who, UserId), dayIn(ApplyToDate)),
  }),
  'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_HIERARCHY_FOR_USER': ({ UserId }, who) => ({
    value: personFor(who, UserId) && who.book.laborLevels.hierarchy,
  }),

  'ADMIN.SCHEDULE.ADD_SCHEDULE_SHIFT': (shift, who) => {
    mustHave(who, schedulerSection, 'add');
    const person = personFor(who, shift.EmployeeUserId);
    const planned = {
      ...validShiftTimes(who, shift.ShiftStartDateTime, shift.ShiftEndDateTime),
      weid: person.weid,
      where: placeIn(shift),
      segments: segmentsAfter(who, [], shift.MealsOrBreaks, shift.Transfers),
      note: shift.Note,
    };
    mustBePossible(who, planned);
    const { roster } = who.book;
    return {
      ...successEnvelope,
      ...identityOf(shift.IsPublished ? roster.add(planned) : roster.drafts.save(planned)),
    };
  },
  'ADMIN.SCHEDULE.EDIT_SCHEDULE_SHIFT': (change, who) => {
    mustHave(who, schedulerSection, 'edit');
    const { shift } = shiftFor(
      who,
      change.ScheduleID,
      change.IsPublished ? undefined : change.ScheduleDraftID,
    );
    const { weid } = personFor(who, change.EmployeeUserId);
    if (weid !== shift.weid) mustHave(who, schedulerSection, 'add', 'delete');
    const where = placeIn(change);
    const planned = {
      ...validShiftTimes(who, change.NewShiftStart, change.NewShiftEnd),
      weid,
      where: change.OrgIsModified
        ? where
        : { ...where, LaborLevelDetailID: shift.where.LaborLevelDetailID },
      segments: segmentsAfter(who, shift.segments, change.MealsOrBreaks, change.Transfers),
      note: change.Note,
    };
    mustBePossible(who, planned);
    const { roster } = who.book;
    return {
      ...successEnvelope,
      ...identityOf(
        change.IsPublished ? roster.change(shift, planned) : roster.drafts.save(planned, shift),
      ),
    };
  },
  'ADMIN.SCHEDULE.SCHEDULEINFO.UPSERT_SHIFT': (
    { ScheduleId, UserId, NewShiftStart, NewShiftEnd },
    who,
  ) => {
    mustHave(who, schedulerSection, 'edit');
    const { shift } = shiftFor(who, ScheduleId);
    const { weid } = personFor(who, UserId);
    if (weid !== shift.weid) mustHave(who, schedulerSection, 'add', 'delete');
    const times = validShiftTimes(who, NewShiftStart, NewShiftEnd);
    // If the shift is moved, its meals move with it. If only its length changes, they stay at their
    // times.
    const isMoved =
      minutesBetween(times.start, times.end) === minutesBetween(shift.start, shift.end);
    const planned = {
      weid,
      ...times,
      segments: isMoved ? withTimesMoved(shift.segments, shift.start, times.start) : shift.segments,
    };
    mustBePossible(who, { ...shift, ...planned });
    return { ...successEnvelope, ScheduleID: who.book.roster.change(shift, planned).id };
  },
  'ADMIN.SCHEDULE.SCHEDULEINFO.DELETE_SHIFT': ({ scheduleId }, who) => {
    mustHave(who, schedulerSection, 'delete');
    who.book.roster.remove(shiftFor(who, scheduleId).shift);
    return successEnvelope;
  },
  'ADMIN.SCHEDULE.SCHEDULEINFO.DUPLICATE_SHIFT': (
    { ScheduleId, DestinationUserIDs, DestinationDates },
    who,
  ) => {
    mustHave(who, schedulerSection, 'add');
    const { roster } = who.book;
    const { shift, person } = shiftFor(who, ScheduleId);
    const people =
      DestinationUserIDs.length > 0 ? DestinationUserIDs.map((id) => personFor(who, id)) : [person];
    const copies = people.flatMap((one) =>
      DestinationDates.map((date) => copyOf(shift, one, dayIn(date), roster)),
    );
    const LaborLevelEndDate = copies.flatMap((copy) => endedBefore(copy, who) ?? []).sort()[0];
    if (LaborLevelEndDate)
      return {
        Success: false,
        StatusCode: statusCodes.INVALID_ORG_LEVELS_SELECTED,
        LaborLevelEndDate,
      };
    for (const copy of copies) mustHaveBegun(who, copy);
    for (const copy of copies) roster.add(copy);
    return successEnvelope;
  },
  'ADMIN.SCHEDULE.SCHEDULEINFO.SEND_SCHEDULE_NOTIFICATIONS': (
    { RangeStartDate, RangeEndDate, EmployeeUserIDList },
    who,
  ) => {
    mustHave(who, schedulerSection, 'edit');
    notify(
      crewWith(who, EmployeeUserIDList),
      who.book,
      ...rangeAsked(who, RangeStartDate, RangeEndDate),
    );
    return successEnvelope;
  },
};
