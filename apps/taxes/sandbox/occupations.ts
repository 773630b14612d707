import { difference, groupBy, lowerFirst, once, range, sortBy } from 'es-toolkit';
import type { Occupation } from '../src/shared/records';
import { occupationListText } from './occupation-rows';

const occupation = (formattedCode: string, name: string): Occupation => ({
  code: formattedCode.replace('-', ''),
  formattedCode,
  name,
});

const listedOccupations = occupationListText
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
const namePrefixes = [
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
export const occupations = once((): Occupation[] => {
  const groups = groupBy(listedOccupations, ({ formattedCode }) => formattedCode.slice(0, -1));
  return Object.entries(groups).flatMap(([group, members]) => {
    const takenCodes = members.map(({ formattedCode }) => formattedCode);
    const allCodes = range(1, 10).map((digit) => `${group}${digit}`);
    const invented = difference(allCodes, takenCodes).map((code, index) => {
      const { name } = members[index % members.length]!;
      return occupation(code, `${namePrefixes[index]} ${lowerFirst(name)}`);
    });
    return sortBy([...members, ...invented], ['code']);
  });
});
