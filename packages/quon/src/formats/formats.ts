import { create, type Formatter } from '@vandrel/core/formatters';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';

/** A text without a time, such as "2026-12-31", is that calendar day wherever it is read. */
export type Day = Date | string | number | null | undefined;

const formatters = new Map<string, Formatter>();
function formatter(locale = inject(LocaleService).getLocaleId()): Formatter {
  const known = formatters.get(locale) ?? create({ locale, dateOptions: { dateStyle: 'medium' } });
  formatters.set(locale, known);
  return known;
}

function dateOf(day: Day): Date | undefined {
  if (day === null || day === undefined || day === '') return undefined;
  const date = typeof day === 'string' && /^\d{4}-\d{2}-\d{2}$/.test(day) ? new Date(`${day}T00:00`) : new Date(day);
  return Number.isNaN(date.getTime()) ? undefined : date;
}

const relativeDays = { en: ['Today', 'Yesterday'], es: ['Hoy', 'Ayer'] };

function relativeDay(date: Date): string | undefined {
  const midnight = (value: Date) => new Date(value.getFullYear(), value.getMonth(), value.getDate()).getTime();
  const daysAgo = Math.round((midnight(new Date()) - midnight(date)) / 86_400_000);
  return relativeDays[inject(LocaleService).getLocaleId() === 'es' ? 'es' : 'en'][daysAgo];
}

/** Display texts of the current language; nothing for nothing. */
export const formats = {
  currency: {
    /** "$1,234.50" in every language, as on pay statements and everywhere else in the portal: "1.234" must not read as two amounts. */
    display: (amount: number | string): string => formatter('en-US').toCurrency(Number(amount)),
  },
  date: {
    display(day: Day): string | undefined {
      const date = dateOf(day);
      return date && (relativeDay(date) ?? formatter().toDate(date));
    },
  },
  daterange: {
    display(range: readonly [Day, Day] | { from: Day; to: Day }): string | undefined {
      const [from, to] = (Array.isArray(range) ? range : [(range as { from: Day }).from, (range as { to: Day }).to]).map(dateOf);
      if (!from || !to) return undefined;
      return new Intl.DateTimeFormat(inject(LocaleService).getLocaleId(), { dateStyle: 'medium' }).formatRange(from, to);
    },
  },
  time: {
    display(time: Day): string | undefined {
      const date = dateOf(time);
      return date && formatter().toTime(date);
    },
  },
  phone: {
    /** Numbers of other forms stay as they were given. */
    display(phone: string): string {
      const parts = /^1?(\d{3})(\d{3})(\d{4})$/.exec(phone.replace(/\D/g, ''));
      return parts ? `(${parts[1]}) ${parts[2]}-${parts[3]}` : phone;
    },
    save: (phone: string): string => phone.replace(/\D/g, ''),
  },
};
