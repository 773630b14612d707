import { type Day, daysBetween, today } from '@vandrel/core/day';
import { type DayFormat, useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import type { Key } from './texts/en';

/** Returns a formatter for days within a sentence. It returns "today", "yesterday" or the date. */
export function useRelativeDayFormatter(): (day: Day | undefined, form?: DayFormat) => string {
  const text = useText<Key>();
  const dates = useDates();
  return (day = '', form) => {
    const date = dates.day(day, form);
    const daysAgo = daysBetween(day.slice(0, 10), today());
    if (daysAgo === 0) return text('taxes.payments.today');
    if (daysAgo === 1) return text('taxes.payments.yesterday');
    return date && text('taxes.payments.day', date);
  };
}
