import { type DataRequest, type DataResponse, type Fetch, getUrlProperties, type UrlProperties } from '../data/data';
import { error } from '../errors/errors';
import { mergeDeep } from '../merge-deep/merge-deep';
import { pageCookie } from '../page-cookie/page-cookie';
import type { Signal } from '../signals/signals';

/**
 * Each wrapper adds one concern to a fetch function and gives a fetch function again, so that a pipeline is built by nesting.
 * The outermost sees a call first; what repeats a request repeats everything inside. The request itself is never changed:
 * whoever needs another one sends a copy.
 */

type Handler = (request: DataRequest) => unknown;

/** Resolves for another attempt, rejects to give up. */
export type RetryFunction = (request: DataRequest, response?: DataResponse) => PromiseLike<unknown>;
/** How often something happened to a request. */
export type RequestCounts = Pick<WeakMap<DataRequest, number>, 'get' | 'set' | 'delete'>;

/** Asks the policy after each failure. Whoever gives up gets the error of the first attempt. */
export function withRetry(fetch: Fetch, retry: RetryFunction, attempts: RequestCounts = new WeakMap()): Fetch {
  mustBeFunction({ retry });
  return async function retrying(request): Promise<DataResponse> {
    const retryCount = attempts.get(request) ?? 0;
    try {
      const response = await fetch(request);
      attempts.delete(request);
      return withMeta(response, { retryCount });
    } catch (failure) {
      attempts.set(request, retryCount + 1);
      try {
        await later(() => retry(request, responseOf(failure)));
      } catch {
        attempts.delete(request);
        throw failure;
      }
      return retrying(request).catch(() => {
        throw failure;
      });
    }
  };
}

/**
 * A policy for `withRetry`: each wait is twice the one before, and after so many retries it gives up.
 * It repeats whatever has failed, so it is for requests that may reach the service twice.
 */
export function falloff(
  times = 3,
  base = 200,
  {
    scheduler = (callback, wait) => void setTimeout(callback, wait),
    retries = new WeakMap(),
  }: { scheduler?: (callback: () => void, wait: number) => void; retries?: Omit<RequestCounts, 'delete'> } = {},
): RetryFunction {
  return (request) => {
    const retried = retries.get(request) ?? 0;
    retries.set(request, retried + 1);
    if (retried >= times) return Promise.reject();
    return new Promise<void>((resolve) => scheduler(resolve, 2 ** retried * base));
  };
}

export interface Cache {
  get(request: DataRequest): unknown;
  set(request: DataRequest, response: DataResponse): unknown;
}

/** Only reads are cached: an answer kept for an address must not stand in for a change that is sent there. */
export function withCache(fetch: Fetch, cache: Cache): Fetch {
  if (typeof cache?.get !== 'function' || typeof cache.set !== 'function') throw error('An invalid cache was provided to withCache.');
  return async (request) => {
    if ((request.method ?? 'GET').toUpperCase() !== 'GET') return fetch(request);
    const kept = (await aside(() => cache.get(request))) as DataResponse | undefined;
    if (kept) return withMeta(kept, { cached: true });
    const response = await fetch(request);
    await aside(() => cache.set(request, response));
    return response;
  };
}

export interface Transformer {
  /** Gives the body to send; the headers may be changed in place. */
  request?(body: any, headers: Record<string, string | undefined>): unknown;
  response?(data: any): unknown;
}

export function withTransformer(fetch: Fetch, transformer: Transformer): Fetch {
  return async (request) => {
    const sent = copyOf(request);
    if (transformer.request) sent.body = await transformer.request(sent.body, sent.headers);
    const response = mergeDeep<DataResponse>(await fetch(sent));
    if (transformer.response) response.data = await transformer.response(response.data);
    return response;
  };
}

/** While the page is offline, requests wait for `reconnect`; its rejection is theirs. */
export function withConnectivity(fetch: Fetch, reconnect: Handler): Fetch {
  mustBeFunction({ reconnect });
  return async (request) => {
    if (globalThis.navigator?.onLine === false) await reconnect(request);
    return fetch(request);
  };
}

