import { addDays, type Day, daysFrom, weekStart } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import { sumBy } from 'es-toolkit';
import {
  type EmploymentStatus,
  employmentStatuses,
  punchSources,
  punchTypes,
  type StatusType,
  serviceStatusCodes,
  statusTypes,
  type TransactionSource,
  transactionSources,
} from '../../src/codes/codes';
import type {
  LoggedPunch,
  PeopleFilter,
  PersonDetails,
  PunchName,
  PunchSourceFilter,
  PunchTerminal,
  StatusBoardOperations,
  StatusBoardPerson,
} from '../../src/operations/status-board';
import type { ListQuery } from '../../src/records/records';
import type { Punch, TimeBook } from '../book';
import { type RequestContext, refuse, type TimeHandlers } from '../handlers';
import { scheduleOf, userIdOf } from '../schedules/usual';
import { exceptionsOf } from '../time-cards/cards';
import { weeklyLimitSeconds, workedSecondsOn } from '../time-cards/hours';
import { workedDaysBetween } from '../time-cards/worked-stretches';
import { dayIn, midnightWallClock } from '../wall-clock';
import { bookForAdmin, mustBeAdministrator, searchMatcher, visiblePeople } from './administrators';

const { HARDWARE, WEB_KIOSK, WEB, IVR, IMPORT, MOBILE } = transactionSources;
const mostPunches = 20_000;

// ---- lists

const { compare } = new Intl.Collator('en');

/** Returns the requested part of a list. `fields` are the members by which it can be sorted. */
function requestedPart<T>(
  items: readonly T[],
  { skip = 0, top, orderby = '' }: ListQuery,
  fields: Record<string, (one: T) => string | number>,
): T[] {
  const orders = orderby
    .split(', ')
    .filter(Boolean)
    .map((order) => {
      const [name = '', direction] = order.split(' ');
      const keyOf =
        fields[name] ??
        refuse(serviceStatusCodes.INVALID_REQUEST, `Nothing can be ordered by ${name}.`);
      return { keyOf, sign: direction === 'desc' ? -1 : 1 };
    });
  // The keys are calculated only once for each row, as some are slow to calculate.
  const rows = items.map((row) => ({ row, keys: orders.map(({ keyOf }) => keyOf(row)) }));
  rows.sort((one, other) => {
    for (const [index, { sign }] of orders.entries()) {
      const key = one.keys[index]!;
      const otherKey = other.keys[index]!;
      const difference =
        typeof key === 'number' ? key - Number(otherKey) : compare(key, String(otherKey));
      if (difference !== 0) return difference * sign;
    }
    return 0;
  });
  const end = top === undefined ? undefined : skip + top;
  return rows.slice(skip, end).map(({ row }) => row);
}

/**
 * Reads the numbers from a filter such as "StatusType eq 1 OR StatusType eq 0". An empty result
 * means no filter.
 */
const numbersIn = (filter = ''): number[] =>
  Array.from(filter.matchAll(/ eq (\d+)/g), ([, number]) => Number(number));
const isAmong = <T>(wanted: readonly T[] | undefined, value: T) =>
  !wanted?.length || wanted.includes(value);

const byName = {
  LastName: ({ lastName }: Person) => lastName,
  FirstName: ({ firstName }: Person) => firstName,
  EmpIdentifier: ({ employeeNumber }: Person) => employeeNumber,
};

// ---- people

const { ACTIVE, LEAVE_OF_ABSENCE, FMLA, TERMINATED, INACTIVE } = employmentStatuses;
const employments: Readonly<Record<Person['status'], EmploymentStatus>> = {
  active: ACTIVE,
  'on leave': LEAVE_OF_ABSENCE,
  'on family leave': FMLA,
  left: TERMINATED,
  moved: TERMINATED,
  'to begin': INACTIVE,
};
/** Future employees with a known first day count as active, so that they can be scheduled. */
export const employmentOf = ({ status, firstDay }: Person): EmploymentStatus =>
  status === 'to begin' && firstDay ? ACTIVE : employments[status];

/** Examples of employee groups that a company has defined, by the start of their shifts. */
const customFilters: { name: string; includes(start: string): boolean }[] = [
  { name: 'Early shift', includes: (start) => start < '07:00' },
  { name: 'Late and night shift', includes: (start) => start >= '12:00' },
];

