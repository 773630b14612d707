import { isPlainObject } from 'es-toolkit';

/** Converts a path to its keys: "/names/0/a~1b" means `names[0]['a/b']`. */
const keysOf = (path: string) =>
  path
    .split('/')
    .slice(1)
    .map((key) => key.replaceAll('~1', '/').replaceAll('~0', '~'));
const has = (part: unknown, key: string): part is Record<string, unknown> =>
  Array.isArray(part)
    ? /^\d+$/.test(key) && Number(key) < part.length
    : isPlainObject(part) && Object.hasOwn(part, key);

function carryOut(
  record: unknown,
  { op, path, value }: { op?: unknown; path?: unknown; value?: unknown },
): boolean {
  if (typeof path !== 'string' || !path.startsWith('/')) return false;
  const keys = keysOf(path);
  const key = keys.pop()!;
  const holder = keys.reduce((part, one) => (has(part, one) ? part[one] : undefined), record);
  if (op === 'add' ? value === undefined : !has(holder, key)) return false;
  if (Array.isArray(holder)) {
    const at = key === '-' ? holder.length : Number(key);
    if (!(at <= holder.length) || !['add', 'replace', 'remove'].includes(`${op}`)) return false;
    holder.splice(at, op === 'add' ? 0 : 1, ...(op === 'remove' ? [] : [value]));
    return true;
  }
  if (!isPlainObject(holder) || key === '__proto__') return false;
  if (op === 'remove') return delete holder[key];
  if ((op !== 'add' && op !== 'replace') || value === undefined) return false;
  holder[key] = value;
  return true;
}

/**
 * Applies a JSON Patch (RFC 6902) to a copy of the record. "move" and "test" aren't supported.
 * Returns `undefined` if an operation can't be applied.
 */
export function withJsonPatch<T extends object>(record: T, operations: unknown): T | undefined {
  if (!Array.isArray(operations)) return undefined;
  const changed = structuredClone(record);
  return operations.every((one) => isPlainObject(one) && carryOut(changed, one))
    ? changed
    : undefined;
}
