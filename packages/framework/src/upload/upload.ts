import { isAccepted } from '@vandrel/zarnet/file-types';
import { sumBy } from 'es-toolkit';
import type { RemoteOperationError } from '../errors/errors';
import { VandrelMessage, type VandrelMessageGroup } from '../messages/messages';
import type { Key } from '../texts/texts';

export interface UploadLimits {
  /** The same format as for a file input: ".pdf,image/*". */
  accept?: string;
  maxCount?: number;
  maxSizeMb?: number;
  maxTotalMb?: number;
}

/**
 * "tooLarge" means that a single file is too large. "tooMuch" means that all files together are.
 */
export type FileFault = 'wrongKind' | 'empty' | 'tooLarge' | 'tooMany' | 'tooMuch';
/** "notChecked" means that the virus scan has failed. */
export type UploadFault = 'infected' | 'tooLarge' | 'notChecked';

const megabyte = 1024 * 1024;

/**
 * Returns the errors of the picked files. A file that can't be used is refused alone. If the
 * remaining files and those in `present` are too many or too large together, all picked files are
 * refused. Otherwise nobody would know which of them are missing.
 */
export function checkFiles(
  picked: readonly File[],
  limits: UploadLimits,
  present: readonly File[] = [],
): Map<File, readonly FileFault[]> {
  const unlimited = Number.POSITIVE_INFINITY;
  const {
    accept = '',
    maxCount = unlimited,
    maxSizeMb = unlimited,
    maxTotalMb = unlimited,
  } = limits;
  const faultOf = (file: File): FileFault | undefined => {
    if (!isAccepted(file, accept)) return 'wrongKind';
    if (file.size === 0) return 'empty';
    return file.size > maxSizeMb * megabyte ? 'tooLarge' : undefined;
  };
  const all = [...present, ...picked.filter((file) => !faultOf(file))];
  const commonFaults: FileFault[] = [];
  if (all.length > maxCount) commonFaults.push('tooMany');
  if (sumBy(all, ({ size }) => size) > maxTotalMb * megabyte) commonFaults.push('tooMuch');
  const faults = new Map<File, readonly FileFault[]>();
  for (const file of picked) {
    const fileFault = faultOf(file);
    const found = fileFault ? [fileFault] : commonFaults;
    if (found.length > 0) faults.set(file, found);
  }
  return faults;
}

/** Returns what is wrong with the file, if the service has refused the upload for that reason. */
export function uploadFault(error: unknown): UploadFault | undefined {
  const { status, headers = {} } = (error as RemoteOperationError | undefined)?.causedBy ?? {};
  if (headers['x-virus-id']) return 'infected';
  if (headers['x-virus-scan'] === 'failed') return 'notChecked';
  return status === 413 ? 'tooLarge' : undefined;
}

export const faultMessagesOf = (fault: FileFault | UploadFault): VandrelMessageGroup => ({
  messages: [new VandrelMessage(undefined, `qel.core.upload.${fault}` satisfies Key, 'ERROR')],
});
