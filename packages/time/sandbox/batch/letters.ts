import type { Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { sumBy, uniq } from 'es-toolkit';
import {
  alertRanges,
  alertTypes,
  payTypes,
  reportFormats,
  reportStatuses,
  statusCodes,
} from '../../src/codes/codes';
import {
  type EmployeeAlert,
  emailPattern,
  type LetterOperations,
  type ReminderUser,
} from '../../src/letters/letters';
import {
  decline,
  type Localized,
  type RequestContext,
  rangeAsked,
  refuse,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { oncePerBook } from '../once-per-book';
import { bookForAdmin, byName, peopleFor } from '../people/administrators';
import { mustHave } from '../people/rights';
import { userIdOf } from '../schedules/usual';
import { isShut } from '../settings';
import { cardsOf, figuresOf, ownApprovals, secondsOff } from '../time-cards/cards';
import { hasMissingPunch } from '../time-cards/worked-stretches';
import { timeOffTypes } from '../time-off/ledger';
import { changeEach } from './batch';

const hour = 3600;
const texts = {
  address: { en: 'Enter an email address.', es: 'Ingrese una dirección de correo electrónico.' },
  nothing: { en: 'There’s nothing left for them to do.', es: 'Ya no tiene nada pendiente.' },
  level: { en: 'Choose an organization level.', es: 'Elija un nivel de su organización.' },
  alerts: {
    en: 'Choose at least one way to be notified, and enter the hours.',
    es: 'Elija al menos un medio y cuántas horas.',
  },
} as const satisfies Record<string, Localized>;

// ---- reminders

/** Returns an employee with a salary in the same unit, or in its parent. */
const managerOf = (person: Person, people: readonly Person[]): Person | undefined =>
  people.find(
    (one) =>
      one !== person &&
      one.pay.type === 'salary' &&
      (one.unit === person.unit || one.unit === person.unit.above),
  );

function openWork(who: RequestContext, first: string, last: string) {
  const { book } = who;
  const cards = cardsOf(peopleFor(who), ...rangeAsked(who, first, last), book);
  const open = cards.map((card) => ({
    ...card,
    days: card.days.filter(({ day }) => !isShut(day, card.locks, true)),
  }));
  return {
    punches: open.filter(({ days }) => days.some(hasMissingPunch)).map(({ person }) => person),
    approval: open.filter((card) => ownApprovals(card).missing).map(({ person }) => person),
  };
}
const withManagers = (
  people: readonly Person[],
  { book, language }: RequestContext,
): ReminderUser[] => {
  const managers = uniq(people.flatMap((person) => managerOf(person, book.people) ?? []));
  const listed = (some: readonly Person[], Type: ReminderUser['Type']) =>
    byName(some, language).map((person) => ({ ...book.nameOf(person), Type, Selected: true }));
  return [...listed(people, 'EMPLOYEE'), ...listed(managers, 'PRIMARY_MANAGER')];
};

// ---- reports

const levelNames: readonly Localized[] = [
  { en: 'Company', es: 'Empresa' },
  { en: 'Location', es: 'Ubicación' },
  { en: 'Department', es: 'Departamento' },
  { en: 'Team', es: 'Equipo' },
];
const reportTypes: readonly { id: number; name: Localized }[] = [
  { id: 1, name: { en: 'Hours by month', es: 'Horas por mes' } },
  { id: 2, name: { en: 'Hours compared with the target', es: 'Horas frente al objetivo' } },
];
const inHours = (seconds: number) => (seconds / hour).toFixed(2);
export const validEmailAddress = ({ language }: RequestContext, text: string): string =>
  new RegExp(`^${emailPattern}$`).test(text)
    ? text
    : refuse(statusCodes.INVALID_EMAIL, texts.address[language]);
function mustBeSendable(
  who: RequestContext,
  { EmailAddress, ReportFormatType }: { EmailAddress: string; ReportFormatType: number },
): void {
  mustHave(who, 'TIMECARD', 'view');
  validEmailAddress(who, EmailAddress);
  if (!Object.values<number>(reportFormats).includes(ReportFormatType))
    refuse(statusCodes.INVALID_REQUEST);
}
const reportLines = (name: string, from: Day, to: Day, lines: readonly string[]) =>
  [`${name}, ${from} to ${to}`, ...lines].join('\n');

// ---- alerts

const alertsOf = oncePerBook(() => new Map<number, EmployeeAlert>());
/**
 * True if the alert is complete. Users who subscribe have to choose a way to get it, and for some
 * alerts a number of hours.
 */
function isWhole(alert: EmployeeAlert): boolean {
  const type = Object.values(alertTypes).find(({ id }) => id === alert.EmployeeAlertType);
  const { Parameter1 = 0, Parameter2 = 0 } = alert;
  const isKnown =
    type !== undefined &&
    (Parameter1 === 0 || type.hours !== undefined) &&
    (Parameter2 === 0 || type.hasRange === true);
  const isReachable =
    alert.IsMessageBoardEnabled ||
    alert.IsMobilePushEnabled ||
    alert.IsTextEnabled ||
    alert.IsEmailEnabled;
  const hasRange = Object.values<number>(alertRanges).includes(Parameter2);
  return (
    isKnown &&
    hasRange &&
    Parameter1 >= 0 &&
    (!alert.IsSubscribed || (isReachable && (!type.hours || Parameter1 > 0)))
  );
}

export const letterHandlers: TimeHandlers<LetterOperations> = {
  'ADMIN.TIMECARD.GET_REMINDER_USERS': ({ StartDate, EndDate }, who) => {
    mustHave(who, 'TIMECARD', 'view');
    const { punches, approval } = openWork(who, StartDate, EndDate);
    return {
      TimeSheetSubmitEnabled: who.book.company.headcount <= 100,
      PunchesNeedFix: withManagers(punches, who),
      EntriesNeedApproval: withManagers(approval, who),
    };
  },
  'ADMIN.TIMECARD.SEND_REMINDERS': (
    { RequestID, StartDate, EndDate, PunchesNeedFix, EntriesNeedApproval },
    who,
  ) => {
    mustHave(who, 'TIMECARD', 'view');
    const { punches, approval } = openWork(who, StartDate, EndDate);
    const isOpenFor = (some: readonly Person[]) =>
      new Set(withManagers(some, who).map(({ UserID }) => UserID));
    const lacking = isOpenFor(punches);
    const waiting = isOpenFor(approval);
    const about = [
      { ids: new Set(PunchesNeedFix), open: lacking, line: 'Punches are missing.' },
      { ids: new Set(EntriesNeedApproval), open: waiting, line: 'Time cards need approval.' },
    ];
    return changeEach(
      who,
      { RequestID, UserIDs: [...PunchesNeedFix, ...EntriesNeedApproval] },
      (person) => {
        const id = userIdOf(person);
        const lines = about
          .filter(({ ids, open }) => ids.has(id) && open.has(id))
          .map(({ line }) => line);
        if (lines.length === 0) decline(who, texts.nothing);
        who.book.world.send({
          to: person.email,
          subject: 'Please check your time cards',
          text: lines.join('\n'),
        });
      },
    );
  },

  'ADMIN.TIMECARD.GET_REPORT_OPTIONS': (_, who) => {
    const { units } = bookForAdmin(who).laborLevels;
    const levels = uniq(units.map(({ level }) => level)).sort((one, other) => one - other);
    const { language } = who;
    return {
      LaborLevels: levels.map((level) => ({
        LaborLevelID: level,
        LaborLevelName:
          levelNames[level - 1]?.[language] ?? `${{ en: 'Level', es: 'Nivel' }[language]} ${level}`,
      })),
      ReportTypes: reportTypes.map(({ id, name }) => ({
        ReportTypeID: id,
        ReportTypeName: name[language],
      })),
      UnpaidNonWorkTypes: timeOffTypes
        .filter(({ id }) => id === payTypes.UNPAID)
        .map(({ id, name }) => ({ PayTypeID: id, PayTypeName: name[language] })),
    };
  },
  SEND_CUMULATIVE_HOURS_BY_LABORLEVEL_REPORT: (asked, who) => {
    mustBeSendable(who, asked);
    const { book } = who;
    const [from, to] = rangeAsked(who, asked.StartDate, asked.EndDate);
    const { LaborLevelID, LaborLevelDetailsIDs: chosen, IncludeNonWork, NonWorkIDs } = asked;
    const units = book.laborLevels.units.filter(
      ({ level, LLDetailID }) =>
        level === LaborLevelID && (chosen.length === 0 || chosen.includes(LLDetailID)),
    );
    if (units.length === 0) decline(who, texts.level);
    const seconds = new Map(units.map(({ LLDetailID }) => [LLDetailID, 0]));
    for (const card of cardsOf(peopleFor(who), from, to, book)) {
      const { regular, overtime, away, unpaid } = figuresOf(card);
      const extra = sumBy(NonWorkIDs, (type) => sumBy(card.days, (day) => secondsOff(day, type)));
      const own = regular + overtime + (IncludeNonWork ? away - unpaid + extra : 0);
      for (const { LLDetailID } of book.laborLevels.pathTo(
        book.laborLevels.homeOf(card.person).LLDetailID,
      ))
        if (seconds.has(LLDetailID)) seconds.set(LLDetailID, seconds.get(LLDetailID)! + own);
    }
    const lines = units.map(
      ({ LLDetailID, DetailName }) =>
        `${DetailName}: ${inHours(seconds.get(LLDetailID)!)} of ${asked.Target} hours`,
    );
    book.world.send({
      to: asked.EmailAddress,
      subject: 'Cumulative hours',
      text: reportLines(book.company.name, from, to, lines),
    });
    return { Status: reportStatuses.SUCCESS };
  },
  'ADMIN.TIMECARD.SEND_TIMECARD_REPORT': (asked, who) => {
    mustBeSendable(who, asked);
    const { book } = who;
    const [from, to] = rangeAsked(who, asked.StartDate, asked.EndDate);
    const lines = cardsOf(byName(peopleFor(who), who.language), from, to, book).map(
      (card) =>
        `${card.person.lastName}, ${card.person.firstName}: ${inHours(figuresOf(card).paid)} hours`,
    );
    book.world.send({
      to: asked.EmailAddress,
      subject: 'Time cards',
      text: reportLines(book.company.name, from, to, lines),
    });
    return { Status: reportStatuses.SUCCESS };
  },

  GET_EMPLOYEE_ALERT_PREFERENCE: (_, { book, user }) => ({
    value: [...alertsOf(book, user.guid).values()],
  }),
  ADD_UPDATE_EMPLOYEE_ALERT_PREFERENCE: ({ EmployeeAlerts }, who) => {
    if (!EmployeeAlerts.every(isWhole)) decline(who, texts.alerts);
    for (const alert of EmployeeAlerts)
      alertsOf(who.book, who.user.guid).set(alert.EmployeeAlertType, alert);
    return successEnvelope;
  },
};
