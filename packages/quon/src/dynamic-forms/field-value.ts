import { BigDecimal } from '@vandrel/framework/big-decimal';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { formats } from '../formats/formats';
import { QuestionType } from './constants';

export const nonDecimalCharsRegex = /[^\d.-]/g;

/**
 * Uses the English format in all languages. The field's text is parsed again, and the Spanish
 * "1.234" would become another number.
 */
const englishNumbers = new Intl.NumberFormat('en-US');

/** Formats a ZIP code as "12345" or "12345-6789". It may still be incomplete. */
export function toZipCode(text: string): string {
  const digits = text.replace(/\D/g, '');
  return digits.length > 5 ? `${digits.slice(0, 5)}-${digits.slice(5, 9)}` : digits;
}

/**
 * Formats a date as "12/31/2026". Other text isn't changed, so that the validators can reject it.
 */
function toDate(text: string): string {
  const [, year, month, day] = /^(\d{4})-(\d{1,2})-(\d{1,2})(?:T|$)/.exec(text) ?? [];
  const parts = year ? [month!, day!, year] : text.split(/[/.-]/);
  const isDate = /^\d{1,2}-\d{1,2}-\d{4}$/.test(parts.join('-'));
  return isDate ? parts.map((part) => part.padStart(2, '0')).join('/') : text;
}

/**
 * Returns the number at the start of the text, if there is one. It stays a string, because a
 * JavaScript number would change the digits after the fifteenth.
 */
const figureIn = (text: string, pattern: RegExp): string | undefined =>
  pattern.exec(text.replace(nonDecimalCharsRegex, ''))?.[0];

function toAmount(text: string): string {
  const figure = figureIn(text, /^-?(\d+(\.\d*)?|\.\d+)/);
  return figure ? qelBigDecimalToCurrency(new BigDecimal(figure)) : '';
}

function toInteger(text: string): string {
  const figure = figureIn(text, /^-?\d+/);
  return figure ? englishNumbers.format(BigInt(figure)) : '';
}

const formatters: readonly (readonly [type: string, format: (text: string) => string])[] = [
  [QuestionType.TEL_GROUPING, formats.phone.display],
  [QuestionType.DATE_QUESTION, toDate],
  [QuestionType.ZIP_QUESTION, toZipCode],
  [QuestionType.CURRENCY_QUESTION, toAmount],
  [QuestionType.INTEGER_QUESTION, toInteger],
];

/**
 * Returns an answer in the format that its field shows when the user leaves it. Native date fields
 * don't use it.
 */
export function formatFieldValue(type: string, text?: string | null): string {
  const trimmed = (text ?? '').trim();
  const [, format] = formatters.find(([start]) => type.startsWith(start)) ?? [];
  return format ? format(trimmed) : trimmed;
}
