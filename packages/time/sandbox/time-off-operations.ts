import { addDays, type Day } from '@vandrel/core/day';
import { ours } from '@vandrel/sandbox/area';
import type { Person, World } from '@vandrel/sandbox/world';
import { sumBy, uniq } from 'es-toolkit';
import { statusCodes } from '../src/codes/codes';
import type { AddedTimeOffRequest, TimeOffOperations } from '../src/operations/time-off';
import type { Seconds } from '../src/records/records';
import {
  type BuyoutBalance,
  type TimeOffPolicyDetail,
  type TimeOffRequest,
  type TimeOffStatus,
  unlimitedBalance,
} from '../src/time-off/time-off';
import type { TimeBook } from './book';
import { own, refuse, type TimeHandlers, type Who } from './handlers';
import { scheduleOf, workday } from './schedule';
import { preferenceOf, timeUserOf } from './settings';
import { type KeptDay, type KeptRequest, statusOf } from './time-off';
import { type LedgerEntry, type TimeOffType, timeOffTypes } from './time-off-ledger';

const hour = 3600;
const policyId = 1;

const texts = {
  type: { en: 'You can’t ask for this kind of time off.', es: 'No puede pedir este tipo de tiempo libre.' },
  nothing: { en: 'Enter the hours of at least one day.', es: 'Ingrese las horas de al menos un día.' },
  hours: { en: 'A day has 24 hours at most.', es: 'Un día tiene 24 horas como máximo.' },
  locked: { en: '{day} is locked: its pay has been worked out.', es: 'El {day} está bloqueado: su pago ya se calculó.' },
  twice: { en: 'You have asked for {day} already.', es: 'Ya pidió el {day}.' },
  blackout: { en: 'Nobody can take {day} off.', es: 'Nadie puede tomar libre el {day}.' },
  notice: { en: 'It is too late to ask for {day}.', es: 'Es demasiado tarde para pedir el {day}.' },
  balance: {
    en: 'On {day} you would have {hours} hours less than you need. Ask for fewer days, or cancel others first.',
    es: 'El {day} le faltarían {hours} horas. Pida menos días o cancele otros primero.',
  },
  buyout: { en: 'You can’t be paid for that many hours.', es: 'No se le pueden pagar tantas horas.' },
  note: { en: 'Write a note for your manager.', es: 'Ingrese una nota para su gerente.' },
  gone: { en: 'This request can’t be canceled any more.', es: 'Esta solicitud ya no se puede cancelar.' },
} as const;

function say(what: keyof typeof texts, { language }: Who, day: Day = '2000-01-01', hours = ''): never {
  const region = language === 'es' ? 'es-US' : 'en-US';
  const written = new Intl.DateTimeFormat(region, { month: 'short', day: 'numeric', timeZone: 'UTC' }).format(new Date(`${day}T00:00:00Z`));
  return refuse(statusCodes.INVALID_REQUEST, texts[what][language].replace('{day}', written).replace('{hours}', hours));
}

/** At the end of the day. */
const balanceOn = (ledger: readonly LedgerEntry[], day: Day): Seconds => ledger.findLast((entry) => entry.day <= day)?.balance ?? 0;
const balanceOf = (person: Person, book: TimeBook, type: TimeOffType, day: Day, withRequested: boolean): Seconds =>
  type.earned ? balanceOn(book.timeOff.ledger(person, type, day, withRequested), day) : unlimitedBalance;

// ---- what is paid for

/** So much has to stay for days off, and no more is paid for at once. */
const [keptForDaysOff, mostPaidOut] = [40 * hour, 40 * hour];
function buyoutOf(person: Person, book: TimeBook, type: TimeOffType): BuyoutBalance {
  const waiting = book.timeOff.requestsOf(person).filter(({ isBuyout, days }) => isBuyout && statusOf(days[0]!) === 'requested');
  const left = (day: Day) => {
    const balance = balanceOf(person, book, type, day, false) - sumBy(waiting, ({ days }) => days[0]!.seconds);
    return Math.min(mostPaidOut, Math.max(0, balance - keptForDaysOff));
  };
  const { rate, type: rhythm } = person.pay;
  return {
    AvailableBuyoutBalance: left(book.today),
    ProjectedBuyoutBalance: left(`${book.today.slice(0, 4)}-12-31`),
    EmployeePayRate:
      rhythm === 'hourly' ? Number(rate) : Math.round((Number(rate) / (book.company.pays === 'BI_WEEKLY' ? 80 : 40)) * 100) / 100,
  };
}

// ---- the policy

const keysOf = ({ id }: TimeOffType) => ({ TimeOffPolicyID: policyId, TimeOffPolicyDetailID: policyId * 100 + id, PayTypeID: id });

