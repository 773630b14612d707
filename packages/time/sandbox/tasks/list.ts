import { addDays, type Day } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import { sortBy } from 'es-toolkit';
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
import { peopleFor } from '../people/administrators';
import { swapsOf } from '../schedules/swaps';
import { userIdOf } from '../schedules/usual';
import { payPeriodOn, timeUserOf } from '../settings';
import {
  acknowledgedExceptionIds,
  exceptionIdOf,
  exceptionTexts,
  openAdjustments,
} from '../time-cards/cards';
import { missedDays } from '../time-cards/hours';
import { hasMissingPunch, workedDaysOf } from '../time-cards/worked-stretches';
import { waitingCompTime } from '../time-off/comp-time';
import { dayIn, midnight } from '../wall-clock';
import { customerIdOf } from './answers';

const { APPROVAL, ACTION_ITEM } = taskCategories;
/** In days. */
const timeToAct = 7;

const subjectOf = (person: Person): TaskSubject => ({
  affectedUserName: `${person.lastName}, ${person.firstName}`,
  affectedUserID: userIdOf(person),
  ...(person.employeeNumber && sandboxOnly({ affectedEmpIdentifier: person.employeeNumber })),
});

type Maker = (
  person: Person,
  taskType: TaskType,
  due: Day,
  record: (subject: TaskSubject) => Partial<AdminTask>,
) => AdminTask;
const maker =
  (taskCategory: string, { company }: TimeBook): Maker =>
  (person, taskType, due, record) => ({
    taskType,
    taskCategory,
    expirationDate: midnight(due),
    customerID: customerIdOf(company),
    ...record(subjectOf(person)),
  });

/** Returns the due date of a task that affects pay. It is at most the day after the pay period. */
function beforePayroll(day: Day, book: TimeBook): Day {
  const last = dayIn(payPeriodOn(day, book).ToDate);
  return [addDays(day, timeToAct), addDays(last, 1)].sort()[0]!;
}

export function approvalTasksFor(who: RequestContext): AdminTask[] {
  const people = new Map(peopleFor(who).map((person) => [person.weid, person]));
  const { book } = who;
  const make = maker(APPROVAL, book);
  const from = (weid: string, task: (person: Person) => AdminTask): AdminTask[] => {
    const person = people.get(weid);
    return person ? [task(person)] : [];
  };
  const between = (first: Day, last: Day) => ({
    startDateTime: midnight(first),
    endDateTime: midnight(last),
  });
  return sortBy(
    [
      ...waitingCompTime(book).flatMap((one) =>
        from(one.weid, (person) =>
          make(person, taskTypes.COMP_TIME_REQUEST, beforePayroll(one.to, book), (subject) => ({
            compTimeRequestData: {
              ...subject,
              ...between(one.from, one.to),
              compTimeRequestID: one.CompTimeRequestID,
            },
          })),
        ),
      ),
      ...book.timeOff.pendingRequests().flatMap(({ id, weid, isBuyout, days }) =>
        from(weid, (person) =>
          make(
            person,
            isBuyout ? taskTypes.BUYOUT : taskTypes.TIME_OFF,
            days[0]!.day,
            (subject) => ({
              timeOffRequestData: {
                ...subject,
                ...between(days[0]!.day, days.at(-1)!.day),
                timeOffRequestID: id,
                isCancellation: days.some(({ status }) => status === 'CancellationRequested'),
              },
            }),
          ),
        ),
      ),
      ...swapsOf(book).swapsToDecide.flatMap(({ id, type, day, shift, wishes }) => {
        const asked = (person: Person) => ({ ...subjectOf(person), ...between(day, day) });
        if (type === taskTypes.SCHEDULE_SWAP_POST)
          return from(shift!.weid, (person) =>
            make(person, type, day, () => ({
              scheduleSwapRequestData: { ...asked(person), scheduleSwapRequestID: id },
            })),
          );
        const requests = wishes.flatMap(({ requestId, weid }) => {
          const person = people.get(weid);
          return person ? { ...asked(person), scheduleSwapRequestID: requestId } : [];
        });
        const first = people.get(wishes[0]!.weid);
        if (!first) return [];
        return make(first, type, day, () => ({
          scheduleSwapPickRequestData: {
            scheduleAvailabilityID: id,
            scheduleSwapRequestData: requests,
          },
        }));
      }),
    ],
    ['expirationDate'],
  );
}

/** Exceptions and other problems that an administrator has to review. */
export function actionItemsFor(who: RequestContext): AdminTask[] {
  const people = peopleFor(who);
  const { book, language, user } = who;
  const make = maker(ACTION_ITEM, book);
  const yesterday = addDays(book.today, -1);
  const lacking = people.filter(book.mayLackPunch).flatMap((person) => {
    const open = addDays(dayIn(timeUserOf(person, book).TimeCardClosedThru), 1);
    return workedDaysOf(person, book, open, yesterday).flatMap((day) =>
      hasMissingPunch(day) ? { person, day: day.day } : [],
    );
  });
  const missed = missedDays(people, book, addDays(book.today, -timeToAct), yesterday);
  // Supervisors can't see pay adjustments.
  const adjusted = (user.kind === 'supervisor' ? [] : people).flatMap((person) =>
    openAdjustments({
      book,
      person,
      adjustments: adjustmentsOf(person, book),
      locks: timeUserOf(person, book),
    }).map((adjustment) => ({
      person,
      adjustment,
    })),
  );
  return sortBy(
    [
      ...lacking.map(({ person, day }) =>
        make(person, taskTypes.MISSING_PUNCH, beforePayroll(day, book), (subject) => ({
          missingPunchData: { ...subject, applyToDate: midnight(day) },
        })),
      ),
      ...missed
        .filter(
          ({ person, day }) => !acknowledgedExceptionIds(book).has(exceptionIdOf(person, day)),
        )
        .map(({ person, day }) =>
          make(person, taskTypes.TIMECARD_EXCEPTION, beforePayroll(day, book), (subject) => ({
            timeCardExceptionData: {
              ...subject,
              applyToDate: midnight(day),
              timeSlicePostExceptionDetailID: exceptionIdOf(person, day),
              exceptionType: 1,
              exceptionName: exceptionTexts[1][language],
            },
          })),
        ),
      ...adjusted.map(
        ({
          person,
          adjustment: {
            PayAdjustmentDataID: payAdjustmentDataID,
            PayAdjustmentDate: payAdjustmentDate,
          },
        }) =>
          make(
            person,
            taskTypes.PAY_ADJUSTMENT,
            beforePayroll(dayIn(payAdjustmentDate), book),
            (subject) => ({
              payAdjustmentRequestData: { ...subject, payAdjustmentDataID, payAdjustmentDate },
            }),
          ),
      ),
    ],
    ['expirationDate'],
  );
}
