import { groupBy, once } from 'es-toolkit';
import type { Occupation } from '../src/shared/records';
import { occupationListText } from './occupation-rows';

const occupation = (formattedCode: string, name: string): Occupation => ({
  code: formattedCode.replace('-', ''),
  formattedCode,
  name,
});

const written = occupationListText
  .trim()
  .split('\n')
  .map((row): Occupation => {
    const [head = '', description, synonyms] = row.split(' | ');
    return {
      ...occupation(head.slice(0, 7), head.slice(8)),
      ...(description && { description }),
      ...(synonyms && {
        occupationSynonyms: synonyms.split(', ').map((alterName) => ({ alterName })),
      }),
    };
  });

/** Words for the names of made-up occupations, which have no description. */
const kinds = [
  'Lead',
  'Assistant',
  'Apprentice',
  'Seasonal',
  'Traveling',
  'Relief',
  'Consulting',
  'Other',
];

/**
 * The list of occupations. Codes that differ only in the last digit form a group. Each group is
 * filled up to nine with made-up occupations.
 */
export const occupations = once((): Occupation[] =>
  Object.entries(groupBy(written, ({ formattedCode }) => formattedCode.slice(0, -1))).flatMap(
    ([group, members]) => {
      const free = '123456789'
        .split('')
        .filter((digit) => !members.some(({ formattedCode }) => formattedCode === group + digit));
      const others = free.map((digit, index) => {
        const [first, ...rest] = members[index % members.length]!.name;
        return occupation(group + digit, `${kinds[index]} ${first!.toLowerCase()}${rest.join('')}`);
      });
      return [...members, ...others].sort((one, other) => one.code.localeCompare(other.code));
    },
  ),
);
