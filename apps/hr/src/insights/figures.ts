import { BigDecimal } from '@vandrel/framework/big-decimal';

/** Rounds half up, based on the decimal digits, so 1.005 becomes 1.01. */
export const roundHalfUp = (value: number, places = 0): number =>
  new BigDecimal(value).round(places).asNumber();

/** Converts a ratio to percent, so 0.125 becomes 13. */
export const percent = (ratio: number, places = 0): number =>
  new BigDecimal(ratio).times(new BigDecimal(100)).round(places).asNumber();

/** Formats a ratio like "13%". Text from the service stays unchanged. */
export const percentText = (ratio: number | string): string =>
  typeof ratio === 'number' ? `${percent(ratio)}%` : ratio;
