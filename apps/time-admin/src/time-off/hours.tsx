import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { type DurationFormat, displayDuration, hasMinutes } from '@vandrel/time/clock';
import type { Seconds } from '@vandrel/time/records';
import { hoursIn, unlimitedBalance } from '@vandrel/time/time-off';

/**
 * Returns hours in the company's format, such as "40.50 h". An unlimited balance is a word. The
 * text is empty if the hours aren't known.
 */
export function hoursText(seconds: Seconds | undefined, preference?: DurationFormat): string {
  const locale = inject(LocaleService);
  if (seconds === undefined || Number.isNaN(seconds)) return '';
  if (seconds === unlimitedBalance) return locale.text('vandrel.app.time.admin.timeOff.unlimited');
  // Rounds down, so that employees never see more hours than they have.
  const roundedSeconds = hasMinutes(preference) ? seconds : hoursIn(seconds) * 3600;
  const duration = displayDuration(roundedSeconds, preference).replace('-', '−');
  return locale.text('vandrel.app.time.admin.timeOff.hours', [duration]);
}

interface HoursProps {
  /** If this is missing, a dash is shown. */
  seconds: Seconds | undefined;
  preference: DurationFormat;
}
export function Hours({ seconds, preference }: HoursProps) {
  const text = hoursText(seconds, preference);
  return text ? <span data-negative={seconds! < 0 || undefined}>{text}</span> : '–';
}
