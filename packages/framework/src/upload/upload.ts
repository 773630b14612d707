import { isAccepted } from '@vandrel/zarnet/file-types';
import { sumBy } from 'es-toolkit';
import type { RemoteOperationError } from '../errors/errors';
import { VandrelMessage, type VandrelMessageGroup } from '../messages/messages';
import type { Key } from '../texts/texts';

export interface UploadLimits {
  /** As in a native file input: ".pdf,image/*". */
  accept?: string;
  maxCount?: number;
  /** For each file. */
  maxSizeMb?: number;
  /** For all of them. */
  maxTotalMb?: number;
}

/** "tooMuch": for what goes together. */
export type FileFault = 'wrongKind' | 'empty' | 'tooLarge' | 'tooMany' | 'tooMuch';
/** "notChecked": the service could not look for viruses. */
export type UploadFault = 'infected' | 'tooLarge' | 'notChecked';

const megabyte = 1024 * 1024;

/**
 * What speaks against files that were picked together. One that can't be used is left out alone; where the others, with those that
 * are there already, are too many or too large, or both, none of them is taken: nobody could say which of them would be missing.
 */
export function checkFiles(picked: readonly File[], limits: UploadLimits, present: readonly File[] = []): Map<File, readonly FileFault[]> {
  const unlimited = Number.POSITIVE_INFINITY;
  const { accept = '', maxCount = unlimited, maxSizeMb = unlimited, maxTotalMb = unlimited } = limits;
  const faultOf = (file: File): FileFault | undefined => {
    if (!isAccepted(file, accept)) return 'wrongKind';
    if (file.size === 0) return 'empty';
    return file.size > maxSizeMb * megabyte ? 'tooLarge' : undefined;
  };
  const all = [...present, ...picked.filter((file) => !faultOf(file))];
  const together: FileFault[] = [];
  if (all.length > maxCount) together.push('tooMany');
  if (sumBy(all, ({ size }) => size) > maxTotalMb * megabyte) together.push('tooMuch');
  const faults = new Map<File, readonly FileFault[]>();
  for (const file of picked) {
    const own = faultOf(file);
    const found = own ? [own] : together;
    if (found.length > 0) faults.set(file, found);
  }
  return faults;
}

/** What a service has found wrong with the file itself, when that is why it has refused it. */
export function uploadFault(error: unknown): UploadFault | undefined {
  const { status, headers = {} } = (error as RemoteOperationError | undefined)?.causedBy ?? {};
  if (headers['x-virus-id']) return 'infected';
  if (headers['x-virus-scan'] === 'failed') return 'notChecked';
  return status === 413 ? 'tooLarge' : undefined;
}

/** It in words, for the area of messages beside the files. */
export const faultMessagesOf = (fault: FileFault | UploadFault): VandrelMessageGroup => ({
  messages: [new VandrelMessage(undefined, `qel.core.upload.${fault}` satisfies Key, 'ERROR')],
});
