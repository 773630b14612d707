import { useText } from '@vandrel/framework/locale';
import type { Seconds } from '@vandrel/time/records';
import { hoursIn } from '@vandrel/time/time-off';
import type { Key } from './texts/en';

/**
 * Returns a function that formats hours, as in "7.5 h". A negative number gets a real minus sign.
 * The text is empty if the hours aren't known.
 */
export function useHoursFormatter(): (seconds: Seconds | undefined) => string {
  const text = useText<Key>();
  return (seconds = Number.NaN) => {
    if (Number.isNaN(seconds)) return '';
    // `hoursIn` rounds down, and the seconds may be slightly too low, as they are calculated from
    // decimal hours. Without rounding them first, 1.13 h would show as 1.12.
    const hours = hoursIn(Math.round(seconds));
    return text('vandrel.app.time.admin.tasks.hours', `${hours}`.replace('-', '−'));
  };
}
