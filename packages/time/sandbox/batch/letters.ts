import type { Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { intersection, sumBy, uniq } from 'es-toolkit';
import {
  alertRanges,
  alertTypes,
  payTypes,
  reportFormats,
  reportStatuses,
  serviceStatusCodes,
} from '../../src/codes/codes';
import {
  type EmployeeAlert,
  emailPattern,
  type LetterOperations,
  type ReminderUser,
} from '../../src/letters/letters';
import {
  type Localized,
  type RequestContext,
  refuse,
  refuseBecause,
  requestedRange,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { bookForAdmin, byName, visiblePeople } from '../people/administrators';
import { mustHaveRight } from '../people/rights';
import { userIdOf } from '../schedules/usual';
import { isClosed } from '../settings';
import { storedPerBook } from '../stored-per-book';
import { cardsOf, figuresOf, ownApprovals, timeOffSecondsOf } from '../time-cards/cards';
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

/** Returns the employees who have to add punches, and those who have to approve their time card. */
function peopleWithOpenTasks(context: RequestContext, firstDay: string, lastDay: string) {
  const { book } = context;
  const cards = cardsOf(
    visiblePeople(context),
    ...requestedRange(context, firstDay, lastDay),
    book,
  );
  const openCards = cards.map((card) => ({
    ...card,
    days: card.days.filter(({ day }) => !isClosed(day, card.timeUser)),
  }));
  const cardsWithMissingPunch = openCards.filter(({ days }) => days.some(hasMissingPunch));
  const unapprovedCards = openCards.filter((card) => ownApprovals(card).hasUnapproved);
  return {
    lackPunches: cardsWithMissingPunch.map(({ person }) => person),
    needApproval: unapprovedCards.map(({ person }) => person),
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
const inHours = (seconds: number): string => (seconds / hour).toFixed(2);
export const validEmailAddress = ({ language }: RequestContext, text: string): string =>
  new RegExp(`^${emailPattern}$`).test(text)
    ? text
    : refuse(serviceStatusCodes.INVALID_EMAIL, texts.address[language]);
function mustBeSendable(
  context: RequestContext,
  { EmailAddress, ReportFormatType }: { EmailAddress: string; ReportFormatType: number },
): void {
  mustHaveRight(context, 'TIMECARD', 'view');
  validEmailAddress(context, EmailAddress);
  if (!Object.values<number>(reportFormats).includes(ReportFormatType))
    refuse(serviceStatusCodes.INVALID_REQUEST);
}
const reportLines = (name: string, from: Day, to: Day, lines: readonly string[]) =>
  [`${name}, ${from} to ${to}`, ...lines].join('\n');

// ---- alerts

const alertsOf = storedPerBook(() => new Map<number, EmployeeAlert>());
/**
 * True if the alert is complete. Users who subscribe have to choose a way to get it, and for some
 * alerts a number of hours.
 */
function isComplete(alert: EmployeeAlert): boolean {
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
  'ADMIN.TIMECARD.GET_REMINDER_USERS': ({ StartDate, EndDate }, context) => {
    mustHaveRight(context, 'TIMECARD', 'view');
    const { lackPunches, needApproval } = peopleWithOpenTasks(context, StartDate, EndDate);
    return {
      TimeSheetSubmitEnabled: context.book.company.headcount <= 100,
      PunchesNeedFix: withManagers(lackPunches, context),
      EntriesNeedApproval: withManagers(needApproval, context),
    };
  },
  'ADMIN.TIMECARD.SEND_REMINDERS': (
    { RequestID, StartDate, EndDate, PunchesNeedFix, EntriesNeedApproval },
    context,
  ) => {
    mustHaveRight(context, 'TIMECARD', 'view');
    const { lackPunches, needApproval } = peopleWithOpenTasks(context, StartDate, EndDate);
    const idsWithManagers = (people: readonly Person[]) =>
      withManagers(people, context).map(({ UserID }) => UserID);
    // A task may have been done since the user selected the employees.
    const punchReminders = intersection(PunchesNeedFix, idsWithManagers(lackPunches));
    const approvalReminders = intersection(EntriesNeedApproval, idsWithManagers(needApproval));
    return changeEach(
      context,
      { RequestID, UserIDs: [...PunchesNeedFix, ...EntriesNeedApproval] },
      (person) => {
        const id = userIdOf(person);
        const lines: string[] = [];
        if (punchReminders.includes(id)) lines.push('Punches are missing.');
        if (approvalReminders.includes(id)) lines.push('Time cards need approval.');
        if (lines.length === 0) refuseBecause(context, texts.nothing);
        context.book.world.send({
          to: person.email,
          subject: 'Please check your time cards',
          text: lines.join('\n'),
        });
      },
    );
  },

  'ADMIN.TIMECARD.GET_REPORT_OPTIONS': (_, context) => {
    const { units } = bookForAdmin(context).laborLevels;
    const levels = uniq(units.map(({ level }) => level)).sort((one, other) => one - other);
    const { language } = context;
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
  SEND_CUMULATIVE_HOURS_BY_LABORLEVEL_REPORT: (params, context) => {
    mustBeSendable(context, params);
    const { book } = context;
    const [from, to] = requestedRange(context, params.StartDate, params.EndDate);
    const { LaborLevelID, LaborLevelDetailsIDs: unitIds, IncludeNonWork, NonWorkIDs } = params;
    const units = book.laborLevels.units.filter(
      ({ level, LLDetailID }) =>
        level === LaborLevelID && (unitIds.length === 0 || unitIds.includes(LLDetailID)),
    );
    if (units.length === 0) refuseBecause(context, texts.level);
    const secondsByUnit = new Map(units.map(({ LLDetailID }) => [LLDetailID, 0]));
    for (const card of cardsOf(visiblePeople(context), from, to, book)) {
      const { regular, overtime, away, unpaid } = figuresOf(card);
      const unpaidIncluded = sumBy(NonWorkIDs, (type) =>
        sumBy(card.days, (day) => timeOffSecondsOf(day, type)),
      );
      const timeOff = IncludeNonWork ? away - unpaid + unpaidIncluded : 0;
      const home = book.laborLevels.homeOf(card.person);
      for (const { LLDetailID } of book.laborLevels.pathTo(home.LLDetailID)) {
        const secondsBefore = secondsByUnit.get(LLDetailID);
        if (secondsBefore !== undefined)
          secondsByUnit.set(LLDetailID, secondsBefore + regular + overtime + timeOff);
      }
    }
    const lines = units.map(
      ({ LLDetailID, DetailName }) =>
        `${DetailName}: ${inHours(secondsByUnit.get(LLDetailID)!)} of ${params.Target} hours`,
    );
    book.world.send({
      to: params.EmailAddress,
      subject: 'Cumulative hours',
      text: reportLines(book.company.name, from, to, lines),
    });
    return { Status: reportStatuses.SUCCESS };
  },
  'ADMIN.TIMECARD.SEND_TIMECARD_REPORT': (params, context) => {
    mustBeSendable(context, params);
    const { book } = context;
    const [from, to] = requestedRange(context, params.StartDate, params.EndDate);
    const people = byName(visiblePeople(context), context.language);
    const lines = cardsOf(people, from, to, book).map((card) => {
      const { firstName, lastName } = card.person;
      return `${lastName}, ${firstName}: ${inHours(figuresOf(card).paid)} hours`;
    });
    book.world.send({
      to: params.EmailAddress,
      subject: 'Time cards',
      text: reportLines(book.company.name, from, to, lines),
    });
    return { Status: reportStatuses.SUCCESS };
  },

  GET_EMPLOYEE_ALERT_PREFERENCE: (_, { book, user }) => ({
    value: [...alertsOf(book, user.guid).values()],
  }),
  ADD_UPDATE_EMPLOYEE_ALERT_PREFERENCE: ({ EmployeeAlerts }, context) => {
    if (!EmployeeAlerts.every(isComplete)) refuseBecause(context, texts.alerts);
    for (const alert of EmployeeAlerts)
      alertsOf(context.book, context.user.guid).set(alert.EmployeeAlertType, alert);
    return successEnvelope;
  },
};
