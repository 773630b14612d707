import type { FieldMapping, ImportField } from '@vandrel/company/imports';
import { asSearchText } from '@vandrel/core/search-text';
import { difference, pickBy } from 'es-toolkit';

const plain = (text: string) => asSearchText(text).replace(/[^a-z\d]/g, '');
/** Shorter names are part of too many others to be compared. */
const minLength = 3;
const isSimilar = (one: string, other: string) => {
  const [short = '', long = ''] = [plain(one), plain(other)].sort((a, b) => a.length - b.length);
  return short.length >= minLength && long.includes(short);
};

/**
 * Guesses which column contains which field. Equal names come first, then similar ones. Each column
 * is used once.
 */
export function guessMapping(
  fields: readonly ImportField[],
  columns: readonly string[],
): FieldMapping {
  const mapping: FieldMapping = {};
  const isFree = (column: string) => !Object.values(mapping).includes(column);
  const isSame = (one: string, other: string) => plain(one) === plain(other);
  for (const matches of [isSame, isSimilar]) {
    for (const { name, label } of fields) {
      if (mapping[name] !== undefined) continue;
      const column = columns.find(
        (one) => isFree(one) && (matches(one, label) || matches(one, name)),
      );
      if (column !== undefined) mapping[name] = column;
    }
  }
  return mapping;
}

/**
 * Returns the part of a saved mapping that fits the file, and the columns that the file doesn't
 * have.
 */
export function applySavedMapping(
  mapping: FieldMapping = {},
  columns: readonly string[],
): { mapping: FieldMapping; missing: string[] } {
  return {
    mapping: pickBy(mapping, (column) => columns.includes(column)) as FieldMapping,
    missing: difference(Object.values(mapping), columns),
  };
}
