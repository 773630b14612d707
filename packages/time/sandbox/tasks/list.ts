import { addDays, type Day } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import { compact, sortBy } from 'es-toolkit';
import {
  type AdminTask,
  type TaskSubject,
  type TaskType,
  taskCategories,
  taskTypes,
} from '../../src/tasks/tasks';
import type { TimeBook } from '../book';
import type { RequestContext } from '../handlers';
import { adjustmentsOf } from '../pay-adjustments/own';
import { visiblePeople } from '../people/administrators';
import { swapsOf } from '../schedules/swaps';
import { userIdOf } from '../schedules/usual';
import { payPeriodOn, timeUserOf } from '../settings';
import {
  acknowledgedExceptionIds,
  exceptionIdOf,
  exceptionTexts,
  exceptionTypes,
  openAdjustments,
} from '../time-cards/cards';
import { missedDays } from '../time-cards/hours';
import { hasMissingPunch, workedDaysBetween } from '../time-cards/worked-stretches';
import { waitingCompTime } from '../time-off/comp-time';
import { dayIn, midnightWallClock } from '../wall-clock';
import { customerIdOf } from './answers';

const { APPROVAL, ACTION_ITEM } = taskCategories;
const daysToAct = 7;

const subjectOf = (person: Person): TaskSubject => ({
  affectedUserName: `${person.lastName}, ${person.firstName}`,
  affectedUserID: userIdOf(person),
  ...(person.employeeNumber && sandboxOnly({ affectedEmpIdentifier: person.employeeNumber })),
});

/** Returns the members that all tasks have. */
const taskRecord = (
  taskType: TaskType,
  taskCategory: string,
  due: Day,
  { company }: TimeBook,
): AdminTask => ({
  taskType,
  taskCategory,
  expirationDate: midnightWallClock(due),
  customerID: customerIdOf(company),
});

/** Returns the due date of a task that affects pay. It is at most the day after the pay period. */
function dueBeforePayroll(day: Day, book: TimeBook): Day {
  const lastDay = dayIn(payPeriodOn(day, book).ToDate);
  return [addDays(day, daysToAct), addDays(lastDay, 1)].sort()[0]!;
}

// ---- approvals

/** The employees of the user, by `weid`. */
type PeopleByWeid = ReadonlyMap<string, Person>;
const periodOf = (firstDay: Day, lastDay: Day) => ({
  startDateTime: midnightWallClock(firstDay),
  endDateTime: midnightWallClock(lastDay),
});

const compTimeTasks = (people: PeopleByWeid, book: TimeBook): AdminTask[] =>
  waitingCompTime(book).flatMap(({ weid, from, to, CompTimeRequestID }) => {
    const person = people.get(weid);
    if (!person) return [];
    return {
      ...taskRecord(taskTypes.COMP_TIME_REQUEST, APPROVAL, dueBeforePayroll(to, book), book),
      compTimeRequestData: {
        ...subjectOf(person),
        ...periodOf(from, to),
        compTimeRequestID: CompTimeRequestID,
      },
    };
  });

const timeOffTasks = (people: PeopleByWeid, book: TimeBook): AdminTask[] =>
  book.timeOff.pendingRequests().flatMap(({ id, weid, isBuyout, days }) => {
    const person = people.get(weid);
    if (!person) return [];
    const firstDay = days[0]!.day;
    const lastDay = days.at(-1)!.day;
    const taskType = isBuyout ? taskTypes.BUYOUT : taskTypes.TIME_OFF;
    return {
      ...taskRecord(taskType, APPROVAL, firstDay, book),
      timeOffRequestData: {
        ...subjectOf(person),
        ...periodOf(firstDay, lastDay),
        timeOffRequestID: id,
        isCancellation: days.some(({ status }) => status === 'CancellationRequested'),
      },
    };
  });

