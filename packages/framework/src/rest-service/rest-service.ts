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
  /** Sent with each request. */
  headers?(): Record<string, string>;
  /** Looks at each answer before it is read: for services that refuse with a status that says that all went well. It throws then. */
  check?(response: OperationResponse): void;
  /** What the calls resolve with; left out, the answer's data. What it throws counts as a refusal. */
  read?(response: OperationResponse): unknown;
  /**
   * How the readers of `answers` make plain records of what has come. Left out, `withoutContracts` of `contracts`. Whoever makes texts of ids that
   * may be numbers does it with `textOf`.
   */
  records?(data: unknown, textOf: IdToString): unknown;
  /** What the calls reject with, out of what went wrong. */
  refuse?(failure: unknown): unknown;
  /** It may number ids that the other tables at its place know by texts: neither learns from the other how to send them. */
  hasOwnIds?: boolean;
  /** The place of another service that has told the ids which this one is sent. */
  idsFrom?: string;
}

interface Service extends ServiceOptions {
  /** What stands before the addresses in this deployment. */
  base(): string;
  /** Those that it has sent as numbers. */
  ids(): NumberedIds;
}

/** One call of a service, made for it. */
export type CallDefinition<Call> = (service: Service) => Call;
type Arguments<Params, Body> = [Body] extends [undefined]
  ? object extends Params
    ? [params?: Params]
    : [params: Params]
  : [params: Params, body: Body];
type Call<Params, Body, Answer> = (...given: Arguments<Params, Body>) => Promise<Answer>;

/**
 * A remote service as a table of its calls. The first argument names the entry of the registry (`htmlregistry.json`) that says on which
 * host the service is; without such an entry it is on the page's own. Where the entry takes the place of the addresses' own beginning,
 * both are given: `['tovlik.time.remote.url', '/time-rem']`. A service with several entries chooses at each call:
 * `() => serviceBase(isNew() ? 'quon.company.remote.url' : 'tovlik.company.remote.url')`.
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
  const known = typeof entry === 'object' ? entry[0] : entry;
  const service: Service = {
    ...options,
    base: typeof entry === 'function' ? entry : () => baseOf(entry),
    ids: () => inject(NumberedIdsByService).of(options.hasOwnIds ? rows : (options.idsFrom ?? known)),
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
    row(address, settings, (base, url) => ({ ...settings, callType: 'rest', method, baseUrl: base, url }));

/** The first type is what the service answers, the second what it is sent. */
export const get = rest('GET');
/** Asks whether something is there. It rejects with the status 404 where it isn't. */
export const head = rest('HEAD');
export const post = rest('POST');
export const put = rest('PUT');
export const patch = rest('PATCH');
export const del = rest('DELETE');

/** A document, which opens in a window of its own. */
export const openFile = <const Address extends string>(
  address: Address,
  settings?: Pick<FileOpenDefinition, 'target'> & { name?(params: AddressParams<Address>): string },
): CallDefinition<Call<AddressParams<Address>, undefined, unknown>> =>
  row(address, {}, (base, url) => ({ ...settings, callType: 'fileOpen', url: base + url }));

/**
 * An operation of a remote object: `/people-rem/do/json/payRateRemote/savePayRate`. `write` makes the operation's parameter, or a list of
 * all, out of what the call is given; without it the body is the parameter.
 */
export const remoteOperation =
  <Answer, Body = undefined>() =>
  <Params = object>(
    address: string,
    write?: (params: Params, body: Body) => unknown,
    settings?: OperationSettings,
  ): CallDefinition<Call<Params, Body, Answer>> =>
    row(address, settings, (base, url) => {
      const [, path, destination, operation] = /^(.*\/)([^/]+)\/([^/]+)$/.exec(url) as unknown as [string, string, string, string];
      return { ...settings, callType: 'remote', baseUrl: base + path, destination, operation, generateOperationParams: write };
    });

/** Answers that are kept belong to the description of an operation: so there is one for each place that the service may have. */
function row<C>(
  address: string,
  settings: OperationSettings | undefined,
  define: (base: string, url: string) => DataOperationDefinition,
): CallDefinition<C> {
  const { url, optional } = readAddress(address);
  return ({ base, ids, headers, check, read = ({ data }) => data, refuse = (failure) => failure }) => {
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
        // It may be a page to sign in, say, which would be kept like any answer.
        if (settings?.cache) forgetAnswers(definition);
        throw refuse(failure);
      }
    };
    return call as C;
  };
}
