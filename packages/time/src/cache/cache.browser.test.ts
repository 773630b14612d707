import { expect, test, vi } from 'vitest';
import { expiration, TimeCacheService } from './cache';
import { TimeStore } from './store';

const item = { units: ['Main Street'] };

test('Cached data is available only to its owner, and expires', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const marisol = ['T10071', 'marisol'];
  const luca = ['T10071', 'luca'];
  await new TimeCacheService().setCacheItem('LABOR_LEVELS', item, marisol);
  const nextVisit = new TimeCacheService();
  expect(await nextVisit.getCacheItem('LABOR_LEVELS', marisol)).toEqual(item);
  expect(await nextVisit.getCacheItem('LABOR_LEVELS', luca)).toBeUndefined();
  expect(await nextVisit.getCacheItem('LABOR_LEVELS', marisol, ['other'])).toBeUndefined();
  vi.setSystemTime(Date.now() + expiration);
  expect(await nextVisit.getCacheItem('LABOR_LEVELS', marisol)).toBeUndefined();
});

test('Cached data is encrypted, and the same text is never stored the same way twice', async () => {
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
  const textOf = ({ data }: { data: ArrayBuffer }) => new TextDecoder('latin1').decode(data);
  expect(textOf(first)).not.toBe(textOf(second));
  expect(textOf(first)).not.toContain('Main Street');
  expect(key.extractable).toBe(false);
});

test('A failing cache reads as empty but reports failed writes, and unknown keys are refused', async () => {
  const failing = () => Promise.reject(new Error('The disk is full.'));
  const cache = new TimeCacheService({ get: failing, set: failing });
  expect(await cache.getCacheItem('LABOR_LEVELS', ['x'])).toBeUndefined();
  await expect(cache.setCacheItem('LABOR_LEVELS', item, ['x'])).rejects.toMatchObject({
    message: expect.stringContaining('An error ocured while saving'),
    cause: { message: 'The disk is full.' },
  });
  await expect(cache.setCacheItem('TOKEN' as never, item, ['x'])).rejects.toThrow(
    'TOKEN is not configured to be saved to Cache',
  );
});
