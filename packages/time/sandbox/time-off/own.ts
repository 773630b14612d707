import { addDays, type Day, yearOf } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import { pick, sumBy, uniq } from 'es-toolkit';
import { serviceStatusCodes } from '../../src/codes/codes';
import type { AddedTimeOffRequest, TimeOffOperations } from '../../src/operations/time-off';
import type { Seconds } from '../../src/records/records';
import {
  type AdminTimeOffOperations,
  type BuyoutBalance,
  type TimeOffPolicyDetail,
  type TimeOffRequest,
  type TimeOffStatus,
  unlimitedBalance,
} from '../../src/time-off/time-off';
import type { TimeBook } from '../book';
import {
  type Localized,
  ownPersonOf,
  type RequestContext,
  refuse,
  type TimeHandlers,
} from '../handlers';
import { buyoutRateOf } from '../pay-adjustments/own';
import { visiblePeople } from '../people/administrators';
import { mustHaveRight } from '../people/rights';
import { usualStartTimeOf, workdaySeconds } from '../schedules/usual';
import { isLocked, preferenceOf, timeUserOf } from '../settings';
import { dayIn, midnightWallClock, timeOfDay } from '../wall-clock';
import { type StoredDayOff, type StoredRequest, statusOf } from './book';
import { blackoutDaysBetween } from './holidays';
import {
  type LedgerEntry,
  type LedgerLine,
  type TimeOffPolicy,
  type TimeOffType,
  timeOffTypes,
} from './ledger';

const hour = 3600;

const texts = {
  type: {
    en: 'You can’t request this type of time off.',
    es: 'No puede solicitar este tipo de tiempo libre.',
  },
  nothing: { en: 'Enter hours for at least one day.', es: 'Ingrese las horas de al menos un día.' },
  hours: { en: 'A day has 24 hours at most.', es: 'Un día tiene 24 horas como máximo.' },
  locked: {
    en: '{day} is locked because its pay has been calculated. Ask your manager to add it.',
    es: 'El {day} está bloqueado: su pago ya se calculó. Pida a su gerente que lo agregue.',
  },
  blackout: { en: 'No time off is allowed on {day}.', es: 'No se permite tiempo libre el {day}.' },
  notice: {
    en: 'It’s too late to request {day}.',
    es: 'Es demasiado tarde para solicitar el {day}.',
  },
  balance: {
    en: 'You’d be {hours} hours short on {day}. Request fewer days, or cancel others first.',
    es: 'El {day} le faltarían {hours} horas. Pida menos días o cancele otros primero.',
  },
  buyout: {
    en: 'You can’t have that many hours paid out.',
    es: 'No se le pueden pagar tantas horas.',
  },
  note: { en: 'Write a note for your manager.', es: 'Ingrese una nota para su gerente.' },
  gone: {
    en: 'This request can’t be canceled anymore.',
    es: 'Esta solicitud ya no se puede cancelar.',
  },
} as const;

/** Fills a text with a day and a number of hours. Hours are rounded up. */
export function withDayAndHours(
  text: Localized,
  { language }: RequestContext,
  day: Day,
  seconds: Seconds,
): string {
  const format = new Intl.DateTimeFormat(language === 'es' ? 'es-US' : 'en-US', {
    month: 'short',
    day: 'numeric',
    timeZone: 'UTC',
  });
  const hours = `${Math.ceil((seconds / hour) * 100) / 100}`;
  return text[language]
    .replace('{day}', format.format(new Date(`${day}T00:00:00Z`)))
    .replace('{hours}', hours);
}
const refuseWithText = (
  text: keyof typeof texts,
  context: RequestContext,
  day = context.book.today,
  seconds = 0,
): never =>
  refuse(serviceStatusCodes.INVALID_REQUEST, withDayAndHours(texts[text], context, day, seconds));

const balanceOn = (ledger: readonly LedgerEntry[], day: Day): Seconds =>
  ledger.findLast((entry) => entry.day <= day)?.balance ?? 0;