/** Starts diagnostics in the background when no service has answered. */
export function withNetworkDiagnostics(fetch: Fetch, diagnostics: Handler): Fetch {
  mustBeFunction({ diagnostics });
  return async (request) => {
    try {
      return await fetch(request);
    } catch (failure) {
      if ((statusOf(failure) ?? 0) <= 0) aside(() => diagnostics(request));
      throw failure;
    }
  };
}

/** A service that refuses every new sign-in too would otherwise be asked for ever. */
const REAUTHENTICATIONS = 3;

/** Signs in again after a 401 and repeats the request. When that does not help, the caller gets the first 401. */
export function withReauthentication(fetch: Fetch, reauthenticate: Handler): Fetch {
  mustBeFunction({ reauthenticate });
  const send = async (request: DataRequest, left: number): Promise<DataResponse> => {
    try {
      return await fetch(request);
    } catch (failure) {
      if (statusOf(failure) !== 401 || left === 0) throw failure;
      try {
        await later(() => reauthenticate(request));
        return await send(request, left - 1);
      } catch {
        throw failure;
      }
    }
  };
  return (request) => send(request, REAUTHENTICATIONS);
}

export interface XsrfOptions {
  cookie?: string;
  header?: string;
  /** Further hosts that may know the token, with their port or for every port. */
  hosts?: readonly string[];
  provider?: (cookie: string) => string | undefined;
}

/** Sends the page's token along, read afresh each time, and only to the page's own origin and the hosts that are named. */
export function withXsrfToken(fetch: Fetch, options: XsrfOptions = {}): Fetch {
  const { cookie = 'XSRF-TOKEN', header = 'x-xsrf-token', hosts = [], provider = pageCookie } = options;
  const page = getUrlProperties('');
  const trusted = hosts.map((host) => getUrlProperties(`//${host}`));
  const mayKnow = ({ protocol, hostname, port }: UrlProperties) =>
    hostname !== undefined &&
    ((protocol === page.protocol && hostname === page.hostname && port === page.port) ||
      trusted.some((host) => host.hostname === hostname && (!host.port || host.port === port)));

  return async (request) => {
    const token = provider(cookie);
    if (!token || !mayKnow(getUrlProperties(request.url))) return fetch(request);
    const sent = copyOf(request);
    sent.headers[header] = token;
    return fetch(sent);
  };
}

/** With an auto-reset signal that starts set, requests run one at a time. */
export function withSignalGate(fetch: Fetch, signal: Pick<Signal, 'ready' | 'set'>): Fetch {
  return async (request) => {
    await signal.ready();
    try {
      return await fetch(request);
    } finally {
      signal.set();
    }
  };
}

/** Adds what the request does not say itself. Names are compared as written, and those of requests are lower case. */
export function withHeaders(fetch: Fetch, headers: Record<string, string> = {}): Fetch {
  return async (request) => {
    const sent = copyOf(request);
    sent.headers = { ...headers, ...sent.headers };
    return fetch(sent);
  };
}

function mustBeFunction(argument: Record<string, unknown>) {
  for (const [name, value] of Object.entries(argument)) {
    if (typeof value !== 'function') throw error(`Argument \`${name}\` must be a function.`);
  }
}

type Draft = { -readonly [Field in keyof DataRequest]: DataRequest[Field] } & { headers: Record<string, string | undefined> };
const copyOf = (request: DataRequest) => mergeDeep({ headers: {} }, request) as Draft;

const withMeta = (response: DataResponse, meta: Record<string, unknown>): DataResponse => ({
  ...response,
  meta: { ...response.meta, ...meta },
});

/** Work that begins after the present call, also where the inner fetch fails at once. */
const later = (work: () => unknown) => Promise.resolve().then(work);
/** The same for what only serves a request: its failure is not the request's. */
const aside = (work: () => unknown) => later(work).catch(() => undefined);

const responseOf = (failure: any): DataResponse | undefined => failure?.response;
const statusOf = (failure: any): number | undefined => failure?.status ?? responseOf(failure)?.status;