const swapTasks = (people: PeopleByWeid, book: TimeBook): AdminTask[] =>
  swapsOf(book).swapsToDecide.flatMap(({ id, type, day, shift, requests }) => {
    const task = taskRecord(type, APPROVAL, day, book);
    const requestData = (weid: string, requestId: number) => {
      const person = people.get(weid);
      return person
        ? { ...subjectOf(person), ...periodOf(day, day), scheduleSwapRequestID: requestId }
        : undefined;
    };
    if (type === taskTypes.SCHEDULE_SWAP_POST) {
      const offer = requestData(shift!.weid, id);
      return offer ? { ...task, scheduleSwapRequestData: offer } : [];
    }
    if (!people.has(requests[0]!.weid)) return [];
    return {
      ...task,
      scheduleSwapPickRequestData: {
        scheduleAvailabilityID: id,
        scheduleSwapRequestData: compact(
          requests.map(({ weid, requestId }) => requestData(weid, requestId)),
        ),
      },
    };
  });

export function approvalTasksFor(context: RequestContext): AdminTask[] {
  const people = new Map(visiblePeople(context).map((person) => [person.weid, person]));
  const { book } = context;
  const tasks = [
    ...compTimeTasks(people, book),
    ...timeOffTasks(people, book),
    ...swapTasks(people, book),
  ];
  return sortBy(tasks, ['expirationDate']);
}

// ---- exceptions and other problems that an administrator has to review

function missingPunchTasks(people: readonly Person[], book: TimeBook): AdminTask[] {
  return people.filter(book.canLackPunches).flatMap((person) => {
    const firstOpenDay = addDays(dayIn(timeUserOf(person, book).TimeCardClosedThru), 1);
    const days = workedDaysBetween(person, book, firstOpenDay, book.yesterday);
    return days.filter(hasMissingPunch).map(({ day }) => ({
      ...taskRecord(taskTypes.MISSING_PUNCH, ACTION_ITEM, dueBeforePayroll(day, book), book),
      missingPunchData: { ...subjectOf(person), applyToDate: midnightWallClock(day) },
    }));
  });
}

function absenceTasks(
  people: readonly Person[],
  book: TimeBook,
  language: RequestContext['language'],
): AdminTask[] {
  const absences = missedDays(people, book, addDays(book.today, -daysToAct), book.yesterday);
  const acknowledged = acknowledgedExceptionIds(book);
  const openAbsences = absences.filter(
    ({ person, day }) => !acknowledged.has(exceptionIdOf(person, day)),
  );
  return openAbsences.map(({ person, day }) => ({
    ...taskRecord(taskTypes.TIMECARD_EXCEPTION, ACTION_ITEM, dueBeforePayroll(day, book), book),
    timeCardExceptionData: {
      ...subjectOf(person),
      applyToDate: midnightWallClock(day),
      timeSlicePostExceptionDetailID: exceptionIdOf(person, day),
      exceptionType: exceptionTypes.ABSENT,
      exceptionName: exceptionTexts[exceptionTypes.ABSENT][language],
    },
  }));
}

function adjustmentTasks(people: readonly Person[], book: TimeBook): AdminTask[] {
  return people.flatMap((person) => {
    const timeUser = timeUserOf(person, book);
    const adjustments = adjustmentsOf(person, book);
    const unapprovedAdjustments = openAdjustments({ book, person, adjustments, timeUser });
    return unapprovedAdjustments.map(({ PayAdjustmentDataID, PayAdjustmentDate }) => {
      const due = dueBeforePayroll(dayIn(PayAdjustmentDate), book);
      return {
        ...taskRecord(taskTypes.PAY_ADJUSTMENT, ACTION_ITEM, due, book),
        payAdjustmentRequestData: {
          ...subjectOf(person),
          payAdjustmentDataID: PayAdjustmentDataID,
          payAdjustmentDate: PayAdjustmentDate,
        },
      };
    });
  });
}

export function actionItemsFor(context: RequestContext): AdminTask[] {
  const people = visiblePeople(context);
  const { book, language, user } = context;
  const canSeeAdjustments = user.kind !== 'supervisor';
  const tasks = [
    ...missingPunchTasks(people, book),
    ...absenceTasks(people, book, language),
    ...(canSeeAdjustments ? adjustmentTasks(people, book) : []),
  ];
  return sortBy(tasks, ['expirationDate']);
}
