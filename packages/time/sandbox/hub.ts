import { addDays, type Day } from '@vandrel/core/day';
import type { Person, World } from '@vandrel/sandbox/world';
import { mapValues, sumBy } from 'es-toolkit';
import { statusCodes, terminalStatuses } from '../src/codes/codes';
import type { AdminTask, HubOperations, TimeClock, TimeTotals } from '../src/operations/hub';
import type { Seconds, TimePreference } from '../src/records/records';
import { bookFor, peopleFor, seesPay } from './administrators';
import type { TimeBook } from './book';
import { exceptionTexts } from './cards';
import { waitingCompTime } from './comp-time';
import { rangeAsked, refuse, type TimeHandlers, type Who } from './handlers';
import { type DayOfPeople, daysOf, missedDays } from './hours';
import { kept } from './kept';
import { userIdOf } from './schedule';
import { payPeriodOn } from './settings';
import { swapsOf } from './shift-swap';

/** What each administrator has chosen to see of a company. */
const chosen = kept((): Partial<TimePreference> => ({}));
export const chosenFigures = ({ book, user }: Who): Partial<TimePreference> => chosen(book, user.guid);

const daysAsked = (who: Who, { fromDate, toDate }: { fromDate: string; toDate: string }): DayOfPeople[] =>
  daysOf(peopleFor(who), who.book, ...rangeAsked(who, fromDate, toDate));

/** The answer's members, and what they are of a day. */
const members = {
  totalActualSeconds: ({ regular, overtime }) => regular + overtime,
  totalScheduledSeconds: ({ scheduled }) => scheduled,
  totalUnscheduledSeconds: ({ unscheduled }) => unscheduled,
  totalTimeOffSeconds: ({ timeOff }) => timeOff,
  totalOvertimeSeconds: ({ overtime }) => overtime,
  totalRegularSeconds: ({ regular }) => regular,
} satisfies Record<keyof TimeTotals, (day: DayOfPeople) => Seconds>;

/** By day they have other names, and come in the same order. */
const namesByDay = ['worked', 'planned', 'unplanned', 'away', 'beyond', 'usual'];

const minute = 60_000;
/** Since when a clock has been silent, in minutes. Most speak up every few. */
const silence = (id: number) => ({ 2: 19 * 60, 4: 40 })[id % 5] ?? id % 4;
const limitsOf = kept(() => ({ idleSeconds: 15 * 60, offlineSeconds: 60 * 60 }));
function statusAfter(minutes: number, book: TimeBook) {
  const { idleSeconds, offlineSeconds } = limitsOf(book);
  if (minutes * 60 >= offlineSeconds) return terminalStatuses.OFFLINE;
  return minutes * 60 >= idleSeconds ? terminalStatuses.IDLE : terminalStatuses.ONLINE;
}
const mostClocks = 40;

/** One clock in each department; where there are very many of them, in some. */
function clocksOf(book: TimeBook): TimeClock[] {
  const { laborLevels, now } = book;
  const { units } = laborLevels;
  const departments = units.filter((unit) => unit.level === 3 || (units.length > mostClocks && unit.level > 3)).slice(0, mostClocks);
  return departments.map((unit) => {
    const { LLDetailID: terminalID } = unit;
    const silent = silence(terminalID);
    const lastCommunicationDateTime = new Date(now - silent * minute).toISOString();
    return { terminalID, description: laborLevels.placeOf(unit), statusID: statusAfter(silent, book), lastCommunicationDateTime };
  });
}

/** In days. */
const timeToAct = 7;
const dueAfter = (day: Day) => `${addDays(day, timeToAct)}T00:00:00`;
const midnight = (day: Day) => `${day}T00:00:00`;

