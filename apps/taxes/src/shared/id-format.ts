import { escapeRegExp } from 'es-toolkit';

const signs: Readonly<Record<string, string>> = { '#': String.raw`\d`, '@': '[A-Za-z]', '*': String.raw`[A-Za-z\d]` };

/** The forms that an agency gives its numbers, for a field. Without any, whatever is typed will do. */
export const patternOf = (masks: readonly string[] = []): string =>
  masks.map((mask) => [...mask].map((sign) => signs[sign] ?? escapeRegExp(sign)).join('')).join('|') || '.+';

export const isWellFormed = (number: string, masks?: readonly string[]): boolean => new RegExp(`^(?:${patternOf(masks)})$`).test(number);

/** A number as it may look: "12-3456789". */
export function exampleOf(mask: string): string {
  let digit = 0;
  return mask.replace(/[#@*]/g, (sign) => (sign === '@' ? 'A' : `${++digit % 10}`));
}

/** So much fits into the field. */
export const longestOf = (masks: readonly string[] = []): number =>
  masks.length > 0 ? Math.max(...masks.map(({ length }) => length)) : 20;
