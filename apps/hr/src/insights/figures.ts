import { BigDecimal } from '@vandrel/framework/big-decimal';

/** Half up, by the digits as they are written: 1.005 is 1.01. */
export const roundHalfUp = (value: number, places = 0): number => new BigDecimal(value).round(places).asNumber();

/** 0.125 is 13 %. */
export const percent = (ratio: number, places = 0): number => new BigDecimal(ratio).times(new BigDecimal(100)).round(places).asNumber();

/** "13%". What is no number stands as the service says it. */
export const percentText = (ratio: number | string): string => (typeof ratio === 'number' ? `${percent(ratio)}%` : ratio);
