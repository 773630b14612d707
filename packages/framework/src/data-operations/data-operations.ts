import type { DataResponse, Fetch } from '@vandrel/core/data';
import { falloff, withCache, withRetry } from '@vandrel/core/data-wrappers';
import { decode } from '../contracts/contracts';
import { DeviceProfile } from '../device/device';
import { HttpError, RestOperationError } from '../errors/errors';
import { inject } from '../injector/injector';
import { Listeners } from '../listeners/listeners';
import { openOutside } from '../open-outside/open-outside';
import { ProgressService } from '../progress/progress';
import { type Remover, remover } from '../remover/remover';
import { openOnPhone } from '../save-file/save-file';
import { envelope, remoteAddress } from '../service-request/service-request';
import { bodyOf, dataLayer } from '../transfer/transfer';
import type {
  DataOperation,
  DataOperationDefinition,
  FileOpenDefinition,
  HttpDefinition,
  OperationResponse,
  OperationSettings,
  RemoteDefinition,
} from './definitions';
import { failAs, failAsRemote, replyIn } from './failures';
import { requestTo } from './request-to';

export * from './definitions';

type Params = Record<string, any>;
type Headers = OperationSettings['headers'];
type Run = (params: Params, body: unknown, headers?: Headers) => Promise<OperationResponse>;

/**
 * Turns the description of a remote operation into the operation. Where it asks for a cache, keep the description in a constant:
 * what is kept belongs to it.
 */
export function dataOperationFactory<T = any>(definition: DataOperationDefinition): DataOperation<T> {
  const run = runnerOf(definition);
  return async (params = {}, body, headers) => {
    const work = run(params, body, headers);
    if (definition.id) inject(ProgressService).loading.registerActivity(definition.id, work);
    const response = await work;
    return definition.transformDecodedResponse ? { ...response, data: definition.transformDecodedResponse(response.data) } : response;
  };
}

function runnerOf(definition: DataOperationDefinition): Run {
  switch (definition.callType) {
    case 'rest': {
      const target = { url: (definition.baseUrl ?? '') + definition.url, method: definition.method };
      return sender(definition, failAs(RestOperationError), (params) => ({ ...target, params }));
    }
    case 'http':
      return sender(definition, failAs(HttpError), (params, data) => httpTarget(definition, params, data));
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

/** Asked before each request. A guard that throws refuses it, and nothing is sent: after the user has signed out, say. */
export const guardRequests = (check: () => void): Remover => guards.add(check);

type Around = (send: () => Promise<DataResponse>) => Promise<DataResponse>;
let aroundChanges: Around | undefined;

/** Lets whoever knows when a company may be changed send the requests that do so (`changesClient`). It sees their failures, too. */
export function wrapChanges(around: Around): Remover {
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

function sender(settings: OperationSettings, fail: (reason: unknown) => never, targetOf: (params: Params, body: unknown) => Target): Run {
  const { withCredentials, timeout, responseType, keepalive, isOutsideSession } = settings;
  const send = pipeline(settings);
  return async (asked, body, headers) => {
    for (const check of guards) check();
    const { url, method, headers: targetHeaders, params } = targetOf(asked, body);
    const request = requestTo(url, params, {
      method,
      headers: { ...settings.headers, ...targetHeaders, ...headers },
      body: bodyOf(body),
      withCredentials,
      timeout,
      responseType,
      keepalive,
      ignore: { session: isOutsideSession },
    });
    const deliver = () => send(request);
    const { status, data, meta } = await (settings.changesClient && aroundChanges ? aroundChanges(deliver) : deliver()).catch(fail);
    return { status, data, metadata: meta.headers };
  };
}

const isTemporary = (response?: DataResponse) =>
  response !== undefined && (response.status <= 0 || [408, 429].includes(response.status) || response.status >= 500);

let answers = new WeakMap<OperationSettings, Map<string, DataResponse>>();

/** What was read for one user is not there for the next. */
export function forgetAnswers(): void {
  answers = new WeakMap();
}

function answersTo(settings: OperationSettings) {
  const kept = answers.get(settings) ?? new Map<string, DataResponse>();
  answers.set(settings, kept);
  return kept;
}

function pipeline(settings: OperationSettings): Fetch {
  const again = falloff(settings.retryCount, 300);
  const send = settings.retryCount
    ? withRetry(dataLayer.fetch, (request, response) => (isTemporary(response) ? again(request) : Promise.reject()))
    : dataLayer.fetch;
  if (!settings.cache) return send;
  // Copies, since callers sort and fill in what they are given.
  return withCache(send, {
    get: ({ url }) => structuredClone(answersTo(settings).get(url)),
    set: ({ url }, response) => answersTo(settings).set(url, structuredClone(response)),
  });
}

function httpTarget(definition: HttpDefinition, params: Params, data: unknown): Target {
  const { method } = definition;
  return 'url' in definition ? { url: definition.url, method, params } : { method, ...definition.generateHttpOptions(params, data) };
}

/** Posts the envelope that names a service, its operation and the parameters, and reads the reply into contracts. */
function remote(definition: RemoteDefinition): Run {
  const { generateOperationParams, objectMapperOpts = {} } = definition;
  const send = sender(definition, failAsRemote, () => ({ url: remoteAddress(definition), method: 'POST' }));
  return async (params, data, headers) => {
    const parameter = generateOperationParams ? generateOperationParams(params, data) : data;
    const response = await send({}, envelope(definition, parameter === undefined ? [] : [parameter].flat()), headers);
    const { data: result } = replyIn(response);
    return { ...response, data: objectMapperOpts.skipDecode ? result : decode(result, objectMapperOpts.undefValue) };
  };
}

async function openFile({ url, target, name }: FileOpenDefinition, params: Params): Promise<unknown> {
  const address = requestTo(url, params).url;
  if (!DeviceProfile.isNative) return openOutside(address, target);
  const fileName = name?.(params) ?? fileNameIn(new URL(address, location.href).pathname);
  // Without an ending it is a page: the phone's own browser can print it.
  return /\.\w+$/.test(fileName) ? openOnPhone(fileName, address) : openOutside(address, '_system');
}

function fileNameIn(path: string): string {
  const name = path.slice(path.lastIndexOf('/') + 1);
  try {
    return decodeURIComponent(name);
  } catch {
    // Written as it is, with a "%" of its own.
    return name;
  }
}
