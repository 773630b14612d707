import { error } from '../errors/errors';
import type { Store } from '../stores/stores';
import { type Bytes, type CcmKey, importKey, seal, unseal } from './ccm';

export interface EncryptionOptions {
  /**
   * The secret that the keys are derived from. It must come from the user or the server: a secret
   * in the code protects nothing.
   */
  key: string;
  /**
   * The nonce, 7 to 13 bytes long in UTF-8. With 13 bytes, a value can have up to 64 KB of text;
   * with 12 bytes, up to 16 MB.
   */
  iv: string;
}

/** Don't change these settings: stored entries couldn't be decrypted any more. */
const DERIVATION = { name: 'PBKDF2', hash: 'SHA-256', iterations: 600_000 };
const KEY_BITS = 256;

/**
 * Encrypts the values of a store with AES-CCM, and stores them as hexadecimal text. The nonce is
 * always the same, which is safe because each item has its own key. `get` rejects if the key is
 * missing, or if the text was changed or was encrypted with another `key` or `iv`.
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
      const bytes = await unseal(fromHex(text), await keyOf(item), nonce);
      return JSON.parse(new TextDecoder().decode(bytes));
    },
    async set(item, value) {
      const bytes = encode(JSON.stringify(value) ?? 'null');
      const sealed = await seal(bytes, await keyOf(item), nonce);
      return store.set(item, toHex(sealed));
    },
  };
}

async function deriveKey(secret: string, salt: string) {
  const password = await crypto.subtle.importKey('raw', encode(secret), 'PBKDF2', false, [
    'deriveBits',
  ]);
  const derivation = { ...DERIVATION, salt: encode(salt) };
  return importKey(await crypto.subtle.deriveBits(derivation, password, KEY_BITS));
}

const encode = (text: string): Bytes => new TextEncoder().encode(text);
const toHex = (bytes: Bytes) =>
  Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
const fromHex = (text: string): Bytes =>
  Uint8Array.from(text.match(/../g) ?? [], (digits) => Number.parseInt(digits, 16));
