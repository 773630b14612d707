import { isEqual } from 'es-toolkit';
import {
  contentIn,
  firstContentIn,
  idNamePattern,
  type ResponseToRead,
  rowsIn,
  type UnwrappedAnswer,
  unwrap,
  unwrapAnswer,
  withStrings,
} from '../answer-content/answer-content';
import { asRecord, withoutContracts } from '../contracts/contracts';
import type { OperationResponse } from '../data-operations/data-operations';
import { DataError, isMissing, isRefusal, type RestOperationError } from '../errors/errors';
import { inject } from '../injector/injector';
import { LocaleService } from '../locale/locale';
import type { CallDefinition, ServiceOptions } from '../rest-service/rest-service';

export { recordOf, recordsOf } from '../answer-content/answer-content';

// These functions define how the response of a service call is read. The same service may return
// the record itself or an envelope around it, a list of attributes, a single record instead of a
// list, JSON as a string, or null if there is nothing. Callers always get plain records:
//
//     export const goals = restService(entry, {
//       list: rows(get<Goal>()('/goals-rem/company/:caid/goals')),              Goal[]
//       one: record(get<Goal>()('/goals-rem/company/:caid/goals/:goalId')),     Goal, or it fails
//       save: optionalRecord(put<Goal, Goal>()('/goals-rem/…/:goalId')),        Goal | undefined: the service may only confirm it
//       remove: done(del()('/goals-rem/…/:goalId')),                            nothing
//       search: page(get<Goal>()('/goals-rem/…/search?offset=:offset')),        { rows, total, … }
//       tags: rows(get<Tag>()('/goals-rem/…/tags'), 'goalTags'),                Tag[], of an answer like { goalTags: [ … ] }
//     }, inLanguage);

type AnyCall = (...given: any[]) => Promise<unknown>;
type Read<C extends AnyCall> = NonNullable<Awaited<ReturnType<C>>>;
/** The same call with another type of response. */
type Answering<C extends AnyCall, Answer> = CallDefinition<
  (...given: Parameters<C>) => Promise<Answer>
>;

const withReader =
  (
    row: CallDefinition<any>,
    read: (response: ResponseToRead) => unknown,
    name?: string,
  ): CallDefinition<any> =>
  (service) =>
    row({
      ...service,
      read: (response) =>
        read({
          ...response,
          name,
          plain: (data) => (service.records ?? withoutContracts)(data, service.ids().textOf),
        }),
    });

/**
 * Returns one record. The call fails if there is none. Here and below, `name` is the member that
 * contains the record.
 */
export const record = <C extends AnyCall>(
  row: CallDefinition<C>,
  name?: string,
): Answering<C, Read<C>> =>
  withReader(
    row,
    (response) => {
      const found = firstContentIn(response) ?? (name ? undefined : emptyIn(response));
      if (found === undefined) throw new DataError('The service has answered with nothing.');
      return found;
    },
    name,
  );

/**
 * An envelope may contain an empty record, for example for a new person. A response that is only
 * `{}` contains no record.
 */
export const emptyIn = ({ data }: OperationResponse): object | undefined =>
  isEqual(asRecord(data)?.['content'], {}) ? {} : undefined;

/**
 * Returns one record, or undefined: after a change, some services only confirm it. Callers that
 * need the record have to load it then.
 */
export const optionalRecord = <C extends AnyCall>(
  row: CallDefinition<C>,
  name?: string,
): Answering<C, Read<C> | undefined> => withReader(row, firstContentIn, name);

/**
 * Like `optionalRecord`, for newly created records. A response of `{}` doesn't even confirm the
 * change, so the call fails. `IdempotentSave` then checks whether the record exists.
 */
export const storedRecord = <C extends AnyCall>(
  row: CallDefinition<C>,
  name?: string,
): Answering<C, Read<C> | undefined> =>
  withReader(
    row,
    (response) => {
      if (response.data === undefined || isEqual(response.data, {}))
        throw new DataError('The service has not confirmed that it has stored the record.');
      return firstContentIn(response);
    },
    name,
  );

/** Returns a list, even if the service sends a single record or nothing. */
export const rows = <C extends AnyCall>(
  row: CallDefinition<C>,
  name?: string,
): Answering<C, Read<C>[]> => withReader(row, rowsIn, name);

