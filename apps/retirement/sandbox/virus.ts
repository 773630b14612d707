import { strFromU8, unzipSync } from 'fflate';

/** Older workbooks and protected ones begin so. Only these have a part of this name. */
const olderWorkbook = [0xd0, 0xcf, 0x11, 0xe0];
const encryptedPart = [...'EncryptedPackage'].join('\0');
/** Every scanner knows it as the one harmless virus. */
const testVirus = 'EICAR-STANDARD-ANTIVIRUS-TEST-FILE';

/** Nobody can look for a virus in what has a password. */
export const lockedFileId = 'LOCKED';

const hasVirus = (bytes: Uint8Array) => strFromU8(bytes, true).includes(testVirus);
/** What a scanner finds in a file, also within a workbook. */
export function virusIn(bytes: Uint8Array): string | undefined {
  const isOlder = olderWorkbook.every((byte, at) => bytes[at] === byte);
  if (isOlder && strFromU8(bytes, true).includes(encryptedPart)) return lockedFileId;
  let parts = [bytes];
  try {
    parts = Object.values(unzipSync(bytes));
  } catch {
    // It is no workbook.
  }
  return parts.some(hasVirus) ? 'EICAR' : undefined;
}
