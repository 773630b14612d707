import {
  type DataRequest,
  type DataResponse,
  type Fetch,
  getUrlProperties,
  type UrlProperties,
} from '../data/data';
import { error } from '../errors/errors';
import { mergeDeep } from '../merge-deep/merge-deep';
import { pageCookie } from '../page-cookie/page-cookie';
import type { Signal } from '../signals/signals';

/**
 * Wrappers for a fetch function. Each adds one feature and returns a new fetch function, so they
 * can be nested. The outermost wrapper gets the call first; a wrapper that repeats a request also
 * repeats all wrappers inside it. Wrappers never change the request itself: they send a changed
 * copy.
 */

type Handler = (request: DataRequest) => unknown;

/** Decides whether to retry. Resolve to send the request again, reject to give up. */
export type RetryFunction = (request: DataRequest, response?: DataResponse) => PromiseLike<unknown>;
export type RequestCounts = Pick<WeakMap<DataRequest, number>, 'get' | 'set' | 'delete'>;

/**
 * Calls `retry` after each failure. If it gives up, the caller gets the error of the first attempt.
 */
export function withRetry(
  fetch: Fetch,
  retry: RetryFunction,
  attempts: RequestCounts = new WeakMap(),
): Fetch {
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
 * A retry policy for `withRetry`. Each wait is twice as long as the one before, and it gives up
 * after `times` retries. It repeats any failed request, so use it only for requests that may reach
 * the service twice.
 */
export function falloff(
  times = 3,
  base = 200,
  {
    scheduler = (callback, wait) => void setTimeout(callback, wait),
    retries = new WeakMap(),
  }: {
    scheduler?: (callback: () => void, wait: number) => void;
    retries?: Omit<RequestCounts, 'delete'>;
  } = {},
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

/**
 * Caches responses, but only of GET requests. A cached response must not replace a change that is
 * sent to the same URL.
 */
export function withCache(fetch: Fetch, cache: Cache): Fetch {
  if (typeof cache?.get !== 'function' || typeof cache.set !== 'function')
    throw error('An invalid cache was provided to withCache.');
  return async (request) => {
    if ((request.method ?? 'GET').toUpperCase() !== 'GET') return fetch(request);
    const cachedResponse = (await aside(() => cache.get(request))) as DataResponse | undefined;
    if (cachedResponse) return withMeta(cachedResponse, { cached: true });
    const response = await fetch(request);
    await aside(() => cache.set(request, response));
    return response;
  };
}

export interface Transformer {
  /** Returns the body to send. It may change the headers in place. */
  request?(body: any, headers: Record<string, string | undefined>): unknown;
  response?(data: any): unknown;
}

export function withTransformer(fetch: Fetch, transformer: Transformer): Fetch {
  return async (request) => {
    const requestCopy = copyOf(request);
    if (transformer.request)
      requestCopy.body = await transformer.request(requestCopy.body, requestCopy.headers);
    const response = mergeDeep<DataResponse>(await fetch(requestCopy));
    if (transformer.response) response.data = await transformer.response(response.data);
    return response;
  };
}

/**
 * While the browser is offline, requests wait until `reconnect` resolves. If `reconnect` rejects,
 * they fail with the same error.
 */
export function withConnectivity(fetch: Fetch, reconnect: Handler): Fetch {
  mustBeFunction({ reconnect });
  return async (request) => {
    if (globalThis.navigator?.onLine === false) await reconnect(request);
    return fetch(request);
  };
}

/** Starts `diagnostics` in the background when a request gets no response. */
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

/**
 * How often a request signs in again. Without a limit, a service that rejects every new session
 * would cause an endless loop.
 */
const REAUTHENTICATIONS = 3;

/**
 * Signs in again after a 401 response, and repeats the request. If that doesn't help, the caller
 * gets the first 401.
 */
export function withReauthentication(fetch: Fetch, reauthenticate: Handler): Fetch {
  mustBeFunction({ reauthenticate });
  const send = async (request: DataRequest, attemptsLeft: number): Promise<DataResponse> => {
    try {
      return await fetch(request);
    } catch (failure) {
      if (statusOf(failure) !== 401 || attemptsLeft === 0) throw failure;
      try {
        await later(() => reauthenticate(request));
        return await send(request, attemptsLeft - 1);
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
  /** Other hosts that may get the token. A host without a port stands for all its ports. */
  hosts?: readonly string[];
  provider?: (cookie: string) => string | undefined;
}

/**
 * Sends the page's XSRF token with requests to the page's own origin and to `hosts`, and to no
 * others. The token is read again for each request.
 */
export function withXsrfToken(fetch: Fetch, options: XsrfOptions = {}): Fetch {
  const {
    cookie = 'XSRF-TOKEN',
    header = 'x-xsrf-token',
    hosts = [],
    provider = pageCookie,
  } = options;
  const page = getUrlProperties('');
  const trusted = hosts.map((host) => getUrlProperties(`//${host}`));
  const mayKnow = ({ protocol, hostname, port }: UrlProperties) =>
    hostname !== undefined &&
    ((protocol === page.protocol && hostname === page.hostname && port === page.port) ||
      trusted.some((host) => host.hostname === hostname && (!host.port || host.port === port)));

  return async (request) => {
    const token = provider(cookie);
    if (!token || !mayKnow(getUrlProperties(request.url))) return fetch(request);
    const requestCopy = copyOf(request);
    requestCopy.headers[header] = token;
    return fetch(requestCopy);
  };
}

/**
 * Sends requests only when the signal is ready. With an `autoReset` signal that starts set,
 * requests run one at a time.
 */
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

/**
 * Adds headers that the request doesn't have yet. Names must be in lower case, like those of
 * requests, because they are compared exactly.
 */
export function withHeaders(fetch: Fetch, headers: Record<string, string> = {}): Fetch {
  return async (request) => {
    const requestCopy = copyOf(request);
    requestCopy.headers = { ...headers, ...requestCopy.headers };
    return fetch(requestCopy);
  };
}

function mustBeFunction(argument: Record<string, unknown>) {
  for (const [name, value] of Object.entries(argument)) {
    if (typeof value !== 'function') throw error(`Argument \`${name}\` must be a function.`);
  }
}

type Draft = { -readonly [Field in keyof DataRequest]: DataRequest[Field] } & {
  headers: Record<string, string | undefined>;
};
const copyOf = (request: DataRequest) => mergeDeep({ headers: {} }, request) as Draft;

const withMeta = (response: DataResponse, meta: Record<string, unknown>): DataResponse => ({
  ...response,
  meta: { ...response.meta, ...meta },
});

/** Runs the function after the current call, and turns a thrown error into a rejection. */
const later = (work: () => unknown) => Promise.resolve().then(work);
/**
 * Like `later`, but ignores a failure. For work that must not make the request fail, such as
 * reading the cache.
 */
const aside = (work: () => unknown) => later(work).catch(() => undefined);

const responseOf = (failure: any): DataResponse | undefined => failure?.response;
const statusOf = (failure: any): number | undefined =>
  failure?.status ?? responseOf(failure)?.status;
