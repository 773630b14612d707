import { expect, test, vi } from 'vitest';
import { expiration, TimeCacheService } from './cache';
import { TimeStore } from './store';

const item = { units: ['Main Street'] };

test('what is kept is there for the next visit and its owner only, and goes out of date', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  await new TimeCacheService().setCacheItem('LABOR_LEVELS', item, ['T10071', 'marisol']);
  const next = new TimeCacheService();
  expect(await next.getCacheItem('LABOR_LEVELS', ['T10071', 'marisol'])).toEqual(item);
  expect(await next.getCacheItem('LABOR_LEVELS', ['T10071', 'luca'])).toBeUndefined();
  expect(await next.getCacheItem('LABOR_LEVELS', ['T10071', 'marisol'], ['other'])).toBeUndefined();
  vi.setSystemTime(Date.now() + expiration);
  expect(await next.getCacheItem('LABOR_LEVELS', ['T10071', 'marisol'])).toBeUndefined();
});

test('it is unreadable at rest, and the same text never looks the same', async () => {
  const store = new TimeStore();
  await store.set(['a'], item);
  await store.set(['b'], item);
  const db = await new Promise<IDBDatabase>((resolve) => {
    const request = indexedDB.open('vandrelTimeStore');
    request.onsuccess = () => resolve(request.result);
  });
  const entries = db.transaction('timeStore').objectStore('timeStore');
  const read = (key: IDBValidKey) =>
    new Promise<any>((resolve) => {
      const request = entries.get(key);
      request.onsuccess = () => resolve(request.result);
    });
  const [first, second, key] = await Promise.all([read(['a']), read(['b']), read('key')]);
  db.close();
  const texts = [first, second].map(({ data }) => new TextDecoder('latin1').decode(data));
  expect(texts[0]).not.toBe(texts[1]);
  expect(texts[0]).not.toContain('Main Street');
  expect(key.extractable).toBe(false);
});

test('a store that fails is as good as an empty one, but says so to whoever writes; other keys are not taken', async () => {
  const failing = () => Promise.reject(new Error('The disk is full.'));
  const cache = new TimeCacheService({ get: failing, set: failing });
  expect(await cache.getCacheItem('LABOR_LEVELS', ['x'])).toBeUndefined();
  await expect(cache.setCacheItem('LABOR_LEVELS', item, ['x'])).rejects.toMatchObject({
    message: expect.stringContaining('An error ocured while saving'),
    cause: { message: 'The disk is full.' },
  });
  await expect(cache.setCacheItem('TOKEN' as never, item, ['x'])).rejects.toThrow('TOKEN is not configured to be saved to Cache');
});
