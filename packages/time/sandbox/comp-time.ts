import type { Day } from '@vandrel/core/day';
import type { TimeCardOperations } from '../src/operations/time-card';
import { type CompTimeRequest, compTimeStatuses, conversionTypes, type TimeCardShift } from '../src/time-cards/time-cards';
import type { TimeBook } from './book';
import { decline, own, type TimeHandlers, type Who } from './handlers';
import { kept } from './kept';

type Handlers = TimeHandlers<{
  [Name in keyof TimeCardOperations as Name extends `EMPLOYEE.COMPTIME.${string}` ? Name : never]: TimeCardOperations[Name];
}>;

const tooMuch = { en: 'You don’t have that much overtime left.', es: 'No le quedan tantas horas extra.' };

interface Kept extends CompTimeRequest {
  weid: string;
  from: Day;
  to: Day;
}
const requests = kept((): Kept[] => []);

/** What waits for a manager. */
export const waitingCompTime = (book: TimeBook): readonly Kept[] =>
  requests(book).filter(({ StatusType }) => StatusType === compTimeStatuses.REQUESTED);

const requestsOf = (who: Who, from: string, to: string) =>
  requests(who.book).filter((one) => one.weid === own(who).weid && one.from <= to.slice(0, 10) && one.to >= from.slice(0, 10));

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
    value: requestsOf(who, StartDate, EndDate).map(({ weid: _weid, from: _from, to: _to, ...request }) => request),
  }),
  'EMPLOYEE.COMPTIME.ADD_COMP_TIME_REQUEST': ({ StartDate, EndDate, SecsToConvert }, who) => {
    const [from, to] = [StartDate.slice(0, 10), EndDate.slice(0, 10)];
    const overtime = shiftsOf(who, from, to).reduce((sum, { ShiftOTSecs }) => sum + ShiftOTSecs, 0);
    const asked = requestsOf(who, from, to).reduce((sum, one) => sum + one.SecsToConvert, 0);
    if (SecsToConvert <= 0 || asked + SecsToConvert > overtime) decline(who, tooMuch);
    const all = requests(who.book);
    const { REQUESTED } = compTimeStatuses;
    all.push({
      CompTimeRequestID: all.length + 1,
      StatusType: REQUESTED,
      ProcessingStatusType: REQUESTED,
      SecsToConvert,
      weid: own(who).weid,
      from,
      to,
    });
    return undefined;
  },
});
