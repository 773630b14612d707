import { addDays, type Day, weekStart } from '@vandrel/core/day';
import { ours } from '@vandrel/sandbox/area';
import type { Person, World } from '@vandrel/sandbox/world';
import { groupBy, sortBy, sumBy } from 'es-toolkit';
import { payTypes, statusCodes } from '../src/codes/codes';
import type { WallClock } from '../src/records/records';
import type { MealOrBreakChange, ScheduleFilterRequest, ScheduleOperations, TransferChange } from '../src/schedule/schedule';
import { mustHave } from './admin';
import { bookFor, peopleFor, personFor } from './administrators';
import { availabilityOf } from './availability';
import { decline, rangeAsked, refuse, type TimeHandlers, type Who } from './handlers';
import {
  after,
  dayIn,
  longestPaidBreak,
  minutesBetween,
  moved,
  type PlannedSegment,
  type PlannedShift,
  placeIn,
  usualPlace,
} from './roster';
import { userIdOf } from './schedule';
import { conflictsOf } from './schedule-conflicts';
import { notify } from './schedule-notices';
import { shiftRecord } from './schedule-records';
import { followersOf } from './schedule-templates';
import { peopleAsked } from './status-board';
import { daysOffOf } from './time-off-admin';

const { MEAL, BREAK, TRANSFER } = payTypes;
const done = { Success: true, StatusCode: statusCodes.SUCCESS };
const scheduler = 'SCHEDULES_VISUALSCHEDULER';
const texts = {
  gone: { en: 'This shift is no longer there. Somebody has changed it.', es: 'Este turno ya no existe. Alguien lo ha cambiado.' },
  order: { en: 'A shift, a meal or a break ends before it begins.', es: 'Un turno, una comida o un descanso termina antes de empezar.' },
  ended: { en: 'Nobody works there any more by then.', es: 'Para entonces ya nadie trabaja ahí.' },
} as const;

// ---- whom and what a request is about

const withIds = (who: Who, ids: readonly number[]): Person[] => {
  const wanted = new Set(ids);
  return peopleFor(who).filter((person) => wanted.has(userIdOf(person)));
};
function shiftFor(who: Who, id: number): { shift: PlannedShift; person: Person } {
  const shift = bookFor(who).roster.find(id) ?? decline(who, texts.gone);
  const person = peopleFor(who).find(({ weid }) => weid === shift.weid) ?? refuse(statusCodes.USER_NOT_FOUND);
  return { shift, person };
}

/** To the minute. */
function timesIn(who: Who, from: WallClock, to: WallClock): { start: WallClock; end: WallClock } {
  const [start, end] = [from, to].map((time) => `${time.slice(0, 16)}:00`) as [WallClock, WallClock];
  const areTimes = [start, end].every((time) => !Number.isNaN(Date.parse(`${time}Z`)));
  return areTimes && start < end ? { start, end } : decline(who, texts.order);
}

function segmentsAfter(
  who: Who,
  before: readonly PlannedSegment[],
  pauses: readonly MealOrBreakChange[],
  transfers: readonly TransferChange[],
): PlannedSegment[] {
  const segments = new Map(before.map((one) => [one.id, one]));
  for (const change of [...pauses, ...transfers]) {
    const known = Math.max(change.ScheduleDetailID, 0);
    if (known && !segments.has(known)) decline(who, texts.gone);
    const id = known || who.book.roster.newId();
    if (change.IsDeleted) segments.delete(id);
    else if ('TransferStartTime' in change)
      segments.set(id, { id, type: TRANSFER, start: `${change.TransferStartTime.slice(0, 16)}:00`, end: '', where: placeIn(change) });
    else {
      const where = change.OverrideLaborLevel ? placeIn(change) : usualPlace;
      segments.set(id, { id, type: change.IsBreak ? BREAK : MEAL, ...timesIn(who, change.StartDateTime, change.EndDateTime), where });
    }
  }
  return sortBy([...segments.values()], ['start']);
}

/** When the first of the places ends at which the shift would be worked, if it does so before the shift. */
const endedBefore = ({ end, where, segments }: Pick<PlannedShift, 'end' | 'where' | 'segments'>, { book }: Who): WallClock | undefined =>
  [where, ...segments.map((one) => one.where)]
    .flatMap((place) => book.laborLevels.endOf(place) ?? [])
    .sort()
    .find((last) => last < end);
function mustBeOpen(who: Who, shift: Pick<PlannedShift, 'end' | 'where' | 'segments'>): void {
  if (endedBefore(shift, who)) refuse(statusCodes.INVALID_ORG_LEVELS_SELECTED, texts.ended[who.language]);
}

// ---- who is listed

