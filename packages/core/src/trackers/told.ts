import { isPlainObject, omitBy, pick } from 'es-toolkit';

/** The query of an address may hold what people have searched for, or a token. */
export const withoutQueries = (text: string): string => text.replace(/\?[^\s?]*=[^\s)'"]*/g, '?…');

/** Services name amounts and identity numbers in what they say about a failure. */
const masked = (text: string) => withoutQueries(text).replace(/[$€] ?\d[\d.,]*|\b\d[\d.,-]{2,}\d\b/g, '#');

/** Where it happened, without the message that browsers put before it. */
const placesIn = (stack: string) =>
  stack
    .split('\n')
    .filter((line) => /^\s+at .*:\d+:\d+\)?$|^\S*@\S+:\d+:\d+$/.test(line))
    .join('\n');

/** All that is told of a request or an answer: the rest may hold pay figures and identity numbers. */
const ofAnswers = ['status', 'statusText', 'xhrStatus', 'method', 'url'];
const causesTold = 5;

/** What a record tells of a failure, and of those that have led to it. */
export function errorDataOf(failure: Error, depth = 0): Record<string, unknown> {
  const tell = (value: unknown): unknown => {
    if (typeof value === 'string') return masked(value);
    if (typeof value === 'number') return masked(`${value}`) === `${value}` ? value : '#';
    if (typeof value === 'boolean') return value;
    if (value instanceof Error) return depth < causesTold ? errorDataOf(value, depth + 1) : undefined;
    return isPlainObject(value) ? told(pick(value, ofAnswers)) : undefined;
  };
  const told = (members: object) => {
    const all = omitBy(
      Object.fromEntries(Object.entries(members).map(([name, value]) => [name, tell(value)])),
      (value) => value === undefined,
    );
    return Object.keys(all).length > 0 ? all : undefined;
  };
  const { name, message, stack = '', cause } = failure;
  return { ...told({ cause, ...failure, name, message }), stack: placesIn(stack) };
}