function detailOf(type: TimeOffType, { book, language, ...who }: Who): TimeOffPolicyDetail {
  const person = own({ book, language, ...who });
  const { earned, notice, mostNegative, canBePaidOut = false, isBalanceHidden = false } = type;
  const AvailableSecs = balanceOf(person, book, type, book.today, false);
  return {
    ...keysOf(type),
    PayType: { PayTypeName: type.name[language] },
    TORAllowed: true,
    AllowEEBuyout: canBePaidOut,
    BalanceCapApproaching: Boolean(earned?.most && AvailableSecs > earned.most * 0.9),
    EmpDashDisplayEnabled: earned !== undefined && !isBalanceHidden,
    TimeOffBalance: { AvailableSecs },
    // Companies that leave this out have it asked for on its own.
    ...(canBePaidOut && !book.company.features.get('EXCLUDEBUYOUTBALANCES') && { BuyoutDetail: buyoutOf(person, book, type) }),
    MinRequiredDaysBeforeTOR: notice?.days ?? 0,
    RestrictTORByMinDays: notice?.isRequired ?? false,
    HideBalanceOnEmpTOR: isBalanceHidden,
    DoNotAllowTORBelowMaxNegative: mostNegative !== undefined,
    ...ours({ MaxNegativeSecs: mostNegative ?? 0 }),
  };
}

// ---- requests

/** Of the whole, from what has become of its days. */
function statusOfAll(days: readonly KeptDay[]): TimeOffStatus {
  const [first, ...others] = uniq(days.map(({ status }) => status));
  if (others.length === 0) return first!;
  const waiting = days.find(({ status }) => /Requested$/.test(status));
  return waiting?.status ?? 'PartiallyApproved';
}

/** "Cancellation Approved" */
const written = (status: TimeOffStatus) => status.replace(/(?<=[a-z])(?=[A-Z])/g, ' ');

function requestOf({ id, type, isBuyout, submitted, note, days }: KeptRequest, { language }: Who): TimeOffRequest {
  const at = ({ day, start }: KeptDay) => `${day}T${start}:00`;
  return {
    TimeOffRequestID: id,
    PayTypeID: type.id,
    PayTypeName: type.name[language],
    StatusType: written(statusOfAll(days)),
    IsBuyoutRequest: isBuyout,
    StartDateTime: at(days[0]!),
    EndDateTime: at(days.at(-1)!),
    DateTimeSubmitted: submitted,
    DurationPerDaySecs: Math.round(sumBy(days, ({ seconds }) => seconds) / days.length),
    EmpNotes: note,
    GetTimeOffRequestDetails: days.map((day) => ({
      StartDateTime: at(day),
      ...ours({ DetailStatus: written(day.status), MgrNotes: day.managerNote }),
    })),
  };
}

function read({ AddTimeOffRequest: { AddTimeOffRequestItems: items, EmpNotes } }: AddedTimeOffRequest, who: Who) {
  const type = timeOffTypes.find(({ id }) => id === items[0]?.PayTypeID);
  if (!type || items.some(({ PayTypeID }) => PayTypeID !== type.id)) return say('type', who);
  const days = items.map(({ RequestedDate, HoursPerDay }) => ({
    day: RequestedDate.slice(0, 10),
    start: RequestedDate.slice(11, 16),
    seconds: Math.round(HoursPerDay * hour),
  }));
  if (!days.every(({ seconds }) => seconds > 0)) say('nothing', who);
  return { type, days: days.sort((one, other) => (one.day < other.day ? -1 : 1)), note: `${EmpNotes ?? ''}`.trim().slice(0, 100) };
}
type Asked = ReturnType<typeof read>;

/** Not only on the days asked for: what has been promised for a later one would be missing there. */
function checkBalance({ type, days }: Asked, who: Who) {
  const { timeOff } = who.book;
  if (type.mostNegative === undefined || !type.earned) return;
  const person = own(who);
  const planned = timeOff.requestsOf(person).flatMap((request) => request.days.map(({ day }) => day));
  const last = [...planned, ...days.map(({ day }) => day)].sort().at(-1)!;
  const taken = days.map(({ day, seconds }) => ({ day, seconds, action: 'USED' as const }));
  const [before, after] = [[], taken].map((more) => timeOff.ledger(person, type, last, true, more)) as [LedgerEntry[], LedgerEntry[]];
  for (const { day } of after) {
    const left = balanceOn(after, day) + type.mostNegative;
    if (left < 0 && balanceOn(after, day) < balanceOn(before, day)) say('balance', who, day, `${Math.ceil((-left / hour) * 100) / 100}`);
  }
}

