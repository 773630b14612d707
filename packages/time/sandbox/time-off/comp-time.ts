import { addDays, type Day, weekStart } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { omit, sumBy } from 'es-toolkit';
import { compTimeStatuses, conversionTypes, payTypes } from '../../src/codes/codes';
import type { TimeCardOperations } from '../../src/operations/time-card';
import type { Seconds, UtcDateTime } from '../../src/records/records';
import type { CompTimeRequest } from '../../src/time-cards/time-cards';
import type { TimeBook } from '../book';
import { ownPersonOf, type RequestContext, refuseBecause, type TimeHandlers } from '../handlers';
import { userIdOf } from '../schedules/usual';
import { storedPerBook } from '../stored-per-book';
import {
  idOfStretch,
  type WorkedDay,
  type WorkedEntry,
  workedDaysBetween,
} from '../time-cards/worked-stretches';
import { dayIn } from '../wall-clock';
import { accountOf } from './accounts';

type Handlers = TimeHandlers<{
  [Name in keyof TimeCardOperations as Name extends `EMPLOYEE.COMPTIME.${string}`
    ? Name
    : never]: TimeCardOperations[Name];
}>;

const tooMuch = {
  en: 'You don’t have that much overtime left.',
  es: 'No le quedan tantas horas extra.',
};

export interface StoredCompTime extends CompTimeRequest {
  weid: string;
  submitted: UtcDateTime;
  from: Day;
  to: Day;
}
const { REQUESTED, APPROVED } = compTimeStatuses;

/** At first, some employees want to turn last week's overtime into time off. */
function sampleRequests(book: TimeBook): StoredCompTime[] {
  const from = addDays(weekStart(book.today, book.company.weekStartsOn), -7);
  const to = addDays(from, 6);
  const people = book.people.filter((person) => userIdOf(person) % 20 === 3);
  const overtimes = people.map((person) => ({
    weid: person.weid,
    seconds: overtimeBetween(person, book, from, to),
  }));
  return overtimes
    .filter(({ seconds }) => seconds > 0)
    .map(({ weid, seconds }, index) => ({
      CompTimeRequestID: index + 1,
      StatusType: REQUESTED,
      ProcessingStatusType: REQUESTED,
      SecsToConvert: seconds,
      weid,
      from,
      to,
      submitted: new Date(book.now - 86_400_000).toISOString(),
    }));
}
const overtimeIn = (days: readonly WorkedDay[]): Seconds =>
  sumBy(days, ({ worked }) => sumBy(worked, ({ overtime }) => overtime));
export const overtimeBetween = (person: Person, book: TimeBook, from: Day, to: Day) =>
  overtimeIn(workedDaysBetween(person, book, from, to));
export const compTimeRequests = storedPerBook(sampleRequests);

export const waitingCompTime = (book: TimeBook): readonly StoredCompTime[] =>
  compTimeRequests(book).filter(({ StatusType }) => StatusType === REQUESTED);

/**
 * Returns the overtime that was turned into time off, by request and entry. Entries that were
 * deleted from the time card don't count.
 */
function overtimeTakenAsTimeOff(person: Person, book: TimeBook) {
  const convertedOvertime: { request: StoredCompTime; entryId: number; seconds: Seconds }[] = [];
  const approvedRequests = compTimeRequests(book).filter(
    (one) => one.weid === person.weid && one.StatusType === APPROVED,
  );
  for (const request of approvedRequests) {
    let secondsLeft = request.SecsToConvert ?? 0;
    const days = workedDaysBetween(person, book, request.from, request.to);
    for (const { stretch, overtime } of days.flatMap(({ worked }) => worked)) {
      const entryId = idOfStretch(stretch);
      const alreadyTaken = sumBy(convertedOvertime, (one) =>
        one.entryId === entryId ? one.seconds : 0,
      );
      const seconds = Math.min(secondsLeft, overtime - alreadyTaken);
      convertedOvertime.push({ request, entryId, seconds });
      secondsLeft -= seconds;
    }
  }
  return convertedOvertime;
}

/** Removes overtime that was turned into time off, as it isn't paid. */
export function withoutCompTime(
  person: Person,
  days: readonly WorkedDay[],
  book: TimeBook,
): WorkedDay[] {
  const convertedOvertime = overtimeTakenAsTimeOff(person, book);
  const withoutTaken = (work: WorkedEntry) => {
    const id = idOfStretch(work.stretch);
    const takenSeconds = sumBy(convertedOvertime, (one) => (one.entryId === id ? one.seconds : 0));
    return {
      ...work,
      seconds: work.seconds - takenSeconds,
      overtime: work.overtime - takenSeconds,
    };
  };
  return days.map((day) => ({ ...day, worked: day.worked.map(withoutTaken) }));
}

/** Adds overtime to the vacation balance. */
export function addCompTimeToBalance(
  person: Person,
  request: StoredCompTime,
  book: TimeBook,
): void {
  accountOf(book, person.weid).adjustments.push({
    id: book.newId(),
    type: payTypes.VACATION,
    day: book.today,
    // Calculated each time, as managers may still delete the overtime.
    get seconds() {
      return sumBy(overtimeTakenAsTimeOff(person, book), (one) =>
        one.request === request ? one.seconds : 0,
      );
    },
    note: 'Overtime',
    action: 'ADDEDACCRUALS',
  });
}

function ownRequestsBetween(context: RequestContext, from: Day, to: Day): StoredCompTime[] {
  const { weid } = ownPersonOf(context);
  return compTimeRequests(context.book).filter(
    (one) => one.weid === weid && one.from <= to && one.to >= from,
  );
}

/** Requests to turn overtime into time off. */
export const compTimeHandlers: Handlers = {
  'EMPLOYEE.COMPTIME.GET_COMP_TIME_POLICY': (_, context) => ({
    CompTimePolicyID: ownPersonOf(context).pay.type === 'hourly' ? 1 : 0,
    ConversionType: conversionTypes.DO_NOT_AUTO_BANK_OVERTIME,
    IsConversionTypeExists: true,
    AssignmentStartDate: '2020-01-01T00:00:00',
    AssignmentEndDate: '2099-12-31T00:00:00',
  }),
  'EMPLOYEE.COMPTIME.GET_COMP_TIME_REQUESTS': ({ StartDate, EndDate }, context) => ({
    value: ownRequestsBetween(context, dayIn(StartDate), dayIn(EndDate)).map((one) =>
      omit(one, ['weid', 'from', 'to', 'submitted']),
    ),
  }),
  'EMPLOYEE.COMPTIME.ADD_COMP_TIME_REQUEST': ({ StartDate, EndDate, SecsToConvert }, context) => {
    const from = dayIn(StartDate);
    const to = dayIn(EndDate);
    const { book } = context;
    const person = ownPersonOf(context);
    const days = workedDaysBetween(person, book, from, to);
    const overtimeLeft = overtimeIn(withoutCompTime(person, days, book));
    if (SecsToConvert <= 0 || SecsToConvert > overtimeLeft) refuseBecause(context, tooMuch);
    const requests = compTimeRequests(book);
    requests.push({
      CompTimeRequestID: requests.length + 1,
      StatusType: REQUESTED,
      ProcessingStatusType: REQUESTED,
      SecsToConvert,
      weid: person.weid,
      submitted: new Date(book.now).toISOString(),
      from,
      to,
    });
    return undefined;
  },
};
