import { type Day, daysFrom } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import { groupBy, sortBy, sumBy, uniq } from 'es-toolkit';
import { serviceStatusCodes } from '../../src/codes/codes';
import type { WallClock } from '../../src/records/records';
import type {
  AdminTimeOffOperations,
  PersonsTimeOffRequest,
  ScheduledTimeOff,
  TimeOffFilter,
  TimeOffStatus,
} from '../../src/time-off/time-off';
import { type DayOffStatus, requestStatusIds } from '../../src/time-off-status/time-off-status';
import { dayInWords } from '../days-in-words';
import {
  type RequestContext,
  refuse,
  refuseBecause,
  requestedRange,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { payOut } from '../pay-adjustments/own';
import { nameOfUser, visiblePerson } from '../people/administrators';
import { mustHaveRight } from '../people/rights';
import { filterPeople } from '../people/status-board';
import { worksOn } from '../schedules/usual';
import { closedDayText, isClosed, payPeriodOn, timeUserOf } from '../settings';
import { refuseAsDecided } from '../tasks/answers';
import { requestFor } from '../tasks/time-off';
import { addMinutes, dayIn, midnightWallClock, timeOfDay } from '../wall-clock';
import { isPending, type StoredDayOff, type StoredRequest, statusOf } from './book';
import { enteredDaysOff } from './entered-days-off';
import { blackoutDaysBetween, holidaysBetween } from './holidays';
import { type TimeOffType, timeOffTypes } from './ledger';
import {
  buyoutOf,
  firstShortfallOf,
  policyIdsOf,
  requestOf,
  statusOfAll,
  withDayAndHours,
} from './own';

const hour = 3600;
const texts = {
  type: {
    en: 'This type of time off isn’t part of their policy.',
    es: 'Su política no incluye este tipo de tiempo libre.',
  },
  hours: {
    en: 'Enter hours above 0 and up to 24 for each day.',
    es: 'Ingrese más de 0 y como máximo 24 horas por día.',
  },
  days: { en: 'Choose the first and last day.', es: 'Elija un primer y un último día.' },
  free: { en: 'They don’t work on any of these days.', es: 'No trabaja en ninguno de esos días.' },
  balance: {
    en: 'They’d be {hours} hours short on {day}.',
    es: 'El {day} le faltarían {hours} horas.',
  },
  buyout: {
    en: 'At most {hours} hours can be paid out.',
    es: 'Se le pueden pagar {hours} horas como máximo.',
  },
  period: {
    en: 'Choose the first or last day of the pay period.',
    es: 'Páguelo el primer o el último día del período de pago.',
  },
} as const;

export const isDay = (text: string): boolean =>
  /^\d{4}-\d\d-\d\d$/.test(text) && !Number.isNaN(Date.parse(text));
/**
 * Returns the range of a request. Unlike in other lists, it may be several years long, as there are
 * few requests.
 */
function requestedDays(
  context: RequestContext,
  startDate: WallClock,
  endDate: WallClock,
): [Day, Day] {
  const from = dayIn(startDate);
  const to = dayIn(endDate);
  return from <= to ? [from, to] : refuseBecause(context, texts.days);
}

// ---- what there is

export function daysOffOf(
  person: Person,
  { book, language }: RequestContext,
  from: Day,
  to: Day,
): ScheduledTimeOff[] {
  const isListed = (dayOff: StoredDayOff) =>
    from <= dayOff.day && dayOff.day <= to && isStillOff(dayOff);
  return book.timeOff.requestsOf(person).flatMap(({ id, type, isBuyout, days }) =>
    days.filter(isListed).map((dayOff) => {
      const start = `${dayOff.day}T${dayOff.start}:00`;
      return {
        ...book.nameOf(person),
        TimeOffRequestID: id,
        TimeOffRequestDetailID: dayOff.id,
        PayTypeID: type.id,
        PayTypeName: type.name[language],
        StatusType: enteredDaysOff(book).has(dayOff.id) ? 'NonWork' : dayOff.status,
        IsBuyoutRequest: isBuyout,
        StartDateTime: start,
        EndDateTime: addMinutes(start, dayOff.seconds / 60),
        DurationSeconds: dayOff.seconds,
      };
    }),
  );
}

const { Requested, Approved } = requestStatusIds;
const calendarStatusIds: Partial<Record<DayOffStatus, number>> = {
  Requested,
  CancellationRequested: Requested,
  Approved,
  CancellationDenied: Approved,
};
const isAmong = (wanted: readonly (number | undefined)[] | undefined, id: number | undefined) =>
  !wanted?.length || wanted.includes(id);

function filteredPeople(
  context: RequestContext,
  filter: TimeOffFilter | null | undefined,
  customFilter = 0,
): readonly Person[] {
  mustHaveRight(context, 'TIMEOFF_REQUEST', 'view');
  const CustomFilterIDs = customFilter ? [customFilter] : [];
  return filterPeople(context, {
    UserSearchString: '',
    LLDetailIDs: filter?.SelectedOrganizationIDs,
    CustomFilterIDs,
  });
}

const calendar = 'ADMIN.TIMEOFF.ADMINCALENDAR.GET_ADMIN_CALENDAR_DATA';
function calendarOf(
  context: RequestContext,
  { FromDate, ToDate, Filter }: AdminTimeOffOperations[typeof calendar]['params'],
) {
  const [from, to] = requestedDays(context, FromDate, ToDate);
  const people = filteredPeople(context, Filter, Filter?.selectedCustomFilterID);
  const daysOff = people
    .flatMap((person) => daysOffOf(person, context, from, to))
    .filter(({ PayTypeID }) => isAmong(Filter?.SelectedTimeOffTypeIDs, PayTypeID))
    .filter(({ StatusType }) =>
      isAmong(Filter?.SelectedRequestStatusIDs, calendarStatusIds[StatusType!]),
    );
  const sortedDaysOff = sortBy(daysOff, ['StartDateTime']);
  return Object.entries(groupBy(sortedDaysOff, ({ StartDateTime }) => dayIn(StartDateTime)));
}
const isEnteredInTimeCard = ({ days }: StoredRequest, context: RequestContext) =>
  enteredDaysOff(context.book).has(days[0]!.id);

const requestRecordOf = (
  request: StoredRequest,
  person: Person,
  context: RequestContext,
): PersonsTimeOffRequest => {
  const { PayTypeID, EmpNotes = '', ...record } = requestOf(request, context);
  return {
    ...context.book.nameOf(person),
    TimeOffRequestID: record.TimeOffRequestID,
    PayTypeName: record.PayTypeName,
    StatusType: statusOfAll(request.days),
    IsBuyoutRequest: record.IsBuyoutRequest,
    StartDateTime: record.StartDateTime,
    EndDateTime: record.EndDateTime,
    DateTimeSubmitted: record.DateTimeSubmitted,
    EmpNotes,
    ...sandboxOnly({ PayTypeID }),
    DurationSeconds: sumBy(request.days, ({ seconds }) => seconds),
  };
};

function requestsOf(
  context: RequestContext,
  people: readonly Person[],
  [from, to]: readonly [Day, Day],
  isIncluded: (request: StoredRequest) => boolean,
) {
  const isInRange = ({ days }: StoredRequest) => days[0]!.day <= to && days.at(-1)!.day >= from;
  const records = people.flatMap((person) =>
    context.book.timeOff
      .requestsOf(person)
      .filter(isInRange)
      .filter((request) => !isEnteredInTimeCard(request, context) && isIncluded(request))
      .map((request) => requestRecordOf(request, person, context)),
  );
  return sortBy(records, ['DateTimeSubmitted', 'TimeOffRequestID']);
}

const statusIds: Partial<Record<TimeOffStatus, number>> = {
  ...requestStatusIds,
  CancellationPartiallyApproved: requestStatusIds.PartiallyApproved,
};

// ---- what administrators enter

export const typeFor = (
  context: RequestContext,
  person: Person,
  day: Day,
  id: number,
): TimeOffType =>
  context.book.timeOff.typesOf(person, day).find((type) => type.id === id) ??
  refuseBecause(context, texts.type);

/** Returns the reasons why an employee can't have these days off. */
function reasonsAgainst(
  context: RequestContext,
  person: Person,
  type: TimeOffType,
  days: readonly Omit<StoredDayOff, 'id' | 'status'>[],
  changedRequest?: StoredRequest,
) {
  const { book } = context;
  const timeUser = timeUserOf(person, book);
  if (days.some(({ day }) => isClosed(day, timeUser))) return [closedDayText[context.language]];
  const returnedDays =
    changedRequest?.type === type
      ? changedRequest.days.filter((day) => statusOf(day) === 'approved')
      : [];
  const shortfall = firstShortfallOf(person, book, { type, days: [...days], returnedDays });
  return shortfall
    ? [withDayAndHours(texts.balance, context, shortfall.day, shortfall.missing)]
    : [];
}
/** True if the day off is approved or requested. */
const isStillOff = (day: StoredDayOff) =>
  statusOf(day) === 'approved' || statusOf(day) === 'requested';
const isWithinDay = (hours: number) => hours > 0 && hours <= 24;

type Mine = Pick<
  AdminTimeOffOperations,
  | typeof calendar
  | 'ADMIN.TIMEOFF.GET_ADMIN_CALENDAR_MOBILE_INDICATORS'
  | 'ADMIN.TIMEOFF.PENDINGTIMEOFF.GET_ADMIN_PENDING_TIMEOFF_REQUEST'
  | 'ADMIN.TIMEOFF.GET_TIMEOFF_REQUESTS'
  | 'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.GET_EMPLOYEE_TIME_OFF_REQUESTS'
  | 'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.SCHEDULE_TIME_OFF_REQUESTS'
  | 'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.ADD_BUYOUT_REQUEST'
  | 'ADMIN.TIMEOFF.EDIT_REQUEST'
>;

export const adminTimeOffHandlers: TimeHandlers<Mine> = {
  [calendar]: (params, context) => {
    const [from, to] = requestedDays(context, params.FromDate, params.ToDate);
    const PayTypeNames = timeOffTypes.map(({ name }) => name[context.language]);
    return {
      ...successEnvelope,
      TimeOffRequests: calendarOf(context, params).map(([day, daysOff]) => {
        const byType = Object.values(groupBy(daysOff, ({ PayTypeID }) => PayTypeID));
        return {
          PayTypeRequests: byType.map((Requests) => ({
            PayTypeGroupKey: midnightWallClock(day),
            Requests,
          })),
        };
      }),
      ...sandboxOnly({
        BlackOutDates: blackoutDaysBetween(from, to).map((day) => ({
          Date: midnightWallClock(day),
          PayTypeNames,
        })),
        Holidays: holidaysBetween(from, to).map(({ day, name }) => ({
          Date: midnightWallClock(day),
          Name: name[context.language],
        })),
      }),
    };
  },
  'ADMIN.TIMEOFF.GET_ADMIN_CALENDAR_MOBILE_INDICATORS': (params, context) => ({
    value: calendarOf(context, params).map(([day, requests]) => ({
      Date: midnightWallClock(day),
      StatusTypes: uniq(requests.map(({ StatusType }) => StatusType)),
    })),
  }),
  'ADMIN.TIMEOFF.PENDINGTIMEOFF.GET_ADMIN_PENDING_TIMEOFF_REQUEST': (
    { FromDate, ToDate },
    context,
  ) => ({
    ...successEnvelope,
    PendingTORs: requestsOf(
      context,
      filteredPeople(context, null),
      requestedDays(context, FromDate, ToDate),
      ({ days }) => days.some(isPending),
    ),
  }),
  'ADMIN.TIMEOFF.GET_TIMEOFF_REQUESTS': ({ FromDate, ToDate, Pagination, Filter }, context) => {
    const requests = requestsOf(
      context,
      filteredPeople(context, Filter, Filter?.SelectedCustomFilterID),
      requestedDays(context, FromDate, ToDate),
      ({ type, days }) =>
        isAmong(Filter?.SelectedTimeOffTypeIDs, type.id) &&
        isAmong(Filter?.SelectedRequestStatusIDs, statusIds[statusOfAll(days)]),
    );
    if (!Pagination) return { ...successEnvelope, Requests: requests };
    const { CurrentPageNumber, ItemsPerPage } = Pagination;
    const start = (CurrentPageNumber - 1) * ItemsPerPage;
    return { ...successEnvelope, Requests: requests.slice(start, start + ItemsPerPage) };
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.GET_EMPLOYEE_TIME_OFF_REQUESTS': (
    { userIDs, startDate, endDate },
    context,
  ) => {
    mustHaveRight(context, 'TIMEOFF_REQUEST', 'view');
    const people = userIDs.map((id) => visiblePerson(context, id));
    return {
      ...successEnvelope,
      Requests: requestsOf(context, people, requestedDays(context, startDate, endDate), () => true),
    };
  },

  'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.SCHEDULE_TIME_OFF_REQUESTS': (
    { TLRUserId, PayTypeID, MgrNotes, AddTimeOffRequestsItem },
    context,
  ) => {
    mustHaveRight(context, 'TIMEOFF_REQUEST', 'edit');
    const person = visiblePerson(context, TLRUserId);
    const { timeOff, now } = context.book;
    const decided = { by: nameOfUser(context.user), on: new Date(now).toISOString() };
    const newDays = AddTimeOffRequestsItem.map(({ TimeOffRequestedDate, HoursPerDay }) => ({
      day: dayIn(TimeOffRequestedDate),
      start: timeOfDay(TimeOffRequestedDate),
      seconds: Math.round(HoursPerDay * hour),
      managerNote: MgrNotes,
      decided,
    }));
    const days = sortBy(newDays, ['day']);
    const hasDuplicates = uniq(days.map(({ day }) => day)).length < days.length;
    if (days.length === 0 || hasDuplicates || !days.every(({ day }) => isDay(day)))
      refuseBecause(context, texts.days);
    if (!AddTimeOffRequestsItem.every(({ HoursPerDay }) => isWithinDay(HoursPerDay)))
      refuseBecause(context, texts.hours);
    const type = typeFor(context, person, days[0]!.day, PayTypeID);
    const Messages = reasonsAgainst(context, person, type, days);
    if (Messages.length === 0)
      timeOff.addRequest(person, { type, isBuyout: false, note: '', days }, 'Approved');
    return { ...successEnvelope, Messages };
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.ADD_BUYOUT_REQUEST': (params, context) => {
    mustHaveRight(context, 'TIMEOFF_REQUEST', 'edit');
    const { book } = context;
    const person = visiblePerson(context, params.TLRUserId);
    const type = typeFor(context, person, book.today, params.PayTypeID);
    const { TimeOffPolicyDetailID } = policyIdsOf(type, person, book);
    if (!type.canBePaidOut || params.TimeOffPolicyDetailID !== TimeOffPolicyDetailID)
      refuse(serviceStatusCodes.INVALID_REQUEST);
    const { FromDate, ToDate } = payPeriodOn(book.today, book);
    const payDay = dayIn(params.BuyoutEffectiveDate);
    if (payDay !== dayIn(FromDate) && payDay !== dayIn(ToDate))
      return { ...successEnvelope, Messages: [texts.period[context.language]] };
    const seconds = Math.round(params.BuyoutHours * hour);
    const mostSeconds = buyoutOf(person, book, type).AvailableBuyoutBalance!;
    if (!(seconds > 0 && seconds <= mostSeconds))
      return {
        ...successEnvelope,
        Messages: [withDayAndHours(texts.buyout, context, book.today, mostSeconds)],
      };
    const decided = { by: nameOfUser(context.user), on: new Date(book.now).toISOString() };
    const day = { day: payDay, start: '00:00', seconds, managerNote: params.MgrNotes, decided };
    const payout = { type, isBuyout: true, note: '', days: [day] };
    payOut(person, book.timeOff.addRequest(person, payout, 'Approved'), context);
    return { ...successEnvelope, Messages: [] };
  },
  'ADMIN.TIMEOFF.EDIT_REQUEST': (
    { TimeOffRequestID, PayTypeID, FromDate, ToDate, HoursPerDay, MgrNotes },
    context,
  ) => {
    mustHaveRight(context, 'TIMEOFF_REQUEST', 'edit');
    const { book } = context;
    const { request, person } = requestFor(context, TimeOffRequestID);
    const formerDays = request.days.filter(isStillOff);
    if (request.isBuyout || formerDays.length === 0) refuseAsDecided();
    if (HoursPerDay !== undefined && !isWithinDay(HoursPerDay)) refuseBecause(context, texts.hours);
    if (!isDay(FromDate) || !isDay(ToDate)) refuseBecause(context, texts.days);
    const [from, to] = requestedRange(context, FromDate, ToDate);
    const isWorkday = (day: Day) =>
      worksOn(person, book.company, day) && holidaysBetween(day, day).length === 0;
    const formerDates = formerDays.map(({ day }) => day).sort();
    const isMoved = from !== formerDates[0] || to !== formerDates.at(-1);
    const isRequested = formerDays.some(({ status }) => status === 'Requested');
    const newDay = {
      start: request.days[0]!.start,
      status: isRequested ? 'Requested' : 'Approved',
      seconds: Math.max(...formerDays.map(({ seconds }) => seconds)),
    } as const;
    const changes = {
      ...(HoursPerDay !== undefined && { seconds: Math.round(HoursPerDay * hour) }),
      managerNote: MgrNotes,
    };
    const days = daysFrom(from, to)
      .filter((day) => formerDates.includes(day) || (isMoved && isWorkday(day)))
      .map((day) => {
        const formerDay = formerDays.findLast((one) => one.day === day);
        return { ...(formerDay ?? { ...newDay, day, id: book.newId() }), ...changes };
      });
    if (days.length === 0) refuseBecause(context, texts.free);
    const type = typeFor(context, person, from, PayTypeID);
    const [reason] = reasonsAgainst(context, person, type, days, request);
    if (reason) refuse(serviceStatusCodes.INVALID_REQUEST, reason);
    Object.assign(request, { type, days });
    // The employee gets the new list of days, as some previous days off may be workdays again.
    const lines = [...days.map(({ day }) => dayInWords(day)), MgrNotes];
    const text = lines.filter(Boolean).join('\n');
    book.world.send({ to: person.email, subject: 'Your time off was changed', text });
    return successEnvelope;
  },
};
