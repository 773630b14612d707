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
import { recordIn, withoutContracts } from '../contracts/contracts';
import type { OperationResponse } from '../data-operations/data-operations';
import { DataError, isMissing, isRefusal, type RestOperationError } from '../errors/errors';
import { inject } from '../injector/injector';
import { LocaleService } from '../locale/locale';
import type { CallDefinition, ServiceOptions } from '../rest-service/rest-service';

export { recordOf, recordsOf } from '../answer-content/answer-content';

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
//       tags: rows(get<Tag>()('/goals-rem/…/tags'), 'goalTags'),                Tag[], of an answer like { goalTags: [ … ] }
//     }, inLanguage);

type AnyCall = (...given: any[]) => Promise<unknown>;
type Read<C extends AnyCall> = NonNullable<Awaited<ReturnType<C>>>;
/** The same call with another answer. */
type Answering<C extends AnyCall, Answer> = CallDefinition<(...given: Parameters<C>) => Promise<Answer>>;

const reading =
  (row: CallDefinition<any>, read: (answered: ResponseToRead) => unknown, name?: string): CallDefinition<any> =>
  (service) =>
    row({
      ...service,
      read: (response) => read({ ...response, name, plain: (data) => (service.records ?? withoutContracts)(data, service.ids().textOf) }),
    });

/** One record. Without any, the call fails. `name`: the member that holds it, here and below. */
export const record = <C extends AnyCall>(row: CallDefinition<C>, name?: string): Answering<C, Read<C>> =>
  reading(
    row,
    (answered) => {
      const found = firstContentIn(answered) ?? (name ? undefined : emptyIn(answered));
      if (found === undefined) throw new DataError('The service has answered with nothing.');
      return found;
    },
    name,
  );

/** In an envelope there may be a record without anything in it, as of somebody new. `{}` alone is none. */
export const emptyIn = ({ data }: OperationResponse): object | undefined => (isEqual(recordIn(data)?.['content'], {}) ? {} : undefined);

/** One record, if there is one: a service that has changed something may only say that it is done. Whoever needs the record reads it then. */
export const optionalRecord = <C extends AnyCall>(row: CallDefinition<C>, name?: string): Answering<C, Read<C> | undefined> =>
  reading(row, firstContentIn, name);

/**
 * The same of what is entered anew. An answer like `{}` says nothing, not even that it is done, and is a failure: `IdempotentSave` looks
 * for the record then.
 */
export const storedRecord = <C extends AnyCall>(row: CallDefinition<C>, name?: string): Answering<C, Read<C> | undefined> =>
  reading(
    row,
    (answered) => {
      if (answered.data === undefined || isEqual(answered.data, {})) throw new DataError('The service has not said that it is stored.');
      return firstContentIn(answered);
    },
    name,
  );

/** A list, also of one or of none. */
export const rows = <C extends AnyCall>(row: CallDefinition<C>, name?: string): Answering<C, Read<C>[]> => reading(row, rowsIn, name);

export interface AnswerPage<Row> {
  rows: Row[];
  /** Of all pages, where the service tells. */
  total: number | undefined;
  /** What else stands beside the rows. */
  metadata: Record<string, any>;
  /** Of what couldn’t be read beside them. */
  errors: any[];
  /** All that stands beside the rows, those included. */
  envelope: Record<string, any>;
}
/** A part of a list, or a list of which the service tells more than its rows. */
export const page = <C extends AnyCall>(row: CallDefinition<C>, name?: string): Answering<C, AnswerPage<Read<C>>> =>
  reading(
    row,
    (answered): AnswerPage<unknown> => {
      const { envelope } = unwrapAnswer(answered);
      const metadata = envelope['metadata'] ?? envelope['metaData'] ?? envelope['meta'] ?? {};
      const { total: all, totalElements = all } = metadata.pagination ?? {};
      const total = totalElements ?? metadata.contentItemCount;
      return { rows: rowsIn(answered), total, metadata, errors: envelope['errors'] ?? [], envelope: envelope };
    },
    name,
  );

/** One record together with what stands beside it, such as messages to the user, which may also be all that there is. */
export const recordWithEnvelope = <C extends AnyCall>(row: CallDefinition<C>): Answering<C, Partial<Read<C>>> =>
  reading(row, ({ plain, ...response }) => joinedIn(unwrapAnswer(response), plain));

function joinedIn({ content, envelope }: UnwrappedAnswer, plain: ResponseToRead['plain'] = withoutContracts): Record<string, any> {
  const inner = unwrap([content].flat()[0]);
  return { ...envelope, ...inner.envelope, ...recordIn(plain(inner.content)) };
}
/** The same of what a service has said with a failure: `errors`, say, or the record as a colleague has left it. */
export function failureDataOf<Said extends object>(failure: unknown): Partial<Said> {
  const { data } = (failure as Partial<RestOperationError> | undefined)?.causedBy ?? {};
  return (recordIn(data) ? joinedIn(unwrap(data)) : {}) as Partial<Said>;
}

/** For calls whose answer nobody reads, such as those that delete something. A page to sign in, say, has deleted nothing. */
export const done = <C extends AnyCall>(row: CallDefinition<C>): Answering<C, unknown> =>
  reading(row, (answered) => {
    contentIn(answered);
    return answered.data;
  });

/** The same call, whose answer gets another shape. */
export const mapAnswer =
  <Given extends any[], Found, Shaped>(
    row: CallDefinition<(...given: Given) => Promise<Found>>,
    shape: (found: Found) => Shaped,
  ): CallDefinition<(...given: Given) => Promise<Shaped>> =>
  (service) => {
    const call = row(service);
    return async (...given) => shape(await call(...given));
  };

/** For services that may answer with numbers where whoever calls counts on texts, at any depth: `{ ...inLanguage, ...asStrings(/Code$/) }` */
export const asStrings = (names: RegExp): ServiceOptions => ({
  records: (data, textOf) => withStrings(withoutContracts(data), names, textOf),
});
/** The same of ids. */
export const idsAsStrings = asStrings(idNamePattern);
/** Of ids, and of what has these names. */
export const idsAsStringsAnd = (names: RegExp): ServiceOptions => asStrings(new RegExp(`${idNamePattern.source}|${names.source}`));

/** For services whose texts are for the user to read. */
export const inLanguage: ServiceOptions = {
  headers: () => ({ 'Accept-Language': inject(LocaleService).getLocaleId() }),
};

/**
 * For what is deleted: the answer may have been lost, or that to an earlier try. `look` asks for it where the answer doesn’t tell. That it
 * isn’t known doesn’t: the firm may have no such call, and everything is still there.
 */
export async function ensureDeleted(removal: Promise<unknown>, look: () => Promise<unknown>): Promise<void> {
  const failure: unknown = await removal.then(
    (answer) => (isEqual(answer, {}) ? new DataError('The service has not said that it is gone.') : undefined),
    (error) => error,
  );
  if (failure === undefined) return;
  const isGone = () => look().then((found) => !found, isMissing);
  if ((isRefusal(failure) && !isMissing(failure)) || !(await isGone())) throw failure;
}
