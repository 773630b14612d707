import type { DataResponse, Fetch } from '@vandrel/core/data';
import { falloff, withRetry } from '@vandrel/core/data-wrappers';
import { decode } from '../contracts/contracts';
import { DeviceProfile } from '../device/device';
import { HttpError, RestOperationError } from '../errors/errors';
import { tellChange, timesChanged } from '../eventing/eventing';
import { inject } from '../injector/injector';
import { Listeners } from '../listeners/listeners';
import { measured } from '../measured/measured';
import { openOutside } from '../open-outside/open-outside';
import { ProgressService } from '../progress/progress';
import { type Remover, remover } from '../remover/remover';
import { withHiddenValues } from '../rights/own-values';
import { openOnPhone } from '../save-file/save-file';
import { remoteAddress, remoteRequestBody } from '../service-request/service-request';
import { bodyOf, dataLayer, type Replacer } from '../transfer/transfer';
import type {
  DataOperation,
  DataOperationDefinition,
  FileOpenDefinition,
  HttpDefinition,
  OperationResponse,
  OperationSettings,
  RemoteDefinition,
} from './definitions';
import { checkReply, failAs, failAsRemote } from './failures';
import { requestTo } from './request-to';

export * from './definitions';
export { refusesIn, withMessages } from './failures';

type Params = Record<string, any>;
type Headers = OperationSettings['headers'];
type Run = (params: Params, body: unknown, headers?: Headers) => Promise<OperationResponse>;

/**
 * Creates the function that sends a request as described by `definition`. If the definition has a
 * `cache`, keep it in a constant: the cached responses belong to that object.
 */
export function dataOperationFactory<T = any>(
  definition: DataOperationDefinition,
): DataOperation<T> {
  const run = runnerOf(definition);
  return async (params = {}, body, headers) => {
    const work = run(params, body, headers);
    if (definition.id) inject(ProgressService).loading.registerActivity(definition.id, work);
    const response = await work.finally(() => definition.tells && tellChange(definition.tells));
    return definition.transformDecodedResponse
      ? { ...response, data: definition.transformDecodedResponse(response.data) }
      : response;
  };
}

function runnerOf(definition: DataOperationDefinition): Run {
  switch (definition.callType) {
    case 'rest': {
      const target = {
        url: (definition.baseUrl ?? '') + definition.url,
        method: definition.method,
      };
      return sender(definition, failAs(RestOperationError, definition.url), (params) => ({
        ...target,
        params,
      }));
    }
    case 'http':
      return sender(definition, failAs(HttpError), (params, data) =>
        httpTarget(definition, params, data),
      );
    case 'remote':
      return remote(definition);
    case 'function':
      return async (params, data) => answerOf(await definition.invoke(params, data));
    case 'fileOpen':
      return async (params) => answerOf(await openFile(definition, params));
  }
}

const answerOf = (data: unknown): OperationResponse => ({ status: 200, data, metadata: {} });

const guards = new Listeners<() => void>();

/**
 * Registers a check that runs before each request. If the check throws, the request isn't sent, for
 * example after the user has signed out.
 */
export const guardRequests = (check: () => void): Remover => guards.add(check);

type Around = (send: () => Promise<DataResponse>) => Promise<DataResponse>;
let aroundChanges: Around | undefined;

/**
 * Registers a function that sends all requests with `changesClient`. It knows when the company may
 * be changed, and can delay them until then. It also sees their failures.
 */
export function wrapClientChanges(around: Around): Remover {
  aroundChanges = around;
  return remover(() => {
    if (aroundChanges === around) aroundChanges = undefined;
  });
}

interface Target {
  url: string;
  method?: string;
  headers?: Headers;
  params?: Params;
}

/**
 * Puts back the values that are hidden from the user, because the service expects them unchanged.
 */
const withOwnValues = (replacer?: Replacer): Replacer =>
  function (name, value) {
    return withHiddenValues(replacer ? replacer.call(this, name, value) : value);
  };

function sender(
  settings: OperationSettings,
  fail: (reason: unknown) => never,
  targetOf: (params: Params, body: unknown) => Target,
): Run {
  const { withCredentials, timeout, responseType, keepalive, isOutsideSession } = settings;
  const send = pipeline(settings);
  return async (callParams, body, headers) => {
    for (const check of guards) check();
    const { url, method, headers: targetHeaders, params } = targetOf(callParams, body);
    const request = requestTo(url, params, {
      method,
      headers: { ...settings.headers, ...targetHeaders, ...headers },
      body: bodyOf(body, withOwnValues(settings.replacer?.())),
      withCredentials,
      timeout,
      responseType,
      keepalive,
      ignore: { session: isOutsideSession },
    });
    const deliver = () => send(request);
    const sending = settings.changesClient && aroundChanges ? aroundChanges(deliver) : deliver();
    const { status, data, meta } = await sending.catch(fail);
    return { status, data, metadata: meta.headers };
  };
}

