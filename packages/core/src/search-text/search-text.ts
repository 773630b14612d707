import { deburr } from 'es-toolkit';

/**
 * As texts are compared in a search: nobody types the accents of a name to find it, and a phone
 * writes other apostrophes than a keyboard.
 */
export const asSearchText = (text = ''): string => deburr(text).toLowerCase().replaceAll('’', "'");

const plain = (text: string | undefined) => asSearchText(text).replaceAll("'", '');

/**
 * Whether a text holds every word that somebody looks for, in any order: "Marisol Alvarez" means
 * "Alvarez, Marisol".
 */
export function textMatcher(sought: string): (text: string | undefined) => boolean {
  const words = plain(sought)
    .split(/[\s,]+/)
    .filter(Boolean);
  return (text) => {
    const said = plain(text);
    return words.every((word) => said.includes(word));
  };
}

/** Where something is found first, with or without its accents, as a list searches. */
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
