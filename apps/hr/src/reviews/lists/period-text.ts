import type { Day, DayRange } from '@vandrel/core/day';
import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import { noEndDay } from '../../data/review-codes';
import type { Key } from '../texts/en';

/** Returns a text like "Mar 3 – 17". Without an end, it has only the first day. */
export function usePeriodText(): (
  range: DayRange | { from?: Day; to?: Day } | undefined,
) => string {
  const text = useText<Key>();
  const dates = useDates();
  return ({ from, to } = {}) => {
    if (!from || !to) return '';
    return to === noEndDay
      ? text('reviews.period.from', dates.day(from))
      : dates.period({ startDate: from, endDate: to });
  };
}
