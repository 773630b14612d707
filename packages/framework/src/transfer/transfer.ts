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
 * In milliseconds. Servers give up sooner: whoever has heard nothing by then has lost the connection, of which the browser itself may say
 * nothing for a quarter of an hour.
 */
const patience = 90_000;
/** On a poor line files take as long as they need, also those that travel as text. */
const patienceFor = (body: BodyInit = '', responseType = '') =>
  typeof body === 'string' && body.length < 100_000 && !['blob', 'arraybuffer'].includes(responseType) ? patience : 0;

/**
 * The one way out of the page. An answer of any status is a response, and so is none at all: it has the status 0, and
 * `meta.failure` says why.
 */
export const xhr: Adapter = async (request) => {
  const { url, withCredentials, keepalive } = request;
  const method = request.method?.toUpperCase() ?? 'GET';
  const body = ['GET', 'HEAD'].includes(method) ? undefined : bodyOf(request.body);
  const headers = headersOf(request, body);
  const timeout = request.timeout || patienceFor(body, request.responseType);
  try {
    const answer = await fetchOrTakeEarly(url, {
      method,
      body,
      headers,
      // The page's own services know the user by a cookie: "without credentials" keeps it from everybody else.
      credentials: withCredentials === false ? 'same-origin' : 'include',
      keepalive,
      // Pay and people are in these answers: the browser would keep them for whoever uses the device next.
      cache: 'no-store',
      signal: timeout ? AbortSignal.timeout(timeout) : undefined,
    });
    const data = await dataOf(answer, request.responseType);
    return { status: answer.status, statusText: answer.statusText, data, meta: { headers: Object.fromEntries(answer.headers) } };
  } catch (error) {
    const failure = (error as Error).name === 'TimeoutError' ? 'timeout' : 'error';
    const statusText = failure === 'timeout' ? 'The service took too long to answer.' : 'The service could not be reached.';
    return { status: 0, statusText, data: null, meta: { headers: {}, failure } };
  }
};

/** With which JSON is written: see `JSON.stringify`. */
export type Replacer = (this: any, name: string, value: any) => unknown;

/** A form with records, each as JSON of its own. Files are set beside them. */
export class RecordForm extends FormData {
  constructor(private readonly records: Readonly<Record<string, unknown>>) {
    super();
    this.write();
  }

  write(replacer?: Replacer): void {
    // All at once: so the replacer knows each by its name.
    const written: Record<string, unknown> = JSON.parse(JSON.stringify(this.records, replacer));
    for (const [name, value] of Object.entries(written)) this.set(name, new Blob([JSON.stringify(value)], { type: 'application/json' }));
  }
}

/** Files and forms go as they are, but for the records in them, and so does text, which is taken for JSON that is written already. */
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
  const sent = new Headers(typeof body === 'string' ? { 'content-type': 'application/json' } : {});
  for (const [name, value] of Object.entries(headers ?? {})) {
    if (value === undefined || value === null) sent.delete(name);
    else sent.set(name, value);
  }
  // Only the browser knows the boundary that it puts between the parts.
  if (body instanceof FormData) sent.delete('content-type');
  return sent;
}

/** What a service says about a failure is text, also where a file was asked for. */
async function dataOf(answer: Response, responseType: string | undefined): Promise<unknown> {
  if (answer.ok && responseType === 'arraybuffer') return answer.arrayBuffer();
  if (answer.ok && responseType === 'blob') return answer.blob();
  const text = await answer.text();
  const isJson = responseType === 'json' || answer.headers.get('content-type')?.includes('json') || /^\s*[[{]/.test(text);
  if (responseType === 'text' || !isJson) return text;
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}

/** Where the page stands; a test may have none. */
const pageAddress = () => globalThis.location?.href ?? 'http://localhost';
const originOf = (address: string) => (URL.canParse(address, pageAddress()) ? new URL(address, pageAddress()).origin : undefined);

/** Whether an address leads to the page's own origin or to a service that the registry names. */
export function isOurs(address: string): boolean {
  const origin = originOf(address);
  return ['', ...Object.values(htmlregistry.urlPrefix.nonCdn)].some((known) => originOf(known) === origin);
}

/** A request that sets one of our headers to undefined goes without it. */
const withOurHeaders =
  (send: Fetch): Fetch =>
  (request) => {
    const defaults = ourHeaders();
    const complete: Fetch = ({ headers }) => send({ ...request, headers: { ...defaults, ...headers, ...request.headers } });
    return withXsrfToken(complete, { hosts: [new URL(request.url, pageAddress()).host] })(request);
  };

/** Knows which host serves a logical service name. */
export const proxy: DataProxy = createProxy();
const layer = createDataLayer(proxy, xhr);
const sendToUs = withOurHeaders(layer.fetch);

export type AroundRequest = (request: DataRequest, send: () => Promise<DataResponse>) => Promise<DataResponse>;
const justSend: AroundRequest = (_request, send) => send();
let around = justSend;

/** Lets the shell hold back or repeat what goes to our own hosts. However often it sends a request, the headers are fresh each time. */
export function wrapRequests(wrapper: AroundRequest): Remover {
  around = wrapper;
  return remover(() => {
    if (around === wrapper) around = justSend;
  });
}

/** The page's one data layer, for applications of both generations. Other hosts never get our headers. */
export const dataLayer: DataLayer = {
  ...layer,
  fetch: (request) => (isOurs(request.url) ? around(request, () => sendToUs(request)) : layer.fetch(request)),
};
