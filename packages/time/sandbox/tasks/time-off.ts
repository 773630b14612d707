import type { Person } from '@vandrel/sandbox/world';
import { lowerCase, sumBy, upperFirst } from 'es-toolkit';
import { statusCodes } from '../../src/codes/codes';
import type { TaskOperations } from '../../src/tasks/tasks';
import { unlimitedBalance } from '../../src/time-off/time-off';
import { dayInWords } from '../days-in-words';
import {
  type RequestContext,
  rangeAsked,
  refuse,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { payOut } from '../pay-adjustments/own';
import { nameOfUser, peopleFor, personFor } from '../people/administrators';
import { may, mustHave } from '../people/rights';
import { isShut, timeUserOf } from '../settings';
import type { KeptDay, KeptRequest } from '../time-off/book';
import { timeOffTypes } from '../time-off/ledger';
import { buyoutOf, firstShortfallOf, statusOfAll } from '../time-off/own';
import { dayIn } from '../wall-clock';
import { mustBeOwnCompany, nameAndNumberOf, refuseAsDecided } from './answers';

const hour = 3600;
type Handlers = TimeHandlers<{
  [Name in keyof TaskOperations as Name extends `ADMIN.TIMEOFF${string}`
    ? Name
    : never]: TaskOperations[Name];
}>;

export function requestFor(
  who: RequestContext,
  id: number,
): { request: KeptRequest; person: Person } {
  for (const person of peopleFor(who)) {
    const request = who.book.timeOff.requestsOf(person).find((one) => one.id === id);
    if (request) return { request, person };
  }
  return refuseAsDecided();
}
/** True if the employee has withdrawn the day before it was decided. */
const isDeleted = ({ status, decided }: KeptDay) => status === 'CancellationApproved' && !decided;
const waits = ({ status }: KeptDay) => status === 'Requested' || status === 'CancellationRequested';

function aboutRequest(
  { id, type, days, note, submitted }: KeptRequest,
  person: Person,
  language: 'en' | 'es',
) {
  const left = days.filter((day) => !isDeleted(day));
  return {
    ...successEnvelope,
    ...nameAndNumberOf(person),
    RequestID: id,
    RequestStatus: statusOfAll(left.length > 0 ? left : days),
    PayTypeId: type.id,
    PayTypeName: type.name[language],
    EmployeeNote: note || null,
    DateTimeSubmitted: submitted,
    RequestedHours: sumBy(days, ({ seconds }) => seconds) / hour,
  };
}

export const timeOffTaskHandlers: Handlers = {
  'ADMIN.TIMEOFF.GET_REQUEST': ({ timeOffRequestID, customerId }, who) => {
    mustBeOwnCompany(who, customerId);
    const { request, person } = requestFor(who, timeOffRequestID);
    const { type, days } = request;
    const { book, language } = who;
    const balance = book.timeOff.balance(person, type, book.today, false);
    const at = ({ day, start }: KeptDay) => `${day}T${start}:00`;
    return {
      ...aboutRequest(request, person, language),
      StartDateTime: at(days[0]!),
      EndDateTime: at(days.at(-1)!),
      AvailableTimeOffBalance: balance === unlimitedBalance ? null : balance / hour,
      TimeOffRequestDetails: days.map((day) => ({
        TimeOffRequestDetailID: day.id,
        StartDateTime: at(day),
        DetailStatus: day.status,
        ActionedBy: day.decided?.by ?? '',
        ActionedOn: day.decided?.on ?? '',
        ActionedByEmpIdentifier: '',
        MgrNotes: day.managerNote ?? null,
        IsDeleted: isDeleted(day),
      })),
    };
  },
  'ADMIN.TIMEOFF.GET_BUYOUT_REQUEST': ({ timeOffRequestID, customerId }, who) => {
    mustBeOwnCompany(who, customerId);
    const { request, person } = requestFor(who, timeOffRequestID);
    const [day] = request.days as [KeptDay];
    const { AvailableBuyoutBalance } = buyoutOf(person, who.book, request.type);
    return {
      ...aboutRequest(request, person, who.language),
      TimeOffRequestDetailID: day.id,
      // The balance already excludes the requested hours, so they are added again.
      AvailableBuyoutBalance: (AvailableBuyoutBalance! + (waits(day) ? day.seconds : 0)) / hour,
      ActionedBy: day.decided?.by ?? '',
      ManagerNote: day.managerNote ?? null,
    };
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_PROJECTED_TIME_OFF_BALANCES': (
    { TLRUserID, PayTypeID, AsOfDate },
    who,
  ) => {
    const type =
      timeOffTypes.find(({ id }) => id === PayTypeID) ?? refuse(statusCodes.INVALID_REQUEST);
    return {
      ...successEnvelope,
      ProjectedBalance: who.book.timeOff.balance(
        personFor(who, TLRUserID),
        type,
        dayIn(AsOfDate),
        false,
      ),
    };
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.GET_OTHER_PEOPLE_TIME_OFF_REQUESTS': (
    { StartDateTime, EndDateTime },
    who,
  ) => {
    const [from, to] = rangeAsked(who, StartDateTime, EndDateTime);
    return {
      ...successEnvelope,
      ApprovedTimeOffRequests: peopleFor(who).flatMap((person) => {
        const off = who.book.timeOff
          .daysOffBetween(person, from, to)
          .filter(({ status }) => status === 'approved');
        if (off.length === 0) return [];
        const first = off[0]!;
        const last = off.at(-1)!;
        return {
          ...who.book.nameOf(person),
          PayTypeName: first.name[who.language],
          StartDateTime: first.start,
          EndDateTime: last.end,
        };
      }),
    };
  },
  'ADMIN.TIMEOFF.DECIDE_REQUEST': ({ TimeOffRequestID, Days, MgrNotes }, who) => {
    mustHave(who, 'TIMEOFF_REQUEST', 'edit');
    const { request, person } = requestFor(who, TimeOffRequestID);
    const decided = Days.map(({ TimeOffRequestDetailID, IsApproved }) => {
      const day = request.days.find(({ id }) => id === TimeOffRequestDetailID);
      return day && waits(day) ? { day, IsApproved } : refuseAsDecided();
    });
    if (decided.length === 0) refuseAsDecided();
    const agreed = decided.flatMap(({ day, IsApproved }) => (IsApproved ? day : []));
    const locks = timeUserOf(person, who.book);
    if (agreed.some(({ day }) => isShut(day, locks, true)))
      refuse(statusCodes.CANNOT_EDIT_CLOSED_TIMECARD);
    const mayEditLocked = may(who, 'CANEDITLOCKEDTIMECARDS', 'edit');
    if (agreed.some(({ day }) => isShut(day, locks, mayEditLocked)))
      refuse(statusCodes.CANNOT_EDIT_LOCKED_TIMECARD);
    const days = agreed.filter(({ status }) => status === 'Requested');
    if (
      !request.isBuyout &&
      days.length > 0 &&
      firstShortfallOf(person, who.book, { type: request.type, days }, false)
    )
      refuse(statusCodes.TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE);
    for (const { day, IsApproved } of decided) {
      const prefix = day.status === 'CancellationRequested' ? 'Cancellation' : '';
      day.status = `${prefix}${IsApproved ? 'Approved' : 'Denied'}`;
      day.managerNote = MgrNotes || day.managerNote;
      day.decided = { by: nameOfUser(who.user), on: new Date(who.book.now).toISOString() };
    }
    if (request.isBuyout && days.length > 0) payOut(person, request, who);
    const lines = decided.map(
      ({ day }) => `${dayInWords(day.day)}: ${upperFirst(lowerCase(day.status))}`,
    );
    const text = [...lines, MgrNotes].filter(Boolean).join('\n');
    who.book.world.send({ to: person.email, subject: 'Your time-off request was reviewed', text });
    return successEnvelope;
  },
};
