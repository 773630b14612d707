import { addDays, type Day, daysBetween } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import { groupBy, sortBy, sumBy } from 'es-toolkit';
import { statusCodes } from '../../src/codes/codes';
import type { DraftOperations } from '../../src/schedule/advanced';
import {
  decline,
  Refusal,
  type RequestContext,
  rangeAsked,
  refuse,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { canSeePay, crewWith, peopleFor, personFor } from '../people/administrators';
import { mustHave } from '../people/rights';
import { daysOffOf } from '../time-off/admin';
import { dayIn, overlap } from '../wall-clock';
import { plannedConflicts } from './conflicts';
import { userGroupsOf } from './needs';
import { notify } from './notices';
import { wageOf } from './own';
import type { NewShift, PlannedShift } from './planned-shift';
import {
  byDay,
  daysOffAsked,
  employeesListed,
  hoursAsked,
  schedulerSection,
  shiftFor,
  shiftsAsked,
} from './schedule-queries';
import { copyOf, mustBePossible } from './shifts';
import { userIdOf } from './usual';

export const nothingToCopyText = { en: 'There’s nothing to copy.', es: 'No hay nada que copiar.' };
const everybodyBusy = {
  en: 'Everyone is already working or off then.',
  es: 'Todos trabajan ya esos días, o están libres.',
};
const daysAhead = 28;
const usualPage = 25;

/** These operations also send the reason for a refusal in `Message`. */
export const withRefusalMessage =
  <Params, Answer>(handle: (params: Params, who: RequestContext) => Answer) =>
  (params: Params, who: RequestContext) => {
    try {
      return handle(params, who);
    } catch (refusal) {
      if (!(refusal instanceof Refusal)) throw refusal;
      return { Success: false, ...refusal, Message: refusal.Value };
    }
  };

export interface PersonShift {
  person: Person;
  shift: PlannedShift;
}
/** Copies shifts to a later day. Employees who are off or already work at that time get no copy. */
export function copiesOf(
  who: RequestContext,
  shifts: readonly PersonShift[],
  days: number,
): NewShift[] {
  const { roster, timeOff } = who.book;
  const copies = shifts.flatMap(({ person, shift }) => {
    const copy = copyOf(shift, person, addDays(dayIn(shift.start), days), roster);
    const others = roster.drafts.between(person, addDays(dayIn(copy.start), -1), dayIn(copy.end));
    return timeOff.isAway(person, dayIn(copy.start)) || others.some((one) => overlap(one, copy))
      ? []
      : copy;
  });
  for (const copy of copies) mustBePossible(who, copy);
  return copies;
}

export function publish(
  who: RequestContext,
  drafts: readonly PlannedShift[],
  people: readonly Person[],
  range: readonly [from: Day, to: Day],
): void {
  for (const draft of drafts) mustBePossible(who, draft);
  for (const draft of drafts) who.book.roster.drafts.publish(draft);
  notify(people, who.book, ...range);
}

export const draftHandlers: TimeHandlers<DraftOperations> = {
  'ADMIN.SCHEDULE.GET_EMPLOYEE_LIST': (filter, who) => {
    const { laborLevels, nameOf, roster } = who.book;
    const groups = userGroupsOf(who.book).filter(({ ID }) =>
      filter.SelectedUserGroupIDs?.includes(ID),
    );
    const people = employeesListed(who, roster.drafts, filter);
    return {
      EmployeeList: people
        .filter((person) => groups.length === 0 || groups.some((group) => group.has(person)))
        .map((person) => ({
          ...nameOf(person),
          ...sandboxOnly({ HomeOrgDisplayName: laborLevels.homeOf(person).DetailName }),
        })),
    };
  },
  GET_WORKER_SCHEDULE_WITH_DRAFTS: (asked, who) => shiftsAsked(who, who.book.roster.drafts, asked),
  'ADMIN.SCHEDULE.GET_WORKER_SCHEDULED_TIME_WITH_DRAFTS': (asked, who) =>
    hoursAsked(who, who.book.roster.drafts, asked),
  'ADMIN.SCHEDULE.GET_PEOPLE_SCHEDULE_CONFLICTS': (
    { DateRangeStart, DateRangeEnd, SelectedUserIDs },
    who,
  ) => {
    mustHave(who, schedulerSection, 'view');
    const range = rangeAsked(who, DateRangeStart, DateRangeEnd);
    return {
      ShiftConflictList: crewWith(who, SelectedUserIDs).flatMap((person) =>
        plannedConflicts(person, who.book, range),
      ),
    };
  },
  'ADMIN.SCHEDULE.GET_RANGE_HAS_DRAFT_WORKER_SHIFTS': (
    { RangeStartDate, RangeEndDate, UserIds },
    who,
  ) => {
    mustHave(who, schedulerSection, 'view');
    const drafts = who.book.roster.drafts.draftsOf(
      crewWith(who, UserIds),
      ...rangeAsked(who, RangeStartDate, RangeEndDate),
    );
    return { HasDrafts: drafts.length > 0 };
  },
  'ADMIN.SCHEDULE.GET_WORKER_SCHEDULE_COUNT': ({ RangeStartDate, RangeEndDate, UserIds }, who) => {
    mustHave(who, schedulerSection, 'view');
    const range = rangeAsked(who, RangeStartDate, RangeEndDate);
    return {
      ShiftCount: sumBy(
        crewWith(who, UserIds),
        (person) => who.book.roster.drafts.between(person, ...range).length,
      ),
    };
  },
  GETTIMEOFFREQUESTS: ({ UserIDs, StartDate, EndDate }, who) =>
    daysOffAsked(who, UserIDs, StartDate, EndDate),
  GETUPCOMINGTIMEOFFREQUESTS: (
    { Cursor = '0', PageSize = usualPage, DirectReportsOnly = false },
    who,
  ) => {
    const { person: own, book } = who;
    const reportsTo = ({ unit }: Person) => !DirectReportsOnly || !own || unit === own.unit;
    const team = peopleFor(who).filter((one) => one !== own && reportsTo(one));
    const daysOff = team.flatMap((one) =>
      daysOffOf(one, who, book.today, addDays(book.today, daysAhead)),
    );
    const sorted = sortBy(
      daysOff.filter(({ IsBuyoutRequest }) => !IsBuyoutRequest),
      ['StartDateTime', 'LastName'],
    );
    const from = Number(Cursor);
    const to = from + PageSize;
    return {
      ...byDay(sorted.slice(from, to)),
      ...sandboxOnly({ Cursor: to < sorted.length ? `${to}` : undefined }),
    };
  },
  'ADMIN.SCHEDULE.GET_WAGE_ESTIMATES': (
    { RangeStartDate, RangeEndDate, EmployeeUserIDList },
    who,
  ) => {
    mustHave(who, schedulerSection, 'view');
    if (!canSeePay(who)) refuse(statusCodes.ACCESS_DENIED);
    const { roster } = who.book;
    const range = rangeAsked(who, RangeStartDate, RangeEndDate);
    const paid = crewWith(who, EmployeeUserIDList).filter(
      ({ pay }) => pay.type === 'hourly' && pay.rate,
    );
    return {
      WageEstimates: paid.flatMap((person) =>
        Object.entries(
          groupBy(roster.drafts.between(person, ...range), ({ start }) => dayIn(start)),
        ).map(([day, shifts]) => ({
          UserID: userIdOf(person),
          Day: day,
          Amount: wageOf(person, sumBy(shifts, roster.paidOf)),
        })),
      ),
    };
  },

  'ADMIN.SCHEDULE.DELETE_PEOPLE_SHIFT': ({ ScheduleId, ScheduleDraftId }, who) => {
    mustHave(who, schedulerSection, 'delete');
    const { shift, person } = shiftFor(who, ScheduleId, ScheduleDraftId);
    who.book.roster.drafts.remove(shift);
    // A deleted shift doesn't need to be published, so the employee is notified at once.
    notify([person], who.book, dayIn(shift.start), dayIn(shift.start));
    return successEnvelope;
  },
  'ADMIN.SCHEDULE.DELETE_MULTIPLE_PEOPLE_SHIFTS': ({ UserIDs, StartDate, EndDate }, who) => {
    mustHave(who, schedulerSection, 'delete');
    const { drafts } = who.book.roster;
    const range = rangeAsked(who, StartDate, EndDate);
    const people = crewWith(who, UserIDs);
    for (const person of people)
      for (const shift of drafts.between(person, ...range)) drafts.remove(shift);
    notify(people, who.book, ...range);
    return successEnvelope;
  },
  'ADMIN.SCHEDULE.COPY_PEOPLE_SHIFT_TO_MULTIPLE': (
    { ScheduleId, ScheduleDraftId, CopyStartDate, EmployeeUserIDList },
    who,
  ) => {
    mustHave(who, schedulerSection, 'add');
    const { roster } = who.book;
    const { shift } = shiftFor(who, ScheduleId, ScheduleDraftId);
    const day = dayIn(CopyStartDate);
    // An employee who already has the same shift gets no copy.
    const isNew = (copy: NewShift, person: Person) =>
      !roster.drafts
        .between(person, day, day)
        .some(({ start, end }) => start === copy.start && end === copy.end);
    const copies = EmployeeUserIDList.flatMap((id) => {
      const person = personFor(who, id);
      const copy = copyOf(shift, person, day, roster);
      return isNew(copy, person) ? copy : [];
    });
    for (const copy of copies) mustBePossible(who, copy);
    for (const copy of copies) roster.drafts.save(copy);
    return successEnvelope;
  },
  'ADMIN.SCHEDULE.COPY_PEOPLE_SCHEDULES': (asked, who) => {
    mustHave(who, schedulerSection, 'add');
    const from = dayIn(asked.existingScheduleStartDate);
    const to = dayIn(asked.newCopyStartDate);
    const people = crewWith(who, asked.filteredEmployees);
    const last = addDays(from, asked.numberOfDays - 1);
    const shifts = people.flatMap((person) =>
      who.book.roster.drafts.between(person, from, last).map((shift) => ({ person, shift })),
    );
    if (shifts.length === 0) decline(who, nothingToCopyText);
    const copies = copiesOf(who, shifts, daysBetween(from, to));
    if (copies.length === 0) decline(who, everybodyBusy);
    for (const copy of copies) who.book.roster.drafts.save(copy);
    return successEnvelope;
  },
  'ADMIN.SCHEDULE.PUBLISH_DRAFTED_WORKER_SCHEDULES': withRefusalMessage(
    ({ RangeStartDate, RangeEndDate, EmployeeUserIDList }, who) => {
      mustHave(who, schedulerSection, 'edit');
      const range = rangeAsked(who, RangeStartDate, RangeEndDate);
      const people = crewWith(who, EmployeeUserIDList);
      publish(who, who.book.roster.drafts.draftsOf(people, ...range), people, range);
      return successEnvelope;
    },
  ),
};