function isListed(who: Who, { SelectedTemplateIDs, SelectedCheckBoxItems: data }: ScheduleFilterRequest): (person: Person) => boolean {
  const { book } = who;
  const templates = new Set(SelectedTemplateIDs);
  const followed = templates.size > 0 ? followersOf(book) : undefined;
  const shown = data ? dayIn(data.selectedDate) : book.today;
  const [from, to]: [Day, Day] = data?.scheduleView === 'WEEK_VIEW' ? [weekStart(shown), addDays(weekStart(shown), 6)] : [shown, shown];
  const checks = {
    scheduled: (person: Person) => book.roster.between(person, from, to).length > 0,
    unscheduled: (person: Person) => book.roster.between(person, from, to).length === 0,
    timeOff: (person: Person) => book.timeOff.on(person, from, to).some(({ status }) => status === 'approved' || status === 'requested'),
  };
  return (person) =>
    (!followed || templates.has(followed.get(person.weid) ?? -1)) && (data?.checkBoxItems ?? []).every((item) => checks[item](person));
}

const always = { StartDateTime: '2000-01-01T00:00:00', EndDateTime: '2099-12-31T23:59:59' };
const policies = {
  WorkerMealPolicies: [{ ...always, LunchAvailableAfterSecs: 3 * 3600, IsLunchPaid: false, MaxPaidLunchSecs: 0, LunchLengthSecs: 1800 }],
  WorkerBreakPolicies: [
    { ...always, BreakAvailableAfterSecs: 3600, IsBreakPaid: true, MaxPaidBreakSecs: longestPaidBreak, BreakLengthSecs: longestPaidBreak },
  ],
};

