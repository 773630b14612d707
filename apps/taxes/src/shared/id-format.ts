import { escapeRegExp } from 'es-toolkit';

/** The pattern for each sign of a format. All other characters stand for themselves. */
const patternsBySign: Readonly<Record<string, string>> = {
  '#': String.raw`\d`,
  '@': '[A-Za-z]',
  '*': String.raw`[A-Za-z\d]`,
};

/**
 * Some services send formats such as "99-9999999". Taken literally, they would match no real
 * number.
 */
const isKnown = (mask: string) => /[#@*]/.test(mask);
const patternIn = (mask: string) =>
  [...mask].map((sign) => patternsBySign[sign] ?? escapeRegExp(sign)).join('');

const anything = '.+';

/**
 * Returns the pattern of a number for an input. Without formats, or with unknown ones, any text is
 * accepted.
 */
export const patternOf = (masks: readonly string[] = []): string =>
  (masks.every(isKnown) && masks.map(patternIn).join('|')) || anything;

export const isWellFormed = (number: string, masks?: readonly string[]): boolean =>
  new RegExp(`^(?:${patternOf(masks)})$`).test(number);

/** Returns an example for a format, such as "12-3456789". */
export function exampleOf(mask: string): string {
  let digit = 0;
  return mask.replace(/[#@*]/g, (sign) => (sign === '@' ? 'A' : `${++digit % 10}`));
}

export const longestOf = (masks: readonly string[] = []): number =>
  masks.length > 0 ? Math.max(...masks.map(({ length }) => length)) : 20;

/** Removes separators such as "-" from a number or a format. */
const withoutSeparators = (text: string) => text.replace(/[^A-Za-z\d#@*]/g, '');

/**
 * Returns the number in the agency's format, however it was typed or pasted. "a 123 456" becomes
 * "A-123-456". A number that fits no format stays unchanged.
 */
export function formatIdNumber(masks: readonly string[] | undefined, typed: string): string {
  if (patternOf(masks) === anything) return typed;
  const number = typed.toUpperCase();
  if (isWellFormed(number, masks)) return number;
  const characters = withoutSeparators(number);
  const mask = masks?.find((one) => isWellFormed(characters, [withoutSeparators(one)]));
  if (!mask) return typed;
  let index = 0;
  return mask.replace(/[A-Za-z\d#@*]/g, () => characters[index++]!);
}
