import { addDays, type Day, today } from '@vandrel/core/day';
import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import type { Key } from './texts/en';

/** "Today", "Yesterday", "Mar 5, 2026". */
export function useRecentDay(): (day: Day) => string {
  const text = useText<Key>();
  const dates = useDates();
  return (day) => {
    if (day === today()) return text('vandrel.app.time.admin.timeOff.today');
    return day === addDays(today(), -1) ? text('vandrel.app.time.admin.timeOff.yesterday') : dates.day(day);
  };
}
