/*
 * Checks the IndexedDB store against the browser's own database. Every test gets a new database
 * name and two empty connection maps, so stores in one test can behave as if they were in
 * different tabs. The tests write and read through the store, then use `layout` to see which
 * version and object stores the database ended up with.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { indexedDB } from './indexed-db';

// Each browser tab has its own connections. In these tests, a map stands for a tab.
const tab = () => new Map<string, IDBDatabase>();
let database: string;
let tabs: Map<string, IDBDatabase>[];

beforeEach(() => {
  database = `test-${crypto.randomUUID()}`;
  tabs = [tab(), tab()];
});

afterEach(() => {
  // An open connection would hold up the deletion, so these are closed first.
  for (const connection of tabs.flatMap((connections) => [...connections.values()]))
    connection.close();
  globalThis.indexedDB.deleteDatabase(database);
});

async function layout() {
  const request = globalThis.indexedDB.open(database);
  await new Promise((resolve) => {
    request.onsuccess = resolve;
  });
  const { version, objectStoreNames } = request.result;
  // This connection has no `onversionchange` handler, so it would block the next upgrade if it
  // stayed open.
  request.result.close();
  return { version, stores: [...objectStoreNames] };
}

test('Stored values keep their types, and each name and version has one object store', async () => {
  const store = indexedDB({ store: 'cache', database }, tabs[0]);
  const value = { since: new Date(0), codes: new Set([1]) };
  expect(await store.set(['pay', 1], value)).toEqual(['pay', 1]);
  expect(await store.get(['pay', 1])).toEqual(value);
  await store.delete(['pay', 1]);
  expect(await store.get(['pay', 1])).toBeUndefined();
  expect(await layout()).toEqual({ version: 1, stores: ['cache@1'] });
});

test('A new version of a store deletes only its own older versions, even if another tab has the database open', async () => {
  const old = indexedDB({ store: 'cache', database }, tabs[0]);
  const other = indexedDB({ store: 'other', database }, tabs[0]);
  await old.set('a', 'old');
  await other.set('a', 'kept');
  expect(await layout()).toEqual({ version: 2, stores: ['cache@1', 'other@1'] });

  const current = indexedDB({ store: 'cache', database, version: 2 }, tabs[1]);
  await current.set('a', 'new');
  expect(await layout()).toEqual({ version: 3, stores: ['cache@2', 'other@1'] });

  // The first tab closed its connection so that the second could upgrade the database. It can still
  // read, even though its version was deleted.
  expect(await other.get('a')).toBe('kept');
  // Version 3 has no "cache@1", so this read upgrades the database to version 4 and finds the new
  // store empty. "cache@2" stays, because an upgrade only deletes versions lower than its own.
  expect(await old.get('a')).toBeUndefined();
  await old.set('a', 'old again');
  expect(await Promise.all([old.get('a'), other.get('a'), current.get('a')])).toEqual([
    'old again',
    'kept',
    'new',
  ]);
  expect(await layout()).toEqual({ version: 4, stores: ['cache@1', 'cache@2', 'other@1'] });
});

test('Stores that two tabs create at the same time are all usable', async () => {
  const names = ['a', 'b', 'c', 'd', 'e', 'f'];
  const stores = names.map((store, index) => indexedDB({ store, database }, tabs[index % 2]));
  await Promise.all(stores.map((store, index) => store.set('own', index)));
  expect(await Promise.all(stores.map((store) => store.get('own')))).toEqual([0, 1, 2, 3, 4, 5]);
  // The first store creates version 1, and each of the other five needs one more upgrade. A tab
  // that loses the race for a version number tries again with a higher one.
  expect(await layout()).toEqual({ version: 6, stores: names.map((name) => `${name}@1`) });
});

test('Rejects if a value can’t be stored or its transaction is aborted', async () => {
  const store = indexedDB({ store: 'cache', database }, tabs[0]);
  await store.set('a', 1);
  await expect(store.set('a', () => undefined)).rejects.toThrow('could not be cloned');

  const { put } = IDBObjectStore.prototype;
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementationOnce(function (
    this: IDBObjectStore,
    value,
    key,
  ) {
    const request = put.call(this, value, key);
    // The request has succeeded by now, but the abort undoes its write. An explicit abort leaves
    // `transaction.error` null, so the promise rejects with null.
    request.addEventListener('success', () => this.transaction.abort());
    return request;
  });
  await expect(store.set('a', 2)).rejects.toBeNull();
  expect(await store.get('a')).toBe(1);
});
