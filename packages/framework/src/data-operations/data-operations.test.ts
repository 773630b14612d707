import { beforeEach, expect, test, vi } from 'vitest';
import { BaseDTO, contract } from '../contracts/contracts';
import { inject } from '../injector/injector';
import { PluginManager } from '../plugins/plugins';
import { ProgressService } from '../progress/progress';
import {
  type DataOperationDefinition,
  dataOperationFactory,
  guardRequests,
} from './data-operations';

const host = 'https://pay.example';
const get = { callType: 'rest', method: 'GET', url: '/runs/:id', baseUrl: host } as const;
const load = {
  callType: 'remote',
  baseUrl: `${host}/do/json/`,
  destination: 'payRemote',
  operation: 'load',
} as const;

const fetch = vi.fn<typeof globalThis.fetch>();
beforeEach(() => {
  vi.stubGlobal('fetch', fetch);
  fetch.mockReset().mockImplementation(async () => Response.json({ data: null }));
});

/** Returns each response once, and the last one for all further requests. */
function respondWith(...all: (Response | Error)[]) {
  fetch.mockImplementation(async () => {
    const next = all.length > 1 ? all.shift()! : all[0]!;
    if (next instanceof Error) throw next;
    return next.clone();
  });
}
const lastAddress = () => String(fetch.mock.lastCall?.[0]).replace(host, '');
const lastBody = () => JSON.parse(String(fetch.mock.lastCall?.[1]?.body));

test.each([
  [
    '/runs/:id',
    { id: 'a/b c', page: 2, type: ['x', 'y'], none: undefined },
    '/runs/a%2Fb%20c?page=2&type=x&type=y',
  ],
  [
    '/totals?cltacctnbrs=ca::clientId&full=true',
    { clientId: 1234, payDate: '2024-01-31' },
    '/totals?cltacctnbrs=ca:1234&full=true&payDate=2024-01-31',
  ],
  [
    '/docs?filterType=:filterType&sort=name:asc',
    { filterType: null },
    '/docs?filterType=&sort=name:asc',
  ],
  ['/docs?filterType=:filterType&sort=name:asc', {}, '/docs?filterType=&sort=name:asc'],
  ['/orgs/:ids', { ids: [1, 2] }, '/orgs/1,2'],
])('Fills the URL %s with %j', async (url, params, expected) => {
  await dataOperationFactory({ ...get, url })(params);
  expect(lastAddress()).toBe(expected);
});

test('Rejects without a request if a value in the path is missing', async () => {
  const remove = dataOperationFactory({ ...get, method: 'DELETE' });
  for (const params of [{ id: undefined }, {}])
    await expect(remove(params)).rejects.toThrow('"id"');
  expect(fetch).not.toHaveBeenCalled();
});

test('A response includes its headers, and the headers of a call override the defaults', async () => {
  respondWith(Response.json({ content: [1] }, { headers: { 'X-Total': '1' } }));
  const read = dataOperationFactory<{ content: number[] }>({
    ...get,
    headers: { Accept: 'application/json', 'X-Kind': 'a' },
  });
  const response = await read({ id: 1 }, undefined, { 'x-kind': 'b', Accept: undefined });
  expect(response).toMatchObject({
    status: 200,
    data: { content: [1] },
    metadata: { 'x-total': '1' },
  });
  expect(Object.fromEntries(fetch.mock.lastCall?.[1]?.headers as Headers)).toEqual({
    'x-kind': 'b',
  });
});

test('An error has the service’s response, but doesn’t expose its data when serialized', async () => {
  respondWith(Response.json({ pay: 1500 }, { status: 409, statusText: 'Taken' }));
  const failure = await dataOperationFactory(get)({ id: 1 }).catch((error) => error);
  expect(failure).toMatchObject({
    name: 'RestOperationError',
    message: 'Taken',
    causedBy: {
      status: 409,
      data: { pay: 1500 },
      xhrStatus: 'complete',
      headers: { 'content-type': 'application/json' },
    },
  });
  expect(JSON.stringify({ ...failure })).not.toContain('1500');
  respondWith(new TypeError('Failed to fetch'));
  await expect(dataOperationFactory(get)({ id: 1 })).rejects.toMatchObject({
    causedBy: { status: 0, xhrStatus: 'error' },
  });
});

