import { addDays, type Day } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import { pick, sumBy, uniq } from 'es-toolkit';
import { statusCodes } from '../../src/codes/codes';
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
import { peopleFor } from '../people/administrators';
import { mustHave } from '../people/rights';
import { scheduleOf, workdaySeconds } from '../schedules/usual';
import { preferenceOf, timeUserOf } from '../settings';
import { dayIn, midnight, timeOfDay } from '../wall-clock';
import { type KeptDay, type KeptRequest, statusOf } from './book';
import { blackoutDays } from './holidays';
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
  const written = new Intl.DateTimeFormat(language === 'es' ? 'es-US' : 'en-US', {
    month: 'short',
    day: 'numeric',
    timeZone: 'UTC',
  });
  const hours = `${Math.ceil((seconds / hour) * 100) / 100}`;
  return text[language]
    .replace('{day}', written.format(new Date(`${day}T00:00:00Z`)))
    .replace('{hours}', hours);
}
const say = (
  what: keyof typeof texts,
  who: RequestContext,
  day = who.book.today,
  seconds = 0,
): never => refuse(statusCodes.INVALID_REQUEST, withDayAndHours(texts[what], who, day, seconds));

const balanceOn = (ledger: readonly LedgerEntry[], day: Day): Seconds =>
  ledger.findLast((entry) => entry.day <= day)?.balance ?? 0;

// ---- what is paid for

/** The balance that must be kept for days off, and can't be paid out. */
const keptForDaysOff = 40 * hour;
const mostPaidOut = 40 * hour;
/** Returns how much can be paid out. Without a limit in the policy, the default limits apply. */
const mostOf = (balance: Seconds, policy: TimeOffPolicy | undefined): Seconds =>
  policy?.mostPaidOut
    ? (balance * policy.mostPaidOut.percent) / 100
    : Math.min(mostPaidOut, balance - keptForDaysOff);
