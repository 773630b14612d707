import { dayOf, daysBetween, today } from '@vandrel/core/day';
import { create } from '@vandrel/core/formatters';
import { inject } from '@vandrel/framework/injector';
import { dateFormat, dates } from '@vandrel/framework/kit/dates';
import { LocaleService } from '@vandrel/framework/locale';

/** A string without a time, such as "2026-12-31", means this calendar day in every time zone. */
type AnyDate = Date | string | number | null | undefined;

type DateRange = readonly [AnyDate, AnyDate] | { from: AnyDate; to: AnyDate };
const isPair = (range: DateRange): range is readonly [AnyDate, AnyDate] => Array.isArray(range);

const american = create({ locale: 'en-US' });

function dateOf(day: AnyDate): Date | undefined {
  if (day === null || day === undefined || day === '') return undefined;
  const date =
    typeof day === 'string' && /^\d{4}-\d{2}-\d{2}$/.test(day)
      ? new Date(`${day}T00:00`)
      : new Date(day);
  return Number.isNaN(date.getTime()) ? undefined : date;
}

/** By language and number of days ago. */
const relativeDays = { en: ['Today', 'Yesterday'], es: ['Hoy', 'Ayer'] };

function relativeDay(date: Date): string | undefined {
  const language = inject(LocaleService).getLocaleId() === 'es' ? 'es' : 'en';
  const daysAgo = daysBetween(dayOf(date), today());
  return relativeDays[language][daysAgo];
}

/** Formats values in the current language. Missing values give an empty result. */
export const formats = {
  currency: {
    /**
     * Formats amounts as "$1,234.50" in all languages, like pay statements and the rest of the
     * portal. Otherwise "1.234" could mean two different amounts.
     */
    display: (amount: number | string): string => american.toCurrency(Number(amount)),
  },
  date: {
    display(day: AnyDate): string | undefined {
      const date = dateOf(day);
      return date && (relativeDay(date) ?? dates.day(date));
    },
  },
  daterange: {
    display(range: DateRange): string | undefined {
      const [from, to] = isPair(range) ? range : [range.from, range.to];
      const start = dateOf(from);
      const end = dateOf(to);
      if (!start || !end) return undefined;
      return dateFormat({ dateStyle: 'medium' }).formatRange(start, end);
    },
  },
  time: {
    display(time: AnyDate): string | undefined {
      const date = dateOf(time);
      return date && dateFormat({ timeStyle: 'short' }).format(date);
    },
  },
  phone: {
    /** Formats US phone numbers. Other numbers aren't changed. */
    display(phone: string): string {
      const parts = /^1?(\d{3})(\d{3})(\d{4})$/.exec(phone.replace(/\D/g, ''));
      return parts ? `(${parts[1]}) ${parts[2]}-${parts[3]}` : phone;
    },
    save: (phone: string): string => phone.replace(/\D/g, ''),
  },
};
