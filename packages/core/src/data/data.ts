import { type CoreError, error, fatal } from '../errors/errors';
import { mergeDeep } from '../merge-deep/merge-deep';
import { tokenize } from './address';
import type { DataProxy } from './proxy';
import { STATUS_MESSAGES } from './status-messages';

export {
  buildParams,
  getUrlProperties,
  type Params,
  tokenize,
  type UrlProperties,
} from './address';
export { createProxy, type DataProxy, type ProxyRule } from './proxy';
export { STATUS_MESSAGES };

/**
 * Describes a call of a service: its logical name, a path such as `/companies/:caid`, a method and
 * so on.
 */
export interface DataDefinition {
  base?: string;
  path?: string;
  /**
   * An absolute URL, used instead of the host that the proxy would find. Its path comes before
   * `path`.
   */
  url?: string | null;
  method?: string;
  /** A header that is undefined isn't sent, even if it has a default value. */
  headers?: Record<string, string | undefined>;
  body?: unknown;
  /** Tells later wrappers what to skip for this request. */
  ignore?: { unwrap?: boolean; session?: boolean };
  timeout?: number;
  adapter?: string;
  responseType?: string;
  withCredentials?: boolean;
  keepalive?: boolean;
}

/** A definition with its defaults and its final URL. It is frozen, except for its headers. */
export type DataRequest = Readonly<DataDefinition> & { readonly url: string };

export interface DataResponse<T = any> {
  /** The HTTP status. 0 or negative if the network failed. */
  status: number;
  statusText?: string;
  data: T;
  meta: Record<string, any> & { headers: Record<string, string> };
}

export type Adapter = (request: DataRequest) => DataResponse | PromiseLike<DataResponse>;
export type Fetch = (request: DataRequest) => Promise<DataResponse>;

/**
 * The error with which `fetch` rejects when the service responds with a failure. It contains no
 * data that was sent, only the method and the URL.
 */
export type DataError = CoreError & {
  response: DataResponse;
  request: { method?: string; url: string };
};

export interface DataLayer {
  createRequest(
    definition: DataDefinition,
    params?: Record<string, any>,
    body?: unknown,
  ): DataRequest;
  fetch: Fetch;
  setAdapter(name: string, adapter: Adapter): void;
}

/**
 * Creates requests from definitions, and sends them through an adapter that is found by its name.
 */
export function createDataLayer(
  proxy: DataProxy,
  adapter: Adapter,
  adapters: Record<string, Adapter> = {},
): DataLayer {
  if (!isProxy(proxy)) throw error('A proxy must be passed to createDataLayer.', fatal());
  if (typeof adapter !== 'function')
    throw error('An adapter must be passed to createDataLayer.', fatal());
  adapters['default'] = adapter;

  return {
    createRequest(definition, params = {}, body = null) {
      if (typeof definition !== 'object' || definition === null) {
        throw error('A valid DataDefinition object must be passed to createRequest.');
      }
      const defaults = {
        url: null,
        method: 'GET',
        body,
        ignore: {},
        timeout: 0,
        adapter: 'default',
        responseType: '',
      };
      const request = mergeDeep<DataDefinition>(defaults, definition);
      request.headers = lowerCased(
        { accept: 'application/json, text/plain, */*' },
        definition.headers,
      );
      proxy.apply(request);
      request.url = tokenize(proxy.url(request), params);
      return Object.freeze(request) as DataRequest;
    },

    fetch(request) {
      if (!isRequest(request)) throw error('Invalid request passed to fetch.', fatal());
      const name = request.adapter ?? 'default';
      const send = Object.hasOwn(adapters, name) ? adapters[name] : undefined;
      if (typeof send !== 'function') throw error('Adapter not found.', fatal({ adapter: name }));
      return Promise.resolve(send(request)).then((response) => {
        if (!hasFailed(response)) return response;
        throw error(getErrorMessage(response), {
          response,
          request: { method: request.method, url: request.url },
        });
      });
    },

    setAdapter(name, added) {
      adapters[name] = added;
    },
  };
}

export function getErrorMessage({
  status,
  statusText,
}: Pick<DataResponse, 'status' | 'statusText'>): string {
  return statusText || STATUS_MESSAGES[status] || 'Unknown HTTP Error';
}

const hasFailed = ({ status }: DataResponse) => status <= 0 || status >= 400;

const isProxy = (value: Partial<DataProxy> | undefined) =>
  [value?.url, value?.apply, value?.use].every((operation) => typeof operation === 'function');

/** Recognizes requests by their members, because wrappers send changed copies. */
const isRequest = (value: Partial<DataRequest> | undefined) =>
  typeof value?.url === 'string' && typeof value.headers === 'object';

/**
 * Combines headers, with all names in lower case. Headers that are set later get a lower-case name,
 * too.
 */
function lowerCased(...records: (DataDefinition['headers'] | undefined)[]) {
  const headers = new Proxy<Record<string, string | undefined>>(
    {},
    { set: (target, name, value) => Reflect.set(target, String(name).toLowerCase(), value) },
  );
  return Object.assign(headers, ...records);
}
