import { mapKeys, mapValues, memoize } from 'es-toolkit';
import {
  type DataOperationDefinition,
  dataOperationFactory,
  type FileOpenDefinition,
  forgetAnswers,
  type OperationResponse,
  type OperationSettings,
} from '../data-operations/data-operations';
import { inject } from '../injector/injector';
import { serviceBase } from '../page/page';
import { type AddressParams, readAddress } from './address';
import { type IdToString, type NumberedIds, NumberedIdsByService } from './numbered-ids';

export type { IdToString } from './numbered-ids';

export interface ServiceOptions {
  headers?(): Record<string, string>;
  /**
   * Checks each response before it is read. Use it for services that report errors with a
   * successful status, and throw an error here.
   */
  check?(response: OperationResponse): void;
  /**
   * Returns the result of a call. By default, this is the data of the response. If it throws an
   * error, the call is treated as refused.
   */
  read?(response: OperationResponse): unknown;
  /**
   * Turns a response into plain objects, for the functions of `answers`. The default is
   * `withoutContracts` of `contracts`. Use `textOf` to turn ids into strings, because the service
   * may have sent them as numbers.
   */
  records?(data: unknown, textOf: IdToString): unknown;
  /** Returns the error with which a call rejects, based on the original error. */
  refuse?(failure: unknown): unknown;
  /**
   * True if these calls use other types of ids than the other calls with the same registry key.
   * Neither then affects how the other sends its ids.
   */
  hasOwnIds?: boolean;
  /** The registry key of another service, if the ids in the requests come from that service. */
  idsFrom?: string;
}

interface Service extends ServiceOptions {
  /** Returns the beginning of the service's URLs. */
  base(): string;
  /** Returns the ids that the service has sent as numbers. */
  ids(): NumberedIds;
}

export type CallDefinition<Call> = (service: Service) => Call;
type Arguments<Params, Body> = [Body] extends [undefined]
  ? object extends Params
    ? [params?: Params]
    : [params: Params]
  : [params: Params, body: Body];
type Call<Params, Body, Answer> = (...given: Arguments<Params, Body>) => Promise<Answer>;

/**
 * Creates the client of a remote service from a table of its calls. The first argument is the name
 * of an entry in the registry (`htmlregistry.json`), which contains the service's host. Without
 * such an entry, requests go to the host of the page. If the entry replaces the beginning of the
 * addresses, pass both: `['tovlik.time.remote.url', '/time-rem']`. If a service has several
 * entries, pass a function that chooses one for each call: `() => serviceBase(isNew() ?
 * 'quon.company.remote.url' : 'tovlik.company.remote.url')`.
 *
 *     export const goals = restService('quon.humanresources.remote.url', {
 *       all: get<Goal[]>()('/goals-rem/company/:caid/goals?year=:year?'),
 *       add: post<Goal, NewGoal>()('/goals-rem/company/:caid/goals', { changesClient: true }),
 *     });
 *     await goals.add({ caid }, goal);
 */
export function restService<Rows extends Record<string, CallDefinition<unknown>>>(
  entry: string | readonly [entry: string, otherwise: string] | (() => string),
  rows: Rows,
  options: ServiceOptions = {},
): { readonly [Name in keyof Rows]: ReturnType<Rows[Name]> } {
  const [registryKey] = typeof entry === 'object' ? entry : [entry];
  const idsKey = options.hasOwnIds ? rows : (options.idsFrom ?? registryKey);
  const service: Service = {
    ...options,
    base: typeof entry === 'function' ? entry : () => baseOf(entry),
    ids: () => inject(NumberedIdsByService).of(idsKey),
  };
  return mapValues(rows, (row) => row(service)) as { [Name in keyof Rows]: ReturnType<Rows[Name]> };
}

function baseOf(entry: string | readonly [entry: string, otherwise: string]): string {
  const [key, otherwise = ''] = typeof entry === 'string' ? [entry] : entry;
  return serviceBase(key) || otherwise;
}

const rest =
  (method: string) =>
  <Answer, Body = undefined>() =>
  <const Address extends string>(
    address: Address,
    settings?: OperationSettings,
  ): CallDefinition<Call<AddressParams<Address>, Body, Answer>> =>
    row(address, settings, (base, url) => ({
      ...settings,
      callType: 'rest',
      method,
      baseUrl: base,
      url,
    }));

/**
 * The first type parameter is the type of the response, the second one is that of the request body.
 */
export const get = rest('GET');
/** Checks whether something exists. It rejects with the status 404 if it doesn't. */
export const head = rest('HEAD');
export const post = rest('POST');
export const put = rest('PUT');
export const patch = rest('PATCH');
export const del = rest('DELETE');

/** Opens a document in a new window. */
export const openFile = <const Address extends string>(
  address: Address,
  settings?: Pick<FileOpenDefinition, 'target'> & { name?(params: AddressParams<Address>): string },
): CallDefinition<Call<AddressParams<Address>, undefined, unknown>> =>
  row(address, {}, (base, url) => ({ ...settings, callType: 'fileOpen', url: base + url }));

/**
 * A call of an older service, by object and operation:
 * `/people-rem/do/json/payRateRemote/savePayRate`. `write` returns the parameter of the operation,
 * or a list of all its parameters. By default, the body is the only parameter.
 */
export const remoteOperation =
  <Answer, Body = undefined>() =>
  <Params = object>(
    address: string,
    write?: (params: Params, body: Body) => unknown,
    settings?: OperationSettings,
  ): CallDefinition<Call<Params, Body, Answer>> =>
    row(address, settings, (base, url) => {
      const parts = /^(?<path>.*\/)(?<destination>[^/]+)\/(?<operation>[^/]+)$/.exec(url)!;
      const { path = '', destination = '', operation = '' } = parts.groups!;
      return {
        ...settings,
        callType: 'remote',
        baseUrl: base + path,
        destination,
        operation,
        generateOperationParams: write,
      };
    });

/**
 * Creates one operation for each base URL of the service. Cached responses belong to an operation,
 * so they are never used for another URL.
 */
function row<C>(
  address: string,
  settings: OperationSettings | undefined,
  define: (base: string, url: string) => DataOperationDefinition,
): CallDefinition<C> {
  const { url, optional } = readAddress(address);
  return ({
    base,
    ids,
    headers,
    check,
    read = ({ data }) => data,
    refuse = (failure) => failure,
  }) => {
    const operationAt = memoize((place: string) => {
      const definition = { ...define(place, url), replacer: () => ids().replacer };
      return { definition, run: dataOperationFactory(definition) };
    });
    const call = async (params: Record<string, unknown> = {}, body?: unknown) => {
      const given = mapKeys(params, (_, name) => optional[name] ?? name);
      const { definition, run } = operationAt(base());
      try {
        const response = await run(given, body, { ...headers?.(), ...settings?.headers });
        check?.(response);
        return read(response);
      } catch (failure) {
        // The cached response may be something else, such as a sign-in page, so it is removed.
        if (settings?.cache) forgetAnswers(definition);
        throw refuse(failure);
      }
    };
    return call as C;
  };
}
