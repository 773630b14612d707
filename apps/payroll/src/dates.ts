import { inject } from '@vandrel/framework/injector';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { differenceInCalendarDays } from 'date-fns';
import type { PayPeriod } from './remote';
import type { Key } from './texts/en';

export const isLate = ({ submitDateTime }: PayPeriod) => new Date(submitDateTime) < new Date();

/** Within half a year it goes without saying. */
const yearOf = (date: Date): Intl.DateTimeFormatOptions =>
  Math.abs(differenceInCalendarDays(date, new Date())) < 183 ? {} : { year: 'numeric' };

/** The dates of a pay period, in the words of the current language. */
export function useDates() {
  const text = useText<Key>();
  const locale = inject(LocaleService).getLocaleId();
  const format = (options: Intl.DateTimeFormatOptions) => new Intl.DateTimeFormat(locale, options);
  return {
    period: ({ startDate, endDate }: PayPeriod) =>
      format({ month: 'short', day: 'numeric', ...yearOf(endDate.getDate()) }).formatRange(startDate.getDate(), endDate.getDate()),
    checkDate: ({ checkDate }: PayPeriod) =>
      format({ weekday: 'long', month: 'long', day: 'numeric', ...yearOf(checkDate.getDate()) }).format(checkDate.getDate()),
    /** Within a week the day of the week says enough. */
    deadline(payPeriod: PayPeriod) {
      const now = new Date();
      const moment = new Date(payPeriod.submitDateTime);
      const days = differenceInCalendarDays(moment, now);
      const time = format({ hour: 'numeric', minute: '2-digit' }).format(moment);
      const day = format(days >= 0 && days < 7 ? { weekday: 'long' } : { month: 'long', day: 'numeric' }).format(moment);
      return text(isLate(payPeriod) ? 'payroll.deadlinePassed' : 'payroll.deadline', day, time);
    },
  };
}
