import { CalendarDate } from '@vandrel/framework/calendar-date';
import { isNotNil, isPlainObject, mapValues } from 'es-toolkit';

/** Some services number what others call by a text. */
const isKey = (name: string) => /^(id|pk|code)s?$|(entityKey|Id|ID|Pk|PK|Code)s?$/.test(name);

/** Plain records with keys that are texts. What the service hides from the user is null, and named in `masked`. */
export function recordsIn<T = any>(data: unknown, name?: string): T;
export function recordsIn(data: any, name = ''): unknown {
  if (Array.isArray(data)) return data.filter(isNotNil).map((one) => recordsIn(one, name));
  if (typeof data === 'number' && isKey(name)) return `${data}`;
  if (!isPlainObject(data)) return data;
  if (data.ns === CalendarDate.ns) return new CalendarDate(data.year, data.month, data.date);
  return mapValues(Array.isArray(data['attrs']) ? membersOf(data['attrs']) : data, (value, member) => recordsIn(value, `${member}`));
}

function membersOf(attributes: { name: string; value?: unknown; partialMaskType?: number }[]): Record<string, unknown> {
  const masked = attributes.filter(({ partialMaskType }) => partialMaskType).map(({ name }) => name);
  const members = attributes.map(({ name, value }) => [name, masked.includes(name) ? null : value]);
  return { ...Object.fromEntries(members), ...(masked.length > 0 && { masked }) };
}
