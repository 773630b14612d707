import { asSearchText } from '@vandrel/core/search-text';
import { sortBy } from 'es-toolkit';
import type { Occupation } from '../shared/records';

/**
 * Returns a code without its separators. Other words aren't changed, because an empty result would
 * match every code.
 */
const plainCode = (text: string): string => asSearchText(text).replace(/[\s.‐-―-]/g, '');

function searchTextOf(occupation: Occupation): string {
  const { code, formattedCode, name, description, occupationSynonyms = [] } = occupation;
  const otherNames = occupationSynonyms.map(({ alterName }) => alterName);
  return asSearchText([code, formattedCode, name, description, ...otherNames].join(' '));
}

/**
 * Returns the occupations that contain every typed word, in their name, code, description or other
 * names. The one with exactly this code comes first, then those that contain the words in the same
 * order.
 */
export function searchOccupations(
  occupations: readonly Occupation[],
  query: string,
): readonly Occupation[] {
  if (query === '') return occupations;
  const searchText = asSearchText(query.trim());
  const words = searchText.split(/\s+/).map((text) => ({ text, code: plainCode(text) }));
  const candidates = occupations.map((occupation) => ({
    occupation,
    text: searchTextOf(occupation),
    code: plainCode(occupation.code),
  }));
  const found = candidates.filter(({ text, code }) =>
    words.every((word) => text.includes(word.text) || code.includes(word.code)),
  );
  const wantedCode = plainCode(searchText);
  const sorted = sortBy(found, [
    ({ code }) => code !== wantedCode,
    ({ text }) => !text.includes(searchText),
    ({ occupation }) => occupation.code,
  ]);
  return sorted.map(({ occupation }) => occupation);
}

/** Returns the other names of an occupation that match the search. */
export function namesFor(
  { occupationSynonyms = [] }: Occupation,
  query: string,
): readonly string[] {
  const terms = asSearchText(query).split(/\s+/).filter(Boolean);
  const names = occupationSynonyms.map(({ alterName }) => alterName);
  if (terms.length === 0) return [];
  const matching = names.filter((name) => terms.every((term) => asSearchText(name).includes(term)));
  return matching.slice(0, 3);
}

/** Matches codes such as "51-3011", with any kind of dash or none. */
export const codePattern = String.raw`\s*\d{2}[\s.\-‐-―]?\d{4}\s*`;

/**
 * Returns the occupation of a typed code. Tax agencies know codes that aren't in the list. Those
 * have no name.
 */
export function occupationOf(
  typed: string,
  occupations: readonly Occupation[] = [],
): Occupation | undefined {
  if (!new RegExp(`^${codePattern}$`).test(typed)) return undefined;
  const code = plainCode(typed);
  const knownOccupation = occupations.find((occupation) => plainCode(occupation.code) === code);
  return (
    knownOccupation ?? { code, formattedCode: `${code.slice(0, 2)}-${code.slice(2)}`, name: '' }
  );
}

/** Returns a text such as "51-3011 Bakers". */
export const titleOf = ({ formattedCode, name }: Occupation): string =>
  `${formattedCode} ${name}`.trim();
