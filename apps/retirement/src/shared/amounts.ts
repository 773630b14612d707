import { BigDecimal } from '@vandrel/framework/big-decimal';
import { typedFigure } from '@vandrel/framework/money';

/** Adds up amounts, exact to the cent. */
export const sumOf = (amounts: readonly (number | undefined)[]): number =>
  amounts
    .reduce<BigDecimal>(
      (sum, amount) => (amount === undefined ? sum : sum.plus(new BigDecimal(amount))),
      BigDecimal.ZERO,
    )
    .round(2)
    .asNumber();

/**
 * Reads an amount or a number of hours that the user has entered. Returns undefined if it is
 * negative or has more than two decimals.
 */
export function enteredAmount(text: string): string | undefined {
  const figure = typedFigure(text);
  return figure && !figure.startsWith('-') && !/\.\d{3}/.test(figure) ? figure : undefined;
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
