import { useText } from '@vandrel/framework/locale';
import type { Seconds } from '@vandrel/time/records';
import { hoursIn, unlimitedBalance } from '@vandrel/time/time-off';
import type { Key } from './texts/en';

interface HoursProps {
  /** A dash where there is none. */
  seconds: Seconds | undefined;
  /** How exact a company wants them. */
  decimals?: number;
  /** Something has come or gone: with its sign. */
  isChange?: boolean;
}

/** An amount of time off, "40.32 h". */
export function Hours({ seconds, decimals, isChange = false }: HoursProps) {
  const text = useText<Key>();
  if (seconds === undefined || Number.isNaN(seconds)) return '–';
  return seconds === unlimitedBalance ? text('app.time.off.unlimited') : text('app.time.off.hours', hoursText(seconds, decimals, isChange));
}

/** With a minus that is as wide as a plus. */
export function hoursText(seconds: Seconds, decimals?: number, isChange = false): string {
  const hours = `${hoursIn(seconds, decimals)}`.replace('-', '−');
  return isChange && seconds > 0 ? `+${hours}` : hours;
}

const mostDecimals = 2;
export const decimalsIn = ({ NoOfDecimalPlacesToDisplay }: { NoOfDecimalPlacesToDisplay: number }): number =>
  Math.min(mostDecimals, NoOfDecimalPlacesToDisplay);
