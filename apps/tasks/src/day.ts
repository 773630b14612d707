import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import type { Task } from './remote';

/** Shows calendar days in the current language, the same day in every time zone. */
export function useDay(): (day: string) => string {
  const format = new Intl.DateTimeFormat(inject(LocaleService).getLocaleId(), { dateStyle: 'medium', timeZone: 'UTC' });
  return (day) => format.format(new Date(day));
}

const today = () => new Date().toISOString().slice(0, 10);

export const isOverdue = (task: Pick<Task, 'done' | 'due'>) => !task.done && task.due < today();
