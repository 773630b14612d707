import { omit } from 'es-toolkit';

const isNothing = (value: unknown): boolean => value === null || value === '' || (Array.isArray(value) && value.length === 0);

/**
 * What there isn’t, services write as something empty, as null, or not at all. This one does each of them by turns, from member to member
 * and from row to row, so that every screen meets all of it.
 */
export function varyEmptyValues(value: unknown, row = 0): unknown {
  if (Array.isArray(value)) return value.map(varyEmptyValues);
  if (typeof value !== 'object' || value === null) return value;
  const members = Object.entries(value).flatMap(([name, own]): [string, unknown][] => {
    if (!isNothing(own)) return [[name, varyEmptyValues(own, row)]];
    return [[[name, own] as [string, unknown]], [[name, null] as [string, unknown]], []][(name.length + row) % 3]!;
  });
  // What only the sample service has stays marked.
  return { ...omit(value, Object.keys(value) as never[]), ...Object.fromEntries(members) };
}
