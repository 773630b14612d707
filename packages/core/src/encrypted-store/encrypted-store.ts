import { error } from '../errors/errors';
import type { Store } from '../stores/stores';
import { type Bytes, type CcmKey, importKey, seal, unseal } from './ccm';

export interface EncryptionOptions {
  /** The secret, from the user or the server: one that is written in the code protects nothing. */
  key: string;
  /** 7 to 13 bytes as UTF-8. With 13 a value may have 64 KB of text, with 12 already 16 MB. */
  iv: string;
}

/** Entries can be read only as long as this stays the same. */
const DERIVATION = { name: 'PBKDF2', hash: 'SHA-256', iterations: 600_000 };
const KEY_BITS = 256;

/**
 * Keeps values unreadable at rest: AES-CCM over their JSON text, written in hexadecimal digits.
 * Nothing else is stored, so the nonce never changes; what keeps the items apart is that each has a key of its own.
 * `get` rejects for an absent key, and for a text that was changed or written with another `key` or `iv`.
 */
export function withEncryption(store: Store, { key, iv }: EncryptionOptions): Store {
  const nonce = encode(iv);
  if (!key) throw error('A `key` must be provided.');
  if (nonce.length < 7 || nonce.length > 13) throw error('The `iv` must have 7 to 13 bytes.');
  const itemKeys = new Map<string, Promise<CcmKey>>();

  function keyOf(item: string) {
    const itemKey = itemKeys.get(item) ?? deriveKey(key, item);
    itemKeys.set(item, itemKey);
    return itemKey;
  }

  return {
    ...store,
    async get(item) {
      const text = await store.get<string>(item);
      if (!text) throw error('There is nothing to decrypt.');
      return JSON.parse(new TextDecoder().decode(await unseal(fromHex(text), await keyOf(item), nonce)));
    },
    async set(item, value) {
      const sealed = await seal(encode(JSON.stringify(value) ?? 'null'), await keyOf(item), nonce);
      return store.set(item, toHex(sealed));
    },
  };
}

async function deriveKey(secret: string, salt: string) {
  const password = await crypto.subtle.importKey('raw', encode(secret), 'PBKDF2', false, ['deriveBits']);
  return importKey(await crypto.subtle.deriveBits({ ...DERIVATION, salt: encode(salt) }, password, KEY_BITS));
}

const encode = (text: string): Bytes => new TextEncoder().encode(text);
const toHex = (bytes: Bytes) => Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
const fromHex = (text: string): Bytes => Uint8Array.from(text.match(/../g) ?? [], (digits) => Number.parseInt(digits, 16));
