const storeName = 'timeStore';
const cipher = 'AES-CBC';
const keyEntry = 'key';
interface EncryptedValue {
  iv: Uint8Array<ArrayBuffer>;
  data: ArrayBuffer;
}

/**
 * An IndexedDB database in which everything is encrypted. The key stays in this browser, and
 * scripts can't read it.
 */
export class TimeStore {
  private database: Promise<{ db: IDBDatabase; key: CryptoKey }> | undefined;

  async get<T>(name: readonly string[]): Promise<T | undefined> {
    const { db, key } = await this.ready();
    const encrypted = await run<EncryptedValue | undefined>(db, 'readonly', (entries) =>
      entries.get([...name]),
    );
    if (!encrypted) return undefined;
    const { iv, data } = encrypted;
    const bytes = await crypto.subtle.decrypt({ name: cipher, iv }, key, data);
    return JSON.parse(new TextDecoder().decode(bytes));
  }

  async set(name: readonly string[], value: unknown): Promise<void> {
    const { db, key } = await this.ready();
    const iv = crypto.getRandomValues(new Uint8Array(16));
    const bytes = new TextEncoder().encode(JSON.stringify(value));
    const data = await crypto.subtle.encrypt({ name: cipher, iv }, key, bytes);
    const encrypted: EncryptedValue = { iv, data };
    await run(db, 'readwrite', (entries) => entries.put(encrypted, [...name]));
  }

  private ready() {
    const forget = () => {
      this.database = undefined;
    };
    this.database ??= open(forget).catch((error) => {
      forget();
      throw error;
    });
    return this.database;
  }
}

/** `onGone` is called when another window deletes or upgrades the database. */
async function open(onGone: () => void) {
  const db = await new Promise<IDBDatabase>((resolve, reject) => {
    const request = indexedDB.open('vandrelTimeStore', 1);
    request.onupgradeneeded = () => request.result.createObjectStore(storeName);
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
  db.onversionchange = () => {
    db.close();
    onGone();
  };
  const extractable = false;
  const newKey = await crypto.subtle.generateKey({ name: cipher, length: 256 }, extractable, [
    'encrypt',
    'decrypt',
  ]);
  // Fails if there is a key already, maybe from another window. Then that one is used.
  await run(db, 'readwrite', (entries) => entries.add(newKey, keyEntry)).catch(() => undefined);
  const key = await run<CryptoKey>(db, 'readonly', (entries) => entries.get(keyEntry));
  return { db, key };
}

const run = <T>(
  db: IDBDatabase,
  mode: IDBTransactionMode,
  operation: (entries: IDBObjectStore) => IDBRequest,
): Promise<T> =>
  new Promise((resolve, reject) => {
    const transaction = db.transaction(storeName, mode);
    const request = operation(transaction.objectStore(storeName));
    transaction.oncomplete = () => resolve(request.result);
    transaction.onabort = () => reject(transaction.error);
  });
