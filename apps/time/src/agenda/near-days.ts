import { addDays, type Day } from '@vandrel/core/day';
import { useText } from '@vandrel/framework/locale';
import { dayIn } from '@vandrel/time/clock';
import type { WallClock } from '@vandrel/time/records';
import type { Key } from './texts/en';

/** Returns the names for days such as "Today" and "Tomorrow". */
export function useNearDayNames(now: WallClock): Partial<Record<Day, string>> {
  const text = useText<Key>();
  const today = dayIn(now);
  return {
    [addDays(today, -1)]: text('app.time.agenda.yesterday'),
    [today]: text('app.time.agenda.today'),
    [addDays(today, 1)]: text('app.time.agenda.tomorrow'),
  };
}
