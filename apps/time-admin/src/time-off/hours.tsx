import { inject } from '@vandrel/framework/injector';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { displayDuration } from '@vandrel/time/clock';
import { durationTypes } from '@vandrel/time/codes';
import type { Seconds, TimePreference } from '@vandrel/time/records';
import { hoursIn, unlimitedBalance } from '@vandrel/time/time-off';
import type { Key } from './texts/en';

type Format = Pick<TimePreference, 'TimeDurationType'>;

/** "40.50 h", as the company writes hours. Without an end it is a word; nothing for what isn’t known. */
export function hoursText(seconds: Seconds | undefined, preference?: Format): string {
  const locale = inject(LocaleService);
  if (seconds === undefined || Number.isNaN(seconds)) return '';
  if (seconds === unlimitedBalance) return locale.text('vandrel.app.time.admin.timeOff.unlimited' satisfies Key);
  // Nobody is promised more than there is.
  const full = preference?.TimeDurationType === durationTypes.MINUTES ? seconds : hoursIn(seconds) * 3600;
  const written = displayDuration(full, preference).replace('-', '−');
  return locale.text('vandrel.app.time.admin.timeOff.hours' satisfies Key, [written]);
}

interface HoursProps {
  /** A dash where there is none. */
  seconds: Seconds | undefined;
  preference: Format;
}
export function Hours({ seconds, preference }: HoursProps) {
  // Drawn again when the language changes.
  useText<Key>();
  const written = hoursText(seconds, preference);
  return written ? <span data-negative={seconds! < 0 || undefined}>{written}</span> : '–';
}
