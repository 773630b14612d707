import { compact, isEqual, isNil, isNotNil, isPlainObject, mapValues, omit, pickBy } from 'es-toolkit';
import { members } from '../contracts/contracts';
import type { OperationResponse } from '../data-operations/data-operations';
import { DataError, statusOf } from '../errors/errors';
import { inject } from '../injector/injector';
import { LocaleService } from '../locale/locale';
import type { Row, ServiceOptions } from '../rest-service/rest-service';
import { isRefusal } from '../sent-once/sent-once';

// How the calls of a service are read. One and the same service may answer with the record itself or with an envelope around it, with a
// list of attributes, with one record where another time there is a list, with JSON as a text, or with null where there is nothing.
// Whoever calls gets plain records all the same:
//
//     export const goals = restService(entry, {
//       list: rows(get<Goal>()('/goals-rem/company/:caid/goals')),              Goal[]
//       one: record(get<Goal>()('/goals-rem/company/:caid/goals/:goalId')),     Goal, or it fails
//       save: maybe(put<Goal, Goal>()('/goals-rem/…/:goalId')),                 Goal | undefined: it may only say that it is done
//       remove: done(del()('/goals-rem/…/:goalId')),                            nothing
//       search: page(get<Goal>()('/goals-rem/…/search?offset=:offset')),        { rows, total, … }
//     }, inLanguage);

/** What may stand beside the content of an answer. */
const beside = ['metadata', 'metaData', 'meta', 'messages', 'messageGroup', 'errors', 'links', 'status', 'success'];
const wrappers = ['content', 'value', 'items'];

interface Opened {
  content: unknown;
  around: Record<string, any>;
}

