/*
 * Checks how a response requested ahead of time is handed to the later request for the same
 * address. A stubbed `fetch` gives scripted responses in order, so the text that a test reads
 * tells which request it came from. `askEarly` has to run before `read`, and the early request
 * therefore takes the first scripted response.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { askEarly, dropEarlyAnswers, fetchOrTakeEarly } from './data-early';

type Answer = (signal?: AbortSignal | null) => Promise<Response>;

const fetch = vi.fn<typeof globalThis.fetch>();
/** The responses of the service, in the order of the requests. */
const respondWith = (...all: Answer[]) =>
  fetch.mockImplementation((_address, init) => all.shift()!(init?.signal));
const response =
  (text: string, status = 200): Answer =>
  async () =>
    new Response(text, { status });
const networkError: Answer = () => Promise.reject(new TypeError('Failed to fetch'));
/**
 * Stays pending until its signal aborts, as a real `fetch` would with a silent server.
 */
const noResponse: Answer = (signal) =>
  new Promise((_, reject) => {
    // An aborted signal doesn't fire the event again, so a request that starts with one must be
    // rejected here.
    if (signal?.aborted) reject(signal.reason);
    signal?.addEventListener('abort', () => reject(signal.reason));
  });

beforeEach(() => void vi.stubGlobal('fetch', fetch.mockReset()));
// Early responses are kept in a map of the module, so an unused one would otherwise leak into the
// next test.
afterEach(() => dropEarlyAnswers());

const read = async (method = 'GET') =>
  (await fetchOrTakeEarly('/user', { method, signal: AbortSignal.timeout(50) })).text();

test.each<{ title: string; early: Answer; text: string; requestCount: number }>([
  { title: 'is used', early: response('early'), text: 'early', requestCount: 1 },
  {
    title: 'is requested again if it was refused',
    early: response('', 401),
    text: 'later',
    requestCount: 2,
  },
  {
    title: 'is requested again if it was lost',
    early: networkError,
    text: 'later',
    requestCount: 2,
  },
])('A response requested early $title', async ({ early, text, requestCount }) => {
  respondWith(early, response('later'));
  askEarly('/user');
  expect(await read()).toEqual(text);
  expect(fetch.mock.calls).toHaveLength(requestCount);
});

test('An early response is used only once, and only for a GET request', async () => {
  respondWith(response('early'), response('changed'), response('later'));
  askEarly('/user');
  // The method is part of the key, so PUT doesn't find the response stored for GET and takes the
  // second scripted one.
  expect(await read('PUT')).toBe('changed');
  expect(await read()).toBe('early');
  expect(await read()).toBe('later');
});

test('A request waits for an early response only until its own timeout', async () => {
  // Two are needed: after 50 ms the timeout aborts the early request, and the new request that
  // follows gets the same aborted signal and fails at once.
  respondWith(noResponse, noResponse);
  askEarly('/user');
  await expect(read()).rejects.toMatchObject({ name: 'TimeoutError' });
});

test('Dropped early responses are never used', async () => {
  respondWith(response('early'), response('later'));
  askEarly('/user');
  dropEarlyAnswers();
  // The scripted response ignores the abort, so this passes because the entry is gone from the
  // map.
  expect(await read()).toBe('later');
});