export function buyoutOf(person: Person, book: TimeBook, type: TimeOffType): BuyoutBalance {
  const { timeOff } = book;
  const buyouts = timeOff
    .requestsOf(person)
    .flatMap(({ isBuyout, days }) => (isBuyout ? days.slice(0, 1) : []));
  const left = (day: Day) => {
    // Payouts that are pending or in the future aren't in the balance yet. They can't be paid out
    // again.
    const waiting = buyouts.filter(
      (one) => statusOf(one) === 'requested' || (statusOf(one) === 'approved' && one.day > day),
    );
    const balance = timeOff.balance(person, type, day, false);
    // An unlimited balance can't be paid out.
    if (balance === unlimitedBalance) return 0;
    return Math.max(
      0,
      mostOf(balance - sumBy(waiting, ({ seconds }) => seconds), timeOff.policyOf(person, day)),
    );
  };
  return {
    AvailableBuyoutBalance: left(book.today),
    ProjectedBuyoutBalance: left(`${book.today.slice(0, 4)}-12-31`),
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
  const earned = book.timeOff.earnedOn(person, type, book.today);
  const most = typeof earned === 'object' ? earned.most : 0;
  const AvailableSecs = book.timeOff.balance(person, type, book.today, false);
  return {
    ...policyIdsOf(type, person, book),
    PayType: { PayTypeName: type.name[language] },
    TORAllowed: true,
    AllowEEBuyout: canBePaidOut,
    BalanceCapApproaching: most > 0 && AvailableSecs > most * 0.9,
    EmpDashDisplayEnabled: earned !== 'unlimited' && !isBalanceHidden,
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

export function statusOfAll(days: readonly KeptDay[]): TimeOffStatus {
  const [first, ...others] = uniq(days.map(({ status }) => status));
  if (others.length === 0) return first!;
  const waiting = days.find(({ status }) => /Requested$/.test(status));
  if (waiting) return waiting.status;
  if (days.every((day) => statusOf(day) === 'approved')) return 'CancellationDenied';
  return days.some(({ status }) => status === 'CancellationDenied')
    ? 'CancellationPartiallyApproved'
    : 'PartiallyApproved';
}

export function requestOf(
  { id, type, isBuyout, submitted, note, days }: KeptRequest,
  { language }: Pick<RequestContext, 'language'>,
): TimeOffRequest {
  const at = ({ day, start }: KeptDay) => `${day}T${start}:00`;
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

function read(
  { AddTimeOffRequest: { AddTimeOffRequestItems: items, EmpNotes } }: AddedTimeOffRequest,
  who: RequestContext,
) {
  const type = who.book.timeOff
    .typesOf(ownPersonOf(who), who.book.today)
    .find(({ id }) => id === items[0]?.PayTypeID);
  if (!type || items.some(({ PayTypeID }) => PayTypeID !== type.id)) return say('type', who);
  const days = items.map(({ RequestedDate, HoursPerDay }) => ({
    day: dayIn(RequestedDate),
    start: timeOfDay(RequestedDate),
    seconds: Math.round(HoursPerDay * hour),
  }));
  if (!days.every(({ seconds }) => seconds > 0)) say('nothing', who);
  return {
    type,
    days: days.sort((one, other) => (one.day < other.day ? -1 : 1)),
    note: `${EmpNotes ?? ''}`.trim().slice(0, 100),
  };
}
type Asked = ReturnType<typeof read>;

/**
 * Returns the first day on which the balance would be below its limit. This may be a later day, for
 * which time off is already approved. `instead` are days that the employee gives back in exchange.
 */
export function firstShortfallOf(
  person: Person,
  { timeOff }: TimeBook,
  { type, days, instead = [] }: Pick<Asked, 'type' | 'days'> & { instead?: readonly KeptDay[] },
  withRequested: boolean,
): { day: Day; missing: Seconds } | undefined {
  const { mostNegative } = type;
  if (mostNegative === undefined) return undefined;
  const planned = timeOff
    .requestsOf(person)
    .flatMap((request) => request.days.map(({ day }) => day));
  const last = [...planned, ...days.map(({ day }) => day)].sort().at(-1)!;
  const taken: LedgerLine[] = [
    ...days.map(({ day, seconds }): LedgerLine => ({ day, seconds: -seconds, action: 'USED' })),
    ...instead.map(({ day, seconds }): LedgerLine => ({ day, seconds, action: 'USED' })),
  ];
  const [before, after] = [[], taken].map((more) =>
    timeOff.ledger(person, type, last, withRequested, more),
  ) as [LedgerEntry[], LedgerEntry[]];
  const short = after
    .filter(({ day }) => timeOff.earnedOn(person, type, day) !== 'unlimited')
    .find(({ day }) => balanceOn(after, day) < Math.min(-mostNegative, balanceOn(before, day)));
  return short && { day: short.day, missing: -mostNegative - balanceOn(after, short.day) };
}

function checkDays(asked: Asked, who: RequestContext) {
  const { book } = who;
  const person = ownPersonOf(who);
  const { notice } = asked.type;
  const { TimeCardLockedThru = '' } = timeUserOf(person, book);
  if (!asked.note && preferenceOf(person, book.company).EmpNoteRequiredForTOR) say('note', who);
  const earliest = notice?.isRequired ? addDays(book.today, notice.days) : '';
  for (const { day, seconds } of asked.days) {
    if (seconds > 24 * hour) say('hours', who);
    if (day <= dayIn(TimeCardLockedThru)) say('locked', who, day);
    if (day < earliest) say('notice', who, day);
    if (blackoutDays(day, day).length > 0) say('blackout', who, day);
  }
}

/**
 * If an employee has asked to cancel days and now requests the same days again, they keep them. No
 * new approval is needed.
 */
function isKeptAfterAll({ type, days }: Asked, who: RequestContext): boolean {
  const requests = who.book.timeOff.requestsOf(ownPersonOf(who)).filter((one) => one.type === type);
  const cancelling = requests
    .flatMap((one) => one.days)
    .filter(({ status }) => status === 'CancellationRequested');
  const again = days.flatMap(
    ({ day, seconds }) =>
      cancelling.find((one) => one.day === day && one.seconds === seconds) ?? [],
  );
  if (again.length < days.length) return false;
  for (const one of again) one.status = 'Approved';
  return days.length > 0;
}

const byWeid = (who: RequestContext, weid: string): Person =>
  peopleFor(who).find((one) => one.weid === weid) ?? refuse(statusCodes.USER_NOT_FOUND);
const latestFirst = (who: RequestContext, person: Person) =>
  who.book.timeOff
    .requestsOf(person)
    .map((request) => requestOf(request, who))
    .sort((one, other) => (one.StartDateTime! > other.StartDateTime! ? -1 : 1));

type OfUser = Pick<
  AdminTimeOffOperations,
  'EMPLOYEE.PTO.GET_USER_TIME_OFF_POLICY' | 'EMPLOYEE.PTO.GET_USER_TIME_OFF_REQUESTS'
>;

export const timeOff: TimeHandlers<TimeOffOperations & OfUser> = {
  'EMPLOYEE.PTO.GET_USER_TIME_OFF_POLICY': ({ EmployeeWEID }, who) => {
    mustHave(who, 'TIMEOFF_REQUEST', 'view');
    const person = byWeid(who, EmployeeWEID);
    const types = who.book.timeOff
      .typesOf(person, who.book.today)
      .filter(({ isBalanceHidden }) => !isBalanceHidden);
    return {
      TimeOffPolicyDetails: types.map((type) =>
        pick(detailOf(type, person, who), ['PayTypeID', 'PayType', 'TimeOffBalance']),
      ),
    };
  },
  'EMPLOYEE.PTO.GET_USER_TIME_OFF_REQUESTS': ({ EmployeeWEID }, who) => {
    mustHave(who, 'TIMEOFF_REQUEST', 'view');
    return { value: latestFirst(who, byWeid(who, EmployeeWEID)) };
  },
  'EMPLOYEE.PTO.GET_TIME_OFF_POLICY': (_, who) => ({
    TimeOffPolicyDetails: who.book.timeOff
      .typesOf(ownPersonOf(who), who.book.today)
      .map((type) => detailOf(type, ownPersonOf(who), who)),
    NoOfDecimalPlacesToDisplay: 2,
    DefaultTimeOffStartTime: `${who.book.today}T${scheduleOf(ownPersonOf(who), who.book.company)?.start ?? '09:00'}:00`,
    DefaultTORToSecs: workdaySeconds,
  }),
  'EMPLOYEE.PTO.GET_TIME_OFF_REQUESTS': (_, who) => ({ value: latestFirst(who, ownPersonOf(who)) }),
  'EMPLOYEE.PTO.GET_TIME_OFF_ACCRUAL_DETAILS': ({ PayTypeID }, who) => {
    const type = timeOffTypes.find(({ id }) => id === PayTypeID);
    const ledger =
      type && !type.isBalanceHidden
        ? who.book.timeOff.ledger(ownPersonOf(who), type, who.book.today, false)
        : [];
    return {
      value: ledger.reverse().map(({ day, action, seconds, balance, note = '' }) => ({
        ActionType: action,
        ApplyToDateTime: midnight(day),
        DurationSecs: seconds,
        AvailableSecs: balance,
        Notes: note,
      })),
    };
  },
  'EMPLOYEE.PTO.GET_PROJECTED_TIME_OFF_BALANCE': ({ PayTypeID, AsOfDate }, who) => {
    const type = timeOffTypes.find(({ id }) => id === PayTypeID);
    if (!type || type.isBalanceHidden) return refuse(statusCodes.ACCESS_DENIED);
    return { value: who.book.timeOff.balance(ownPersonOf(who), type, dayIn(AsOfDate), true) };
  },
  'EMPLOYEE.PTO.GET_BUYOUT_BALANCES': (_, who) => ({
    value: who.book.timeOff
      .typesOf(ownPersonOf(who), who.book.today)
      .filter((type) => type.canBePaidOut)
      .map((type) => ({
        ...policyIdsOf(type, ownPersonOf(who), who.book),
        ...buyoutOf(ownPersonOf(who), who.book, type),
      })),
  }),
  'EMPLOYEE.PTO.ADD_TIME_OFF_REQUEST': (added, who) => {
    const asked = read(added, who);
    if (isKeptAfterAll(asked, who)) return undefined;
    checkDays(asked, who);
    const short = firstShortfallOf(ownPersonOf(who), who.book, asked, true);
    if (short) say('balance', who, short.day, short.missing);
    who.book.timeOff.ask(ownPersonOf(who), { ...asked, isBuyout: false });
    return undefined;
  },
  'EMPLOYEE.PTO.ADD_BUYOUT_REQUEST': (added, who) => {
    const { type, days, note } = read(added, who);
    const { book } = who;
    const seconds = days[0]!.seconds;
    if (
      !type.canBePaidOut ||
      days.length > 1 ||
      seconds > buyoutOf(ownPersonOf(who), book, type).AvailableBuyoutBalance!
    )
      say('buyout', who);
    book.timeOff.ask(ownPersonOf(who), {
      type,
      note,
      isBuyout: true,
      days: [{ day: book.today, start: '00:00', seconds }],
    });
    return undefined;
  },
  'EMPLOYEE.PTO.CANCEL_TIME_OFF_REQUEST': ({ TimeOffRequestID }, who) => {
    const { book } = who;
    const request = book.timeOff
      .requestsOf(ownPersonOf(who))
      .find(({ id }) => id === TimeOffRequestID);
    // A payout can't be cancelled here. A manager deletes it together with its pay adjustment.
    const isToCome = ({ status, day }: KeptDay) =>
      status === 'Approved' && !request?.isBuyout && day >= book.today;
    const open = request?.days.filter((day) => day.status === 'Requested' || isToCome(day)) ?? [];
    if (open.length === 0) say('gone', who);
    for (const day of open)
      day.status = day.status === 'Requested' ? 'CancellationApproved' : 'CancellationRequested';
    return undefined;
  },
};
