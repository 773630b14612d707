import { BigDecimal } from '@vandrel/framework/big-decimal';
import { typedFigure } from '@vandrel/framework/money';

/** Adds up amounts, exact to the cent. */
export function sumOf(amounts: readonly (number | undefined)[]): number {
  let sum: BigDecimal = BigDecimal.ZERO;
  for (const amount of amounts) {
    if (amount !== undefined) sum = sum.plus(new BigDecimal(amount));
  }
  return sum.round(2).asNumber();
}

/**
 * Reads an amount or a number of hours that the user has entered. Returns undefined if it is
 * negative or has more than two decimals.
 */
export function enteredAmount(text: string): string | undefined {
  const figure = typedFigure(text);
  if (!figure) return undefined;
  const isNegative = figure.startsWith('-');
  const hasMoreThanTwoDecimals = /\.\d{3}/.test(figure);
  return isNegative || hasMoreThanTwoDecimals ? undefined : figure;
}

/**
 * Returns a function that reads a field. The stored value is always accepted, even if it would be
 * invalid as a new one.
 */
export const amountReaderFor =
  (stored: string | undefined, read = enteredAmount) =>
  (text: string): string | undefined =>
    text === stored ? text : read(text);

export const withoutPercentSign = (text: string): string => text.replace(/\s*%\s*$/, '');

export const amountForInput = (amount: number | undefined): string =>
  amount === undefined ? '' : Number(amount).toFixed(2);