const isTemporary = (response?: DataResponse) =>
  response !== undefined &&
  (response.status <= 0 || [408, 429].includes(response.status) || response.status >= 500);

interface CachedResponse {
  response: Promise<DataResponse>;
  /** The time at which it expires. */
  until: number;
  /**
   * How often the changes in `follows` had been reported when the request was sent. If they have
   * been reported again since, the response is outdated.
   */
  changeCount: number;
}
class ResponseCache {
  private all = new WeakMap<OperationSettings, Map<string, CachedResponse>>();

  responsesOf(settings: OperationSettings): Map<string, CachedResponse> {
    const responses = this.all.get(settings) ?? new Map<string, CachedResponse>();
    this.all.set(settings, responses);
    return responses;
  }
  forget(settings?: OperationSettings): void {
    if (settings) this.all.delete(settings);
    else this.all = new WeakMap();
  }
}

/**
 * Removes the cached responses of one operation, or of all. The next user must not see what was
 * loaded for this one.
 */
export const forgetAnswers = (settings?: OperationSettings): void =>
  inject(ResponseCache).forget(settings);

/** Returns the function that sends the requests, with retries, measurement and cache. */
function pipeline(settings: OperationSettings): Fetch {
  const { retryCount, cache, measure } = settings;
  const again = falloff(retryCount, 300);
  const ask = retryCount
    ? withRetry(dataLayer.fetch, (request, response) =>
        isTemporary(response) ? again(request) : Promise.reject(),
      )
    : dataLayer.fetch;
  const send: Fetch = measure ? (request) => measured(...measure, () => ask(request)) : ask;
  return cache ? withCache(send, cache, settings) : send;
}

function withCache(send: Fetch, cache: true | number, settings: OperationSettings): Fetch {
  return async (request) => {
    const { method = 'GET', url, body } = request;
    if (cache === true && method.toUpperCase() !== 'GET') return send(request);
    const responses = inject(ResponseCache).responsesOf(settings);
    const key = [method, url, body].join(' ');
    const changeCount = timesChanged(settings.follows ?? []);
    let cached = responses.get(key);
    const isUpToDate = cached && cached.until > Date.now() && cached.changeCount === changeCount;
    if (!cached || !isUpToDate) {
      const until = cache === true ? Number.POSITIVE_INFINITY : Date.now() + cache;
      cached = { response: send(request), until, changeCount };
      responses.set(key, cached);
    }
    const forget = () => {
      if (responses.get(key) === cached) responses.delete(key);
    };
    const response = await cached.response.catch((failure) => {
      forget();
      throw failure;
    });
    if (!response.data) forget();
    // Returns a copy, because callers sort and modify the data.
    return structuredClone(response);
  };
}

function httpTarget(definition: HttpDefinition, params: Params, data: unknown): Target {
  const { method } = definition;
  return 'url' in definition
    ? { url: definition.url, method, params }
    : { method, ...definition.generateHttpOptions(params, data) };
}

/**
 * Sends a request to the older services. The body names the service, the operation and the
 * parameters. The records in the response become contracts.
 */
function remote(definition: RemoteDefinition): Run {
  const { generateOperationParams, objectMapperOpts = {} } = definition;
  const send = sender(definition, failAsRemote, () => ({
    url: remoteAddress(definition),
    method: 'POST',
  }));
  return async (params, data, headers) => {
    const generated = generateOperationParams ? generateOperationParams(params, data) : data;
    const parameters = generated === undefined ? [] : [generated].flat();
    const response = await send({}, remoteRequestBody(definition, parameters), headers);
    const { data: result } = checkReply(response);
    return {
      ...response,
      data: objectMapperOpts.skipDecode ? result : decode(result, objectMapperOpts.undefValue),
    };
  };
}

async function openFile(
  { url, target, name }: FileOpenDefinition,
  params: Params,
): Promise<unknown> {
  const address = requestTo(url, params).url;
  if (!DeviceProfile.isNative) return openOutside(address, target);
  const fileName = name?.(params) ?? fileNameIn(new URL(address, location.href).pathname);
  // An address without a file extension is a web page. It opens in the phone's own browser, which
  // can print it.
  return /\.\w+$/.test(fileName) ? openOnPhone(fileName, address) : openOutside(address, '_system');
}

function fileNameIn(path: string): string {
  const name = path.slice(path.lastIndexOf('/') + 1);
  try {
    return decodeURIComponent(name);
  } catch {
    // The name contains a "%" that isn't part of an encoding.
    return name;
  }
}
