import { isPlainObject, omitBy, pick } from 'es-toolkit';

/** Removes the queries of URLs, because they can contain search terms or tokens. */
export const withoutQueries = (text: string): string => text.replace(/\?[^\s?]*=[^\s)'"]*/g, '?…');

/** Replaces amounts and identity numbers with "#". Error messages of services can contain them. */
const masked = (text: string) =>
  withoutQueries(text).replace(/[$€] ?\d[\d.,]*|\b\d[\d.,-]{2,}\d\b/g, '#');

/**
 * Returns the lines of a stack that name code positions. Browsers put the error message before
 * them.
 */
const placesIn = (stack: string) =>
  stack
    .split('\n')
    .filter((line) => /^\s+at .*:\d+:\d+\)?$|^\S*@\S+:\d+:\d+$/.test(line))
    .join('\n');

/**
 * The only fields of requests and responses that are logged. Others can contain pay data and
 * identity numbers.
 */
const loggedFields = ['status', 'statusText', 'xhrStatus', 'method', 'url'];
const maxCauses = 5;

/** Returns the data that is logged about an error and its causes. */
export function errorDataOf(failure: Error, depth = 0): Record<string, unknown> {
  const loggable = (value: unknown): unknown => {
    if (typeof value === 'string') return masked(value);
    if (typeof value === 'number') return masked(`${value}`) === `${value}` ? value : '#';
    if (typeof value === 'boolean') return value;
    if (value instanceof Error)
      return depth < maxCauses ? errorDataOf(value, depth + 1) : undefined;
    return isPlainObject(value) ? loggableMembers(pick(value, loggedFields)) : undefined;
  };
  const loggableMembers = (record: object) => {
    const entries = Object.entries(record).map(([name, value]) => [name, loggable(value)]);
    const members = omitBy(Object.fromEntries(entries), (value) => value === undefined);
    return Object.keys(members).length > 0 ? members : undefined;
  };
  const { name, message, stack = '', cause } = failure;
  return { ...loggableMembers({ cause, ...failure, name, message }), stack: placesIn(stack) };
}
