import { isPlainObject, mergeWith } from 'es-toolkit';

/**
 * A new record of all the given ones, merged deeply; later ones win, and a list replaces a list.
 * Plain records and lists are copied. Anything else, such as a file, a date or a callback, stays
 * the very object it was.
 */
export function mergeDeep<T extends object>(...records: (T | undefined)[]): T;
export function mergeDeep(...records: (object | undefined)[]): Record<string, any>;
export function mergeDeep(...records: (object | undefined)[]) {
  const all = {};
  for (const record of records) if (record) copyInto(all, record, new Map());
  return all;
}

/**
 * `around` holds the copy of each record that is being copied: one that is reached again from
 * within itself holds its copy too.
 */
function copyInto(target: object, source: object, around: Map<unknown, object>): object {
  around.set(source, target);
  mergeWith(target, source, (replaced: unknown, value: unknown) => {
    if (around.has(value)) return around.get(value);
    if (Array.isArray(value)) return copyInto([], value, around);
    return isPlainObject(value)
      ? copyInto(isPlainObject(replaced) ? replaced : {}, value, around)
      : undefined;
  });
  around.delete(source);
  return target;
}
