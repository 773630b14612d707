import { addDays, type Day, daysBetween } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import { groupBy, sortBy, sumBy } from 'es-toolkit';
import { serviceStatusCodes } from '../../src/codes/codes';
import type { DraftOperations } from '../../src/schedule/advanced';
import {
  Refusal,
  type RequestContext,
  refuse,
  refuseBecause,
  requestedRange,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import {
  canSeePay,
  visibleCrewWithIds,
  visiblePeople,
  visiblePerson,
} from '../people/administrators';
import { mustHaveRight } from '../people/rights';
import { daysOffOf } from '../time-off/admin';
import { dayIn, overlap } from '../wall-clock';
import { plannedConflicts } from './conflicts';
import { userGroupsOf } from './needs';
import { notify } from './notices';
import { wageOf } from './own';
import type { NewShift, PlannedShift } from './planned-shift';
import {
  byDay,
  listDaysOff,
  listEmployees,
  listScheduledTime,
  listShifts,
  schedulerSection,
  shiftFor,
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
  <Params, Answer>(handle: (params: Params, context: RequestContext) => Answer) =>
  (params: Params, context: RequestContext) => {
    try {
      return handle(params, context);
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
  context: RequestContext,
  shifts: readonly PersonShift[],
  days: number,
): NewShift[] {
  const { roster, timeOff } = context.book;
  const copies = shifts.flatMap(({ person, shift }) => {
    const day = addDays(dayIn(shift.start), days);
    const copy = copyOf(shift, person, day, roster);
    const otherShifts = roster.drafts.shiftsBetween(person, addDays(day, -1), dayIn(copy.end));
    const isBusy = timeOff.isAway(person, day) || otherShifts.some((one) => overlap(one, copy));
    return isBusy ? [] : copy;
  });
  for (const copy of copies) mustBePossible(context, copy);
  return copies;
}

export function publish(
  context: RequestContext,
  drafts: readonly PlannedShift[],
  people: readonly Person[],
  range: readonly [from: Day, to: Day],
): void {
  for (const draft of drafts) mustBePossible(context, draft);
  for (const draft of drafts) context.book.roster.drafts.publish(draft);
  notify(people, context.book, ...range);
}

export const draftHandlers: TimeHandlers<DraftOperations> = {
  'ADMIN.SCHEDULE.GET_EMPLOYEE_LIST': (filter, context) => {
    const { laborLevels, nameOf, roster } = context.book;
    const groups = userGroupsOf(context.book).filter(({ ID }) =>
      filter.SelectedUserGroupIDs?.includes(ID),
    );
    const people = listEmployees(context, roster.drafts, filter);
    return {
      EmployeeList: people
        .filter((person) => groups.length === 0 || groups.some((group) => group.has(person)))
        .map((person) => ({
          ...nameOf(person),
          ...sandboxOnly({ HomeOrgDisplayName: laborLevels.homeOf(person).DetailName }),
        })),
    };
  },
  GET_WORKER_SCHEDULE_WITH_DRAFTS: (params, context) =>
    listShifts(context, context.book.roster.drafts, params),
  'ADMIN.SCHEDULE.GET_WORKER_SCHEDULED_TIME_WITH_DRAFTS': (params, context) =>
    listScheduledTime(context, context.book.roster.drafts, params),
  'ADMIN.SCHEDULE.GET_PEOPLE_SCHEDULE_CONFLICTS': (
    { DateRangeStart, DateRangeEnd, SelectedUserIDs },
    context,
  ) => {
    mustHaveRight(context, schedulerSection, 'view');
    const range = requestedRange(context, DateRangeStart, DateRangeEnd);
    return {
      ShiftConflictList: visibleCrewWithIds(context, SelectedUserIDs).flatMap((person) =>
        plannedConflicts(person, context.book, range),
      ),
    };
  },
  'ADMIN.SCHEDULE.GET_RANGE_HAS_DRAFT_WORKER_SHIFTS': (
    { RangeStartDate, RangeEndDate, UserIds },
    context,
  ) => {
    mustHaveRight(context, schedulerSection, 'view');
    const drafts = context.book.roster.drafts.draftsOf(
      visibleCrewWithIds(context, UserIds),
      ...requestedRange(context, RangeStartDate, RangeEndDate),
    );
    return { HasDrafts: drafts.length > 0 };
  },
  'ADMIN.SCHEDULE.GET_WORKER_SCHEDULE_COUNT': (
    { RangeStartDate, RangeEndDate, UserIds },
    context,
  ) => {
    mustHaveRight(context, schedulerSection, 'view');
    const range = requestedRange(context, RangeStartDate, RangeEndDate);
    return {
      ShiftCount: sumBy(
        visibleCrewWithIds(context, UserIds),
        (person) => context.book.roster.drafts.shiftsBetween(person, ...range).length,
      ),
    };
  },
  GETTIMEOFFREQUESTS: ({ UserIDs, StartDate, EndDate }, context) =>
    listDaysOff(context, UserIDs, StartDate, EndDate),
  GETUPCOMINGTIMEOFFREQUESTS: (
    { Cursor = '0', PageSize = usualPage, DirectReportsOnly = false },
    context,
  ) => {
    const { person: reader, book } = context;
    const isListed = ({ unit }: Person) => !DirectReportsOnly || !reader || unit === reader.unit;
    const team = visiblePeople(context).filter((one) => one !== reader && isListed(one));
    const lastDay = addDays(book.today, daysAhead);
    const daysOff = team
      .flatMap((one) => daysOffOf(one, context, book.today, lastDay))
      .filter(({ IsBuyoutRequest }) => !IsBuyoutRequest);
    const sortedDaysOff = sortBy(daysOff, ['StartDateTime', 'LastName']);
    const from = Number(Cursor);
    const to = from + PageSize;
    return {
      ...byDay(sortedDaysOff.slice(from, to)),
      ...sandboxOnly({ Cursor: to < sortedDaysOff.length ? `${to}` : undefined }),
    };
  },
  'ADMIN.SCHEDULE.GET_WAGE_ESTIMATES': (
    { RangeStartDate, RangeEndDate, EmployeeUserIDList },
    context,
  ) => {
    mustHaveRight(context, schedulerSection, 'view');
    if (!canSeePay(context)) refuse(serviceStatusCodes.ACCESS_DENIED);
    const { roster } = context.book;
    const range = requestedRange(context, RangeStartDate, RangeEndDate);
    const hourlyPeople = visibleCrewWithIds(context, EmployeeUserIDList).filter(
      ({ pay }) => pay.type === 'hourly' && pay.rate,
    );
    return {
      WageEstimates: hourlyPeople.flatMap((person) => {
        const shifts = roster.drafts.shiftsBetween(person, ...range);
        const shiftsByDay = groupBy(shifts, ({ start }) => dayIn(start));
        return Object.entries(shiftsByDay).map(([day, shiftsOfDay]) => ({
          UserID: userIdOf(person),
          Day: day,
          Amount: wageOf(person, sumBy(shiftsOfDay, roster.paidSecondsOf)),
        }));
      }),
    };
  },

  'ADMIN.SCHEDULE.DELETE_PEOPLE_SHIFT': ({ ScheduleId, ScheduleDraftId }, context) => {
    mustHaveRight(context, schedulerSection, 'delete');
    const { shift, person } = shiftFor(context, ScheduleId, ScheduleDraftId);
    context.book.roster.drafts.remove(shift);
    // A deleted shift doesn't need to be published, so the employee is notified at once.
    notify([person], context.book, dayIn(shift.start), dayIn(shift.start));
    return successEnvelope;
  },
  'ADMIN.SCHEDULE.DELETE_MULTIPLE_PEOPLE_SHIFTS': ({ UserIDs, StartDate, EndDate }, context) => {
    mustHaveRight(context, schedulerSection, 'delete');
    const { drafts } = context.book.roster;
    const range = requestedRange(context, StartDate, EndDate);
    const people = visibleCrewWithIds(context, UserIDs);
    for (const person of people)
      for (const shift of drafts.shiftsBetween(person, ...range)) drafts.remove(shift);
    notify(people, context.book, ...range);
    return successEnvelope;
  },
  'ADMIN.SCHEDULE.COPY_PEOPLE_SHIFT_TO_MULTIPLE': (
    { ScheduleId, ScheduleDraftId, CopyStartDate, EmployeeUserIDList },
    context,
  ) => {
    mustHaveRight(context, schedulerSection, 'add');
    const { roster } = context.book;
    const { shift } = shiftFor(context, ScheduleId, ScheduleDraftId);
    const day = dayIn(CopyStartDate);
    // An employee who already has the same shift gets no copy.
    const isNew = (copy: NewShift, person: Person) =>
      !roster.drafts
        .shiftsBetween(person, day, day)
        .some(({ start, end }) => start === copy.start && end === copy.end);
    const copies = EmployeeUserIDList.flatMap((id) => {
      const person = visiblePerson(context, id);
      const copy = copyOf(shift, person, day, roster);
      return isNew(copy, person) ? copy : [];
    });
    for (const copy of copies) mustBePossible(context, copy);
    for (const copy of copies) roster.drafts.save(copy);
    return successEnvelope;
  },
  'ADMIN.SCHEDULE.COPY_PEOPLE_SCHEDULES': (params, context) => {
    mustHaveRight(context, schedulerSection, 'add');
    const from = dayIn(params.existingScheduleStartDate);
    const to = dayIn(params.newCopyStartDate);
    const people = visibleCrewWithIds(context, params.filteredEmployees);
    const lastDay = addDays(from, params.numberOfDays - 1);
    const shifts = people.flatMap((person) =>
      context.book.roster.drafts
        .shiftsBetween(person, from, lastDay)
        .map((shift) => ({ person, shift })),
    );
    if (shifts.length === 0) refuseBecause(context, nothingToCopyText);
    const copies = copiesOf(context, shifts, daysBetween(from, to));
    if (copies.length === 0) refuseBecause(context, everybodyBusy);
    for (const copy of copies) context.book.roster.drafts.save(copy);
    return successEnvelope;
  },
  'ADMIN.SCHEDULE.PUBLISH_DRAFTED_WORKER_SCHEDULES': withRefusalMessage(
    ({ RangeStartDate, RangeEndDate, EmployeeUserIDList }, context) => {
      mustHaveRight(context, schedulerSection, 'edit');
      const range = requestedRange(context, RangeStartDate, RangeEndDate);
      const people = visibleCrewWithIds(context, EmployeeUserIDList);
      publish(context, context.book.roster.drafts.draftsOf(people, ...range), people, range);
      return successEnvelope;
    },
  ),
};
