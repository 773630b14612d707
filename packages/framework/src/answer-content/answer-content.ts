import { isEmptyObject, isNil, isNotNil, isPlainObject, mapValues, omit } from 'es-toolkit';
import { asRecord, withoutContracts } from '../contracts/contracts';
import type { OperationResponse } from '../data-operations/data-operations';
import { checkReply } from '../data-operations/failures';
import { DataError } from '../errors/errors';

// Finds the content of a service's response, whatever its format. The functions in `answers` use
// this to read responses.

/** The names of members that may accompany the content of a response. */
const besideContent = [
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
/** The names of the member in which services put the content. */
const contentNames = ['content', 'value', 'items', 'data'];

export interface UnwrappedAnswer {
  content: unknown;
  envelope: Record<string, any>;
}

/** Separates the content of a response from the members that accompany it. */
export function unwrap(data: unknown): UnwrappedAnswer {
  if (typeof data === 'string') {
    if (data.trimStart().startsWith('<'))
      throw new DataError('A page has come in place of an answer.');
    const isJson = /^\s*[[{]/.test(data);
    return isJson ? unwrap(JSON.parse(data)) : { content: data || undefined, envelope: {} };
  }
  const whole = asRecord(data) ?? { content: data };
  // A service may add unknown members next to `content`. If `content` is a string, it is a field of
  // the record itself, such as the text of a note.
  if (isPlainObject(whole.content) || Array.isArray(whole.content))
    return { content: whole.content, envelope: withoutContracts(omit(whole, ['content'])) };
  if (!isEnvelope(whole)) return { content: data, envelope: {} };
  const contentName = contentNames.find((name) => isNotNil(whole[name]));
  return {
    content: contentName && whole[contentName],
    envelope: withoutContracts(omit(whole, [contentName ?? ''])),
  };
}

/**
 * Returns whether a record only contains the content of a response. A record of a company or a
 * person may also have a `status`, or a member named `value`. It has other members as well.
 */
function isEnvelope(record: Record<string, unknown>): boolean {
  const names = Object.keys(record);
  const others = names.filter((name) => !besideContent.includes(name));
  if (others.length === 0) return !names.some((name) => /^(status|success)$/.test(name));
  const filled = others.filter((name) => isNotNil(record[name]));
  if (filled.length === 0) return others.some((name) => contentNames.includes(name));
  return filled.length === 1 && contentNames.includes(filled[0]!);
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
    return isList ? all : all.flatMap((each) => memberIn(unwrap(each).content, name));
  }
  const one = asRecord(content);
  // A record whose fields are all null still counts as a record, such as a company's `{ places:
  // null }`.
  const isEmpty = one !== undefined && Object.keys(one).length === 0;
  return isEmpty || isConfirmation(one ?? content) ? undefined : plain(content);
}
/**
 * Returns the member with this name. Some services return an id or an address as a plain value
 * instead of a record.
 */
function memberIn(content: unknown, name: string): unknown {
  const one = asRecord(content);
  if (one) return one[name] ?? [];
  return isConfirmation(content) ? [] : (content ?? []);
}
/** Some services return `true`, "OK" or `{ success: true }` to confirm a change. */
function isConfirmation(content: unknown): boolean {
  if (typeof content === 'boolean') return true;
  if (typeof content === 'string') return /^(true|ok|done|success)$/i.test(content);
  if (!isPlainObject(content)) return false;
  return Object.entries(content).every(
    ([name, value]) => /^(status|success)$/.test(name) && isConfirmation(value),
  );
}
export const firstContentIn = (response: ResponseToRead): unknown =>
  [contentIn(response)].flat().find(isNotNil);
/**
 * Returns all rows of a response. If several things were requested at once, each may have its own
 * envelope.
 */
export function rowsIn(response: ResponseToRead): any[] {
  const rows: any[] = [contentIn(response) ?? []].flat();
  const isRowEnvelope = (row: any) =>
    Array.isArray(row?.content) && isEmptyObject(omit(row, ['content', ...besideContent]));
  return rows.flatMap((row) => (isRowEnvelope(row) ? row.content : [row]));
}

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
  firstContentIn({ ...plainResponse, data, name }) as T | undefined;
export const recordsOf = <T>(data: unknown, name?: string): T[] =>
  rowsIn({ ...plainResponse, data, name });
const plainResponse = {
  status: 200,
  metadata: {},
  plain: (data: unknown) => withStrings(withoutContracts(data), idNamePattern),
};