export interface AnswerPage<Row> {
  rows: Row[];
  /** The number of rows on all pages. Undefined if the service doesn't send it. */
  total: number | undefined;
  metadata: Record<string, any>;
  /** Errors about data that the service couldn't read. */
  errors: any[];
  /** All members of the response except the rows, including `metadata` and `errors`. */
  envelope: Record<string, any>;
}
/** Returns one page of a list, or a list with additional data. */
export const page = <C extends AnyCall>(
  row: CallDefinition<C>,
  name?: string,
): Answering<C, AnswerPage<Read<C>>> =>
  withReader(
    row,
    (response): AnswerPage<unknown> => {
      const { envelope } = unwrapAnswer(response);
      const metadata = envelope['metadata'] ?? envelope['metaData'] ?? envelope['meta'] ?? {};
      const { totalElements, total } = metadata.pagination ?? {};
      return {
        rows: rowsIn(response),
        total: totalElements ?? total ?? metadata.contentItemCount,
        metadata,
        errors: envelope['errors'] ?? [],
        envelope,
      };
    },
    name,
  );

/**
 * Returns one record together with the other members of the response, such as messages to the user.
 * The response may consist of those alone.
 */
export const recordWithEnvelope = <C extends AnyCall>(
  row: CallDefinition<C>,
): Answering<C, Partial<Read<C>>> =>
  withReader(row, ({ plain, ...response }) => joinedIn(unwrapAnswer(response), plain));

function joinedIn(
  { content, envelope }: UnwrappedAnswer,
  plain: ResponseToRead['plain'] = withoutContracts,
): Record<string, any> {
  const inner = unwrap([content].flat()[0]);
  return { ...envelope, ...inner.envelope, ...asRecord(plain(inner.content)) };
}
/**
 * Returns the data that a service sent with a failure, such as `errors`, or the record as a
 * colleague has changed it. Empty if there is none.
 */
export function failureDataOf<Said extends object>(failure: unknown): Partial<Said> {
  const { data } = (failure as Partial<RestOperationError> | undefined)?.causedBy ?? {};
  return (asRecord(data) ? joinedIn(unwrap(data)) : {}) as Partial<Said>;
}

/**
 * For calls whose response isn't used, such as deletions. It still fails for a response that can't
 * be a success, such as a sign-in page.
 */
export const done = <C extends AnyCall>(row: CallDefinition<C>): Answering<C, unknown> =>
  withReader(row, (response) => {
    contentIn(response);
    return response.data;
  });

export const mapAnswer =
  <Given extends any[], Found, Shaped>(
    row: CallDefinition<(...given: Given) => Promise<Found>>,
    shape: (found: Found) => Shaped,
  ): CallDefinition<(...given: Given) => Promise<Shaped>> =>
  (service) => {
    const call = row(service);
    return async (...given) => shape(await call(...given));
  };

/**
 * Converts numbers to strings in all members whose names match, at any depth. For services that
 * send numbers where callers expect strings: `{ ...textsInUserLanguage, ...asStrings(/Code$/) }`
 */
export const asStrings = (names: RegExp): ServiceOptions => ({
  records: (data, textOf) => withStrings(withoutContracts(data), names, textOf),
});
export const idsAsStrings = asStrings(idNamePattern);
export const idsAsStringsAnd = (names: RegExp): ServiceOptions =>
  asStrings(new RegExp(`${idNamePattern.source}|${names.source}`));

/** Requests texts in the user's language. For services whose texts are shown to the user. */
export const textsInUserLanguage: ServiceOptions = {
  headers: () => ({ 'Accept-Language': inject(LocaleService).getLocaleId() }),
};

/**
 * Makes sure that a record is deleted, even if the response to this or an earlier request was lost.
 * If the response doesn't tell, `findRecord` tries to load the record. It returns something if the
 * record still exists. A 404 for the deletion isn't proof: the firm may not have this service, and
 * the record would still exist.
 */
export async function ensureDeleted(
  removal: Promise<unknown>,
  findRecord: () => Promise<unknown>,
): Promise<void> {
  const failure: unknown = await removal.then(
    (answer) =>
      isEqual(answer, {})
        ? new DataError('The service has not confirmed the deletion.')
        : undefined,
    (error) => error,
  );
  if (failure === undefined) return;
  const isRefused = isRefusal(failure) && !isMissing(failure);
  const isGone = () => findRecord().then((found) => !found, isMissing);
  if (isRefused || !(await isGone())) throw failure;
}
