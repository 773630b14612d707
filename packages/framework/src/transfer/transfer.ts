import {
  type Adapter,
  createDataLayer,
  createProxy,
  type DataLayer,
  type DataProxy,
  type DataRequest,
  type DataResponse,
  type Fetch,
} from '@vandrel/core/data';
import { fetchOrTakeEarly } from '@vandrel/core/data-early';
import { withXsrfToken } from '@vandrel/core/data-wrappers';
import { htmlregistry } from '../page/page';
import { type Remover, remover } from '../remover/remover';
import { ourHeaders } from '../service-request/service-request';

/**
 * In milliseconds. The servers stop earlier, so a request that still has no response has lost its
 * connection. The browser may only report that after 15 minutes.
 */
const defaultTimeout = 90_000;
/**
 * Files have no timeout, because they can take long on a slow connection. This includes files that
 * are sent as text.
 */
function timeoutFor(body: BodyInit = '', responseType = ''): number | undefined {
  const sendsFile = typeof body !== 'string' || body.length >= 100_000;
  const loadsFile = ['blob', 'arraybuffer'].includes(responseType);
  return sendsFile || loadsFile ? undefined : defaultTimeout;
}

/**
 * Sends all requests of the page. It resolves for every status. If there is no response at all, the
 * status is 0 and `meta.failure` has the reason.
 */
export const xhr: Adapter = async (request) => {
  const { url, withCredentials, keepalive } = request;
  const method = request.method?.toUpperCase() ?? 'GET';
  const body = ['GET', 'HEAD'].includes(method) ? undefined : bodyOf(request.body);
  const headers = headersOf(request, body);
  const timeout = request.timeout || timeoutFor(body, request.responseType);
  try {
    const answer = await fetchOrTakeEarly(url, {
      method,
      body,
      headers,
      // The portal's own services identify the user by a cookie. `withCredentials: false` only
      // keeps cookies from other hosts.
      credentials: withCredentials === false ? 'same-origin' : 'include',
      keepalive,
      // The responses contain pay and personal data. The browser must not store them, because other
      // people may use the same device.
      cache: 'no-store',
      signal: timeout ? AbortSignal.timeout(timeout) : undefined,
    });
    const data = await dataOf(answer, request.responseType);
    return {
      status: answer.status,
      statusText: answer.statusText,
      data,
      meta: { headers: Object.fromEntries(answer.headers) },
    };
  } catch (error) {
    const failure = (error as Error).name === 'TimeoutError' ? 'timeout' : 'error';
    const statusText =
      failure === 'timeout'
        ? 'The service took too long to answer.'
        : 'The service could not be reached.';
    return { status: 0, statusText, data: null, meta: { headers: {}, failure } };
  }
};

/** The second argument of `JSON.stringify`. */
export type Replacer = (this: any, name: string, value: any) => unknown;

/** A form that contains records as separate JSON parts. Files can be added with `set`. */
export class RecordForm extends FormData {
  constructor(private readonly records: Readonly<Record<string, unknown>>) {
    super();
    this.write();
  }

  write(replacer?: Replacer): void {
    // All records are written together, so that the replacer gets the name of each.
    const written: Record<string, unknown> = JSON.parse(JSON.stringify(this.records, replacer));
    for (const [name, value] of Object.entries(written))
      this.set(name, new Blob([JSON.stringify(value)], { type: 'application/json' }));
  }
}

/**
 * Returns the body of a request. Files and forms are sent unchanged, except for the records in a
 * `RecordForm`. A string is also sent unchanged, because it should already be JSON.
 */
export function bodyOf(body: unknown, replacer?: Replacer): BodyInit | undefined {
  if (body === undefined || body === null) return undefined;
  if (replacer && body instanceof RecordForm) body.write(replacer);
  const goesAsItIs =
    typeof body === 'string' ||
    ArrayBuffer.isView(body) ||
    [Blob, FormData, URLSearchParams, ArrayBuffer].some((type) => body instanceof type);
  return goesAsItIs ? (body as BodyInit) : JSON.stringify(body, replacer);
}

function headersOf({ headers }: DataRequest, body: BodyInit | undefined): Headers {
  const result = new Headers(
    typeof body === 'string' ? { 'content-type': 'application/json' } : {},
  );
  for (const [name, value] of Object.entries(headers ?? {})) {
    if (value === undefined || value === null) result.delete(name);
    else result.set(name, value);
  }
  // The browser has to set this header itself, because only it knows the separator between the
  // parts.
  if (body instanceof FormData) result.delete('content-type');
  return result;
}

/**
 * Returns the content of a response. For an error it is text or JSON, even if a file was requested.
 */
async function dataOf(answer: Response, responseType: string | undefined): Promise<unknown> {
  if (answer.ok && responseType === 'arraybuffer') return answer.arrayBuffer();
  if (answer.ok && responseType === 'blob') return answer.blob();
  const text = await answer.text();
  const isJson =
    responseType === 'json' ||
    answer.headers.get('content-type')?.includes('json') ||
    /^\s*[[{]/.test(text);
  if (responseType === 'text' || !isJson) return text;
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}

/** Returns the URL of the page. Some tests have none. */
const pageAddress = () => globalThis.location?.href ?? 'http://localhost';
const originOf = (address: string) =>
  URL.canParse(address, pageAddress()) ? new URL(address, pageAddress()).origin : undefined;

/** Returns whether a URL belongs to the portal's own host or to a service in the registry. */
export function isOurs(address: string): boolean {
  const origin = originOf(address);
  return ['', ...Object.values(htmlregistry.urlPrefix.nonCdn)].some(
    (known) => originOf(known) === origin,
  );
}

/** Adds the portal's headers to a request. To leave one out, set it to undefined in the request. */
const withOurHeaders =
  (send: Fetch): Fetch =>
  (request) => {
    const defaults = ourHeaders();
    const complete: Fetch = ({ headers }) =>
      send({ ...request, headers: { ...defaults, ...headers, ...request.headers } });
    return withXsrfToken(complete, { hosts: [new URL(request.url, pageAddress()).host] })(request);
  };

/** Knows the host of each service by its name. */
export const proxy: DataProxy = createProxy();
const layer = createDataLayer(proxy, xhr);
const sendToUs = withOurHeaders(layer.fetch);

export type AroundRequest = (
  request: DataRequest,
  send: () => Promise<DataResponse>,
) => Promise<DataResponse>;
const justSend: AroundRequest = (_request, send) => send();
let around = justSend;

/**
 * Lets the shell delay or repeat requests to the portal's own hosts. Each time a request is sent,
 * it gets new headers.
 */
export function wrapRequests(wrapper: AroundRequest): Remover {
  around = wrapper;
  return remover(() => {
    if (around === wrapper) around = justSend;
  });
}

/**
 * Sends all requests of the page, from old and new applications. Other hosts never get the portal's
 * headers.
 */
export const dataLayer: DataLayer = {
  ...layer,
  fetch: (request) =>
    isOurs(request.url) ? around(request, () => sendToUs(request)) : layer.fetch(request),
};
