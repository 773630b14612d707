import { objection } from '@vandrel/framework/errors';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { dayStartWallClock, displayDuration } from '@vandrel/time/clock';
import type { Seconds } from '@vandrel/time/records';
import { type CompTimeRequest, isGranted, isPending } from '@vandrel/time/time-cards';
import type { TimeCardRangeDrawerContext } from './range-drawers';

type Card = Pick<
  TimeCardRangeDrawerContext,
  'account' | 'range' | 'preference' | 'compTime' | 'reloadCurrentTimeCard'
>;

/** Returns the request that turns overtime into time off. Retries never send it twice. */
export function compTimeRequestSave({
  account,
  range,
  preference,
  compTime,
  reloadCurrentTimeCard,
}: Card) {
  const dates = {
    StartDate: dayStartWallClock(range.start),
    EndDate: dayStartWallClock(range.end),
  };
  const readRequests = () => account.rows('EMPLOYEE.COMPTIME.GET_COMP_TIME_REQUESTS', dates);
  /** The requests that the user has already seen. */
  const seenIds = new Set(compTime?.requests.map(({ CompTimeRequestID }) => CompTimeRequestID));
  const refuse = ({ CompTimeRequestID, SecsToConvert }: CompTimeRequest) => {
    seenIds.add(CompTimeRequestID);
    void reloadCurrentTimeCard();
    return objection('app.time.comp.arrived', displayDuration(SecsToConvert, preference));
  };
  return new IdempotentSave<Seconds, CompTimeRequest | undefined>({
    create: async (SecsToConvert, requestId) => {
      // The same overtime may have been requested in another window, and a manager may have
      // approved it already.
      const requests = await readRequests();
      const unseenRequests = requests.filter((one) => !seenIds.has(one.CompTimeRequestID));
      const otherRequest = unseenRequests.find((one) => isPending(one) || isGranted(one));
      if (otherRequest) throw refuse(otherRequest);
      return account.call(
        'EMPLOYEE.COMPTIME.ADD_COMP_TIME_REQUEST',
        { ...dates, SecsToConvert },
        { requestId },
      );
    },
    find: readRequests,
    idOf: ({ CompTimeRequestID }) => CompTimeRequestID,
    isIt: ({ SecsToConvert }, seconds) => SecsToConvert === seconds,
    refuse,
  });
}
