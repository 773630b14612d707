import { isEmptyObject, isNil, isNotNil, isPlainObject, mapValues, omit } from 'es-toolkit';
import { asRecord, withoutContracts } from '../contracts/contracts';
import type { OperationResponse } from '../data-operations/data-operations';
import { checkReply } from '../data-operations/failures';
import { DataError } from '../errors/errors';

// Finds the content of a service's response, whatever its format. The functions in `answers` use
// this to read responses.

/** Members that may accompany the content of a response. */
const beside = [
  'metadata',
  'metaData',
  'meta',
  'messages',
  'messageGroup',
  'errors',
  'links',
  'status',
  'success',
];
const wrappers = ['content', 'value', 'items', 'data'];

export interface UnwrappedAnswer {
  content: unknown;
  envelope: Record<string, any>;
}

/** Separates the content of a response from the members that accompany it. */
export function unwrap(data: unknown): UnwrappedAnswer {
  if (typeof data === 'string') {
    if (data.trimStart().startsWith('<'))
      throw new DataError('A page has come in place of an answer.');
    return /^\s*[[{]/.test(data)
      ? unwrap(JSON.parse(data))
      : { content: data || undefined, envelope: {} };
  }
  const whole = asRecord(data) ?? { content: data };
  // A service may add unknown members next to `content`. If `content` is a string, it is a field of
  // the record itself, such as the text of a note.
  if (isPlainObject(whole.content) || Array.isArray(whole.content))
    return { content: whole.content, envelope: withoutContracts(omit(whole, ['content'])) };
  const names = Object.keys(whole);
  const inside = names.filter((name) => !beside.includes(name));
  const [wrapper, ...others] = inside.filter((name) => isNotNil(whole[name]));
  // A record itself may have a `status`, or a member named like a wrapper. It isn't taken for an
  // envelope, because it has other members as well.
  const isEnvelope =
    inside.length > 0
      ? others.length === 0 &&
        (wrapper ? wrappers.includes(wrapper) : inside.some((name) => wrappers.includes(name)))
      : !names.some((name) => /^(status|success)$/.test(name));
  return isEnvelope
    ? {
        content: wrapper && whole[wrapper],
        envelope: withoutContracts(omit(whole, [wrapper ?? ''])),
      }
    : { content: data, envelope: {} };
}

export function unwrapAnswer({ data }: OperationResponse): UnwrappedAnswer {
  const { content, envelope } = unwrap(data);
  const { errors = [] } = envelope;
  // The errors may contain names, so they are readable on the error object, but aren't logged.
  if (isNil(content) && errors.length > 0)
    throw Object.defineProperty(new DataError('The service has not done it.'), 'errors', {
      value: errors,
    });
  return { content, envelope };
}

export interface ResponseToRead extends OperationResponse {
  /** The name of the member that contains the requested data. */
  name?: string | undefined;
  plain(data: unknown): any;
}

export function contentIn({ name, plain, ...response }: ResponseToRead): unknown {
  const { content, envelope } = unwrapAnswer(response);
  // Throws if the messages in the response say that the request failed.
  if (isNil(content)) checkReply({ ...response, data: envelope });
  if (name) {
    const all = [plain(content)].flat();
    const records = all.map((each) => asRecord(unwrap(each).content));
    // The content itself may be the list.
    const isList =
      Array.isArray(content) &&
      records.every((one) => one && !(name in one)) &&
      !records.every(isEmptyObject);
    return isList ? all : all.flatMap((each) => named(unwrap(each).content, name));
  }
  const one = asRecord(content);
  // A record whose fields are all null still counts as a record, such as a company's `{ places:
  // null }`.
  return (one && Object.keys(one).length === 0) || isSaid(one ?? content)
    ? undefined
    : plain(content);
}
/** Some services return an id or an address as a plain value instead of a record. */
const named = (one: unknown, name: string): unknown => {
  const found = asRecord(one) ?? { [name]: isSaid(one) ? undefined : one };
  return found[name] ?? [];
};
/** Some services return `true`, "OK" or `{ success: true }` to confirm a change. */
const isSaid = (one: unknown): boolean => {
  if (!isPlainObject(one))
    return (
      typeof one === 'boolean' || (typeof one === 'string' && /^(true|ok|done|success)$/i.test(one))
    );
  return Object.entries(one).every(
    ([name, value]) => /^(status|success)$/.test(name) && isSaid(value),
  );
};
export const firstContentIn = (answered: ResponseToRead): unknown =>
  [contentIn(answered)].flat().find(isNotNil);
/**
 * Returns all rows of a response. If several things were requested at once, each may have its own
 * envelope.
 */
export const rowsIn = (answered: ResponseToRead): any[] =>
  [contentIn(answered) ?? []]
    .flat()
    .flatMap((one: any) =>
      Array.isArray(one?.content) && isEmptyObject(omit(one, ['content', ...beside]))
        ? one.content
        : [one],
    );

/** Converts numbers to strings in all members whose names match. */
export function withStrings(
  data: unknown,
  names: RegExp,
  textOf: (name: string, value: string | number) => string = (_, value) => `${value}`,
) {
  const read = (value: unknown, name: string): unknown => {
    if (Array.isArray(value)) return value.map((one) => read(one, name));
    if (isPlainObject(value)) return mapValues(value, read);
    return (typeof value === 'number' || typeof value === 'string') && names.test(name)
      ? textOf(name, value)
      : value;
  };
  return read(data, '');
}
export const idNamePattern = /^id$|I[dD]s?$|^entityKey$/;
/**
 * Returns the record in a response that wasn't requested through a `restService`, or undefined if
 * there is none. Ids become strings.
 */
export const recordOf = <T>(data: unknown, name?: string): T | undefined =>
  firstContentIn({ ...asked, data, name }) as T | undefined;
export const recordsOf = <T>(data: unknown, name?: string): T[] => rowsIn({ ...asked, data, name });
const asked = {
  status: 200,
  metadata: {},
  plain: (data: unknown) => withStrings(withoutContracts(data), idNamePattern),
};
