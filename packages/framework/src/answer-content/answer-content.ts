import { isEmptyObject, isNil, isNotNil, isPlainObject, mapValues, omit } from 'es-toolkit';
import { recordIn, withoutContracts } from '../contracts/contracts';
import type { OperationResponse } from '../data-operations/data-operations';
import { checkReply } from '../data-operations/failures';
import { DataError } from '../errors/errors';

// What stands in an answer, in whichever form it has come. The readers of `answers` make rows of a service’s table out of it.

/** What may stand beside the content of an answer. */
const beside = ['metadata', 'metaData', 'meta', 'messages', 'messageGroup', 'errors', 'links', 'status', 'success'];
const wrappers = ['content', 'value', 'items', 'data'];

export interface UnwrappedAnswer {
  content: unknown;
  envelope: Record<string, any>;
}

/** The content of an answer, as it has come, and what stands beside it. */
export function unwrap(data: unknown): UnwrappedAnswer {
  if (typeof data === 'string') {
    if (data.trimStart().startsWith('<')) throw new DataError('A page has come in place of an answer.');
    return /^\s*[[{]/.test(data) ? unwrap(JSON.parse(data)) : { content: data || undefined, envelope: {} };
  }
  const whole = recordIn(data) ?? { content: data };
  // A service may say more beside the `content` than anybody knows of. Only a text there is a record’s own, such as a note’s.
  if (isPlainObject(whole.content) || Array.isArray(whole.content))
    return { content: whole.content, envelope: withoutContracts(omit(whole, ['content'])) };
  const names = Object.keys(whole);
  const inside = names.filter((name) => !beside.includes(name));
  const [wrapper, ...others] = inside.filter((name) => isNotNil(whole[name]));
  // A record of its own may have a status, or a member that is called like a wrapper: then others stand beside it.
  const isEnvelope =
    inside.length > 0
      ? others.length === 0 && (wrapper ? wrappers.includes(wrapper) : inside.some((name) => wrappers.includes(name)))
      : !names.some((name) => /^(status|success)$/.test(name));
  return isEnvelope
    ? { content: wrapper && whole[wrapper], envelope: withoutContracts(omit(whole, [wrapper ?? ''])) }
    : { content: data, envelope: {} };
}

export function unwrapAnswer({ data }: OperationResponse): UnwrappedAnswer {
  const { content, envelope } = unwrap(data);
  const { errors = [] } = envelope;
  // Whoever looks for them can read them; they aren't tracked, as they may name people.
  if (isNil(content) && errors.length > 0)
    throw Object.defineProperty(new DataError('The service has not done it.'), 'errors', { value: errors });
  return { content, envelope };
}

export interface ResponseToRead extends OperationResponse {
  /** The member that holds what is asked for. */
  name?: string | undefined;
  plain(data: unknown): any;
}

export function contentIn({ name, plain, ...response }: ResponseToRead): unknown {
  const { content, envelope } = unwrapAnswer(response);
  // Its messages may say that it hasn’t done it.
  if (isNil(content)) checkReply({ ...response, data: envelope });
  if (name) {
    const all = [plain(content)].flat();
    const records = all.map((each) => recordIn(unwrap(each).content));
    // The list may also be the content itself.
    const isList = Array.isArray(content) && records.every((one) => one && !(name in one)) && !records.every(isEmptyObject);
    return isList ? all : all.flatMap((each) => named(unwrap(each).content, name));
  }
  const one = recordIn(content);
  // One that has nothing but nulls is there all the same, such as a company’s `{ places: null }`.
  return (one && Object.keys(one).length === 0) || isSaid(one ?? content) ? undefined : plain(content);
}
/** An id or an address may also come as it is. */
const named = (one: unknown, name: string): unknown => {
  const found = recordIn(one) ?? { [name]: isSaid(one) ? undefined : one };
  return found[name] ?? [];
};
/** Some say `true`, "OK" or `{ success: true }` for what is done. */
const isSaid = (one: unknown): boolean => {
  if (!isPlainObject(one)) return typeof one === 'boolean' || (typeof one === 'string' && /^(true|ok|done|success)$/i.test(one));
  return Object.entries(one).every(([name, value]) => /^(status|success)$/.test(name) && isSaid(value));
};
export const firstContentIn = (answered: ResponseToRead): unknown => [contentIn(answered)].flat().find(isNotNil);
/** Who is asked about several things may answer with an envelope for each. */
export const rowsIn = (answered: ResponseToRead): any[] =>
  [contentIn(answered) ?? []]
    .flat()
    .flatMap((one: any) => (Array.isArray(one?.content) && isEmptyObject(omit(one, ['content', ...beside])) ? one.content : [one]));

/** Numbers under these names are texts. */
export function withStrings(
  data: unknown,
  names: RegExp,
  textOf: (name: string, value: string | number) => string = (_, value) => `${value}`,
) {
  const read = (value: unknown, name: string): unknown => {
    if (Array.isArray(value)) return value.map((one) => read(one, name));
    if (isPlainObject(value)) return mapValues(value, read);
    return (typeof value === 'number' || typeof value === 'string') && names.test(name) ? textOf(name, value) : value;
  };
  return read(data, '');
}
export const idNamePattern = /^id$|I[dD]s?$|^entityKey$/;
/** For what has been asked otherwise than by a row: the record in its answer, if there is one, and all records in it. Ids are texts. */
export const recordOf = <T>(data: unknown, name?: string): T | undefined => firstContentIn({ ...asked, data, name }) as T | undefined;
export const recordsOf = <T>(data: unknown, name?: string): T[] => rowsIn({ ...asked, data, name });
const asked = { status: 200, metadata: {}, plain: (data: unknown) => withStrings(withoutContracts(data), idNamePattern) };