export function filterPeople(
  context: RequestContext,
  {
    UserSearchString,
    EmployeeStatuses,
    LLDetailIDs,
    CustomFilterIDs,
  }: { UserSearchString: string } & PeopleFilter,
  people = visiblePeople(context),
) {
  const { book } = context;
  const isNamed = searchMatcher(UserSearchString);
  const { units } = book.laborLevels;
  const unitIds = new Set(LLDetailIDs);
  // Adds all units below. Parents come before their children in this list, so one pass is enough.
  for (const { LLDetailID, parent } of units)
    if (unitIds.has(parent?.LLDetailID ?? 0)) unitIds.add(LLDetailID);
  return people.filter((person) => {
    const start = scheduleOf(person, book.company)?.start ?? '';
    return (
      isNamed(person) &&
      isAmong(EmployeeStatuses, employmentOf(person)) &&
      (unitIds.size === 0 || unitIds.has(book.laborLevels.homeOf(person).LLDetailID)) &&
      (!CustomFilterIDs?.length ||
        CustomFilterIDs.some((id) => customFilters[id - 1]?.includes(start)))
    );
  });
}

/** The days of this week up to today. */
const daysOfWeek = ({ today, company }: TimeBook): Day[] =>
  daysFrom(weekStart(today, company.weekStartsOn), today);
const weeklySecondsOf = (person: Person, book: TimeBook) =>
  sumBy(daysOfWeek(book), (day) => workedSecondsOn(person, book, day));

const overtimeThresholdOf = ({ pay }: Person) =>
  pay.type === 'hourly' ? weeklyLimitSeconds : null;

function boardRecordOf(person: Person, book: TimeBook): StatusBoardPerson {
  const { status, lastPunch } = book.punchStatusOf(person);
  return {
    ...book.nameOf(person),
    StatusType: status,
    TransactionDateTime: lastPunch ? book.wallClock(lastPunch.at) : null,
    Note: lastPunch?.note ?? '',
    ...sandboxOnly({
      WeeklySecs: weeklySecondsOf(person, book),
      OvertimeThresholdSecs: overtimeThresholdOf(person),
    }),
  };
}

// ---- punches

interface Logged {
  person: Person;
  punch: Punch;
}

/** Most employees use a time clock. Drivers use their phone. */
function sourceOf({ person, punch: { source } }: Logged): TransactionSource {
  if (source === punchSources.PHONE_CALL) return IVR;
  if (source !== punchSources.TIME_CLOCK) return WEB;
  if (/driver/i.test(person.job)) return MOBILE;
  return { 3: WEB_KIOSK, 6: IMPORT }[userIdOf(person) % 9] ?? HARDWARE;
}

function terminalOf(logged: Logged, { laborLevels }: TimeBook): PunchTerminal | undefined {
  const transactionSource = sourceOf(logged);
  if (transactionSource !== HARDWARE && transactionSource !== WEB_KIOSK) return undefined;
  const home = laborLevels.homeOf(logged.person);
  return {
    terminalID: home.LLDetailID,
    transactionSource,
    description: laborLevels.nameWithParentOf(home),
  };
}

function isFrom(
  logged: Logged,
  book: TimeBook,
  { TransactionSources, HardwareTerminalIDs, WebKioskTerminalIDs }: PunchSourceFilter,
): boolean {
  const source = sourceOf(logged);
  if (!isAmong(TransactionSources, source)) return false;
  const terminal = book.laborLevels.homeOf(logged.person).LLDetailID;
  if (source === HARDWARE) return isAmong(HardwareTerminalIDs, terminal);
  return source === WEB_KIOSK ? isAmong(WebKioskTerminalIDs, terminal) : true;
}

const punchesOf = (person: Person, book: TimeBook, from: Day, to: Day): Logged[] =>
  daysFrom(from, to)
    .flatMap((day) => book.shiftsOf(person, day))
    .flatMap(({ punches }) => punches.map((punch) => ({ person, punch })));

const punchNames = Object.keys(punchTypes) as PunchName[];

function latestExceptions(
  person: Person,
  book: TimeBook,
  language: 'en' | 'es',
): PersonDetails['exceptions'] {
  const days = workedDaysBetween(person, book, addDays(book.today, -14), addDays(book.today, -1));
  return exceptionsOf(person, days, book, language)
    .map(({ ApplyToDate, ExceptionMessage, IsAcknowledged }) => ({
      dateTime: ApplyToDate,
      message: ExceptionMessage,
      isAcknowledged: IsAcknowledged,
    }))
    .reverse();
}

