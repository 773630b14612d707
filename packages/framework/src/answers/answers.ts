import { compact, isEqual, isNil, isNotNil, isPlainObject, mapValues, pickBy } from 'es-toolkit';
import type { OperationResponse } from '../data-operations/data-operations';
import { DataError, statusOf } from '../errors/errors';
import { inject } from '../injector/injector';
import { LocaleService } from '../locale/locale';
import type { ServiceOptions } from '../rest-service/rest-service';
import { isRefusal } from '../sent-once/sent-once';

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

/** Where there is always something. */
export function contentOf<Content>({ content }: Partial<Answer<Content>>): NonNullable<Content> {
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
export const rowsOf = <Row>({ content }: Partial<Answer<Row[]>>): NonNullable<Row>[] => compact(content ?? []) as NonNullable<Row>[];
