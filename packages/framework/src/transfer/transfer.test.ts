import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { DataDefinition } from '@vandrel/core/data';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { fillRegistry } from '../page/page';
import { dataLayer, wrapRequests, xhr } from './transfer';

/** A server that returns what it was sent, or the response that is described in the path. */
async function service(request: IncomingMessage, response: ServerResponse) {
  const parts: Buffer[] = [];
  for await (const part of request) parts.push(part as Buffer);
  const [, status, type = 'application/json', text] = decodeURIComponent(request.url ?? '').split(
    '|',
  );
  if (status === 'never') return;
  const { method, headers } = request;
  response.writeHead(Number(status ?? 200), { 'Content-Type': type, 'X-Virus-Id': 'none' });
  response.end(text ?? JSON.stringify({ method, headers, body: Buffer.concat(parts).toString() }));
}

const servers = [createServer(service), createServer(service)];
let ours = '';
let foreign = '';
beforeAll(async () => {
  [ours = '', foreign = ''] = await Promise.all(
    servers.map(async (server) => {
      await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
      return `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
    }),
  );
});
beforeEach(() => fillRegistry({ urlPrefix: { nonCdn: { pay: `${ours}/pay` } } }));
afterAll(() => {
  fillRegistry({});
  for (const server of servers) server.closeAllConnections();
  return Promise.all(servers.map((server) => new Promise((resolve) => server.close(resolve))));
});

const send = (definition: DataDefinition, body?: unknown) =>
  dataLayer.fetch(dataLayer.createRequest({ url: ours, ...definition }, {}, body));
const path = (...parts: unknown[]) => encodeURIComponent(['', ...parts].join('|'));

test.each<{ title: string; definition: DataDefinition; body: unknown; expected: object }>([
  {
    title: 'a record is sent as JSON',
    definition: { method: 'post' },
    body: { hours: 8 },
    expected: { method: 'POST', body: '{"hours":8}' },
  },
  {
    title: 'JSON text isn’t encoded again',
    definition: { method: 'PATCH' },
    body: '[{"op":"add"}]',
    expected: { method: 'PATCH', body: '[{"op":"add"}]' },
  },
  {
    title: 'bytes are sent unchanged',
    definition: { method: 'PUT' },
    body: new Uint8Array([97, 98]),
    expected: { body: 'ab' },
  },
  {
    title: 'a read has no body',
    definition: {},
    body: { hours: 8 },
    expected: { method: 'GET', body: '' },
  },
])('Sends the right method and body: $title', async ({ definition, body, expected }) => {
  expect((await send(definition, body)).data).toMatchObject(expected);
});

test('Sets the JSON content type, unless the request has its own type or sends a form', async () => {
  const typeOf = async (body: unknown, headers = {}) =>
    (await send({ method: 'POST', headers }, body)).data.headers['content-type'];
  const form = new FormData();
  form.append('file', new Blob(['x']), 'pay.csv');
  expect(await typeOf({})).toBe('application/json');
  expect(await typeOf([], { 'Content-Type': 'application/json-patch+json' })).toBe(
    'application/json-patch+json',
  );
  expect(await typeOf(form, { 'Content-Type': 'application/json' })).toMatch(
    /^multipart\/form-data; boundary=/,
  );
});

test.each<{ title: string; answer: string[]; responseType: string | undefined; data: unknown }>([
  {
    title: 'JSON',
    answer: ['200', 'application/json', '{"a":1}'],
    responseType: undefined,
    data: { a: 1 },
  },
  {
    title: 'JSON that is called text',
    answer: ['200', 'text/plain', ' [1]'],
    responseType: undefined,
    data: [1],
  },
  {
    title: 'text that looks like a number',
    answer: ['200', 'text/plain', '007'],
    responseType: undefined,
    data: '007',
  },
  {
    title: 'a web page instead of JSON',
    answer: ['200', 'application/json', '<html>'],
    responseType: undefined,
    data: '<html>',
  },
  {
    title: 'text that was requested',
    answer: ['200', 'application/json', '{}'],
    responseType: 'text',
    data: '{}',
  },
  {
    title: 'bytes',
    answer: ['200', 'application/pdf', 'ab'],
    responseType: 'arraybuffer',
    data: new Uint8Array([97, 98]).buffer,
  },
])('Reads a response of $title', async ({ answer, responseType, data }) => {
  const response = await send({ path: path(...answer), responseType });
  expect(response.data).toEqual(data);
  expect(response.meta.headers['x-virus-id']).toBe('none');
});

test('An error contains the service’s explanation, even if a file was requested', async () => {
  const failure = await send({
    path: path(422, 'application/json', '{"code":"E1"}'),
    responseType: 'arraybuffer',
  }).catch((error) => error);
  expect(failure.response).toMatchObject({ status: 422, data: { code: 'E1' } });
});

test('A request without a response has the status 0 and a reason', async () => {
  const request = (definition: DataDefinition) => xhr(dataLayer.createRequest(definition));
  expect(await request({ url: `${ours}/${path('never')}`, timeout: 20 })).toMatchObject({
    status: 0,
    meta: { failure: 'timeout' },
  });
  expect(await request({ url: 'http://127.0.0.1:1' })).toMatchObject({
    status: 0,
    meta: { failure: 'error' },
  });
});

test('Requests time out, except for uploads and downloads of files', async () => {
  const { timeout } = AbortSignal;
  // Makes all timeouts a thousand times shorter, to keep the test fast.
  const limits = vi
    .spyOn(AbortSignal, 'timeout')
    .mockImplementation((time) => timeout.call(AbortSignal, time / 1000));
  const request = { url: `${ours}/${path('never')}` };
  expect(await xhr(dataLayer.createRequest(request))).toMatchObject({
    status: 0,
    meta: { failure: 'timeout' },
  });
  limits.mockClear();
  await xhr(dataLayer.createRequest({ url: ours, responseType: 'blob' }));
  for (const body of [new FormData(), 'x'.repeat(1e6)])
    await xhr(dataLayer.createRequest({ url: ours, method: 'POST' }, {}, body));
  expect(limits).not.toHaveBeenCalled();
});

test('The portal’s headers are sent only to its own hosts, with a new id for each request', async () => {
  const headers = async (definition: DataDefinition) => (await send(definition)).data.headers;
  const first = await headers({});
  const second = await headers({
    headers: { 'X-Requested-With': undefined, 'X-PLATFORM': 'kiosk' },
  });
  expect(first).toMatchObject({
    accept: expect.stringMatching(/^application\/json,/),
    'x-requested-with': 'html5',
    'x-platform': 'web',
  });
  expect(second).toMatchObject({ 'x-platform': 'kiosk' });
  expect(second).not.toHaveProperty('x-requested-with');
  expect(first['x-vndl-txid']).not.toBe(second['x-vndl-txid']);
  expect(
    Object.keys(await headers({ url: foreign })).filter((name) => name.startsWith('x-')),
  ).toEqual([]);
});

test('Requests to the portal’s own hosts can be wrapped and repeated with new headers', async () => {
  const transactionIds: string[] = [];
  const stop = wrapRequests(async (_request, send) => {
    for (let times = 0; times < 2; times += 1)
      transactionIds.push((await send()).data.headers['x-vndl-txid']);
    return send();
  });
  for (const url of [ours, foreign]) await send({ url });
  stop();
  await send({});
  expect(new Set(transactionIds).size).toBe(2);
  expect(transactionIds).toHaveLength(2);
});
