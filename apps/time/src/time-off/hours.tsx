import { useText } from '@vandrel/framework/locale';
import type { Seconds } from '@vandrel/time/records';
import { hoursIn, unlimitedBalance } from '@vandrel/time/time-off';
import type { Key } from './texts/en';

interface HoursProps {
  /** Undefined values are shown as a dash. */
  seconds: Seconds | undefined;
  decimals?: number;
  /** True for changes, which are shown with a plus or minus sign. */
  isChange?: boolean;
}

/** Shows an amount of time off, such as "40.32 h". */
export function Hours({ seconds, decimals, isChange = false }: HoursProps) {
  const text = useText<Key>();
  if (seconds === undefined || Number.isNaN(seconds)) return '–';
  return seconds === unlimitedBalance
    ? text('app.time.off.unlimited')
    : text('app.time.off.hours', hoursText(seconds, { decimals, isChange }));
}

/** Returns the hours with a minus sign that is as wide as the plus sign. */
export function hoursText(
  seconds: Seconds,
  { decimals, isChange = false }: Pick<HoursProps, 'decimals' | 'isChange'> = {},
): string {
  const hours = `${hoursIn(seconds, decimals)}`.replace('-', '−');
  return isChange && seconds > 0 ? `+${hours}` : hours;
}

const mostDecimals = 2;
export const decimalsIn = ({
  NoOfDecimalPlacesToDisplay,
}: {
  NoOfDecimalPlacesToDisplay: number;
}): number => Math.min(mostDecimals, NoOfDecimalPlacesToDisplay);
