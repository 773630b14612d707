import { type Day, daysFrom } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import { groupBy, sortBy, sumBy, uniq } from 'es-toolkit';
import { statusCodes } from '../../src/codes/codes';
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
  decline,
  type RequestContext,
  rangeAsked,
  refuse,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { payOut } from '../pay-adjustments/own';
import { nameOfUser, personFor } from '../people/administrators';
import { mustHave } from '../people/rights';
import { filterPeople } from '../people/status-board';
import { worksOn } from '../schedules/usual';
import { closedDayText, isShut, payPeriodOn, timeUserOf } from '../settings';
import { refuseAsDecided } from '../tasks/answers';
import { requestFor } from '../tasks/time-off';
import { after, dayIn, midnight, timeOfDay } from '../wall-clock';
import { type KeptDay, type KeptRequest, statusOf } from './book';
import { enteredDaysOff } from './entered-days-off';
import { blackoutDays, holidays } from './holidays';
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
function daysAsked(who: RequestContext, first: WallClock, last: WallClock): [Day, Day] {
  const from = dayIn(first);
  const to = dayIn(last);
  return from <= to ? [from, to] : decline(who, texts.days);
}

// ---- what there is

export function daysOffOf(
  person: Person,
  { book, language }: RequestContext,
  from: Day,
  to: Day,
): ScheduledTimeOff[] {
  const typed = enteredDaysOff(book);
  return book.timeOff.requestsOf(person).flatMap(({ id, type, isBuyout, days }) =>
    days
      .filter((one) => from <= one.day && one.day <= to && isOpen(one))
      .map((one) => ({
        ...book.nameOf(person),
        TimeOffRequestID: id,
        TimeOffRequestDetailID: one.id,
        PayTypeID: type.id,
        PayTypeName: type.name[language],
        StatusType: typed.has(one.id) ? 'NonWork' : one.status,
        IsBuyoutRequest: isBuyout,
        StartDateTime: `${one.day}T${one.start}:00`,
        EndDateTime: after(`${one.day}T${one.start}:00`, one.seconds / 60),
        DurationSeconds: one.seconds,
      })),
  );
}

const { Requested, Approved } = requestStatusIds;
const shownAs: Partial<Record<DayOffStatus, number>> = {
  Requested,
  CancellationRequested: Requested,
  Approved,
  CancellationDenied: Approved,
};
const isAmong = (wanted: readonly (number | undefined)[] | undefined, id: number | undefined) =>
  !wanted?.length || wanted.includes(id);

function peopleIn(
  who: RequestContext,
  filter: TimeOffFilter | null | undefined,
  customFilter = 0,
): readonly Person[] {
  mustHave(who, 'TIMEOFF_REQUEST', 'view');
  const CustomFilterIDs = customFilter ? [customFilter] : [];
  return filterPeople(who, {
    UserSearchString: '',
    LLDetailIDs: filter?.SelectedOrganizationIDs,
    CustomFilterIDs,
  });
}

const calendar = 'ADMIN.TIMEOFF.ADMINCALENDAR.GET_ADMIN_CALENDAR_DATA';
function calendarOf(
  who: RequestContext,
  { FromDate, ToDate, Filter }: AdminTimeOffOperations[typeof calendar]['params'],
) {
  const [from, to] = daysAsked(who, FromDate, ToDate);
  const days = peopleIn(who, Filter, Filter?.selectedCustomFilterID)
    .flatMap((person) => daysOffOf(person, who, from, to))
    .filter((one) => isAmong(Filter?.SelectedTimeOffTypeIDs, one.PayTypeID))
    .filter((one) => isAmong(Filter?.SelectedRequestStatusIDs, shownAs[one.StatusType!]));
  return Object.entries(
    groupBy(sortBy(days, ['StartDateTime']), ({ StartDateTime }) => dayIn(StartDateTime)),
  );
}
const isTyped = ({ days }: KeptRequest, who: RequestContext) =>
  enteredDaysOff(who.book).has(days[0]!.id);

