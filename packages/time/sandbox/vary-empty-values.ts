import { omit } from 'es-toolkit';

const isNothing = (value: unknown): boolean =>
  value === null || value === '' || (Array.isArray(value) && value.length === 0);

/**
 * Real services send empty values, `null` or nothing at all if a value is missing. This changes
 * missing values to each of these in turn, so that screens are tested with all of them.
 */
export function varyEmptyValues(value: unknown, row = 0): unknown {
  if (Array.isArray(value)) return value.map((one, index) => varyEmptyValues(one, index));
  if (typeof value !== 'object' || value === null) return value;
  const members: Record<string, unknown> = {};
  for (const [name, member] of Object.entries(value)) {
    const form = (['unchanged', 'null', 'missing'] as const)[(name.length + row) % 3];
    if (!isNothing(member)) members[name] = varyEmptyValues(member, row);
    else if (form === 'unchanged') members[name] = member;
    else if (form === 'null') members[name] = null;
  }
  // Keeps the symbols that mark members which only the sandbox has.
  return { ...omit(value, Object.keys(value) as never[]), ...members };
}