test.each([
  ['no connection', new TypeError(), 3],
  ['503', new Response('', { status: 503 }), 3],
  ['429', new Response('', { status: 429 }), 3],
  ['404', new Response('', { status: 404 }), 1],
])('Retries an operation up to two times after %s if that can help', async (_, answer, times) => {
  vi.useFakeTimers();
  respondWith(answer);
  const outcome = dataOperationFactory({ ...get, retryCount: 2 })({ id: 1 }).catch(() => 'failed');
  await vi.advanceTimersByTimeAsync(899);
  expect(fetch).toHaveBeenCalledTimes(Math.min(times, 2));
  await vi.advanceTimersByTimeAsync(1);
  expect(await outcome).toBe('failed');
  expect(fetch.mock.calls).toHaveLength(times);
});

test('Doesn’t retry a failed request unless the operation says so', async () => {
  respondWith(new Response('', { status: 503 }));
  await expect(dataOperationFactory(get)({ id: 1 })).rejects.toThrow();
  expect(fetch).toHaveBeenCalledOnce();
});

test('Caches reads by URL, gives each caller its own copy, and never caches changes', async () => {
  respondWith(Response.json([3, 1, 2]));
  const definition = { ...get, cache: true };
  (await dataOperationFactory<number[]>(definition)({ id: 1 })).data.sort();
  expect((await dataOperationFactory(definition)({ id: 1 })).data).toEqual([3, 1, 2]);
  await dataOperationFactory(definition)({ id: 2 });
  expect(fetch).toHaveBeenCalledTimes(2);
  const save = dataOperationFactory({ ...definition, method: 'POST' });
  await save({ id: 1 });
  await save({ id: 1 });
  expect(fetch).toHaveBeenCalledTimes(4);
});

test('A cached response is reused until it expires or a related change is sent', async () => {
  vi.useFakeTimers();
  respondWith(new Response('', { status: 500 }), Response.json([1]));
  const sum = dataOperationFactory<number[]>({
    ...get,
    method: 'POST',
    cache: 60_000,
    follows: 'runs',
  });
  const requestCountAfterTwoCalls = async (body = { of: 'pay' }) => {
    await Promise.allSettled([sum({ id: 1 }, body), sum({ id: 1 }, body)]);
    return fetch.mock.calls.length;
  };
  expect(await requestCountAfterTwoCalls()).toBe(1);
  expect(await requestCountAfterTwoCalls()).toBe(2);
  expect(await requestCountAfterTwoCalls({ of: 'hours' })).toBe(3);
  expect(await requestCountAfterTwoCalls()).toBe(3);
  vi.advanceTimersByTime(60_000);
  expect(await requestCountAfterTwoCalls()).toBe(4);

  const save = dataOperationFactory({ ...get, method: 'PUT', tells: 'runs' });
  respondWith(new TypeError('Failed to fetch'), Response.json([1]));
  await expect(save({ id: 1 })).rejects.toThrow();
  expect(await requestCountAfterTwoCalls()).toBe(6);
});

const Request = contract<{ client?: number }>('com.vandrel.test.operations.Request', BaseDTO, [
  'client',
]);

test('A remote operation posts its request and converts the response into contracts', async () => {
  respondWith(
    Response.json({
      data: { ns: 'com.vandrel.test.operations.Reply', attrs: [{ name: 'total', value: 5 }] },
    }),
  );
  const read = dataOperationFactory({
    ...load,
    generateOperationParams: (_params, client) => new Request(client),
  });
  const { data } = await read({}, 123);
  expect(lastAddress()).toBe('/do/json/payRemote/load');
  expect(lastBody()).toEqual({
    ns: 'com.vandrel.framework.remoting.dto.RemoteObjectRequest',
    destination: 'payRemote',
    operation: 'load',
    params: [
      {
        ns: 'com.vandrel.test.operations.Request',
        attrs: [{ name: 'client', value: 123, changed: false }],
      },
    ],
    serviceObject: null,
  });
  expect(data instanceof BaseDTO).toBe(true);
  expect(data.total).toBe(5);

  const raw = await dataOperationFactory({ ...load, objectMapperOpts: { skipDecode: true } })();
  expect(raw.data.attrs).toEqual([{ name: 'total', value: 5 }]);
  expect(lastBody().params).toEqual([]);
});