// ---- what is paid for

/** The balance that must be kept for days off, and can't be paid out. */
const keptForDaysOff = 40 * hour;
const mostPaidOut = 40 * hour;
/** Returns how much can be paid out. Without a limit in the policy, the default limits apply. */
const payableOf = (balance: Seconds, policy: TimeOffPolicy | undefined): Seconds =>
  policy?.mostPaidOut
    ? (balance * policy.mostPaidOut.percent) / 100
    : Math.min(mostPaidOut, balance - keptForDaysOff);
export function buyoutOf(person: Person, book: TimeBook, type: TimeOffType): BuyoutBalance {
  const { timeOff } = book;
  const buyoutRequests = timeOff.requestsOf(person).filter(({ isBuyout }) => isBuyout);
  const buyouts = buyoutRequests.map(({ days }) => days[0]!);
  const payableOn = (day: Day) => {
    const balance = timeOff.balance(person, type, day);
    // An unlimited balance can't be paid out.
    if (balance === unlimitedBalance) return 0;
    // Payouts that are pending or in the future aren't in the balance yet. They can't be paid out
    // again.
    const pendingBuyouts = buyouts.filter(
      (one) => statusOf(one) === 'requested' || (statusOf(one) === 'approved' && one.day > day),
    );
    const waitingSeconds = sumBy(pendingBuyouts, ({ seconds }) => seconds);
    return Math.max(0, payableOf(balance - waitingSeconds, timeOff.policyOf(person, day)));
  };
  return {
    AvailableBuyoutBalance: payableOn(book.today),
    ProjectedBuyoutBalance: payableOn(`${yearOf(book.today)}-12-31`),
    EmployeePayRate: buyoutRateOf(person, book),
  };
}

// ---- the policy

export function policyIdsOf({ id }: TimeOffType, person: Person, { timeOff, today }: TimeBook) {
  const TimeOffPolicyID = timeOff.policyOf(person, today)?.id ?? 0;
  return { TimeOffPolicyID, TimeOffPolicyDetailID: TimeOffPolicyID * 100 + id, PayTypeID: id };
}

function detailOf(
  type: TimeOffType,
  person: Person,
  { book, language }: RequestContext,
): TimeOffPolicyDetail {
  const { notice, mostNegative, canBePaidOut = false, isBalanceHidden = false } = type;
  const accrual = book.timeOff.accrualOn(person, type, book.today);
  const most = typeof accrual === 'object' ? accrual.most : 0;
  const AvailableSecs = book.timeOff.balance(person, type, book.today);
  return {
    ...policyIdsOf(type, person, book),
    PayType: { PayTypeName: type.name[language] },
    TORAllowed: true,
    AllowEEBuyout: canBePaidOut,
    BalanceCapApproaching: most > 0 && AvailableSecs > most * 0.9,
    EmpDashDisplayEnabled: accrual !== 'unlimited' && !isBalanceHidden,
    TimeOffBalance: { AvailableSecs },
    // Companies with this feature load the payout balance separately.
    ...(canBePaidOut &&
      !book.company.features.get('EXCLUDEBUYOUTBALANCES') && {
        BuyoutDetail: buyoutOf(person, book, type),
      }),
    MinRequiredDaysBeforeTOR: notice?.days ?? 0,
    RestrictTORByMinDays: notice?.isRequired ?? false,
    HideBalanceOnEmpTOR: isBalanceHidden,
    DoNotAllowTORBelowMaxNegative: mostNegative !== undefined,
    ...sandboxOnly({ MaxNegativeSecs: mostNegative ?? 0 }),
  };
}

// ---- requests

export function statusOfAll(days: readonly StoredDayOff[]): TimeOffStatus {
  const [first, ...others] = uniq(days.map(({ status }) => status));
  if (others.length === 0) return first!;
  const pendingDay = days.find(({ status }) => /Requested$/.test(status));
  if (pendingDay) return pendingDay.status;
  if (days.every((day) => statusOf(day) === 'approved')) return 'CancellationDenied';
  return days.some(({ status }) => status === 'CancellationDenied')
    ? 'CancellationPartiallyApproved'
    : 'PartiallyApproved';
}

