import { deburr } from 'es-toolkit';

/**
 * Returns a text in the form in which searches compare it: in lower case, without accents, and with
 * straight apostrophes. Phones insert curved ones.
 */
export const asSearchText = (text = ''): string => deburr(text).toLowerCase().replaceAll('’', "'");

const withoutApostrophes = (text: string | undefined) => asSearchText(text).replaceAll("'", '');

/**
 * Returns a function that tells whether a text contains all words of a search, in any order:
 * "Marisol Alvarez" also finds "Alvarez, Marisol".
 */
export function textMatcher(sought: string): (text: string | undefined) => boolean {
  const words = withoutApostrophes(sought)
    .split(/[\s,]+/)
    .filter(Boolean);
  return (text) => {
    const searched = withoutApostrophes(text);
    return words.every((word) => searched.includes(word));
  };
}

/**
 * Returns the position of the first match, ignoring case and accents. Undefined if there is none.
 */
export function firstMatchRange(
  text: string,
  sought: string,
): [from: number, to: number] | undefined {
  const words = asSearchText(sought.trim());
  if (!words) return undefined;
  for (let from = 0; from < text.length; from++) {
    if (!asSearchText(text.slice(from)).startsWith(words)) continue;
    let to = from + 1;
    while (asSearchText(text.slice(from, to)).length < words.length) to++;
    return [from, to];
  }
  return undefined;
}
