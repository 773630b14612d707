import { objection } from '@vandrel/framework/errors';
import { WrittenOnce } from '@vandrel/framework/written-once';
import { displayDuration, startOf } from '@vandrel/time/clock';
import type { Seconds } from '@vandrel/time/records';
import type { CompTimeRequest } from '@vandrel/time/time-cards';
import type { OpenedCard } from './opened-card';

type Card = Pick<OpenedCard, 'account' | 'range' | 'preference' | 'reloadCurrentTimeCard'>;

/** Overtime that is asked for once, however often it is tried. */
export function compTimeRequest({ account, range, preference, reloadCurrentTimeCard }: Card) {
  const dates = { StartDate: startOf(range.start), EndDate: startOf(range.end) };
  return new WrittenOnce<Seconds, CompTimeRequest | undefined>({
    create: (SecsToConvert, requestId) =>
      account.call('EMPLOYEE.COMPTIME.ADD_COMP_TIME_REQUEST', { ...dates, SecsToConvert }, { requestId }),
    find: () => account.rows('EMPLOYEE.COMPTIME.GET_COMP_TIME_REQUESTS', dates),
    idOf: ({ CompTimeRequestID }) => CompTimeRequestID,
    isIt: ({ SecsToConvert }, seconds) => SecsToConvert === seconds,
    refuse: ({ SecsToConvert }) => {
      void reloadCurrentTimeCard();
      return objection('app.time.comp.arrived', displayDuration(SecsToConvert, preference));
    },
  });
}
