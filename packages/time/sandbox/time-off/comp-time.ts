import { addDays, type Day, weekStart } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { omit, sumBy } from 'es-toolkit';
import { compTimeStatuses, conversionTypes, payTypes } from '../../src/codes/codes';
import type { TimeCardOperations } from '../../src/operations/time-card';
import type { Seconds, UtcDateTime } from '../../src/records/records';
import type { CompTimeRequest } from '../../src/time-cards/time-cards';
import type { TimeBook } from '../book';
import { decline, ownPersonOf, type RequestContext, type TimeHandlers } from '../handlers';
import { oncePerBook } from '../once-per-book';
import { userIdOf } from '../schedules/usual';
import { idOfStretch, type WorkedDay, workedDaysOf } from '../time-cards/worked-stretches';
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

export interface KeptCompTime extends CompTimeRequest {
  weid: string;
  submitted: UtcDateTime;
  from: Day;
  to: Day;
}
/**
 * The requests that exist at first: some employees want to turn last week's overtime into time off.
 */
function firstRequests(book: TimeBook): KeptCompTime[] {
  const from = addDays(weekStart(book.today, book.company.weekStartsOn), -7);
  const to = addDays(from, 6);
  return book.people
    .filter((person) => userIdOf(person) % 20 === 3)
    .map((person) => ({ weid: person.weid, overtime: overtimeOf(person, book, from, to) }))
    .filter(({ overtime }) => overtime > 0)
    .map(({ weid, overtime: SecsToConvert }, index) => ({
      CompTimeRequestID: index + 1,
      StatusType: REQUESTED,
      ProcessingStatusType: REQUESTED,
      SecsToConvert,
      weid,
      from,
      to,
      submitted: new Date(book.now - 86_400_000).toISOString(),
    }));
}
const overtimeIn = (days: readonly WorkedDay[]): Seconds =>
  sumBy(days, ({ worked }) => sumBy(worked, ({ overtime }) => overtime));
export const overtimeOf = (person: Person, book: TimeBook, from: Day, to: Day) =>
  overtimeIn(workedDaysOf(person, book, from, to));
const { REQUESTED, APPROVED } = compTimeStatuses;
export const compTimeRequests = oncePerBook(firstRequests);

export const waitingCompTime = (book: TimeBook): readonly KeptCompTime[] =>
  compTimeRequests(book).filter(({ StatusType }) => StatusType === REQUESTED);

/**
 * Returns the overtime that was turned into time off, by request and entry. Entries that were
 * deleted from the time card don't count.
 */
function takenAsTimeOff(person: Person, book: TimeBook) {
  const taken: { request: KeptCompTime; entry: number; seconds: Seconds }[] = [];
  for (const request of compTimeRequests(book).filter(
    (one) => one.weid === person.weid && one.StatusType === APPROVED,
  )) {
    let left = request.SecsToConvert ?? 0;
    for (const { stretch, overtime } of workedDaysOf(
      person,
      book,
      request.from,
      request.to,
    ).flatMap(({ worked }) => worked)) {
      const entry = idOfStretch(stretch);
      const seconds = Math.min(
        left,
        overtime - sumBy(taken, (one) => (one.entry === entry ? one.seconds : 0)),
      );
      taken.push({ request, entry, seconds });
      left -= seconds;
    }
  }
  return taken;
}

/** Removes overtime that was turned into time off, as it isn't paid. */
export function withoutCompTime(
  person: Person,
  days: readonly WorkedDay[],
  book: TimeBook,
): WorkedDay[] {
  const taken = takenAsTimeOff(person, book);
  return days.map((day) => ({
    ...day,
    worked: day.worked.map((one) => {
      const off = sumBy(taken, ({ entry, seconds }) =>
        entry === idOfStretch(one.stretch) ? seconds : 0,
      );
      return { ...one, seconds: one.seconds - off, overtime: one.overtime - off };
    }),
  }));
}

/** Adds overtime to the vacation balance. */
export function addCompTimeToBalance(person: Person, request: KeptCompTime, book: TimeBook): void {
  accountOf(book, person.weid).adjustments.push({
    id: book.newId(),
    type: payTypes.VACATION,
    day: book.today,
    get seconds() {
      return sumBy(takenAsTimeOff(person, book), (one) =>
        one.request === request ? one.seconds : 0,
      );
    },
    note: 'Overtime',
    action: 'ADDEDACCRUALS',
  });
}

const requestsOf = (who: RequestContext, from: string, to: string) =>
  compTimeRequests(who.book).filter(
    (one) => one.weid === ownPersonOf(who).weid && one.from <= dayIn(to) && one.to >= dayIn(from),
  );

/** Requests to turn overtime into time off. */
export const compTimeHandlers: Handlers = {
  'EMPLOYEE.COMPTIME.GET_COMP_TIME_POLICY': (_, who) => ({
    CompTimePolicyID: ownPersonOf(who).pay.type === 'hourly' ? 1 : 0,
    ConversionType: conversionTypes.DO_NOT_AUTO_BANK_OVERTIME,
    IsConversionTypeExists: true,
    AssignmentStartDate: '2020-01-01T00:00:00',
    AssignmentEndDate: '2099-12-31T00:00:00',
  }),
  'EMPLOYEE.COMPTIME.GET_COMP_TIME_REQUESTS': ({ StartDate, EndDate }, who) => ({
    value: requestsOf(who, StartDate, EndDate).map((one) =>
      omit(one, ['weid', 'from', 'to', 'submitted']),
    ),
  }),
  'EMPLOYEE.COMPTIME.ADD_COMP_TIME_REQUEST': ({ StartDate, EndDate, SecsToConvert }, who) => {
    const from = dayIn(StartDate);
    const to = dayIn(EndDate);
    const { book } = who;
    const left = withoutCompTime(
      ownPersonOf(who),
      workedDaysOf(ownPersonOf(who), book, from, to),
      book,
    );
    if (SecsToConvert <= 0 || SecsToConvert > overtimeIn(left)) decline(who, tooMuch);
    const all = compTimeRequests(book);
    all.push({
      CompTimeRequestID: all.length + 1,
      StatusType: REQUESTED,
      ProcessingStatusType: REQUESTED,
      SecsToConvert,
      weid: ownPersonOf(who).weid,
      submitted: new Date(book.now).toISOString(),
      from,
      to,
    });
    return undefined;
  },
};
