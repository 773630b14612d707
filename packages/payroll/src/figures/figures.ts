import { BigDecimal } from '@vandrel/framework/big-decimal';
import { typedFigure } from '@vandrel/framework/money';
import type { NumberOrText } from '../records/records';

/** Returns undefined for an empty text as well. */
export const bigDecimalOf = (figure: NumberOrText | null | undefined): BigDecimal | undefined =>
  figure === null || figure === undefined || figure === '' ? undefined : new BigDecimal(figure);

/** Like `bigDecimalOf`, but keeps null, which means that the user may not see the figure. */
export const bigDecimalOrHidden = (
  figure: NumberOrText | null | undefined,
): BigDecimal | null | undefined => (figure === null ? null : bigDecimalOf(figure));

export const isNonZero = (figure: BigDecimal | null | undefined): figure is BigDecimal =>
  !!figure && !figure.equals(BigDecimal.ZERO);

export const sum = (figures: Iterable<BigDecimal>): BigDecimal => {
  let total = BigDecimal.ZERO;
  for (const figure of figures) total = total.plus(figure);
  return total;
};

/**
 * Why an entry is invalid: it isn't a number, or it is too low or too high. The view has a text for
 * each.
 */
export type FigureFault = 'number' | 'minValue' | 'maxValue';

export interface Limits {
  min: BigDecimal;
  max: BigDecimal;
  /** The number of decimal places. */
  places: number;
}
export const limits = (min: string, max: string, places: number): Limits => ({
  min: new BigDecimal(min),
  max: new BigDecimal(max),
  places,
});

/**
 * The limits for each figure. Negative hours are allowed for corrections. Hours need four decimal
 * places, because 7:20 is 7.3333.
 */
const limitsByField = {
  hours: limits('-9999.99', '9999.99', 4),
  units: limits('-99999.99', '99999.99', 2),
  overrideRate: limits('0', '99999.9999', 4),
  overrideOvertimeFactor: limits('0', '9.9999', 4),
  overrideAmount: limits('-9999999.99', '9999999.99', 2),
  percent: limits('0', '100', 4),
  additionalRate: limits('-99999.9999', '99999.9999', 4),
  additionalAmountOverride: limits('-9999999.99', '9999999.99', 2),
  shortfallCollectionAmount: limits('0', '9999999.99', 2),
  amount: limits('0', '9999999.99', 2),
  netPayAmount: limits('0', '9999999.99', 2),
} as const;
export type LimitedFigure = keyof typeof limitsByField;
/** Returns the limits for a field. Unknown fields have those of an amount. */
export const limitsOf = (field: string): Limits =>
  Object.hasOwn(limitsByField, field)
    ? limitsByField[field as LimitedFigure]
    : limitsByField.overrideAmount;

const oneHundred = new BigDecimal(100);

/**
 * Reads a typed or pasted figure. Percentages may end with "%". An empty text returns neither a
 * figure nor a fault.
 */
export function readEntry(
  { min, max, places }: Limits,
  text: string,
): { figure?: BigDecimal; fault?: FigureFault } {
  if (text.trim() === '') return {};
  const isPercentage = max.equals(oneHundred);
  const typed = typedFigure(isPercentage ? text.replace(/%\s*$/, '') : text, places);
  if (typed === undefined) return { fault: 'number' };
  const [, decimals = ''] = typed.split('.');
  if (decimals.length > places) return { fault: 'number' };
  const figure = new BigDecimal(typed);
  if (figure.isLessThan(min)) return { fault: 'minValue' };
  if (figure.isGreaterThan(max)) return { fault: 'maxValue' };
  return { figure };
}

/**
 * Converts "7.5" to "7:30", for companies that use hours and minutes. Returns other texts
 * unchanged.
 */
export function decimalToMinute(hours: string): string {
  if (!/^-?\d*\.?\d+$/.test(hours)) return hours;
  const sign = hours.startsWith('-') ? '-' : '';
  const allMinutes = Math.round(Math.abs(Number(hours)) * 60);
  const minutes = `${allMinutes % 60}`.padStart(2, '0');
  return `${sign}${Math.floor(allMinutes / 60)}:${minutes}`;
}

/**
 * Converts "7:30" to "7.5", with up to four decimal places. Also reads "38:30:00", which
 * spreadsheets use for more than a day, and "80 h". Returns other texts unchanged.
 */
export function minuteToDecimal(time: string): string {
  const [, sign = '', hours = '0', minutes, seconds = '0'] =
    /^(-?)(\d*):([0-5]\d)(?::([0-5]\d))?$/.exec(time.trim()) ?? [];
  if (minutes === undefined) return time.replace(/(\d)\s*h\s*$/i, '$1');
  const decimalHours = Number(hours) + Number(minutes) / 60 + Number(seconds) / 3600;
  return `${sign}${Number(decimalHours.toFixed(4))}`;
}
