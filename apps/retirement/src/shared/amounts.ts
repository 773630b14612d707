import { BigDecimal } from '@vandrel/framework/big-decimal';
import { typedFigure } from '@vandrel/framework/money';

/** To the cent. */
export const sumOf = (amounts: readonly (number | undefined)[]): number =>
  amounts
    .reduce<BigDecimal>((sum, amount) => (amount === undefined ? sum : sum.plus(new BigDecimal(amount))), BigDecimal.ZERO)
    .round(2)
    .asNumber();

/** An amount or hours, as somebody types them: not below 0, and to the cent. */
export function enteredAmount(text: string): string | undefined {
  const figure = typedFigure(text);
  return figure && !figure.startsWith('-') && !/\.\d{3}/.test(figure) ? figure : undefined;
}

/** The same in a field beside others: what is stored there may stay, whatever it is. */
export const amountReaderFor =
  (stored: string | undefined, read = enteredAmount) =>
  (text: string): string | undefined =>
    text === stored ? text : read(text);

/** What is left to read of a percentage. */
export const withoutPercentSign = (text: string): string => text.replace(/\s*%\s*$/, '');

export const amountForInput = (amount: number | undefined): string => (amount === undefined ? '' : Number(amount).toFixed(2));
