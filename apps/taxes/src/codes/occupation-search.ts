import { asSearchText } from '@vandrel/core/search-text';
import { sortBy } from 'es-toolkit';
import type { Occupation } from '../shared/records';

/** A code without what separates its parts. A word stays one, or it would find every code. */
const plainCode = (text: string): string => asSearchText(text).replace(/[\s.‐-―-]/g, '');

const wordsOf = ({ code, formattedCode, name, description, occupationSynonyms = [] }: Occupation) =>
  asSearchText([code, formattedCode, name, description, ...occupationSynonyms.map(({ alterName }) => alterName)].join(' '));

/**
 * Those that hold every word, wherever it stands, also in what else people call them. First comes the one whose code it is, then those
 * that hold the words as they were typed.
 */
export function searchOccupations(occupations: readonly Occupation[], query: string): readonly Occupation[] {
  if (query === '') return occupations;
  const wanted = asSearchText(query.trim());
  const terms = wanted.split(/\s+/);
  const codes = terms.map(plainCode);
  const whole = plainCode(wanted);
  const found = occupations.flatMap((occupation) => {
    const words = wordsOf(occupation);
    const code = plainCode(occupation.code);
    const isFound = terms.every((term, at) => words.includes(term) || code.includes(codes[at]!));
    return isFound ? [{ occupation, rank: code === whole ? 0 : words.includes(wanted) ? 1 : 2 }] : [];
  });
  return sortBy(found, ['rank', ({ occupation }) => occupation.code]).map(({ occupation }) => occupation);
}

/** By which of its other names it was found. */
export function namesFor({ occupationSynonyms = [] }: Occupation, query: string): readonly string[] {
  const terms = asSearchText(query).split(/\s+/).filter(Boolean);
  const names = occupationSynonyms.map(({ alterName }) => alterName);
  return terms.length > 0 ? names.filter((name) => terms.every((term) => asSearchText(name).includes(term))).slice(0, 3) : [];
}

/** "51-3011", also without its hyphen, or with the dash that texts have in its place. */
export const codePattern = String.raw`\s*\d{2}[\s.\-‐-―]?\d{4}\s*`;

/** What somebody has typed, as the occupation that it stands for. Offices know some that the list doesn't: those have no name. */
export function occupationOf(typed: string, occupations: readonly Occupation[] = []): Occupation | undefined {
  if (!new RegExp(`^${codePattern}$`).test(typed)) return undefined;
  const code = plainCode(typed);
  return (
    occupations.find((one) => plainCode(one.code) === code) ?? { code, formattedCode: `${code.slice(0, 2)}-${code.slice(2)}`, name: '' }
  );
}

/** "51-3011 Bakers" */
export const titleOf = ({ formattedCode, name }: Occupation): string => `${formattedCode} ${name}`.trim();
