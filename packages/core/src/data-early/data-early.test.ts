import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { askEarly, dropEarlyAnswers, fetchOrTakeEarly } from './data-early';

type Answer = (signal?: AbortSignal | null) => Promise<Response>;

const fetch = vi.fn<typeof globalThis.fetch>();
/** The responses of the service, in the order of the requests. */
const answers = (...all: Answer[]) =>
  fetch.mockImplementation((_address, init) => all.shift()!(init?.signal));
const gives =
  (text: string, status = 200): Answer =>
  async () =>
    new Response(text, { status });
const fails: Answer = () => Promise.reject(new TypeError('Failed to fetch'));
const hangs: Answer = (signal) =>
  new Promise((_, reject) => {
    if (signal?.aborted) reject(signal.reason);
    signal?.addEventListener('abort', () => reject(signal.reason));
  });

beforeEach(() => void vi.stubGlobal('fetch', fetch.mockReset()));
afterEach(() => dropEarlyAnswers());

const read = async (method = 'GET') =>
  (await fetchOrTakeEarly('/user', { method, signal: AbortSignal.timeout(50) })).text();

test.each<[string, Answer, string, number]>([
  ['is taken', gives('early'), 'early', 1],
  ['is asked for again when it was refused', gives('', 401), 'later', 2],
  ['is asked for again when it was lost', fails, 'later', 2],
])('A response requested early %s', async (_what, early, text, asked) => {
  answers(early, gives('later'));
  askEarly('/user');
  expect(await read()).toEqual(text);
  expect(fetch.mock.calls).toHaveLength(asked);
});

test('An early response is used only once, and only for a GET request', async () => {
  answers(gives('early'), gives('changed'), gives('later'));
  askEarly('/user');
  expect(await read('PUT')).toBe('changed');
  expect(await read()).toBe('early');
  expect(await read()).toBe('later');
});

test('A request waits for an early response only until its own timeout', async () => {
  answers(hangs, hangs);
  askEarly('/user');
  await expect(read()).rejects.toMatchObject({ name: 'TimeoutError' });
});

test('Dropped early responses are never used', async () => {
  answers(gives('early'), gives('later'));
  askEarly('/user');
  dropEarlyAnswers();
  expect(await read()).toBe('later');
});
