import { addDays, type Day, daysBetween } from '@vandrel/core/day';
import type { Person, World } from '@vandrel/sandbox/world';
import { sumBy } from 'es-toolkit';
import { statusCodes, terminalStatuses } from '../src/codes/codes';
import type { HubOperations, TimeClock, TimeTotals } from '../src/operations/hub';
import type { Seconds, TimePreference } from '../src/records/records';
import type { TimeBook } from './book';
import { waitingCompTime } from './comp-time';
import { refuse, type TimeHandlers, type Who } from './handlers';
import { type DayOfPeople, daysOf, missedDays } from './hours';
import { policyOf } from './settings';
import { swapsOf } from './shift-swap';

/** What each administrator has chosen to see of a company. */
const chosen = new WeakMap<TimeBook, Map<string, Partial<TimePreference>>>();
export const chosenFigures = ({ book, user }: Who): Partial<TimePreference> => chosen.get(book)?.get(user.guid) ?? {};

const administrators: readonly string[] = ['admin', 'advisor', 'staff', 'supervisor'];
export function bookFor({ user, book }: Who): TimeBook {
  if (!administrators.includes(user.kind)) refuse(statusCodes.ACCESS_DENIED);
  return book;
}
/** Supervisors see only the people of their own unit. */
export function peopleFor(who: Who): readonly Person[] {
  const { people } = bookFor(who);
  const { user, person: supervisor } = who;
  return user.kind === 'supervisor' ? people.filter((person) => person.unit === supervisor?.unit && person !== supervisor) : people;
}

const longestRange = 366;
const tooLong = { en: 'Choose the days of one year at most.', es: 'Elija los días de un año como máximo.' };
function daysAsked(who: Who, { fromDate, toDate }: { fromDate: string; toDate: string }): DayOfPeople[] {
  const from: Day = fromDate.slice(0, 10);
  const to: Day = toDate.slice(0, 10);
  const people = peopleFor(who);
  if (from > to || daysBetween(from, to) >= longestRange) refuse(statusCodes.INVALID_REQUEST, tooLong[who.language]);
  return daysOf(people, who.book, from, to);
}

/** The answer's members, and what they are of a day. */
const members = {
  totalActualSeconds: ({ regular, overtime }) => regular + overtime,
  totalScheduledSeconds: ({ scheduled }) => scheduled,
  totalUnscheduledSeconds: ({ unscheduled }) => unscheduled,
  totalTimeOffSeconds: ({ timeOff }) => timeOff,
  totalOvertimeSeconds: ({ overtime }) => overtime,
  totalRegularSeconds: ({ regular }) => regular,
} satisfies Record<keyof TimeTotals, (day: DayOfPeople) => Seconds>;

const eachMember = <T>(work: (of: (day: DayOfPeople) => Seconds) => T) =>
  Object.fromEntries(Object.entries(members).map(([name, of]) => [name, work(of)])) as Record<keyof TimeTotals, T>;

const minute = 60_000;
/** Since when a clock has been silent, in minutes. Most speak up every few. */
const silence = (id: number) => ({ 2: 19 * 60, 4: 40 })[id % 5] ?? id % 4;
const statusAfter = (minutes: number) => {
  if (minutes >= 60) return terminalStatuses.OFFLINE;
  return minutes >= 15 ? terminalStatuses.IDLE : terminalStatuses.ONLINE;
};
const mostClocks = 40;

/** One clock in each department; where there are very many of them, in some. */
function clocksOf({ laborLevels, now }: TimeBook): TimeClock[] {
  const { units } = laborLevels;
  const departments = units.filter((unit) => unit.level === 3 || (units.length > mostClocks && unit.level > 3)).slice(0, mostClocks);
  return departments.map(({ LLDetailID, DetailName, ParentLLDetailID }) => ({
    terminalID: LLDetailID,
    description: `${units.find((unit) => unit.LLDetailID === ParentLLDetailID)?.DetailName}, ${DetailName}`,
    statusID: statusAfter(silence(LLDetailID)),
    lastCommunicationDateTime: new Date(now - silence(LLDetailID) * minute).toISOString(),
  }));
}

/** In days. */
const timeToAct = 7;
const taskOf = (taskType: string, day: Day) => ({ taskType, expirationDate: `${addDays(day, timeToAct)}T00:00:00` });

export const hub = (world: World): TimeHandlers<HubOperations> => ({
  'ADMIN.HUB.GET_TIME_TOTALS': (range, who) => {
    const days = daysAsked(who, range);
    return eachMember((of) => sumBy(days, of));
  },
  'ADMIN.HUB.GET_TIME_TOTALS_BY_DAY': (range, who) => {
    const days = daysAsked(who, range);
    return { ...eachMember((of) => days.map(of)), totalEarnings: days.map(({ cents }) => cents / 100) };
  },
  'ADMIN.HUB.GET_TIME_CLOCK_DETAILS': (_, who) => clocksOf(bookFor(who)),
  'ADMIN.TIMETRACK.TIMECARD.GET_TIMECARD_PAY_PERIOD_DATE_RANGE': ({ ReferenceDate }, who) => {
    const { company } = bookFor(who);
    const { StartDateTime, EndDateTime, WorkWeekStartDay } = policyOf(ReferenceDate.slice(0, 10), company, world);
    return { FromDate: StartDateTime, ToDate: EndDateTime, WorkWeekStartDay, OutsideCustomDateRange: false };
  },

  'ADMIN.TASKS.GET_APPROVAL_TASK_LIST_FOR_USER': ({ take }, who) => {
    const book = bookFor(who);
    const people = new Set(peopleFor(who).map(({ weid }) => weid));
    const isOwn = ({ weid }: { weid: string }) => people.has(weid);
    const asked = [
      ...waitingCompTime(book)
        .filter(isOwn)
        .map(({ to }) => taskOf('CompTimeRequest', to)),
      ...book.timeOff
        .waiting()
        .filter(isOwn)
        .map(({ isBuyout, submitted }) => taskOf(isBuyout ? 'BuyoutRequest' : 'TimeOffRequest', submitted.slice(0, 10))),
      ...swapsOf(book)
        .waiting.filter(isOwn)
        .map(({ type, day }) => taskOf(type, day)),
    ];
    return { taskList: asked.slice(0, take), totalCount: asked.length };
  },
  'ADMIN.TASKS.GET_ACTION_ITEM_TASK_LIST_FOR_USER': ({ take }, who) => {
    const book = bookFor(who);
    const missed = missedDays(peopleFor(who), book, addDays(book.today, -timeToAct), addDays(book.today, -1));
    return { taskList: missed.slice(0, take).map((day) => taskOf('TimeCardException', day)), totalCount: missed.length };
  },

  'EMPLOYEE.USER_PREFERENCE.UPDATE_USER_PREFERENCE': ({ UserPreference }, who) => {
    const { book, user } = who;
    const ofCompany = chosen.get(book) ?? new Map<string, Partial<TimePreference>>();
    chosen.set(book, ofCompany);
    const figures = Object.entries(UserPreference).filter(([name]) => name.startsWith('QuonTimeAdminShow'));
    const now = { ...chosenFigures(who), ...Object.fromEntries(figures) };
    ofCompany.set(user.guid, now);
    return now as TimePreference;
  },
});
