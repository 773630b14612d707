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
  statusCodes,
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
import { weekLimit, workedSecondsOn } from '../time-cards/hours';
import { workedDaysOf } from '../time-cards/worked-stretches';
import { dayIn, midnight } from '../wall-clock';
import { bookForAdmin, peopleFor, searchMatcher } from './administrators';

const { HARDWARE, WEB_KIOSK, WEB, IVR, IMPORT, MOBILE } = transactionSources;
const mostPunches = 20_000;

// ---- lists

const { compare } = new Intl.Collator('en');

/** Returns the requested part of a list. `fields` are the members by which it can be sorted. */
function partOf<T>(
  all: readonly T[],
  { skip = 0, top, orderby = '' }: ListQuery,
  fields: Record<string, (one: T) => string | number>,
): T[] {
  const orders = orderby
    .split(', ')
    .filter(Boolean)
    .map((order) => {
      const [name = '', direction] = order.split(' ');
      const of =
        fields[name] ?? refuse(statusCodes.INVALID_REQUEST, `Nothing can be ordered by ${name}.`);
      return { of, sign: direction === 'desc' ? -1 : 1 };
    });
  const sorted = all
    .map((one) => ({ one, keys: orders.map(({ of }) => of(one)) }))
    .sort((before, after) => {
      for (const [at, { sign }] of orders.entries()) {
        const a = before.keys[at]!;
        const b = after.keys[at]!;
        const difference = typeof a === 'number' ? a - Number(b) : compare(a, String(b));
        if (difference !== 0) return difference * sign;
      }
      return 0;
    });
  return sorted.slice(skip, top === undefined ? undefined : skip + top).map(({ one }) => one);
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

/** Examples of employee groups that a company has defined. */
const customFilters: { name: string; has(start: string): boolean }[] = [
  { name: 'Early shift', has: (start) => start < '07:00' },
  { name: 'Late and night shift', has: (start) => start >= '12:00' },
];

export function filterPeople(
  who: RequestContext,
  {
    UserSearchString,
    EmployeeStatuses,
    LLDetailIDs,
    CustomFilterIDs,
  }: { UserSearchString: string } & PeopleFilter,
  people = peopleFor(who),
) {
  const { book } = who;
  const isNamed = searchMatcher(UserSearchString);
  const { units } = book.laborLevels;
  const below = new Set(LLDetailIDs);
  // Parents come before their children in this list, so one pass is enough.
  for (const { LLDetailID, parent } of units)
    if (below.has(parent?.LLDetailID ?? 0)) below.add(LLDetailID);
  return people.filter((person) => {
    const start = scheduleOf(person, book.company)?.start ?? '';
    return (
      isNamed(person) &&
      isAmong(EmployeeStatuses, employmentOf(person)) &&
      (below.size === 0 || below.has(book.laborLevels.homeOf(person).LLDetailID)) &&
      (!CustomFilterIDs?.length || CustomFilterIDs.some((id) => customFilters[id - 1]?.has(start)))
    );
  });
}

/** The days of this week up to today. */
const daysOfWeek = ({ today, company }: TimeBook): Day[] =>
  daysFrom(weekStart(today, company.weekStartsOn), today);
const weekOf = (person: Person, book: TimeBook) =>
  sumBy(daysOfWeek(book), (day) => workedSecondsOn(person, book, day));

const thresholdOf = ({ pay }: Person) => (pay.type === 'hourly' ? weekLimit : null);

function onBoard(person: Person, book: TimeBook): StatusBoardPerson {
  const { status, last } = book.punchStatusOf(person);
  return {
    ...book.nameOf(person),
    StatusType: status,
    TransactionDateTime: last ? book.wallClock(last.at) : null,
    Note: last?.note ?? '',
    ...sandboxOnly({
      WeeklySecs: weekOf(person, book),
      OvertimeThresholdSecs: thresholdOf(person),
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
  return { terminalID: home.LLDetailID, transactionSource, description: laborLevels.placeOf(home) };
}

function isFrom(
  logged: Logged,
  book: TimeBook,
  { TransactionSources, HardwareTerminalIDs, WebKioskTerminalIDs }: PunchSourceFilter,
): boolean {
  const source = sourceOf(logged);
  const terminals = { [HARDWARE]: HardwareTerminalIDs, [WEB_KIOSK]: WebKioskTerminalIDs }[
    source as number
  ];
  return (
    isAmong(TransactionSources, source) &&
    isAmong(terminals, book.laborLevels.homeOf(logged.person).LLDetailID)
  );
}

const punchesOf = (person: Person, book: TimeBook, from: Day, to: Day): Logged[] =>
  daysFrom(from, to)
    .flatMap((day) => book.shiftsOf(person, day))
    .flatMap(({ punches }) => punches.map((punch) => ({ person, punch })));

const names = Object.keys(punchTypes) as PunchName[];

function latestExceptions(
  person: Person,
  book: TimeBook,
  language: 'en' | 'es',
): PersonDetails['exceptions'] {
  const days = workedDaysOf(person, book, addDays(book.today, -14), addDays(book.today, -1));
  return exceptionsOf(person, days, book, language)
    .map(({ ApplyToDate, ExceptionMessage, IsAcknowledged }) => ({
      dateTime: ApplyToDate,
      message: ExceptionMessage,
      isAcknowledged: IsAcknowledged,
    }))
    .reverse();
}

export const statusBoard: TimeHandlers<StatusBoardOperations> = {
  'ADMIN.HUB.GET_EMPLOYEE_STATUS_LIST': (asked, who, query) => {
    const book = bookForAdmin(who);
    const wanted = numbersIn(query.filter) as StatusType[];
    const found = filterPeople(who, asked).filter(
      (person) => wanted.length === 0 || wanted.includes(book.punchStatusOf(person).status),
    );
    const part = partOf(found, query, {
      ...byName,
      StatusType: (person) => book.punchStatusOf(person).status,
      TransactionDateTime: (person) => book.punchStatusOf(person).last?.at ?? 0,
      OvertimeSecs: (person) =>
        weekOf(person, book) - (thresholdOf(person) ?? Number.MAX_SAFE_INTEGER),
    });
    return { '@odata.count': found.length, value: part.map((person) => onBoard(person, book)) };
  },
  'ADMIN.HUB.GET_EMPLOYEE_STATUS_TOTALS': (_, who) => {
    const book = bookForAdmin(who);
    const totals = Object.fromEntries(
      Object.values(statusTypes).map((status) => [status, 0]),
    ) as Record<StatusType, number>;
    for (const person of filterPeople(who, {
      UserSearchString: '',
      EmployeeStatuses: [employmentStatuses.ACTIVE],
    }))
      totals[book.punchStatusOf(person).status] += 1;
    return totals;
  },
  'ADMIN.HUB.GET_EMPLOYEE_DETAILS': ({ UserID }, who) => {
    const book = bookForAdmin(who);
    const person =
      peopleFor(who).find((one) => userIdOf(one) === UserID) ?? refuse(statusCodes.USER_NOT_FOUND);
    const week = daysOfWeek(book);
    return {
      ...onBoard(person, book),
      EmployeeStatus: employmentOf(person),
      HomeOrgDisplayName: book.laborLevels.homeOf(person).DetailName,
      exceptions: latestExceptions(person, book, who.language),
      punches: punchesOf(person, book, week[0]!, book.today)
        .map(({ punch }) => ({
          punchType: names.find((name) => punchTypes[name] === punch.type)!,
          dateTime: book.wallClock(punch.at),
        }))
        .reverse(),
      days: week.map((day) => ({
        date: midnight(day),
        seconds: workedSecondsOn(person, book, day),
      })),
    };
  },

  'ADMIN.HUB.GET_PUNCH_LOG': (asked, who, query) => {
    const book = bookForAdmin(who);
    const from = dayIn(asked.fromDate);
    const to = dayIn(asked.toDate);
    const types = numbersIn(query.filter);
    const found = filterPeople(who, asked)
      .flatMap((person) => punchesOf(person, book, from, to))
      .filter(
        (logged) =>
          (types.length === 0 || types.includes(logged.punch.type)) && isFrom(logged, book, asked),
      );
    const ExceedsThreshold = found.length > mostPunches;
    const part = partOf(found, query, {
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
    return { '@odata.count': found.length, value: rows };
  },
  'ADMIN.HUB.GET_PUNCH_SOURCES': (_, who) => {
    const book = bookForAdmin(who);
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
  'ADMIN.TIMETRACK.TIMECARD.GET_CUSTOM_FILTERS': (_, who) => ({
    DataFilters:
      bookForAdmin(who) &&
      customFilters.map(({ name }, index) => ({ FilterID: index + 1, FilterName: name })),
  }),
};
