import type { Store } from '../stores/stores';

export interface DatabaseOptions {
  store: string;
  database?: string;
  /** Raise it when stored values change their form: the entries of lower versions are deleted. */
  version?: number;
}

const openConnections = new Map<string, IDBDatabase>();

/**
 * A store in the browser's database, for what is too much for page storage. Values keep their types.
 * Other tabs share the database: when one of them has to change it, this page lets go at once and opens it again with the next operation.
 */
export function indexedDB({ store, database, version }: DatabaseOptions, connections = openConnections): Store<IDBValidKey> {
  const databaseName = database || '@vandrel';
  const currentVersion = version || 1;
  const storeName = `${store}@${currentVersion}`;
  let opening: Promise<IDBDatabase> | undefined;

  function upgrade(db: IDBDatabase) {
    db.createObjectStore(storeName);
    for (const name of [...db.objectStoreNames]) {
      if (name.startsWith(`${store}@`) && Number(name.slice(store.length + 1)) < currentVersion) db.deleteObjectStore(name);
    }
  }

  /** Opens the database as it is, and once more, one version up, when it lacks this store. */
  const open = (databaseVersion?: number) =>
    new Promise<IDBDatabase>((resolve, reject) => {
      const request = globalThis.indexedDB.open(databaseName, databaseVersion);
      request.onupgradeneeded = () => upgrade(request.result);
      // Another tab was faster with this version.
      request.onerror = () => (request.error?.name === 'VersionError' ? resolve(open()) : reject(request.error));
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

  async function run(mode: IDBTransactionMode, operation: (entries: IDBObjectStore) => IDBRequest): Promise<any> {
    const db = await connect();
    return new Promise((resolve, reject) => {
      const transaction = db.transaction(storeName, mode);
      const request = operation(transaction.objectStore(storeName));
      // A write that has succeeded may still be undone, on a full disk say: only the transaction's end says that it is kept.
      transaction.oncomplete = () => resolve(request.result);
      transaction.onabort = () => reject(transaction.error);
    });
  }

  // Every operation reports a failed opening itself.
  connect().catch(() => undefined);
  return {
    get: (key) => run('readonly', (entries) => entries.get(key)),
    set: (key, value) => run('readwrite', (entries) => entries.put(value, key)),
    delete: (key) => run('readwrite', (entries) => entries.delete(key)),
  };
}
