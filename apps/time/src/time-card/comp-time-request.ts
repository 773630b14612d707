import { objection } from '@vandrel/framework/errors';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { displayDuration, startOf } from '@vandrel/time/clock';
import type { Seconds } from '@vandrel/time/records';
import { type CompTimeRequest, isGranted, isPending } from '@vandrel/time/time-cards';
import type { TimeCardRangeDrawerContext } from './range-drawers';

type Card = Pick<TimeCardRangeDrawerContext, 'account' | 'range' | 'preference' | 'compTime' | 'reloadCurrentTimeCard'>;

/** Overtime that is asked for once, however often it is tried. */
export function compTimeRequestSave({ account, range, preference, compTime, reloadCurrentTimeCard }: Card) {
  const dates = { StartDate: startOf(range.start), EndDate: startOf(range.end) };
  const find = () => account.rows('EMPLOYEE.COMPTIME.GET_COMP_TIME_REQUESTS', dates);
  /** Those that somebody has been told of. */
  const seen = new Set(compTime?.requests.map(({ CompTimeRequestID }) => CompTimeRequestID));
  const refuse = ({ CompTimeRequestID, SecsToConvert }: CompTimeRequest) => {
    seen.add(CompTimeRequestID);
    void reloadCurrentTimeCard();
    return objection('app.time.comp.arrived', displayDuration(SecsToConvert, preference));
  };
  return new IdempotentSave<Seconds, CompTimeRequest | undefined>({
    create: async (SecsToConvert, requestId) => {
      // In another window, the same overtime may have been asked for, and a manager may have agreed already.
      const other = (await find()).find((one) => (isPending(one) || isGranted(one)) && !seen.has(one.CompTimeRequestID));
      if (other) throw refuse(other);
      return account.call('EMPLOYEE.COMPTIME.ADD_COMP_TIME_REQUEST', { ...dates, SecsToConvert }, { requestId });
    },
    find,
    idOf: ({ CompTimeRequestID }) => CompTimeRequestID,
    isIt: ({ SecsToConvert }, seconds) => SecsToConvert === seconds,
    refuse,
  });
}
