import { CalendarDate } from '@vandrel/framework/calendar-date';
import type { IdToString } from '@vandrel/framework/rest-service';
import { isNotNil, isPlainObject, mapValues } from 'es-toolkit';

/** Keys are converted to text, because some services send them as numbers. */
const isKey = (name: string) =>
  /^(id|pk|code)s?$|(entityKey|Id|ID|Pk|PK|Code|AccountNumber)s?$/.test(name);

/**
 * Returns plain records whose keys are texts. Values that the user may not see are null, and their
 * names are in `masked`.
 */
export function recordsIn<T = any>(
  data: unknown,
  textOf: IdToString = (_, value) => `${value}`,
): T {
  const read = (value: any, name: string): unknown => {
    if (Array.isArray(value)) return value.filter(isNotNil).map((one) => read(one, name));
    if ((typeof value === 'number' || typeof value === 'string') && isKey(name))
      return textOf(name, value);
    if (!isPlainObject(value)) return value;
    if (value['ns'] === CalendarDate.ns)
      return new CalendarDate(value['year'], value['month'], value['date']);
    return mapValues(Array.isArray(value['attrs']) ? membersOf(value['attrs']) : value, read);
  };
  return read(data, '') as T;
}

function membersOf(
  attributes: { name: string; value?: unknown; partialMaskType?: number }[],
): Record<string, unknown> {
  const masked = attributes
    .filter(({ partialMaskType }) => partialMaskType)
    .map(({ name }) => name);
  const members = attributes.map(({ name, value }) => [name, masked.includes(name) ? null : value]);
  return { ...Object.fromEntries(members), ...(masked.length > 0 && { masked }) };
}