export function requestOf(
  { id, type, isBuyout, submitted, note, days }: StoredRequest,
  { language }: Pick<RequestContext, 'language'>,
): TimeOffRequest {
  const at = ({ day, start }: StoredDayOff) => `${day}T${start}:00`;
  return {
    TimeOffRequestID: id,
    PayTypeID: type.id,
    PayTypeName: type.name[language],
    StatusType: statusOfAll(days),
    IsBuyoutRequest: isBuyout,
    StartDateTime: at(days[0]!),
    EndDateTime: at(days.at(-1)!),
    DateTimeSubmitted: submitted,
    DurationPerDaySecs: Math.round(sumBy(days, ({ seconds }) => seconds) / days.length),
    EmpNotes: note,
    GetTimeOffRequestDetails: days.map((day) => ({
      StartDateTime: at(day),
      ...sandboxOnly({ DetailStatus: day.status, MgrNotes: day.managerNote }),
    })),
  };
}

function readRequest(
  { AddTimeOffRequest: { AddTimeOffRequestItems: items, EmpNotes } }: AddedTimeOffRequest,
  context: RequestContext,
) {
  const type = context.book.timeOff
    .typesOf(ownPersonOf(context), context.book.today)
    .find(({ id }) => id === items[0]?.PayTypeID);
  if (!type || items.some(({ PayTypeID }) => PayTypeID !== type.id))
    return refuseWithText('type', context);
  const days = items.map(({ RequestedDate, HoursPerDay }) => ({
    day: dayIn(RequestedDate),
    start: timeOfDay(RequestedDate),
    seconds: Math.round(HoursPerDay * hour),
  }));
  if (!days.every(({ seconds }) => seconds > 0)) refuseWithText('nothing', context);
  return {
    type,
    days: days.sort((one, other) => (one.day < other.day ? -1 : 1)),
    note: `${EmpNotes ?? ''}`.trim().slice(0, 100),
  };
}
type NewRequest = ReturnType<typeof readRequest>;

/**
 * Returns the first day on which the balance would be below its limit. This may be a later day, for
 * which time off is already approved. `returnedDays` are days that the employee doesn't take any
 * more.
 */
export function firstShortfallOf(
  person: Person,
  { timeOff }: TimeBook,
  {
    type,
    days,
    returnedDays = [],
  }: Pick<NewRequest, 'type' | 'days'> & { returnedDays?: readonly StoredDayOff[] },
  options: { withRequested?: boolean } = {},
): { day: Day; missing: Seconds } | undefined {
  const { mostNegative } = type;
  if (mostNegative === undefined) return undefined;
  const plannedDays = timeOff
    .requestsOf(person)
    .flatMap((request) => request.days.map(({ day }) => day));
  const lastDay = [...plannedDays, ...days.map(({ day }) => day)].sort().at(-1)!;
  const additionalLines: LedgerLine[] = [
    ...days.map(({ day, seconds }): LedgerLine => ({ day, seconds: -seconds, action: 'USED' })),
    ...returnedDays.map(({ day, seconds }): LedgerLine => ({ day, seconds, action: 'USED' })),
  ];
  const ledgerBefore = timeOff.ledger(person, type, lastDay, options);
  const ledgerAfter = timeOff.ledger(person, type, lastDay, { ...options, additionalLines });
  const isShort = (day: Day) =>
    balanceOn(ledgerAfter, day) < Math.min(-mostNegative, balanceOn(ledgerBefore, day));
  const shortfall = ledgerAfter
    .filter(({ day }) => timeOff.accrualOn(person, type, day) !== 'unlimited')
    .find(({ day }) => isShort(day));
  if (!shortfall) return undefined;
  return { day: shortfall.day, missing: -mostNegative - balanceOn(ledgerAfter, shortfall.day) };
}

