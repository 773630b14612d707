import type { Store } from '../stores/stores';

export interface DatabaseOptions {
  store: string;
  database?: string;
  /**
   * Increase it when the format of stored values changes. Entries of lower versions are deleted.
   */
  version?: number;
}

const openConnections = new Map<string, IDBDatabase>();

/**
 * A store in IndexedDB, for data that is too large for `localStorage`. Values keep their types. All
 * tabs share the database: if another tab needs to upgrade it, this page closes its connection and
 * opens a new one with the next operation.
 */
export function indexedDB(
  { store, database, version }: DatabaseOptions,
  connections = openConnections,
): Store<IDBValidKey> {
  const databaseName = database || '@vandrel';
  const currentVersion = version || 1;
  const storeName = `${store}@${currentVersion}`;
  let opening: Promise<IDBDatabase> | undefined;

  function upgrade(db: IDBDatabase) {
    db.createObjectStore(storeName);
    for (const name of [...db.objectStoreNames]) {
      if (name.startsWith(`${store}@`) && Number(name.slice(store.length + 1)) < currentVersion)
        db.deleteObjectStore(name);
    }
  }

  /**
   * Opens the database in its current version. If this store is missing, opens it again with the
   * next version to create the store.
   */
  const open = (databaseVersion?: number) =>
    new Promise<IDBDatabase>((resolve, reject) => {
      const request = globalThis.indexedDB.open(databaseName, databaseVersion);
      request.onupgradeneeded = () => upgrade(request.result);
      // Another tab has already upgraded the database to this version.
      request.onerror = () =>
        request.error?.name === 'VersionError' ? resolve(open()) : reject(request.error);
      request.onsuccess = () => {
        const db = request.result;
        if (db.objectStoreNames.contains(storeName)) resolve(keep(db));
        else {
          db.close();
          resolve(open(db.version + 1));
        }
      };
    });

  function keep(db: IDBDatabase) {
    const letGo = () => {
      db.close();
      if (connections.get(databaseName) === db) connections.delete(databaseName);
    };
    db.onversionchange = letGo;
    db.onclose = letGo;
    connections.get(databaseName)?.close();
    connections.set(databaseName, db);
    return db;
  }

  async function connect() {
    const connection = connections.get(databaseName);
    if (connection?.objectStoreNames.contains(storeName)) return connection;
    opening ??= open().finally(() => {
      opening = undefined;
    });
    return opening;
  }

  async function run(
    mode: IDBTransactionMode,
    operation: (entries: IDBObjectStore) => IDBRequest,
  ): Promise<any> {
    const db = await connect();
    return new Promise((resolve, reject) => {
      const transaction = db.transaction(storeName, mode);
      const request = operation(transaction.objectStore(storeName));
      // Waits for the end of the transaction. A successful write can still be undone before that,
      // for example if the disk is full.
      transaction.oncomplete = () => resolve(request.result);
      transaction.onabort = () => reject(transaction.error);
    });
  }

  // Ignores the error here, because every operation reports it.
  connect().catch(() => undefined);
  return {
    get: (key) => run('readonly', (entries) => entries.get(key)),
    set: (key, value) => run('readwrite', (entries) => entries.put(value, key)),
    delete: (key) => run('readwrite', (entries) => entries.delete(key)),
  };
}
