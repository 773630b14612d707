import { typedFigure } from '@vandrel/framework/money';
import { formatFieldValue, nonDecimalCharsRegex } from '@vandrel/quon/dynamic-forms';
import { controlTypes } from './records';

const digits = (text: string) => text.replace(/\D/g, '');
const grouped = (whole: string) => whole.replace(/\B(?=(\d{3})+$)/g, ',');

/**
 * Reads "$1,200.50" as "1200.50". The format is the same on all devices, whatever their language
 * is.
 */
export const figureIn = (text: string): string | undefined =>
  typedFigure(text, 2, false)?.replace(/\.$/, '');

const plainOf: Partial<Record<string, (text: string) => string>> = {
  [controlTypes.currency]: (text) => figureIn(text) ?? text,
  [controlTypes.integer]: (text) => figureIn(text) ?? text,
  [controlTypes.zip]: digits,
  [controlTypes.zipExtension]: digits,
  [controlTypes.phonePart]: digits,
};

/** Returns the value to save, without the formatting of the field. */
export const valueToSave = (type: string, text: string): string =>
  (plainOf[type] ?? String)(text.trim());

const isFigure = (type: string) => type === controlTypes.currency || type === controlTypes.integer;

/** Returns the value as its field shows it. */
export const fieldValue = (type: string, text: string): string =>
  isFigure(type) ? formatFieldValue(type, text) : text;
/**
 * Returns a saved value as its field shows it. If another system saved a text instead of a number,
 * the text is shown.
 */
export const fieldValueOfSaved = (type: string, text: string): string =>
  fieldValue(type, text) || text;

/**
 * Reads a pasted amount in the format of spreadsheets: "(12.00)" is -12. Returns undefined if the
 * number would change, as with "7,5" or "$12.349".
 */
export function pastedFigure(type: string, text: string): string | undefined {
  const withMinusSign = text.trim().replace(/^(\$?)\s*\((.*)\)$/, '-$1$2');
  const figure = figureIn(withMinusSign);
  if (figure === undefined) return undefined;
  const tooManyDecimals = type === controlTypes.integer ? /\.\d*[1-9]/ : /\.\d\d\d*[1-9]/;
  return tooManyDecimals.test(figure) ? undefined : figure;
}

function groupedAmount(typed: string): string {
  const figure = typed.replace(nonDecimalCharsRegex, '');
  if (/^-?\.?$/.test(figure)) return figure;
  // A second minus sign removes the first one.
  const minusSigns = figure.split('-').length - 1;
  const sign = minusSigns % 2 === 1 ? '-' : '';
  const [whole = '', ...decimals] = figure.replaceAll('-', '').split('.');
  const point = decimals.length > 0 ? '.' : '';
  const cents = decimals.join('').slice(0, 2);
  return `${sign}$${grouped(whole)}${point}${cents}`;
}

/**
 * Removes digits after the decimal point. The point itself stays until the user leaves the field.
 * Without it, "12.50" would become 1250.
 */
function groupedWhole(typed: string): string {
  const whole = formatFieldValue(controlTypes.integer, typed);
  return whole && typed.includes('.') ? `${whole}.` : whole;
}

/** Formats a number while the user types. The cursor stays behind the same digit or point. */
export function formatWhileTyping(
  type: string,
  typed: string,
  caret: number,
): { text: string; caret: number } {
  const text = type === controlTypes.currency ? groupedAmount(typed) : groupedWhole(typed);
  const digitsBeforeCaret = typed.slice(0, caret).replace(/[^\d.]/g, '').length;
  const prefix = /^-?\$?/.exec(text)![0];
  let position = caret === 0 ? 0 : prefix.length;
  for (let passed = 0; passed < digitsBeforeCaret && position < text.length; position += 1)
    if (/[\d.]/.test(text[position]!)) passed += 1;
  return { text, caret: position };
}
