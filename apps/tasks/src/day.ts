import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { parseISO, startOfToday } from 'date-fns';
import type { Task } from './remote';

/** Shows calendar days, such as "2026-12-31", in the current language. */
export function useDay(): (day: string) => string {
  const format = new Intl.DateTimeFormat(inject(LocaleService).getLocaleId(), { dateStyle: 'medium' });
  return (day) => format.format(parseISO(day));
}

export const isOverdue = ({ done, due }: Pick<Task, 'done' | 'due'>) => !done && parseISO(due) < startOfToday();