function checkDays(request: NewRequest, context: RequestContext) {
  const { book } = context;
  const person = ownPersonOf(context);
  const { notice } = request.type;
  const timeUser = timeUserOf(person, book);
  if (!request.note && preferenceOf(person, book.company).EmpNoteRequiredForTOR)
    refuseWithText('note', context);
  const earliestDay = notice?.isRequired ? addDays(book.today, notice.days) : '';
  for (const { day, seconds } of request.days) {
    if (seconds > 24 * hour) refuseWithText('hours', context);
    if (isLocked(day, timeUser)) refuseWithText('locked', context, day);
    if (day < earliestDay) refuseWithText('notice', context, day);
    if (blackoutDaysBetween(day, day).length > 0) refuseWithText('blackout', context, day);
  }
}

/**
 * If an employee has asked to cancel days and now requests the same days again, they keep them. No
 * new approval is needed. Returns false if it isn't the same request.
 */
function withdrawCancellation({ type, days }: NewRequest, context: RequestContext): boolean {
  const requests = context.book.timeOff
    .requestsOf(ownPersonOf(context))
    .filter((one) => one.type === type);
  const daysBeingCanceled = requests
    .flatMap((one) => one.days)
    .filter(({ status }) => status === 'CancellationRequested');
  const daysToKeep = days.flatMap(
    ({ day, seconds }) =>
      daysBeingCanceled.find((one) => one.day === day && one.seconds === seconds) ?? [],
  );
  if (daysToKeep.length === 0 || daysToKeep.length < days.length) return false;
  for (const dayOff of daysToKeep) dayOff.status = 'Approved';
  return true;
}

const visiblePersonByWeid = (context: RequestContext, weid: string): Person =>
  visiblePeople(context).find((one) => one.weid === weid) ??
  refuse(serviceStatusCodes.USER_NOT_FOUND);
const requestRecordsOf = (context: RequestContext, person: Person) =>
  context.book.timeOff
    .requestsOf(person)
    .map((request) => requestOf(request, context))
    .sort((one, other) => (one.StartDateTime! > other.StartDateTime! ? -1 : 1));

type OfOtherUser = Pick<
  AdminTimeOffOperations,
  'EMPLOYEE.PTO.GET_USER_TIME_OFF_POLICY' | 'EMPLOYEE.PTO.GET_USER_TIME_OFF_REQUESTS'
>;

