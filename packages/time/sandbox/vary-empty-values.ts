import { omit } from 'es-toolkit';

const isNothing = (value: unknown): boolean =>
  value === null || value === '' || (Array.isArray(value) && value.length === 0);

/**
 * Real services send empty values, `null` or nothing at all if a value is missing. This changes
 * missing values to each of these in turn, so that screens are tested with all of them.
 */
export function varyEmptyValues(value: unknown, row = 0): unknown {
  if (Array.isArray(value)) return value.map(varyEmptyValues);
  if (typeof value !== 'object' || value === null) return value;
  const members = Object.entries(value).flatMap(([name, own]): [string, unknown][] => {
    if (!isNothing(own)) return [[name, varyEmptyValues(own, row)]];
    return [[[name, own] as [string, unknown]], [[name, null] as [string, unknown]], []][
      (name.length + row) % 3
    ]!;
  });
  // Keeps the symbols that mark members which only the sandbox has.
  return { ...omit(value, Object.keys(value) as never[]), ...Object.fromEntries(members) };
}