export const statusBoardHandlers: TimeHandlers<StatusBoardOperations> = {
  'ADMIN.HUB.GET_EMPLOYEE_STATUS_LIST': (params, context, query) => {
    const book = bookForAdmin(context);
    const wantedStatuses = numbersIn(query.filter) as StatusType[];
    const people = filterPeople(context, params).filter(
      (person) =>
        wantedStatuses.length === 0 || wantedStatuses.includes(book.punchStatusOf(person).status),
    );
    const part = requestedPart(people, query, {
      ...byName,
      StatusType: (person) => book.punchStatusOf(person).status,
      TransactionDateTime: (person) => book.punchStatusOf(person).lastPunch?.at ?? 0,
      OvertimeSecs: (person) =>
        weeklySecondsOf(person, book) - (overtimeThresholdOf(person) ?? Number.MAX_SAFE_INTEGER),
    });
    return {
      '@odata.count': people.length,
      value: part.map((person) => boardRecordOf(person, book)),
    };
  },
  'ADMIN.HUB.GET_EMPLOYEE_STATUS_TOTALS': (_, context) => {
    const book = bookForAdmin(context);
    const totals = Object.fromEntries(
      Object.values(statusTypes).map((status) => [status, 0]),
    ) as Record<StatusType, number>;
    const people = filterPeople(context, {
      UserSearchString: '',
      EmployeeStatuses: [employmentStatuses.ACTIVE],
    });
    for (const person of people) totals[book.punchStatusOf(person).status] += 1;
    return totals;
  },
  'ADMIN.HUB.GET_EMPLOYEE_DETAILS': ({ UserID }, context) => {
    const book = bookForAdmin(context);
    const person =
      visiblePeople(context).find((one) => userIdOf(one) === UserID) ??
      refuse(serviceStatusCodes.USER_NOT_FOUND);
    const week = daysOfWeek(book);
    const punches = punchesOf(person, book, week[0]!, book.today);
    return {
      ...boardRecordOf(person, book),
      EmployeeStatus: employmentOf(person),
      HomeOrgDisplayName: book.laborLevels.homeOf(person).DetailName,
      exceptions: latestExceptions(person, book, context.language),
      punches: punches.reverse().map(({ punch }) => ({
        punchType: punchNames.find((name) => punchTypes[name] === punch.type)!,
        dateTime: book.wallClock(punch.at),
      })),
      days: week.map((day) => ({
        date: midnightWallClock(day),
        seconds: workedSecondsOn(person, book, day),
      })),
    };
  },

  'ADMIN.HUB.GET_PUNCH_LOG': (params, context, query) => {
    const book = bookForAdmin(context);
    const from = dayIn(params.fromDate);
    const to = dayIn(params.toDate);
    const types = numbersIn(query.filter);
    const punches = filterPeople(context, params)
      .flatMap((person) => punchesOf(person, book, from, to))
      .filter(
        (logged) =>
          (types.length === 0 || types.includes(logged.punch.type)) && isFrom(logged, book, params),
      );
    const ExceedsThreshold = punches.length > mostPunches;
    const part = requestedPart(punches, query, {
      TransactionDateTime: ({ punch }) => punch.at,
      LastName: ({ person }) => person.lastName,
      FirstName: ({ person }) => person.firstName,
      EmpIdentifier: ({ person }) => person.employeeNumber,
    });
    const rows = part.map(
      (logged): LoggedPunch => ({
        ...book.nameOf(logged.person),
        TransactionDateTime: book.wallClock(logged.punch.at),
        TransactionTypeValue: logged.punch.type,
        TransactionSourceValue: sourceOf(logged),
        TerminalName: terminalOf(logged, book)?.description ?? '',
        ExceedsThreshold,
      }),
    );
    return { '@odata.count': punches.length, value: rows };
  },
  'ADMIN.HUB.GET_PUNCH_SOURCES': (_, context) => {
    const book = bookForAdmin(context);
    const terminals = new Map<string, PunchTerminal>();
    for (const person of book.people) {
      const terminal = terminalOf(
        { person, punch: { source: punchSources.TIME_CLOCK } as Punch },
        book,
      );
      if (terminal) terminals.set(`${terminal.transactionSource} ${terminal.terminalID}`, terminal);
    }
    return { sources: [WEB, MOBILE, ...terminals.values()] };
  },
  'ADMIN.TIMETRACK.TIMECARD.GET_CUSTOM_FILTERS': (_, context) => {
    mustBeAdministrator(context);
    return {
      DataFilters: customFilters.map(({ name }, index) => ({
        FilterID: index + 1,
        FilterName: name,
      })),
    };
  },
};
