import { type CoreError, error, fatal } from '../errors/errors';
import { mergeDeep } from '../merge-deep/merge-deep';
import { tokenize } from './address';
import type { DataProxy } from './proxy';
import { STATUS_MESSAGES } from './status-messages';

export { buildParams, getUrlProperties, type Params, tokenize, type UrlProperties } from './address';
export { createProxy, type DataProxy, type ProxyRule } from './proxy';
export { STATUS_MESSAGES };

/** What is said once about a remote operation: the service by its logical name, a path such as `/companies/:caid`, a method … */
export interface DataDefinition {
  base?: string;
  path?: string;
  /** An absolute address, in place of what the proxy knows about the service. Its own path goes before `path`. */
  url?: string | null;
  method?: string;
  /** A header that is set to undefined is not sent, not even with its default. */
  headers?: Record<string, string | undefined>;
  body?: unknown;
  /** For later stages of the pipeline. */
  ignore?: { unwrap?: boolean; session?: boolean };
  timeout?: number;
  adapter?: string;
  responseType?: string;
  withCredentials?: boolean;
  /** The request reaches the service although the page is being left. */
  keepalive?: boolean;
}

/** A definition with its defaults, and the address where it goes. Frozen, except for its headers. */
export type DataRequest = Readonly<DataDefinition> & { readonly url: string };

export interface DataResponse<T = any> {
  /** 0 or below when the network failed. */
  status: number;
  statusText?: string;
  data: T;
  meta: Record<string, any> & { headers: Record<string, string> };
}

export type Adapter = (request: DataRequest) => DataResponse | PromiseLike<DataResponse>;
export type Fetch = (request: DataRequest) => Promise<DataResponse>;

/** What `fetch` rejects with when the service has answered with a failure. Of the request it tells nothing that was sent. */
export type DataError = CoreError & { response: DataResponse; request: { method?: string; url: string } };

export interface DataLayer {
  createRequest(definition: DataDefinition, params?: Record<string, any>, body?: unknown): DataRequest;
  fetch: Fetch;
  setAdapter(name: string, adapter: Adapter): void;
}

/** Makes requests out of definitions and sends them through adapters, which are found by name. */
export function createDataLayer(proxy: DataProxy, adapter: Adapter, adapters: Record<string, Adapter> = {}): DataLayer {
  if (!isProxy(proxy)) throw error('A proxy must be passed to createDataLayer.', fatal());
  if (typeof adapter !== 'function') throw error('An adapter must be passed to createDataLayer.', fatal());
  adapters['default'] = adapter;

  return {
    createRequest(definition, params = {}, body = null) {
      if (typeof definition !== 'object' || definition === null) {
        throw error('A valid DataDefinition object must be passed to createRequest.');
      }
      const defaults = { url: null, method: 'GET', body, ignore: {}, timeout: 0, adapter: 'default', responseType: '' };
      const request = mergeDeep<DataDefinition>(defaults, definition);
      request.headers = lowerCased({ accept: 'application/json, text/plain, */*' }, definition.headers);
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
        throw error(getErrorMessage(response), { response, request: { method: request.method, url: request.url } });
      });
    },

    setAdapter(name, added) {
      adapters[name] = added;
    },
  };
}

/** What went wrong, in the service's words or else in those of the protocol. */
export function getErrorMessage({ status, statusText }: Pick<DataResponse, 'status' | 'statusText'>): string {
  return statusText || STATUS_MESSAGES[status] || 'Unknown HTTP Error';
}

const hasFailed = ({ status }: DataResponse) => status <= 0 || status >= 400;

const isProxy = (value: Partial<DataProxy> | undefined) =>
  [value?.url, value?.apply, value?.use].every((operation) => typeof operation === 'function');

/** Copies that wrappers have changed are requests too. */
const isRequest = (value: Partial<DataRequest> | undefined) => typeof value?.url === 'string' && typeof value.headers === 'object';

/** A header has one name, however it is written, also when it is set later. */
function lowerCased(...records: (DataDefinition['headers'] | undefined)[]) {
  const headers = new Proxy<Record<string, string | undefined>>(
    {},
    { set: (target, name, value) => Reflect.set(target, String(name).toLowerCase(), value) },
  );
  return Object.assign(headers, ...records);
}