export const schedule = (world: World): TimeHandlers<ScheduleOperations> => ({
  'ADMIN.SCHEDULE.SCHEDULEINFO.GET_EMPLOYEE_LIST': (filter, who) => {
    mustHave(who, scheduler, 'view');
    const { laborLevels, nameOf } = who.book;
    const people = peopleAsked(who, {
      UserSearchString: '',
      EmployeeStatuses: filter.SelectedEmploymentStatuses,
      LLDetailIDs: filter.SelectedOrganizationIDs,
      CustomFilterIDs: filter.SelectedCustomFilter ? [filter.SelectedCustomFilter] : [],
    });
    return {
      EmployeeList: people.filter(isListed(who, filter)).map((person) => ({
        ...nameOf(person),
        ...(filter.ReturnHomeOrgs && { HomeOrgDisplayName: laborLevels.homeOf(person).DetailName }),
      })),
    };
  },
  'ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULE': ({ RangeStartDate, RangeEndDate, EmployeeUserIDList }, who) => {
    mustHave(who, scheduler, 'view');
    const { book } = who;
    const [from, to] = rangeAsked(who, RangeStartDate, RangeEndDate);
    return {
      WorkerScheduleList: withIds(who, EmployeeUserIDList).flatMap((person) =>
        book.roster
          .between(person, addDays(from, -1), to)
          .filter(({ end }) => end > `${from}T00:00:00`)
          .map((shift) => shiftRecord(shift, person, book)),
      ),
    };
  },
  'ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULED_TIME': ({ RangeStartDate, RangeEndDate, EmployeeUserIDList }, who) => {
    mustHave(who, scheduler, 'view');
    const { roster } = who.book;
    const range = rangeAsked(who, RangeStartDate, RangeEndDate);
    return {
      ScheduledTimeList: withIds(who, EmployeeUserIDList).map((person) => ({
        UserID: userIdOf(person),
        Seconds: sumBy(roster.between(person, ...range), roster.paidOf),
      })),
    };
  },
  'ADMIN.SCHEDULE.SCHEDULEINFO.GET_BASIC_SCHEDULE_VIEW_INFO': ({ DateRangeStart, DateRangeEnd, SelectedUserIDs }, who) => {
    mustHave(who, scheduler, 'view');
    const { book, language } = who;
    const range = rangeAsked(who, DateRangeStart, DateRangeEnd);
    const people = withIds(who, SelectedUserIDs);
    return {
      ShiftConflictList: people.flatMap((person) => conflictsOf(person, book, ...range, language)),
      HasPendingNotifications: people.some((person) => book.roster.hasNews(person, ...range)),
    };
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.GET_TIME_OFF_REQUESTS': ({ userIDs, startDate, endDate }, who) => {
    const range = rangeAsked(who, startDate, endDate);
    const requests = withIds(who, userIDs).flatMap((person) => daysOffOf(person, who, ...range));
    const byDay = Object.values(groupBy(requests, ({ StartDateTime }) => dayIn(StartDateTime)));
    return {
      ...done,
      TimeOffRequests: byDay.map((ofDay) => ({
        PayTypeRequests: Object.values(groupBy(ofDay, ({ PayTypeID }) => PayTypeID)).map((Requests) => ({ Requests })),
      })),
    };
  },
  'ADMIN.SCHEDULE.AVAILABILITY.GET_WORKER_AVAILABILITY': ({ UserIds }, who) => ({
    WorkerEmployeeAvailabilities: withIds(who, UserIds).map((person) => ({
      UserId: userIdOf(person),
      EmployeeAvailability: availabilityOf(person, who.book),
    })),
  }),
  'ADMIN.SCHEDULE.GET_WORKER_SCHEDULE_PREFERENCES': ({ UserIDs }, who) => ({
    WorkerPreferences: withIds(who, UserIDs).map((person) => ({ UserID: userIdOf(person), ...ours(policies) })),
  }),
  'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_ASSIGNMENTS_FOR_USER': ({ ApplyToDate, UserId }, who) => ({
    ResultLaborLevelAssignmentsList: who.book.laborLevels.assignmentsOf(personFor(who, UserId), dayIn(ApplyToDate)),
  }),
  'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_HIERARCHY_FOR_USER': ({ UserId }, who) => ({
    ResultHierarchyList: personFor(who, UserId) && who.book.laborLevels.hierarchy,
  }),

  'ADMIN.SCHEDULE.ADD_SCHEDULE_SHIFT': (shift, who) => {
    mustHave(who, scheduler, 'add');
    const person = personFor(who, shift.EmployeeUserId);
    const planned = {
      ...timesIn(who, shift.ShiftStartDateTime, shift.ShiftEndDateTime),
      weid: person.weid,
      where: placeIn(shift),
      segments: segmentsAfter(who, [], shift.MealsOrBreaks, shift.Transfers),
      note: shift.Note,
    };
    mustBeOpen(who, planned);
    who.book.roster.add(planned);
    return done;
  },
  'ADMIN.SCHEDULE.EDIT_SCHEDULE_SHIFT': (change, who) => {
    mustHave(who, scheduler, 'edit');
    const { shift } = shiftFor(who, change.ScheduleID);
    const { weid } = personFor(who, change.EmployeeUserId);
    if (weid !== shift.weid) mustHave(who, scheduler, 'add', 'delete');
    const where = placeIn(change);
    const planned = {
      ...timesIn(who, change.NewShiftStart, change.NewShiftEnd),
      weid,
      where: change.OrgIsModified ? where : { ...where, LaborLevelDetailID: shift.where.LaborLevelDetailID },
      segments: segmentsAfter(who, shift.segments, change.MealsOrBreaks, change.Transfers),
      note: change.Note,
    };
    mustBeOpen(who, planned);
    who.book.roster.change(shift, planned);
    return done;
  },
  'ADMIN.SCHEDULE.SCHEDULEINFO.UPSERT_SHIFT': ({ ScheduleId, UserId, NewShiftStart, NewShiftEnd }, who) => {
    mustHave(who, scheduler, 'edit');
    const { shift } = shiftFor(who, ScheduleId);
    const { weid } = personFor(who, UserId);
    if (weid !== shift.weid) mustHave(who, scheduler, 'add', 'delete');
    const times = timesIn(who, NewShiftStart, NewShiftEnd);
    // Its meals go along with it, and stay where they are when it only becomes longer or shorter.
    const isMoved = minutesBetween(times.start, times.end) === minutesBetween(shift.start, shift.end);
    const planned = { weid, ...times, segments: isMoved ? moved(shift.segments, shift.start, times.start) : shift.segments };
    mustBeOpen(who, { ...shift, ...planned });
    return { ...done, ScheduleID: who.book.roster.change(shift, planned).id };
  },
  'ADMIN.SCHEDULE.SCHEDULEINFO.DELETE_SHIFT': ({ scheduleId }, who) => {
    mustHave(who, scheduler, 'delete');
    who.book.roster.remove(shiftFor(who, scheduleId).shift);
    return done;
  },
  'ADMIN.SCHEDULE.SCHEDULEINFO.DUPLICATE_SHIFT': ({ ScheduleId, DestinationUserIDs, DestinationDates }, who) => {
    mustHave(who, scheduler, 'add');
    const { roster } = who.book;
    const { shift, person } = shiftFor(who, ScheduleId);
    const people = DestinationUserIDs.length > 0 ? DestinationUserIDs.map((id) => personFor(who, id)) : [person];
    const copies = DestinationDates.map((date) => {
      const start = `${dayIn(date)}${shift.start.slice(10)}`;
      const end = after(start, minutesBetween(shift.start, shift.end));
      return { start, end, where: shift.where, segments: moved(shift.segments, shift.start, start), note: shift.note };
    });
    const LaborLevelEndDate = copies.flatMap((copy) => endedBefore(copy, who) ?? []).sort()[0];
    if (LaborLevelEndDate) return { Success: false, StatusCode: statusCodes.INVALID_ORG_LEVELS_SELECTED, LaborLevelEndDate };
    for (const { weid } of people)
      for (const copy of copies) roster.add({ ...copy, weid, segments: copy.segments.map((one) => ({ ...one, id: roster.newId() })) });
    return done;
  },
  'ADMIN.SCHEDULE.SCHEDULEINFO.SEND_SCHEDULE_NOTIFICATIONS': ({ RangeStartDate, RangeEndDate, EmployeeUserIDList }, who) => {
    mustHave(who, scheduler, 'edit');
    notify(withIds(who, EmployeeUserIDList), who.book, world, ...rangeAsked(who, RangeStartDate, RangeEndDate));
    return done;
  },
});
