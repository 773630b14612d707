import { type Day, isDay } from '@vandrel/core/day';
import { inject } from '@vandrel/framework/injector';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { parseISO } from 'date-fns';
import { useMemo } from 'react';

export type DayFormatter = (day: Day) => string;

function textsIn(locale: string): DayFormatter {
  const format = new Intl.DateTimeFormat(locale, { dateStyle: 'medium' });
  return (day) => (isDay(day) ? format.format(parseISO(day)) : '');
}

/**
 * Returns a formatter for the days in a long list. All rows share it, because creating one takes
 * longer than drawing a row.
 */
export function useDayFormatter(): DayFormatter {
  useText();
  const locale = inject(LocaleService).getLocaleId();
  return useMemo(() => textsIn(locale), [locale]);
}
