import { addDays, weekStart } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { groupBy, sumBy } from 'es-toolkit';
import { serviceStatusCodes } from '../../src/codes/codes';
import type { WallClock } from '../../src/records/records';
import type { TimeOffByDay } from '../../src/schedule/advanced';
import type { ScheduleFilterRequest } from '../../src/schedule/schedule';
import type { ScheduledTimeOff } from '../../src/time-off/time-off';
import {
  type RequestContext,
  refuse,
  refuseBecause,
  requestedRange,
  successEnvelope,
} from '../handlers';
import { bookForAdmin, visibleCrew, visibleCrewWithIds } from '../people/administrators';
import { mustHaveRight } from '../people/rights';
import { filterPeople } from '../people/status-board';
import { daysOffOf } from '../time-off/admin';
import { dayIn, midnightWallClock } from '../wall-clock';
import type { PlannedShift } from './planned-shift';
import { shiftRecord } from './records';
import type { Roster } from './roster';
import { templateIdsByPerson } from './templates';
import { userIdOf } from './usual';

export const schedulerSection = 'SCHEDULES_VISUALSCHEDULER';
export const shiftGoneText = {
  en: 'This shift no longer exists. Someone else has changed it.',
  es: 'Este turno ya no existe. Alguien lo ha cambiado.',
};

/**
 * Pass `draftId` if the user plans with drafts. 0 means the published shift, which must not have a
 * draft.
 */
export function shiftFor(
  context: RequestContext,
  id: number,
  draftId?: number,
): { shift: PlannedShift; person: Person } {
  const { roster } = bookForAdmin(context);
  const shift =
    (draftId === undefined ? roster.find(id) : roster.drafts.find(id, draftId)) ??
    refuseBecause(context, shiftGoneText);
  const person =
    visibleCrew(context).find(({ weid }) => weid === shift.weid) ??
    refuse(serviceStatusCodes.USER_NOT_FOUND);
  return { shift, person };
}

/** Either the roster with the published shifts, or the drafts, which include them. */
type Plan = Pick<Roster, 'shiftsBetween'>;

function filterOf(
  context: RequestContext,
  plan: Plan,
  { SelectedTemplateIDs, SelectedCheckBoxItems: data }: ScheduleFilterRequest,
): (person: Person) => boolean {
  const { book } = context;
  const selectedTemplates = new Set(SelectedTemplateIDs);
  const templateIds = selectedTemplates.size > 0 ? templateIdsByPerson(book) : undefined;
  const selectedDay = data ? dayIn(data.selectedDate) : book.today;
  const isWeek = data?.scheduleView === 'WEEK_VIEW';
  const from = isWeek ? weekStart(selectedDay) : selectedDay;
  const to = isWeek ? addDays(from, 6) : selectedDay;
  const checks = {
    scheduled: (person: Person) => plan.shiftsBetween(person, from, to).length > 0,
    unscheduled: (person: Person) => plan.shiftsBetween(person, from, to).length === 0,
    timeOff: (person: Person) =>
      book.timeOff
        .daysOffBetween(person, from, to)
        .some(({ status }) => status === 'approved' || status === 'requested'),
  };
  return (person) =>
    (!templateIds || selectedTemplates.has(templateIds.get(person.weid) ?? -1)) &&
    (data?.checkBoxItems ?? []).every((item) => checks[item](person));
}

export function listEmployees(
  context: RequestContext,
  plan: Plan,
  filter: ScheduleFilterRequest,
): Person[] {
  mustHaveRight(context, schedulerSection, 'view');
  return filterPeople(
    context,
    {
      UserSearchString: '',
      EmployeeStatuses: filter.SelectedEmploymentStatuses,
      LLDetailIDs: filter.SelectedOrganizationIDs,
      CustomFilterIDs: filter.SelectedCustomFilter ? [filter.SelectedCustomFilter] : [],
    },
    visibleCrew(context),
  ).filter(filterOf(context, plan, filter));
}

interface PeopleInRange {
  RangeStartDate: WallClock;
  RangeEndDate: WallClock;
  EmployeeUserIDList: readonly number[];
}
export function listShifts(
  context: RequestContext,
  plan: Plan,
  { RangeStartDate, RangeEndDate, EmployeeUserIDList }: PeopleInRange,
) {
  mustHaveRight(context, schedulerSection, 'view');
  const [from, to] = requestedRange(context, RangeStartDate, RangeEndDate);
  return {
    WorkerScheduleList: visibleCrewWithIds(context, EmployeeUserIDList).flatMap((person) =>
      plan
        .shiftsBetween(person, addDays(from, -1), to)
        .filter(({ end }) => end > midnightWallClock(from))
        .map((shift) => shiftRecord(shift, person, context.book)),
    ),
  };
}
export function listScheduledTime(
  context: RequestContext,
  plan: Plan,
  { RangeStartDate, RangeEndDate, EmployeeUserIDList }: PeopleInRange,
) {
  mustHaveRight(context, schedulerSection, 'view');
  const range = requestedRange(context, RangeStartDate, RangeEndDate);
  return {
    ScheduledTimeList: visibleCrewWithIds(context, EmployeeUserIDList).map((person) => ({
      UserID: userIdOf(person),
      Seconds: sumBy(plan.shiftsBetween(person, ...range), context.book.roster.paidSecondsOf),
    })),
  };
}
export function byDay(requests: readonly ScheduledTimeOff[]): TimeOffByDay {
  const days = Object.values(groupBy(requests, ({ StartDateTime }) => dayIn(StartDateTime)));
  const byType = (ofDay: readonly ScheduledTimeOff[]) =>
    Object.values(groupBy(ofDay, ({ PayTypeID }) => PayTypeID));
  return {
    ...successEnvelope,
    TimeOffRequests: days.map((ofDay) => ({
      PayTypeRequests: byType(ofDay).map((Requests) => ({ Requests })),
    })),
  };
}
export function listDaysOff(
  context: RequestContext,
  ids: readonly number[],
  rangeStart: WallClock,
  rangeEnd: WallClock,
): TimeOffByDay {
  const range = requestedRange(context, rangeStart, rangeEnd);
  return byDay(
    visibleCrewWithIds(context, ids).flatMap((person) => daysOffOf(person, context, ...range)),
  );
}
