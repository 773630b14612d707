import { inject } from '@vandrel/framework/injector';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { differenceInCalendarDays } from 'date-fns';
import { isLate } from './model/pay-period';
import type { PayPeriod } from './remote';
import type { Key } from './texts/en';

/** The year is left out for dates within half a year. */
const yearOf = (date: Date): Intl.DateTimeFormatOptions =>
  Math.abs(differenceInCalendarDays(date, new Date())) < 183 ? {} : { year: 'numeric' };

/** Dates in the words of the current language: those of a pay period, and any others. */
export function useDates() {
  const text = useText<Key>();
  const locale = inject(LocaleService).getLocaleId();
  const format = (options: Intl.DateTimeFormatOptions) => new Intl.DateTimeFormat(locale, options);
  return {
    period: ({ startDate, endDate }: PayPeriod) =>
      format({ month: 'short', day: 'numeric', ...yearOf(endDate.getDate()) }).formatRange(startDate.getDate(), endDate.getDate()),
    checkDate: ({ checkDate }: PayPeriod) =>
      format({ weekday: 'long', month: 'long', day: 'numeric', ...yearOf(checkDate.getDate()) }).format(checkDate.getDate()),
    /** Within the next week only the day of the week. */
    deadline(payPeriod: PayPeriod) {
      const now = new Date();
      const moment = new Date(payPeriod.submitDateTime);
      const days = differenceInCalendarDays(moment, now);
      const time = format({ hour: 'numeric', minute: '2-digit' }).format(moment);
      const day = format(days >= 0 && days < 7 ? { weekday: 'long' } : { month: 'long', day: 'numeric' }).format(moment);
      return text(isLate(payPeriod) ? 'payroll.deadlinePassed' : 'payroll.deadline', day, time);
    },
    /** "Thu, Dec 24". */
    shortDay: (date: Date) => format({ weekday: 'short', month: 'short', day: 'numeric' }).format(date),
    /** "Thursday, December 24, 2026". */
    fullDay: (date: Date) => format({ dateStyle: 'full' }).format(date),
    /** "December 24, 2026 at 5:00 PM". */
    moment: (moment: string) => format({ dateStyle: 'long', timeStyle: 'short' }).format(new Date(moment)),
  };
}
