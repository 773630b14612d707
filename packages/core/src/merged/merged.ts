import { mergeWith } from 'es-toolkit';

/**
 * A new record of all the given ones, merged deeply; later ones win, and a list replaces a list.
 * Plain records and lists are copied. Anything else, such as a file, a date or a callback, stays the very object it was.
 */
export function merged<T extends object>(...records: (T | undefined)[]): T;
export function merged(...records: (object | undefined)[]): Record<string, any>;
export function merged(...records: (object | undefined)[]) {
  return records.reduce<Record<string, any>>((all, record = {}) => mergeWith(all, record, listsAsTheyAre), {});
}

const listsAsTheyAre = (_replaced: unknown, list: unknown): unknown =>
  Array.isArray(list) ? mergeWith([], list, listsAsTheyAre) : undefined;
