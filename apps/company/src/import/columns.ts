import type { FieldMapping, ImportField } from '@vandrel/company/imports';
import { asSearchText } from '@vandrel/core/search-text';

const plain = (text: string) => asSearchText(text).replace(/[^a-z\d]/g, '');
/** Shorter names are part of too many others to be compared. */
const shortest = 3;
const isLike = (one: string, other: string) => {
  const [short = '', long = ''] = [plain(one), plain(other)].sort((a, b) => a.length - b.length);
  return short.length >= shortest && long.includes(short);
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
  for (const fits of [isSame, isLike])
    for (const { name, label } of fields) {
      const column =
        mapping[name] ??
        columns.find((one) => isFree(one) && (fits(one, label) || fits(one, name)));
      if (column !== undefined) mapping[name] = column;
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
  const entries = Object.entries(mapping);
  return {
    mapping: Object.fromEntries(entries.filter(([, column]) => columns.includes(column))),
    missing: entries.flatMap(([, column]) => (columns.includes(column) ? [] : [column])),
  };
}
