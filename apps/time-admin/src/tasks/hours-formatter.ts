import { useText } from '@vandrel/framework/locale';
import type { Seconds } from '@vandrel/time/records';
import { hoursIn } from '@vandrel/time/time-off';
import type { Key } from './texts/en';

/** "7.5 h", with a minus that is as wide as a plus; nothing for what isn’t known. */
export function useHoursFormatter(): (seconds: Seconds | undefined) => string {
  const text = useText<Key>();
  // Of hours that the service tells, the seconds are a hair off: 1.13 h would show as 1.12.
  return (seconds = Number.NaN) =>
    Number.isNaN(seconds) ? '' : text('vandrel.app.time.admin.tasks.hours', `${hoursIn(Math.round(seconds))}`.replace('-', '−'));
}