const aboutRequest = (
  request: KeptRequest,
  person: Person,
  who: RequestContext,
): PersonsTimeOffRequest => {
  const { PayTypeID, EmpNotes = '', ...record } = requestOf(request, who);
  return {
    ...who.book.nameOf(person),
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
  who: RequestContext,
  people: readonly Person[],
  [from, to]: readonly [Day, Day],
  isAsked: (request: KeptRequest) => boolean,
) {
  const found = people.flatMap((person) =>
    who.book.timeOff
      .requestsOf(person)
      .filter(
        (request) =>
          request.days[0]!.day <= to &&
          request.days.at(-1)!.day >= from &&
          !isTyped(request, who) &&
          isAsked(request),
      )
      .map((request) => aboutRequest(request, person, who)),
  );
  return sortBy(found, ['DateTimeSubmitted', 'TimeOffRequestID']);
}

const statusIds: Partial<Record<TimeOffStatus, number>> = {
  ...requestStatusIds,
  CancellationPartiallyApproved: requestStatusIds.PartiallyApproved,
};

// ---- what administrators enter

export const typeFor = (who: RequestContext, person: Person, day: Day, id: number): TimeOffType =>
  who.book.timeOff.typesOf(person, day).find((type) => type.id === id) ?? decline(who, texts.type);

/** Returns the reasons why an employee can't have these days off. */
function faultsIn(
  who: RequestContext,
  person: Person,
  type: TimeOffType,
  days: readonly Omit<KeptDay, 'id' | 'status'>[],
  of?: KeptRequest,
) {
  const { book } = who;
  const locks = timeUserOf(person, book);
  if (days.some(({ day }) => isShut(day, locks, true))) return [closedDayText[who.language]];
  const instead = of?.type === type ? of.days.filter((day) => statusOf(day) === 'approved') : [];
  const short = firstShortfallOf(person, book, { type, days: [...days], instead }, false);
  return short ? [withDayAndHours(texts.balance, who, short.day, short.missing)] : [];
}
/** True if the day off is approved or requested. */
const isOpen = (day: KeptDay) => statusOf(day) === 'approved' || statusOf(day) === 'requested';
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
  [calendar]: (asked, who) => {
    const [from, to] = daysAsked(who, asked.FromDate, asked.ToDate);
    const PayTypeNames = timeOffTypes.map(({ name }) => name[who.language]);
    return {
      ...successEnvelope,
      TimeOffRequests: calendarOf(who, asked).map(([day, requests]) => ({
        PayTypeRequests: Object.values(groupBy(requests, ({ PayTypeID }) => PayTypeID)).map(
          (Requests) => ({
            PayTypeGroupKey: midnight(day),
            Requests,
          }),
        ),
      })),
      ...sandboxOnly({
        BlackOutDates: blackoutDays(from, to).map((day) => ({ Date: midnight(day), PayTypeNames })),
        Holidays: holidays(from, to).map(({ day, name }) => ({
          Date: midnight(day),
          Name: name[who.language],
        })),
      }),
    };
  },
  'ADMIN.TIMEOFF.GET_ADMIN_CALENDAR_MOBILE_INDICATORS': (asked, who) => ({
    value: calendarOf(who, asked).map(([day, requests]) => ({
      Date: midnight(day),
      StatusTypes: uniq(requests.map(({ StatusType }) => StatusType)),
    })),
  }),
  'ADMIN.TIMEOFF.PENDINGTIMEOFF.GET_ADMIN_PENDING_TIMEOFF_REQUEST': (
    { FromDate, ToDate },
    who,
  ) => ({
    ...successEnvelope,
    PendingTORs: requestsOf(
      who,
      peopleIn(who, null),
      daysAsked(who, FromDate, ToDate),
      ({ days }) => days.some(({ status }) => /Requested$/.test(status)),
    ),
  }),
  'ADMIN.TIMEOFF.GET_TIMEOFF_REQUESTS': ({ FromDate, ToDate, Pagination, Filter }, who) => {
    const all = requestsOf(
      who,
      peopleIn(who, Filter, Filter?.SelectedCustomFilterID),
      daysAsked(who, FromDate, ToDate),
      ({ type, days }) =>
        isAmong(Filter?.SelectedTimeOffTypeIDs, type.id) &&
        isAmong(Filter?.SelectedRequestStatusIDs, statusIds[statusOfAll(days)]),
    );
    const { CurrentPageNumber, ItemsPerPage } = Pagination ?? {
      CurrentPageNumber: 1,
      ItemsPerPage: all.length,
    };
    const Requests = all.slice(
      (CurrentPageNumber - 1) * ItemsPerPage,
      CurrentPageNumber * ItemsPerPage,
    );
    return { ...successEnvelope, Requests };
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.GET_EMPLOYEE_TIME_OFF_REQUESTS': (
    { userIDs, startDate, endDate },
    who,
  ) => {
    mustHave(who, 'TIMEOFF_REQUEST', 'view');
    const people = userIDs.map((id) => personFor(who, id));
    return {
      ...successEnvelope,
      Requests: requestsOf(who, people, daysAsked(who, startDate, endDate), () => true),
    };
  },

  'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.SCHEDULE_TIME_OFF_REQUESTS': (
    { TLRUserId, PayTypeID, MgrNotes, AddTimeOffRequestsItem },
    who,
  ) => {
    mustHave(who, 'TIMEOFF_REQUEST', 'edit');
    const person = personFor(who, TLRUserId);
    const { timeOff, now } = who.book;
    const decided = { by: nameOfUser(who.user), on: new Date(now).toISOString() };
    const days = sortBy(
      AddTimeOffRequestsItem.map(({ TimeOffRequestedDate, HoursPerDay }) => ({
        day: dayIn(TimeOffRequestedDate),
        start: timeOfDay(TimeOffRequestedDate),
        seconds: Math.round(HoursPerDay * hour),
        managerNote: MgrNotes,
        decided,
      })),
      ['day'],
    );
    const isEachOnce = uniq(days.map(({ day }) => day)).length === days.length;
    if (days.length === 0 || !isEachOnce || !days.every(({ day }) => isDay(day)))
      decline(who, texts.days);
    if (!AddTimeOffRequestsItem.every(({ HoursPerDay }) => isWithinDay(HoursPerDay)))
      decline(who, texts.hours);
    const type = typeFor(who, person, days[0]!.day, PayTypeID);
    const Messages = faultsIn(who, person, type, days);
    if (Messages.length === 0)
      timeOff.ask(person, { type, isBuyout: false, note: '', days }, 'Approved');
    return { ...successEnvelope, Messages };
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.ADD_BUYOUT_REQUEST': (asked, who) => {
    mustHave(who, 'TIMEOFF_REQUEST', 'edit');
    const { book } = who;
    const person = personFor(who, asked.TLRUserId);
    const type = typeFor(who, person, book.today, asked.PayTypeID);
    if (
      !type.canBePaidOut ||
      policyIdsOf(type, person, book).TimeOffPolicyDetailID !== asked.TimeOffPolicyDetailID
    )
      refuse(statusCodes.INVALID_REQUEST);
    const { FromDate, ToDate } = payPeriodOn(book.today, book);
    const payDay = dayIn(asked.BuyoutEffectiveDate);
    if (![FromDate, ToDate].some((one) => one?.startsWith(payDay)))
      return { ...successEnvelope, Messages: [texts.period[who.language]] };
    const seconds = Math.round(asked.BuyoutHours * hour);
    const most = buyoutOf(person, book, type).AvailableBuyoutBalance;
    if (!(seconds > 0 && seconds <= most!))
      return {
        ...successEnvelope,
        Messages: [withDayAndHours(texts.buyout, who, book.today, most!)],
      };
    const decided = { by: nameOfUser(who.user), on: new Date(book.now).toISOString() };
    const day = { day: payDay, start: '00:00', seconds, managerNote: asked.MgrNotes, decided };
    payOut(
      person,
      book.timeOff.ask(person, { type, isBuyout: true, note: '', days: [day] }, 'Approved'),
      who,
    );
    return { ...successEnvelope, Messages: [] };
  },
  'ADMIN.TIMEOFF.EDIT_REQUEST': (
    { TimeOffRequestID, PayTypeID, FromDate, ToDate, HoursPerDay, MgrNotes },
    who,
  ) => {
    mustHave(who, 'TIMEOFF_REQUEST', 'edit');
    const { book } = who;
    const { request, person } = requestFor(who, TimeOffRequestID);
    const before = new Map(request.days.filter((one) => isOpen(one)).map((one) => [one.day, one]));
    if (request.isBuyout || before.size === 0) refuseAsDecided();
    if (HoursPerDay !== undefined && !isWithinDay(HoursPerDay)) decline(who, texts.hours);
    if (!isDay(FromDate) || !isDay(ToDate)) decline(who, texts.days);
    const [from, to] = rangeAsked(who, FromDate, ToDate);
    const isWorkday = (day: Day) =>
      worksOn(person, book.company, day) && holidays(day, day).length === 0;
    const former = [...before.keys()].sort();
    const isMoved = from !== former[0] || to !== former.at(-1);
    const [first] = request.days as [KeptDay];
    const status = [...before.values()].some((one) => one.status === 'Requested')
      ? 'Requested'
      : 'Approved';
    const longest = Math.max(...[...before.values()].map(({ seconds }) => seconds));
    const days = daysFrom(from, to)
      .filter((day) => before.has(day) || (isMoved && isWorkday(day)))
      .map((day) => ({
        ...(before.get(day) ?? {
          day,
          id: book.newId(),
          start: first.start,
          status,
          seconds: longest,
        }),
        ...(HoursPerDay !== undefined && { seconds: Math.round(HoursPerDay * hour) }),
        managerNote: MgrNotes,
      }));
    if (days.length === 0) decline(who, texts.free);
    const type = typeFor(who, person, from, PayTypeID);
    const [fault] = faultsIn(who, person, type, days, request);
    if (fault) refuse(statusCodes.INVALID_REQUEST, fault);
    Object.assign(request, { type, days });
    // The employee gets the new list of days, as some previous days off may be workdays again.
    const text = [...days.map(({ day }) => dayInWords(day)), MgrNotes].filter(Boolean).join('\n');
    book.world.send({ to: person.email, subject: 'Your time off was changed', text });
    return successEnvelope;
  },
};