/** What somebody asks for, and whoever approves has to decide. */
function requestsTo(who: Who): AdminTask[] {
  const book = bookFor(who);
  const people = new Map(peopleFor(who).map((person) => [person.weid, person]));
  const ask = (weid: string, taskType: string, from: Day, to: Day, record: (subject: TaskSubject) => Partial<AdminTask>): AdminTask[] => {
    const person = people.get(weid);
    const days = { startDateTime: midnight(from), endDateTime: midnight(to) };
    return person ? [{ taskType, expirationDate: dueAfter(from), ...record({ ...subjectOf(person), ...days }) }] : [];
  };
  return [
    ...waitingCompTime(book).flatMap(({ weid, from, to }) =>
      ask(weid, 'CompTimeRequest', from, to, (compTimeRequestData) => ({ compTimeRequestData })),
    ),
    ...book.timeOff.waiting().flatMap(({ weid, isBuyout, days }) =>
      ask(weid, isBuyout ? 'BuyoutRequest' : 'TimeOffRequest', days[0]!.day, days.at(-1)!.day, (timeOffRequestData) => ({
        timeOffRequestData,
      })),
    ),
    ...swapsOf(book).waiting.flatMap(({ weid, type, day }) =>
      ask(weid, type, day, day, (subject) =>
        type === 'ShiftSwapPost'
          ? { scheduleSwapRequestData: subject }
          : { scheduleSwapPickRequestData: { scheduleSwapRequestData: [subject] } },
      ),
    ),
  ];
}
type TaskSubject = NonNullable<AdminTask['timeOffRequestData']>;
const subjectOf = (person: Person): TaskSubject => ({
  affectedUserName: `${person.lastName}, ${person.firstName}`,
  affectedUserID: userIdOf(person),
});

export const hub = (world: World): TimeHandlers<HubOperations> => ({
  'ADMIN.HUB.GET_TIME_TOTALS': (range, who) => {
    const days = daysAsked(who, range);
    return mapValues(members, (of) => sumBy(days, of));
  },
  'ADMIN.HUB.GET_TIME_TOTALS_BY_DAY': (range, who) => {
    const days = daysAsked(who, range);
    const kinds = Object.values(members).map((of, at) => [namesByDay[at], days.map(of)] as const);
    return { ...Object.fromEntries(kinds), ...(seesPay(who) && { totalEarnings: days.map(({ cents }) => cents / 100) }) };
  },
  'ADMIN.HUB.GET_TIME_CLOCK_DETAILS': (_, who) => clocksOf(bookFor(who)),
  UPDATEHUBTERMINALSTATUSSETTING: ({ idleSeconds, offlineSeconds }, who) => {
    if (!(idleSeconds > 0 && offlineSeconds > idleSeconds)) refuse(statusCodes.INVALID_REQUEST);
    Object.assign(limitsOf(bookFor(who)), { idleSeconds, offlineSeconds });
    return { Success: true, StatusCode: statusCodes.SUCCESS };
  },
  'ADMIN.TIMETRACK.TIMECARD.GET_TIMECARD_PAY_PERIOD_DATE_RANGE': ({ ReferenceDate }, who) =>
    payPeriodOn(ReferenceDate.slice(0, 10), bookFor(who).company, world),

  'ADMIN.TASKS.GET_APPROVAL_TASK_LIST_FOR_USER': ({ take }, who) => {
    const asked = requestsTo(who);
    return { taskList: asked.slice(0, take), totalCount: asked.length };
  },
  'ADMIN.TASKS.GET_ACTION_ITEM_TASK_LIST_FOR_USER': ({ take }, who) => {
    const book = bookFor(who);
    const missed = missedDays(peopleFor(who), book, addDays(book.today, -timeToAct), addDays(book.today, -1));
    const taskList = missed.slice(0, take).map(({ person, day }) => ({
      taskType: 'TimeCardException',
      expirationDate: dueAfter(day),
      timeCardExceptionData: { ...subjectOf(person), applyToDate: midnight(day), exceptionName: exceptionTexts[1][who.language] },
    }));
    return { taskList, totalCount: missed.length };
  },

  'EMPLOYEE.USER_PREFERENCE.UPDATE_USER_PREFERENCE': ({ UserPreference }, who) => {
    const figures = Object.entries(UserPreference).filter(([name]) => name.startsWith('QuonTimeAdminShow'));
    return Object.assign(chosenFigures(who), Object.fromEntries(figures)) as TimePreference;
  },
});
