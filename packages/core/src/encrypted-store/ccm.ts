import { error } from '../errors/errors';

export type Bytes = Uint8Array<ArrayBuffer>;
export type CcmKey = Record<'cbc' | 'ctr', CryptoKey>;

const BLOCK = 16;

/**
 * AES-CCM encryption with a 16-byte tag and no associated data. Browsers don't offer CCM, so it is
 * built from two modes that they have: CBC computes the tag, and counter mode encrypts the tag and
 * the message.
 */
export async function importKey(raw: BufferSource): Promise<CcmKey> {
  const forMode = (name: string) => crypto.subtle.importKey('raw', raw, name, false, ['encrypt']);
  return { cbc: await forMode('AES-CBC'), ctr: await forMode('AES-CTR') };
}

/** Returns the encrypted message, followed by its tag. */
export async function seal(message: Bytes, key: CcmKey, nonce: Bytes): Promise<Bytes> {
  const tag = await tagOf(message, key, nonce);
  const sealed = await applyCounterMode(join(tag, message), key, nonce);
  return join(sealed.subarray(BLOCK), sealed.subarray(0, BLOCK));
}

export async function unseal(sealed: Bytes, key: CcmKey, nonce: Bytes): Promise<Bytes> {
  const tagFirst = join(sealed.subarray(-BLOCK), sealed.subarray(0, -BLOCK));
  const opened = await applyCounterMode(tagFirst, key, nonce);
  const message = opened.subarray(BLOCK);
  const tag = await tagOf(message, key, nonce);
  if (sealed.length < BLOCK || tag.some((byte, index) => byte !== opened[index])) {
    throw error('The stored text was changed, or encrypted with another key.');
  }
  return message;
}

async function tagOf(message: Bytes, key: CcmKey, nonce: Bytes) {
  const lengthBytes = BLOCK - 1 - nonce.length;
  if (message.length >= 256 ** lengthBytes)
    throw error('The value is too long for the length of the nonce.');
  const blocks = new Uint8Array(BLOCK * (1 + Math.ceil(message.length / BLOCK)));
  new DataView(blocks.buffer).setUint32(BLOCK - 4, message.length);
  blocks.set(nonce, 1);
  blocks[0] = 8 * ((BLOCK - 2) / 2) + lengthBytes - 1;
  blocks.set(message, BLOCK);
  const chained = await crypto.subtle.encrypt(
    { name: 'AES-CBC', iv: new Uint8Array(BLOCK) },
    key.cbc,
    blocks,
  );
  // Leaves out the last block, which is padding that the browser always adds.
  return new Uint8Array(chained).subarray(-2 * BLOCK, -BLOCK);
}

async function applyCounterMode(data: Bytes, key: CcmKey, nonce: Bytes) {
  const lengthBytes = BLOCK - 1 - nonce.length;
  const counter = new Uint8Array(BLOCK);
  counter[0] = lengthBytes - 1;
  counter.set(nonce, 1);
  return new Uint8Array(
    await crypto.subtle.encrypt(
      { name: 'AES-CTR', counter, length: 8 * lengthBytes },
      key.ctr,
      data,
    ),
  );
}

function join(first: Bytes, second: Bytes): Bytes {
  const joined = new Uint8Array(first.length + second.length);
  joined.set(first);
  joined.set(second, first.length);
  return joined;
}
