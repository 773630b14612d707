import { isPlainObject } from 'es-toolkit';

/** Converts a path to its keys: "/names/0/a~1b" means `names[0]['a/b']`. */
const keysOf = (path: string) =>
  path
    .split('/')
    .slice(1)
    .map((key) => key.replaceAll('~1', '/').replaceAll('~0', '~'));
const has = (parent: unknown, key: string): parent is Record<string, unknown> =>
  Array.isArray(parent)
    ? /^\d+$/.test(key) && Number(key) < parent.length
    : isPlainObject(parent) && Object.hasOwn(parent, key);

/** Changes the record. Returns false if the operation can't be applied. */
function apply(
  record: unknown,
  { op, path, value }: { op?: unknown; path?: unknown; value?: unknown },
): boolean {
  if (typeof path !== 'string' || !path.startsWith('/')) return false;
  const parentKeys = keysOf(path);
  const key = parentKeys.pop()!;
  let parent = record;
  for (const one of parentKeys) parent = has(parent, one) ? parent[one] : undefined;
  if (op === 'add' && value === undefined) return false;
  if (op !== 'add' && !has(parent, key)) return false;

  if (Array.isArray(parent)) {
    const index = key === '-' ? parent.length : Number(key);
    if (!(index <= parent.length)) return false;
    if (op === 'add') parent.splice(index, 0, value);
    else if (op === 'replace') parent.splice(index, 1, value);
    else if (op === 'remove') parent.splice(index, 1);
    else return false;
    return true;
  }

  if (!isPlainObject(parent) || key === '__proto__') return false;
  if (op === 'remove') return delete parent[key];
  if ((op !== 'add' && op !== 'replace') || value === undefined) return false;
  parent[key] = value;
  return true;
}

/**
 * Applies a JSON Patch (RFC 6902) to a copy of the record. "move" and "test" aren't supported.
 * Returns `undefined` if an operation can't be applied.
 */
export function withJsonPatch<T extends object>(record: T, operations: unknown): T | undefined {
  if (!Array.isArray(operations)) return undefined;
  const copy = structuredClone(record);
  const areApplied = operations.every((one) => isPlainObject(one) && apply(copy, one));
  return areApplied ? copy : undefined;
}
