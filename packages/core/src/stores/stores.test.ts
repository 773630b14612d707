/*
 * Checks the JSON store and the wrappers around it, using stores in memory. Most tests keep a
 * reference to the inner map or store, so that they can compare what a wrapper returns with what
 * is really stored under which key.
 */
import { expect, test, vi } from 'vitest';
import type { DataRequest } from '../data/data';
import { withCache } from '../data-wrappers/data-wrappers';
import { asDataCache, memoryStore, withExpiry, withPrefix } from './stores';

test('Stores values as JSON, so that later changes to an object don’t affect them', async () => {
  const map = new Map<string, string>();
  const store = memoryStore(map);
  const worker = { name: 'Ana', hired: new Date(0) };
  expect(await store.set('worker', worker)).toBe('worker');
  worker.name = 'Eva';
  expect(await store.get('worker')).toEqual({ name: 'Ana', hired: '1970-01-01T00:00:00.000Z' });
  // Each `get` parses the text again, so callers never share an object.
  expect(await store.get('worker')).not.toBe(await store.get('worker'));

  // `undefined` has no JSON form, so storing it removes the entry.
  await store.set('worker', undefined);
  expect(map.size).toBe(0);
  expect(await store.get('worker')).toBeUndefined();
  map.set('worker', 'no JSON');
  // `get` is async, so the parsing error arrives as a rejection.
  await expect(store.get('worker')).rejects.toThrow();
  await store.delete('worker');
  expect(map.size).toBe(0);
});

test.each([
  ['user-7.', 'user-7.theme'],
  [(key: string) => `${key}/7`, 'theme/7'],
])('With the prefix %s, all operations use the key %s in the inner store', async (prefix, key) => {
  const inner = memoryStore();
  const store = withPrefix(inner, prefix);
  // `set` passes on the result of the inner store, which is the whole key with its prefix.
  expect(await store.set('theme', 'dark')).toBe(key);
  expect(await inner.get(key)).toBe('dark');
  expect(await store.get('theme')).toBe('dark');
  await store.delete('theme');
  expect(await inner.get(key)).toBeUndefined();
});

test.each([
  ['a time in milliseconds', () => Date.now() + 1000],
  ['a date', () => new Date(Date.now() + 1000)],
])('An entry that expires at %s is returned only until then', async (_, expiry) => {
  // Fake timers also control `Date.now()`, which both the expiry time and the check in `get` use.
  vi.useFakeTimers();
  const inner = memoryStore();
  const store = withExpiry(inner, expiry);
  await store.set('rates', [1, 2]);
  vi.advanceTimersByTime(999);
  expect(await store.get('rates')).toEqual([1, 2]);
  // At exactly 1000 ms the entry has expired, because the current time must be less than the
  // expiry time.
  vi.advanceTimersByTime(1);
  expect(await store.get('rates')).toBeUndefined();
  // The expired entry stays in the inner store, wrapped together with its expiry time.
  expect(await inner.get('rates')).toMatchObject({ value: [1, 2] });
  expect(await store.get('never stored')).toBeUndefined();
});

test('A store works as a data cache, and returns the stored response to a repeated request', async () => {
  const inner = memoryStore();
  const fetch = withCache(
    async ({ url }) => ({ status: 200, data: `first answer of ${url}`, meta: { headers: {} } }),
    asDataCache(inner),
  );
  const request = (url: string) => ({ url }) as DataRequest;
  await fetch(request('/pay'));
  expect(await inner.get('/pay')).toMatchObject({ status: 200, data: 'first answer of /pay' });
  expect(await fetch(request('/pay'))).toMatchObject({
    data: 'first answer of /pay',
    meta: { cached: true },
  });
  // Entries are found by URL, so the one for "/pay" doesn't answer this request.
  expect(await fetch(request('/time'))).not.toHaveProperty('meta.cached');
});
