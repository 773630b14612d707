import { addDays, type Day, today } from '@vandrel/core/day';
import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import type { Key } from '../texts/en';

/** Returns the text for today or yesterday, and `undefined` for all other days. */
export function recentWord(day: Day): Key | undefined {
  if (day === today()) return 'vandrel.app.time.admin.timeOff.today';
  return day === addDays(today(), -1) ? 'vandrel.app.time.admin.timeOff.yesterday' : undefined;
}

/**
 * Returns a function that formats a day as "Today", "Yesterday" or "Mar 5". Days of another year
 * have the year too: "Mar 5, 2025".
 */
export function useDayFormatter(): (day: Day) => string {
  const text = useText<Key>();
  const dates = useDates();
  return (day) => {
    const word = recentWord(day);
    return word ? text(word) : dates.period({ startDate: day, endDate: day });
  };
}
