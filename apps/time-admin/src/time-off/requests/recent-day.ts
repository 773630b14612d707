import { addDays, type Day, today } from '@vandrel/core/day';
import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import type { Key } from '../texts/en';

/** The word for a day that has one. */
export function recentWord(day: Day): Key | undefined {
  if (day === today()) return 'vandrel.app.time.admin.timeOff.today';
  return day === addDays(today(), -1) ? 'vandrel.app.time.admin.timeOff.yesterday' : undefined;
}

/** "Today", "Yesterday", "Mar 5"; of another year "Mar 5, 2025". */
export function useDayFormatter(): (day: Day) => string {
  const text = useText<Key>();
  const dates = useDates();
  return (day) => {
    const word = recentWord(day);
    return word ? text(word) : dates.period({ startDate: day, endDate: day });
  };
}