function checkDays(asked: Asked, who: Who, world: World) {
  const { book } = who;
  const person = own(who);
  const { notice } = asked.type;
  const { TimeCardLockedThru = '' } = timeUserOf(person, book.today, book.company, world);
  if (!asked.note && preferenceOf(person, book.company).EmpNoteRequiredForTOR) say('note', who);
  const earliest = notice?.isRequired ? addDays(book.today, notice.days) : '';
  for (const { day, seconds } of asked.days) {
    if (seconds > 24 * hour) say('hours', who);
    if (day <= TimeCardLockedThru.slice(0, 10)) say('locked', who, day);
    if (day < earliest) say('notice', who, day);
    if (book.timeOff.blackoutDays(day, day).length > 0) say('blackout', who, day);
    const others = book.timeOff.on(person, day, day).filter(({ status }) => status === 'requested' || status === 'approved');
    // Half a day may follow another half.
    if (others.length > 0 && sumBy(others, (one) => one.seconds) + seconds > workday) say('twice', who, day);
  }
}

export const timeOff = (world: World): TimeHandlers<TimeOffOperations> => ({
  'EMPLOYEE.PTO.GET_TIME_OFF_POLICY': (_, who) => ({
    TimeOffPolicyDetails: timeOffTypes.map((type) => detailOf(type, who)),
    NoOfDecimalPlacesToDisplay: 2,
    DefaultTimeOffStartTime: `${who.book.today}T${scheduleOf(own(who), who.book.company)?.start ?? '09:00'}:00`,
    DefaultTORToSecs: workday,
  }),
  'EMPLOYEE.PTO.GET_TIME_OFF_REQUESTS': (_, who) => ({
    value: who.book.timeOff
      .requestsOf(own(who))
      .map((request) => requestOf(request, who))
      .sort((one, other) => (one.StartDateTime > other.StartDateTime ? -1 : 1)),
  }),
  'EMPLOYEE.PTO.GET_TIME_OFF_ACCRUAL_DETAILS': ({ PayTypeID }, who) => {
    const type = timeOffTypes.find(({ id }) => id === PayTypeID);
    const ledger = type && !type.isBalanceHidden ? who.book.timeOff.ledger(own(who), type, who.book.today, false) : [];
    return {
      value: ledger.reverse().map(({ day, action, seconds, balance }) => ({
        ActionType: action,
        ApplyToDateTime: `${day}T00:00:00`,
        DurationSecs: seconds,
        AvailableSecs: balance,
        Notes: '',
      })),
    };
  },
  'EMPLOYEE.PTO.GET_PROJECTED_TIME_OFF_BALANCE': ({ PayTypeID, AsOfDate }, who) => {
    const type = timeOffTypes.find(({ id }) => id === PayTypeID);
    if (!type || type.isBalanceHidden) return refuse(statusCodes.ACCESS_DENIED);
    return { value: balanceOf(own(who), who.book, type, AsOfDate.slice(0, 10), true) };
  },
  'EMPLOYEE.PTO.GET_BUYOUT_BALANCES': (_, who) => ({
    value: timeOffTypes.filter((type) => type.canBePaidOut).map((type) => ({ ...keysOf(type), ...buyoutOf(own(who), who.book, type) })),
  }),
  'EMPLOYEE.PTO.ADD_TIME_OFF_REQUEST': (added, who) => {
    const asked = read(added, who);
    checkDays(asked, who, world);
    checkBalance(asked, who);
    who.book.timeOff.ask(own(who), { ...asked, isBuyout: false });
    return undefined;
  },
  'EMPLOYEE.PTO.ADD_BUYOUT_REQUEST': (added, who) => {
    const { type, days, note } = read(added, who);
    const { book } = who;
    const seconds = days[0]!.seconds;
    if (!type.canBePaidOut || days.length > 1 || seconds > buyoutOf(own(who), book, type).AvailableBuyoutBalance) say('buyout', who);
    book.timeOff.ask(own(who), { type, note, isBuyout: true, days: [{ day: book.today, start: '00:00', seconds }] });
    return undefined;
  },
  'EMPLOYEE.PTO.CANCEL_TIME_OFF_REQUEST': ({ TimeOffRequestID }, who) => {
    const { book } = who;
    const request = book.timeOff.requestsOf(own(who)).find(({ id }) => id === TimeOffRequestID);
    const open = request?.days.filter(({ status, day }) => status === 'Requested' || (status === 'Approved' && day >= book.today)) ?? [];
    if (open.length === 0) say('gone', who);
    for (const day of open) day.status = day.status === 'Requested' ? 'CancellationApproved' : 'CancellationRequested';
    return undefined;
  },
});
