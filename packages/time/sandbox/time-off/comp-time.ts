import { addDays, type Day, weekStart } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { omit, sumBy } from 'es-toolkit';
import { compTimeStatuses, conversionTypes, payTypes } from '../../src/codes/codes';
import type { TimeCardOperations } from '../../src/operations/time-card';
import type { Seconds, UtcDateTime } from '../../src/records/records';
import type { CompTimeRequest, TimeCardShift } from '../../src/time-cards/time-cards';
import type { TimeBook } from '../book';
import { decline, own, type TimeHandlers, type Who } from '../handlers';
import { kept } from '../kept';
import { userIdOf } from '../schedules/usual';
import { daysWorked } from '../time-cards/worked-stretches';
import { accountOf } from './accounts';

type Handlers = TimeHandlers<{
  [Name in keyof TimeCardOperations as Name extends `EMPLOYEE.COMPTIME.${string}` ? Name : never]: TimeCardOperations[Name];
}>;

const tooMuch = { en: 'You don’t have that much overtime left.', es: 'No le quedan tantas horas extra.' };

export interface KeptCompTime extends CompTimeRequest {
  weid: string;
  submitted: UtcDateTime;
  from: Day;
  to: Day;
}
/** What the sample world begins with: some would like to take the overtime of last week off. */
function firstRequests(book: TimeBook): KeptCompTime[] {
  const from = addDays(weekStart(book.today, book.company.weekStartsOn), -7);
  const to = addDays(from, 6);
  return book.people
    .filter((person) => userIdOf(person) % 20 === 3)
    .map((person) => ({ weid: person.weid, overtime: overtimeOf(person, book, from, to) }))
    .filter(({ overtime }) => overtime > 0)
    .map(({ weid, overtime: SecsToConvert }, at) => ({
      CompTimeRequestID: at + 1,
      StatusType: REQUESTED,
      ProcessingStatusType: REQUESTED,
      SecsToConvert,
      weid,
      from,
      to,
      submitted: new Date(book.now - 86_400_000).toISOString(),
    }));
}
export const overtimeOf = (person: Person, book: TimeBook, from: Day, to: Day): Seconds =>
  sumBy(daysWorked(person, book, from, to), ({ worked }) => sumBy(worked, ({ overtime }) => overtime));
const { REQUESTED, APPROVED, DENIED } = compTimeStatuses;
export const compTimeRequests = kept(firstRequests);

/** What waits for a manager. */
export const waitingCompTime = (book: TimeBook): readonly KeptCompTime[] =>
  compTimeRequests(book).filter(({ StatusType }) => StatusType === compTimeStatuses.REQUESTED);

/** Overtime that somebody gets as time off in place of pay. A request counts once: in the pay period in which its own days end. */
export const takenAsTimeOff = ({ weid }: Person, book: TimeBook, from: Day, to: Day): Seconds =>
  sumBy(
    compTimeRequests(book).filter((one) => one.weid === weid && one.StatusType === APPROVED && from <= one.to && one.to <= to),
    ({ SecsToConvert = 0 }) => SecsToConvert,
  );

/** What was worked too much can be taken as vacation. */
export function bank({ weid, SecsToConvert: seconds = 0 }: KeptCompTime, book: TimeBook): void {
  const line = { id: book.newId(), type: payTypes.VACATION, day: book.today, seconds, note: 'Overtime' };
  accountOf(book, weid).adjustments.push({ ...line, action: 'ADDEDACCRUALS' });
}

const requestsOf = (who: Who, from: string, to: string) =>
  compTimeRequests(who.book).filter((one) => one.weid === own(who).weid && one.from <= to.slice(0, 10) && one.to >= from.slice(0, 10));

/** Overtime that people take as time off, once their manager agrees. */
export const compTime = (shiftsOf: (who: Who, from: Day, to: Day) => TimeCardShift[]): Handlers => ({
  'EMPLOYEE.COMPTIME.GET_COMP_TIME_POLICY': (_, who) => ({
    CompTimePolicyID: own(who).pay.type === 'hourly' ? 1 : 0,
    ConversionType: conversionTypes.DO_NOT_AUTO_BANK_OVERTIME,
    IsConversionTypeExists: true,
    AssignmentStartDate: '2020-01-01T00:00:00',
    AssignmentEndDate: '2099-12-31T00:00:00',
  }),
  'EMPLOYEE.COMPTIME.GET_COMP_TIME_REQUESTS': ({ StartDate, EndDate }, who) => ({
    value: requestsOf(who, StartDate, EndDate).map((one) => omit(one, ['weid', 'from', 'to', 'submitted'])),
  }),
  'EMPLOYEE.COMPTIME.ADD_COMP_TIME_REQUEST': ({ StartDate, EndDate, SecsToConvert }, who) => {
    const [from, to] = [StartDate.slice(0, 10), EndDate.slice(0, 10)];
    const overtime = shiftsOf(who, from, to).reduce((sum, { ShiftOTSecs }) => sum + ShiftOTSecs!, 0);
    const asked = sumBy(requestsOf(who, from, to), (one) => (one.StatusType === DENIED ? 0 : one.SecsToConvert!));
    if (SecsToConvert <= 0 || asked + SecsToConvert > overtime) decline(who, tooMuch);
    const all = compTimeRequests(who.book);
    all.push({
      CompTimeRequestID: all.length + 1,
      StatusType: REQUESTED,
      ProcessingStatusType: REQUESTED,
      SecsToConvert,
      weid: own(who).weid,
      submitted: new Date(who.book.now).toISOString(),
      from,
      to,
    });
    return undefined;
  },
});