/** The content of an answer, and what stands beside it. */
function open(data: unknown): Opened {
  if (typeof data === 'string') {
    if (data.trimStart().startsWith('<')) throw new DataError('A page has come in place of an answer.');
    return /^\s*[[{]/.test(data) ? open(JSON.parse(data)) : { content: data || undefined, around: {} };
  }
  const whole = members(data);
  if (!isPlainObject(whole)) return { content: whole, around: {} };
  const names = Object.keys(whole);
  const [wrapper, ...others] = names.filter((name) => !beside.includes(name));
  // A record of its own may have a status, or a member that is called like a wrapper: then others stand beside it.
  const isEnvelope = others.length === 0 && (wrapper ? wrappers.includes(wrapper) : !names.some((name) => /^(status|success)$/.test(name)));
  return isEnvelope ? { content: wrapper && whole[wrapper], around: omit(whole, [wrapper ?? '']) } : { content: whole, around: {} };
}

const contentIn = (data: unknown): unknown => {
  const { content, around } = open(data);
  if (isNil(content) && around['errors']?.length > 0) throw new DataError('The service has not done it.', { errors: around['errors'] });
  return isPlainObject(content) && Object.keys(content).length === 0 ? undefined : content;
};
/** Some say `true` for what is done. */
const oneIn = (data: unknown): unknown => [contentIn(data)].flat().find((one) => isNotNil(one) && typeof one !== 'boolean');

type AnyCall = (...given: any[]) => Promise<unknown>;
type Read<C extends AnyCall> = NonNullable<Awaited<ReturnType<C>>>;
/** The same call with another answer. */
type Answering<C extends AnyCall, Answer> = Row<(...given: Parameters<C>) => Promise<Answer>>;

const reading =
  (row: Row<any>, read: (response: OperationResponse) => unknown): Row<any> =>
  (service) =>
    row({ ...service, read });

/** One record. Without any, the call fails. */
export const record = <C extends AnyCall>(row: Row<C>): Answering<C, Read<C>> =>
  reading(row, ({ data }) => {
    const found = oneIn(data);
    if (found === undefined) throw new DataError('The service has answered with nothing.');
    return found;
  });

/** One record, if there is one: a service that has changed something may only say that it is done. Whoever needs the record reads it then. */
export const maybe = <C extends AnyCall>(row: Row<C>): Answering<C, Read<C> | undefined> => reading(row, ({ data }) => oneIn(data));

/** A list, also of one or of none. */
export const rows = <C extends AnyCall>(row: Row<C>): Answering<C, Read<C>[]> => reading(row, ({ data }) => rowsIn(contentIn(data)));
const rowsIn = (content: unknown): any[] => [content ?? []].flat();

export interface Page<Row> {
  rows: Row[];
  /** Of all pages, where the service tells. */
  total: number | undefined;
  /** What else stands beside the rows. */
  metadata: Record<string, any>;
  /** Of what couldn’t be read beside them. */
  errors: any[];
}
/** A part of a list, or a list of which the service tells more than its rows. */
export const page = <C extends AnyCall>(row: Row<C>): Answering<C, Page<Read<C>>> =>
  reading(row, ({ data }): Page<unknown> => {
    const { around } = open(data);
    const metadata = around['metadata'] ?? around['metaData'] ?? around['meta'] ?? {};
    const { total, totalElements = total } = metadata.pagination ?? {};
    return { rows: rowsIn(contentIn(data)), total: totalElements ?? metadata.contentItemCount, metadata, errors: around['errors'] ?? [] };
  });

/** For calls whose answer nobody reads, such as those that delete something. A page to sign in, say, has deleted nothing. */
export const done = <C extends AnyCall>(row: Row<C>): Answering<C, unknown> =>
  reading(row, ({ data }) => {
    contentIn(data);
    return data;
  });

// ── Going: use the above ──

/** Many services answer so. `content` is left out where there is none. */
export interface Answer<Content> {
  content: Content;
  metadata?: {
    /** Of all pages. */
    pagination?: { total: number };
    contentItemCount?: number;
    additionalData?: {
      /** There are too many to list, or even to count. */
      largeClient?: boolean;
      /** What was searched for. */
      searchText?: string;
    };
  };
}

/** For services whose texts are for the user to read. */
export const inLanguage: ServiceOptions = {
  headers: () => ({ 'Accept-Language': inject(LocaleService).getLocaleId() }),
};

/** The same for those that answer with records: a page to sign in, say, is none, and must not read as an empty one. */
export const answers: ServiceOptions = {
  ...inLanguage,
  read({ data }: OperationResponse) {
    if (typeof data !== 'object' || data === null) throw new DataError('The service has not answered with a record.');
    return withoutNulls(data);
  },
};

/** For calls whose answer nobody reads, such as those that delete something: a page to sign in, say, has deleted nothing. */
export const withoutAnswer: ServiceOptions = {
  ...inLanguage,
  read({ data }: OperationResponse) {
    if (data && typeof data !== 'object') throw new DataError('The service has not said that it is done.');
    return data;
  },
};

/** For what is deleted: the answer may have been lost, or that to an earlier try. `look` asks for it where the answer doesn’t tell. */
export async function orGone(removal: Promise<unknown>, look?: () => Promise<unknown>): Promise<void> {
  const failure: unknown = await removal.then(
    (answer) => (look && isEqual(answer, {}) ? new DataError('The service has not said that it is gone.') : undefined),
    (error) => error,
  );
  if (failure === undefined || statusOf(failure) === 404) return;
  const isGone = () =>
    look!().then(
      (found) => !found,
      (error) => statusOf(error) === 404,
    );
  if (!look || isRefusal(failure) || !(await isGone())) throw failure;
}

/** Some services leave out what there isn’t, others write null for it. */
export const withoutNulls = (value: unknown): unknown => {
  if (Array.isArray(value)) return value.filter(isNotNil).map(withoutNulls);
  return isPlainObject(value) ? mapValues(pickBy(value, isNotNil), withoutNulls) : value;
};

/** One odd row, of whatever list, is no reason to go without the others. For records that tell null from what is left out. */
export function withoutGaps<T>(value: T): T {
  const filled = (part: unknown): unknown => {
    if (Array.isArray(part)) return part.filter(isNotNil).map(filled);
    return isPlainObject(part) ? mapValues(part, filled) : part;
  };
  return filled(value) as T;
}

/** Some services answer with the content itself. */
export const bareContent = <Content>(answer: Partial<Answer<Content>>): Content | undefined =>
  Array.isArray(answer) || !['content', 'metadata', 'messages'].some((name) => name in answer)
    ? isEqual(answer, {})
      ? undefined
      : (answer as Content)
    : answer.content;

/** Where there is always something. */
export function contentOf<Content>(answer: Partial<Answer<Content>>): NonNullable<Content> {
  const content = bareContent(answer);
  if (content === undefined || content === null) throw new DataError('The service has answered with nothing.');
  return content;
}

/** Where the answer itself is the list, or a part of it has to be one. Anything else must not read as an empty one. */
export function listOf<Row>(answer: readonly Row[] | undefined): NonNullable<Row>[] {
  if (!Array.isArray(answer)) throw new DataError('The service has not answered with a list.');
  return answer.filter(isNotNil);
}

/** Where the answer itself is what was stored: it names that. An empty one has stored nothing. */
export function storedIn<Stored extends object>(answer: Stored | undefined, key: keyof Stored): Stored {
  if (isNil(answer?.[key])) throw new DataError('The service has not answered with what was to be stored.');
  return answer!;
}

/** Where there may be none. */
export const rowsOf = <Row>(answer: Partial<Answer<Row[]>>): NonNullable<Row>[] =>
  compact([bareContent(answer) ?? []].flat()) as NonNullable<Row>[];
