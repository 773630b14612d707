import { createDecipheriv, pbkdf2Sync } from 'node:crypto';
import { expect, test } from 'vitest';
import { memoryStore } from '../stores/stores';
import { withEncryption } from './encrypted-store';

const secret = { key: 'what only this user knows', iv: 'nonce-of-12b' };
const pay = { worker: 'Íñigo Núñez', gross: 4210.55 };
/** Key derivation is slow by design, so these tests need a longer timeout. */
const PATIENCE = { timeout: 30_000 };

/**
 * Decrypts an entry with Node's own functions, to check that the stored data is standard AES-CCM.
 */
function decrypt(text: string, item: string) {
  const stored = Buffer.from(text, 'hex');
  const key = pbkdf2Sync(secret.key, item, 600_000, 32, 'sha256');
  const cipher = createDecipheriv('aes-256-ccm', key, Buffer.from(secret.iv), {
    authTagLength: 16,
  });
  cipher.setAuthTag(stored.subarray(-16));
  return JSON.parse(cipher.update(stored.subarray(0, -16), undefined, 'utf8'));
}

test(
  'Encrypts the same value differently for each key, and decrypts it when it is read',
  PATIENCE,
  async () => {
    const inner = memoryStore();
    const store = withEncryption(inner, secret);
    expect(await store.set('a', pay)).toBe('a');
    await store.set('b', pay);
    const a = await inner.get('a');
    const b = await inner.get('b');
    expect(a).toMatch(/^([0-9a-f]{2})+$/);
    expect(a).not.toBe(b);
    expect(decrypt(a, 'a')).toEqual(pay);
    expect(await store.get('a')).toEqual(pay);

    const long = 'ñ'.repeat(40_000);
    await store.set('b', long);
    expect(await store.get('b')).toBe(long);
    await store.delete('b');
    await expect(store.get('b')).rejects.toThrow('nothing to decrypt');
  },
);

test('Rejects if an entry is read with another key or iv, or was changed', PATIENCE, async () => {
  const inner = memoryStore();
  const store = withEncryption(inner, secret);
  await store.set('pay', pay);
  await expect(withEncryption(inner, { ...secret, key: 'a guess' }).get('pay')).rejects.toThrow(
    'another key',
  );
  await expect(withEncryption(inner, { ...secret, iv: 'another-iv' }).get('pay')).rejects.toThrow(
    'another key',
  );

  const text = (await inner.get('pay')) as string;
  for (const changed of [
    text.slice(0, -1) + (text.endsWith('0') ? '1' : '0'),
    text.slice(2),
    'no digits',
  ]) {
    await inner.set('pay', changed);
    await expect(store.get('pay')).rejects.toThrow('another key');
  }
});

test(
  'Throws if the secret is missing, the iv is invalid or the value is too long',
  PATIENCE,
  async () => {
    expect(() => withEncryption(memoryStore(), { ...secret, key: '' })).toThrow('`key`');
    expect(() => withEncryption(memoryStore(), { ...secret, iv: 'short' })).toThrow('`iv`');
    await expect(
      withEncryption(memoryStore(), { ...secret, iv: '13-byte-nonce' }).set(
        'x',
        'x'.repeat(2 ** 16),
      ),
    ).rejects.toThrow('too long');
  },
);
