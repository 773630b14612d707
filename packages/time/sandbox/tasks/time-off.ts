import type { Person } from '@vandrel/sandbox/world';
import { lowerCase, sumBy, upperFirst } from 'es-toolkit';
import { serviceStatusCodes } from '../../src/codes/codes';
import type { TaskOperations } from '../../src/tasks/tasks';
import { unlimitedBalance } from '../../src/time-off/time-off';
import { dayInWords } from '../days-in-words';
import {
  type RequestContext,
  refuse,
  requestedRange,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { payOut } from '../pay-adjustments/own';
import { nameOfUser, visiblePeople, visiblePerson } from '../people/administrators';
import { hasRight, mustHaveRight } from '../people/rights';
import { isClosed, isLocked, timeUserOf } from '../settings';
import { isPending, type StoredDayOff, type StoredRequest } from '../time-off/book';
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
  context: RequestContext,
  id: number,
): { request: StoredRequest; person: Person } {
  for (const person of visiblePeople(context)) {
    const request = context.book.timeOff.requestsOf(person).find((one) => one.id === id);
    if (request) return { request, person };
  }
  return refuseAsDecided();
}
/** True if the employee has withdrawn the day before it was decided. */
const wasWithdrawn = ({ status, decided }: StoredDayOff) =>
  status === 'CancellationApproved' && !decided;

function requestDetailsOf(
  { id, type, days, note, submitted }: StoredRequest,
  person: Person,
  language: 'en' | 'es',
) {
  const remainingDays = days.filter((day) => !wasWithdrawn(day));
  return {
    ...successEnvelope,
    ...nameAndNumberOf(person),
    RequestID: id,
    RequestStatus: statusOfAll(remainingDays.length > 0 ? remainingDays : days),
    PayTypeId: type.id,
    PayTypeName: type.name[language],
    EmployeeNote: note || null,
    DateTimeSubmitted: submitted,
    RequestedHours: sumBy(days, ({ seconds }) => seconds) / hour,
  };
}

export const timeOffTaskHandlers: Handlers = {
  'ADMIN.TIMEOFF.GET_REQUEST': ({ timeOffRequestID, customerId }, context) => {
    mustBeOwnCompany(context, customerId);
    const { request, person } = requestFor(context, timeOffRequestID);
    const { type, days } = request;
    const { book, language } = context;
    const balance = book.timeOff.balance(person, type, book.today);
    const at = ({ day, start }: StoredDayOff) => `${day}T${start}:00`;
    return {
      ...requestDetailsOf(request, person, language),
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
        IsDeleted: wasWithdrawn(day),
      })),
    };
  },
  'ADMIN.TIMEOFF.GET_BUYOUT_REQUEST': ({ timeOffRequestID, customerId }, context) => {
    mustBeOwnCompany(context, customerId);
    const { request, person } = requestFor(context, timeOffRequestID);
    const [day] = request.days as [StoredDayOff];
    const { AvailableBuyoutBalance } = buyoutOf(person, context.book, request.type);
    return {
      ...requestDetailsOf(request, person, context.language),
      TimeOffRequestDetailID: day.id,
      // The balance already excludes the requested hours, so they are added again.
      AvailableBuyoutBalance: (AvailableBuyoutBalance! + (isPending(day) ? day.seconds : 0)) / hour,
      ActionedBy: day.decided?.by ?? '',
      ManagerNote: day.managerNote ?? null,
    };
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_PROJECTED_TIME_OFF_BALANCES': (
    { TLRUserID, PayTypeID, AsOfDate },
    context,
  ) => {
    const type =
      timeOffTypes.find(({ id }) => id === PayTypeID) ?? refuse(serviceStatusCodes.INVALID_REQUEST);
    return {
      ...successEnvelope,
      ProjectedBalance: context.book.timeOff.balance(
        visiblePerson(context, TLRUserID),
        type,
        dayIn(AsOfDate),
      ),
    };
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.GET_OTHER_PEOPLE_TIME_OFF_REQUESTS': (
    { StartDateTime, EndDateTime },
    context,
  ) => {
    const [from, to] = requestedRange(context, StartDateTime, EndDateTime);
    return {
      ...successEnvelope,
      ApprovedTimeOffRequests: visiblePeople(context).flatMap((person) => {
        const daysOff = context.book.timeOff
          .daysOffBetween(person, from, to)
          .filter(({ status }) => status === 'approved');
        if (daysOff.length === 0) return [];
        const firstDay = daysOff[0]!;
        const lastDay = daysOff.at(-1)!;
        return {
          ...context.book.nameOf(person),
          PayTypeName: firstDay.name[context.language],
          StartDateTime: firstDay.start,
          EndDateTime: lastDay.end,
        };
      }),
    };
  },
  'ADMIN.TIMEOFF.DECIDE_REQUEST': ({ TimeOffRequestID, Days, MgrNotes }, context) => {
    mustHaveRight(context, 'TIMEOFF_REQUEST', 'edit');
    const { request, person } = requestFor(context, TimeOffRequestID);
    const decisions = Days.map(({ TimeOffRequestDetailID, IsApproved }) => {
      const day = request.days.find(({ id }) => id === TimeOffRequestDetailID);
      return day && isPending(day) ? { day, IsApproved } : refuseAsDecided();
    });
    if (decisions.length === 0) refuseAsDecided();
    const approvedDays = decisions.flatMap(({ day, IsApproved }) => (IsApproved ? day : []));
    const timeUser = timeUserOf(person, context.book);
    if (approvedDays.some(({ day }) => isClosed(day, timeUser)))
      refuse(serviceStatusCodes.CANNOT_EDIT_CLOSED_TIMECARD);
    const canEditLocked = hasRight(context, 'CANEDITLOCKEDTIMECARDS', 'edit');
    if (!canEditLocked && approvedDays.some(({ day }) => isLocked(day, timeUser)))
      refuse(serviceStatusCodes.CANNOT_EDIT_LOCKED_TIMECARD);
    const days = approvedDays.filter(({ status }) => status === 'Requested');
    if (
      !request.isBuyout &&
      days.length > 0 &&
      firstShortfallOf(person, context.book, { type: request.type, days })
    )
      refuse(serviceStatusCodes.TIME_OFF_REQUEST_EXCEEDED_MAX_NEGATIVE);
    for (const { day, IsApproved } of decisions) {
      const prefix = day.status === 'CancellationRequested' ? 'Cancellation' : '';
      day.status = `${prefix}${IsApproved ? 'Approved' : 'Denied'}`;
      day.managerNote = MgrNotes || day.managerNote;
      day.decided = { by: nameOfUser(context.user), on: new Date(context.book.now).toISOString() };
    }
    if (request.isBuyout && days.length > 0) payOut(person, request, context);
    const lines = decisions.map(
      ({ day }) => `${dayInWords(day.day)}: ${upperFirst(lowerCase(day.status))}`,
    );
    const text = [...lines, MgrNotes].filter(Boolean).join('\n');
    context.book.world.send({
      to: person.email,
      subject: 'Your time-off request was reviewed',
      text,
    });
    return successEnvelope;
  },
};
