import { addDays, type Day, weekStart } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { groupBy, sumBy } from 'es-toolkit';
import { statusCodes } from '../../src/codes/codes';
import type { WallClock } from '../../src/records/records';
import type { TimeOffByDay } from '../../src/schedule/advanced';
import type { ScheduleFilterRequest } from '../../src/schedule/schedule';
import type { ScheduledTimeOff } from '../../src/time-off/time-off';
import { decline, type RequestContext, rangeAsked, refuse, successEnvelope } from '../handlers';
import { bookForAdmin, crewFor, crewWith } from '../people/administrators';
import { mustHave } from '../people/rights';
import { filterPeople } from '../people/status-board';
import { daysOffOf } from '../time-off/admin';
import { dayIn, midnight } from '../wall-clock';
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
  who: RequestContext,
  id: number,
  draftId?: number,
): { shift: PlannedShift; person: Person } {
  const { roster } = bookForAdmin(who);
  const shift =
    (draftId === undefined ? roster.find(id) : roster.drafts.find(id, draftId)) ??
    decline(who, shiftGoneText);
  const person =
    crewFor(who).find(({ weid }) => weid === shift.weid) ?? refuse(statusCodes.USER_NOT_FOUND);
  return { shift, person };
}

/** Either the published shifts, or those with drafts. */
type Plan = Pick<Roster, 'between'>;

function isListed(
  who: RequestContext,
  plan: Plan,
  { SelectedTemplateIDs, SelectedCheckBoxItems: data }: ScheduleFilterRequest,
): (person: Person) => boolean {
  const { book } = who;
  const templates = new Set(SelectedTemplateIDs);
  const followed = templates.size > 0 ? templateIdsByPerson(book) : undefined;
  const shown = data ? dayIn(data.selectedDate) : book.today;
  const [from, to]: [Day, Day] =
    data?.scheduleView === 'WEEK_VIEW'
      ? [weekStart(shown), addDays(weekStart(shown), 6)]
      : [shown, shown];
  const checks = {
    scheduled: (person: Person) => plan.between(person, from, to).length > 0,
    unscheduled: (person: Person) => plan.between(person, from, to).length === 0,
    timeOff: (person: Person) =>
      book.timeOff
        .daysOffBetween(person, from, to)
        .some(({ status }) => status === 'approved' || status === 'requested'),
  };
  return (person) =>
    (!followed || templates.has(followed.get(person.weid) ?? -1)) &&
    (data?.checkBoxItems ?? []).every((item) => checks[item](person));
}

export function employeesListed(
  who: RequestContext,
  plan: Plan,
  filter: ScheduleFilterRequest,
): Person[] {
  mustHave(who, schedulerSection, 'view');
  return filterPeople(
    who,
    {
      UserSearchString: '',
      EmployeeStatuses: filter.SelectedEmploymentStatuses,
      LLDetailIDs: filter.SelectedOrganizationIDs,
      CustomFilterIDs: filter.SelectedCustomFilter ? [filter.SelectedCustomFilter] : [],
    },
    crewFor(who),
  ).filter(isListed(who, plan, filter));
}

interface PeopleInRange {
  RangeStartDate: WallClock;
  RangeEndDate: WallClock;
  EmployeeUserIDList: readonly number[];
}
export function shiftsAsked(
  who: RequestContext,
  plan: Plan,
  { RangeStartDate, RangeEndDate, EmployeeUserIDList }: PeopleInRange,
) {
  mustHave(who, schedulerSection, 'view');
  const [from, to] = rangeAsked(who, RangeStartDate, RangeEndDate);
  return {
    WorkerScheduleList: crewWith(who, EmployeeUserIDList).flatMap((person) =>
      plan
        .between(person, addDays(from, -1), to)
        .filter(({ end }) => end > midnight(from))
        .map((shift) => shiftRecord(shift, person, who.book)),
    ),
  };
}
export function hoursAsked(
  who: RequestContext,
  plan: Plan,
  { RangeStartDate, RangeEndDate, EmployeeUserIDList }: PeopleInRange,
) {
  mustHave(who, schedulerSection, 'view');
  const range = rangeAsked(who, RangeStartDate, RangeEndDate);
  return {
    ScheduledTimeList: crewWith(who, EmployeeUserIDList).map((person) => ({
      UserID: userIdOf(person),
      Seconds: sumBy(plan.between(person, ...range), who.book.roster.paidOf),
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
export function daysOffAsked(
  who: RequestContext,
  ids: readonly number[],
  first: WallClock,
  last: WallClock,
): TimeOffByDay {
  const range = rangeAsked(who, first, last);
  return byDay(crewWith(who, ids).flatMap((person) => daysOffOf(person, who, ...range)));
}