const message = (status: string, more = {}) => ({
  messageId: 'M1',
  messageText: 'Hours are missing.',
  status,
  ...more,
});
test.each([
  {
    title: 'an error among the messages',
    reply: { messages: [message('WARNING'), message('ERROR')] },
    status: 200,
    name: 'ValidationError',
    messages: 2,
  },
  {
    title: 'a critical error',
    reply: { messages: [message('CRITICAL_ERROR')] },
    status: 200,
    name: 'RemoteOperationError',
    messages: 1,
  },
  {
    title: 'refused input',
    reply: { messages: [message('ERROR')] },
    status: 400,
    name: 'ValidationError',
    messages: 1,
  },
  {
    title: 'a refused user',
    reply: { messages: [message('ERROR')] },
    status: 403,
    name: 'RemoteOperationError',
    messages: 1,
  },
  {
    title: 'a failure without messages',
    reply: {},
    status: 500,
    name: 'RemoteOperationError',
    messages: undefined,
  },
  {
    title: 'a web page instead of data',
    reply: '<html>',
    status: 200,
    name: 'RemoteOperationError',
    messages: undefined,
  },
])('A remote operation fails on $title', async ({ reply, status, name, messages }) => {
  respondWith(typeof reply === 'string' ? new Response(reply) : Response.json(reply, { status }));
  const failure = await dataOperationFactory(load)().catch((error) => error);
  expect(failure).toMatchObject({ name, causedBy: { status } });
  expect(failure.messageGroup?.messages.length).toBe(messages);
});

test('Warnings and success messages don’t make a remote operation fail', async () => {
  respondWith(
    Response.json({
      data: 1,
      messages: [message('WARNING', { messageStatus: 'ERROR' }), message('SUCCESS')],
    }),
  );
  expect((await dataOperationFactory(load)()).data).toBe(1);
});

test('An HTTP operation gets its URL from a function or from its definition', async () => {
  const registry = dataOperationFactory({
    callType: 'http',
    method: 'GET',
    generateHttpOptions: ({ version }) => ({ url: `${host}/registry.json?v=${version}` }),
  });
  await registry({ version: 3 });
  expect(lastAddress()).toBe('/registry.json?v=3');
  respondWith(new Response('', { status: 500 }));
  await expect(
    dataOperationFactory({ callType: 'http', url: `${host}/:id` })({ id: 4 }),
  ).rejects.toMatchObject({
    name: 'HttpError',
    causedBy: { status: 500 },
  });
  expect(lastAddress()).toBe('/4');
});

test('An operation can call a function instead of a service, and transform the result', async () => {
  const definition: DataOperationDefinition = {
    callType: 'function',
    invoke: async (params, data) => params.a + data,
    transformDecodedResponse: (sum) => sum * 2,
  };
  expect((await dataOperationFactory(definition)({ a: 1 }, 2)).data).toBe(6);
});

test('An operation is shown as loading until its request has finished', async () => {
  const { loading } = inject(ProgressService);
  const outcome = dataOperationFactory({ ...get, id: 'runs' })({ id: 1 });
  expect(loading.isActive('runs')).toBe(true);
  await outcome;
  expect(loading.isActive('runs')).toBe(false);
});

test('A guard can reject requests before they are sent', async () => {
  const stop = guardRequests(() => {
    throw new Error('Signed out');
  });
  await expect(dataOperationFactory(get)({ id: 1 })).rejects.toThrow('Signed out');
  stop();
  expect(fetch).not.toHaveBeenCalled();
});

test('In the mobile app, a document opens through the file plugin with a safe file name', async () => {
  vi.stubGlobal('jspVars', { isPhoneGap: true });
  vi.stubGlobal('location', new URL('https://portal.example/'));
  const openFromUrl = vi.fn();
  inject(PluginManager).registerPlugin({
    id: 'file-handler',
    init: () => undefined,
    events: { 'file-handler.openFromUrl': openFromUrl },
  });
  const open = dataOperationFactory({ callType: 'fileOpen', url: `${host}/documents/:id` });
  await open({ id: 'W-2 2024.pdf' });
  expect(openFromUrl.mock.lastCall).toMatchObject([
    { url: `${host}/documents/W-2%202024.pdf`, filename: 'W-2 2024.pdf' },
  ]);
  await dataOperationFactory({ callType: 'fileOpen', url: `${host}/100%.pdf` })();
  expect(openFromUrl.mock.lastCall).toMatchObject([{ filename: '100%.pdf' }]);
  await open({ id: '../../keys\\app.db' });
  expect(openFromUrl.mock.lastCall).toMatchObject([{ filename: '..-..-keys-app.db' }]);
  const report = dataOperationFactory({
    callType: 'fileOpen',
    url: `${host}/reports?id=:id`,
    name: ({ id }) => `Journal ${id}.csv`,
  });
  await report({ id: 7 });
  expect(openFromUrl.mock.lastCall).toMatchObject([{ filename: 'Journal 7.csv' }]);

  // A page to print has no file extension. Windows of the app can't print it.
  const opening = vi.fn(() => null);
  vi.stubGlobal('window', { open: opening });
  await dataOperationFactory({ callType: 'fileOpen', url: `${host}/goals/7/print` })();
  expect(opening).toHaveBeenCalledWith(`${host}/goals/7/print`, '_system', 'location=no');
});
