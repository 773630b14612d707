import { deburr } from 'es-toolkit';

/** As texts are compared in a search: nobody types the accents of a name to find it, and a phone writes other apostrophes than a keyboard. */
export const folded = (text = ''): string => deburr(text).toLowerCase().replaceAll('’', "'");

/** Where something is found first, with or without its accents, as a list searches. */
export function firstMatch(text: string, sought: string): [from: number, to: number] | undefined {
  const words = folded(sought.trim());
  if (!words) return undefined;
  for (let from = 0; from < text.length; from++) {
    if (!folded(text.slice(from)).startsWith(words)) continue;
    let to = from + 1;
    while (folded(text.slice(from, to)).length < words.length) to++;
    return [from, to];
  }
  return undefined;
}
