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

/** Days for the rows of a long list, which share one format: it takes longer to make than all else of a row. */
export function useDayFormatter(): DayFormatter {
  useText();
  const locale = inject(LocaleService).getLocaleId();
  return useMemo(() => textsIn(locale), [locale]);
}
