import { strFromU8, unzipSync } from 'fflate';

/**
 * The first bytes of older Excel files and of protected ones. Only protected files contain
 * `encryptedPart`.
 */
const olderWorkbook = [0xd0, 0xcf, 0x11, 0xe0];
const encryptedPart = [...'EncryptedPackage'].join('\0');
/** The standard test file for virus scanners. It is harmless. */
const testVirus = 'EICAR-STANDARD-ANTIVIRUS-TEST-FILE';

/** The result for a file with a password, which can't be scanned. */
export const lockedFileId = 'LOCKED';

const hasVirus = (bytes: Uint8Array) => strFromU8(bytes, true).includes(testVirus);
/** Returns the id of the virus in a file. The parts of an Excel file are scanned, too. */
export function virusIn(bytes: Uint8Array): string | undefined {
  const isOlder = olderWorkbook.every((byte, index) => bytes[index] === byte);
  if (isOlder && strFromU8(bytes, true).includes(encryptedPart)) return lockedFileId;
  let parts = [bytes];
  try {
    parts = Object.values(unzipSync(bytes));
  } catch {
    // The file isn't an Excel workbook.
  }
  return parts.some(hasVirus) ? 'EICAR' : undefined;
}