export const ownTimeOffHandlers: TimeHandlers<TimeOffOperations & OfOtherUser> = {
  'EMPLOYEE.PTO.GET_USER_TIME_OFF_POLICY': ({ EmployeeWEID }, context) => {
    mustHaveRight(context, 'TIMEOFF_REQUEST', 'view');
    const person = visiblePersonByWeid(context, EmployeeWEID);
    const types = context.book.timeOff
      .typesOf(person, context.book.today)
      .filter(({ isBalanceHidden }) => !isBalanceHidden);
    return {
      TimeOffPolicyDetails: types.map((type) =>
        pick(detailOf(type, person, context), ['PayTypeID', 'PayType', 'TimeOffBalance']),
      ),
    };
  },
  'EMPLOYEE.PTO.GET_USER_TIME_OFF_REQUESTS': ({ EmployeeWEID }, context) => {
    mustHaveRight(context, 'TIMEOFF_REQUEST', 'view');
    return { value: requestRecordsOf(context, visiblePersonByWeid(context, EmployeeWEID)) };
  },
  'EMPLOYEE.PTO.GET_TIME_OFF_POLICY': (_, context) => {
    const { timeOff, today, company } = context.book;
    const person = ownPersonOf(context);
    const types = timeOff.typesOf(person, today);
    return {
      TimeOffPolicyDetails: types.map((type) => detailOf(type, person, context)),
      NoOfDecimalPlacesToDisplay: 2,
      DefaultTimeOffStartTime: `${today}T${usualStartTimeOf(person, company)}:00`,
      DefaultTORToSecs: workdaySeconds,
    };
  },
  'EMPLOYEE.PTO.GET_TIME_OFF_REQUESTS': (_, context) => ({
    value: requestRecordsOf(context, ownPersonOf(context)),
  }),
  'EMPLOYEE.PTO.GET_TIME_OFF_ACCRUAL_DETAILS': ({ PayTypeID }, context) => {
    const type = timeOffTypes.find(({ id }) => id === PayTypeID);
    if (!type || type.isBalanceHidden) return { value: [] };
    const { timeOff, today } = context.book;
    const ledger = timeOff.ledger(ownPersonOf(context), type, today);
    return {
      value: ledger.reverse().map(({ day, action, seconds, balance, note = '' }) => ({
        ActionType: action,
        ApplyToDateTime: midnightWallClock(day),
        DurationSecs: seconds,
        AvailableSecs: balance,
        Notes: note,
      })),
    };
  },
  'EMPLOYEE.PTO.GET_PROJECTED_TIME_OFF_BALANCE': ({ PayTypeID, AsOfDate }, context) => {
    const type = timeOffTypes.find(({ id }) => id === PayTypeID);
    if (!type || type.isBalanceHidden) return refuse(serviceStatusCodes.ACCESS_DENIED);
    const { timeOff } = context.book;
    const options = { withRequested: true };
    return { value: timeOff.balance(ownPersonOf(context), type, dayIn(AsOfDate), options) };
  },
  'EMPLOYEE.PTO.GET_BUYOUT_BALANCES': (_, context) => {
    const { book } = context;
    const person = ownPersonOf(context);
    const types = book.timeOff.typesOf(person, book.today).filter((type) => type.canBePaidOut);
    return {
      value: types.map((type) => ({
        ...policyIdsOf(type, person, book),
        ...buyoutOf(person, book, type),
      })),
    };
  },
  'EMPLOYEE.PTO.ADD_TIME_OFF_REQUEST': (added, context) => {
    const request = readRequest(added, context);
    if (withdrawCancellation(request, context)) return undefined;
    checkDays(request, context);
    const shortfall = firstShortfallOf(ownPersonOf(context), context.book, request, {
      withRequested: true,
    });
    if (shortfall) refuseWithText('balance', context, shortfall.day, shortfall.missing);
    context.book.timeOff.addRequest(ownPersonOf(context), { ...request, isBuyout: false });
    return undefined;
  },
  'EMPLOYEE.PTO.ADD_BUYOUT_REQUEST': (added, context) => {
    const { type, days, note } = readRequest(added, context);
    const { book } = context;
    const person = ownPersonOf(context);
    const { seconds } = days[0]!;
    const most = buyoutOf(person, book, type).AvailableBuyoutBalance!;
    if (!type.canBePaidOut || days.length > 1 || seconds > most) refuseWithText('buyout', context);
    book.timeOff.addRequest(person, {
      type,
      note,
      isBuyout: true,
      days: [{ day: book.today, start: '00:00', seconds }],
    });
    return undefined;
  },
  'EMPLOYEE.PTO.CANCEL_TIME_OFF_REQUEST': ({ TimeOffRequestID }, context) => {
    const { book } = context;
    const request = book.timeOff
      .requestsOf(ownPersonOf(context))
      .find(({ id }) => id === TimeOffRequestID);
    // A payout can't be cancelled here. A manager deletes it together with its pay adjustment.
    const isToCome = ({ status, day }: StoredDayOff) =>
      status === 'Approved' && !request?.isBuyout && day >= book.today;
    const openDays =
      request?.days.filter((day) => day.status === 'Requested' || isToCome(day)) ?? [];
    if (openDays.length === 0) refuseWithText('gone', context);
    for (const day of openDays)
      day.status = day.status === 'Requested' ? 'CancellationApproved' : 'CancellationRequested';
    return undefined;
  },
};
