import { isPlainObject, mergeWith } from 'es-toolkit';

/**
 * Returns a new object with the members of all given ones, merged deeply. Later ones win, and a
 * list replaces a list. Plain objects and lists are copied. Anything else, such as a file, a date
 * or a function, stays the same object.
 */
export function mergeDeep<T extends object>(...records: (T | undefined)[]): T;
export function mergeDeep(...records: (object | undefined)[]): Record<string, any>;
export function mergeDeep(...records: (object | undefined)[]) {
  const merged = {};
  for (const record of records) if (record) copyInto(merged, record, new Map());
  return merged;
}

/**
 * Copies the members of `source` into `target`. `unfinished` has the copies of the objects that
 * contain `source`. If an object contains itself, its copy contains the copy.
 */
function copyInto(target: object, source: object, unfinished: Map<unknown, object>): object {
  unfinished.set(source, target);
  mergeWith(target, source, (replaced: unknown, value: unknown) => {
    if (unfinished.has(value)) return unfinished.get(value);
    if (Array.isArray(value)) return copyInto([], value, unfinished);
    if (!isPlainObject(value)) return undefined;
    return copyInto(isPlainObject(replaced) ? replaced : {}, value, unfinished);
  });
  unfinished.delete(source);
  return target;
}
