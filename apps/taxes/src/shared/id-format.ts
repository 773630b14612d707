import { escapeRegExp } from 'es-toolkit';

const signs: Readonly<Record<string, string>> = { '#': String.raw`\d`, '@': '[A-Za-z]', '*': String.raw`[A-Za-z\d]` };

/** Services may write "99-9999999" as well: taken literally, no number would ever fit. */
const isKnown = (mask: string) => /[#@*]/.test(mask);
const patternIn = (mask: string) => [...mask].map((sign) => signs[sign] ?? escapeRegExp(sign)).join('');

const anything = '.+';

/** The forms that an agency gives its numbers, for a field. Without any, or in other signs, whatever is typed will do. */
export const patternOf = (masks: readonly string[] = []): string => (masks.every(isKnown) && masks.map(patternIn).join('|')) || anything;

export const isWellFormed = (number: string, masks?: readonly string[]): boolean => new RegExp(`^(?:${patternOf(masks)})$`).test(number);

/** A number as it may look: "12-3456789". */
export function exampleOf(mask: string): string {
  let digit = 0;
  return mask.replace(/[#@*]/g, (sign) => (sign === '@' ? 'A' : `${++digit % 10}`));
}

/** So much fits into the field. */
export const longestOf = (masks: readonly string[] = []): number =>
  masks.length > 0 ? Math.max(...masks.map(({ length }) => length)) : 20;

const withoutMarks = (text: string) => text.replace(/[^A-Za-z\d#@*]/g, '');

/** As the agency writes it, however it is typed or pasted: "a 123 456" as "A-123-456". What fits none of its forms stays as it is. */
export function formatIdNumber(masks: readonly string[] | undefined, typed: string): string {
  if (patternOf(masks) === anything) return typed;
  const written = typed.toUpperCase();
  if (isWellFormed(written, masks)) return written;
  const bare = withoutMarks(written);
  const mask = masks?.find((one) => isWellFormed(bare, [withoutMarks(one)]));
  let at = 0;
  return mask?.replace(/[A-Za-z\d#@*]/g, () => bare[at++]!) ?? typed;
}
