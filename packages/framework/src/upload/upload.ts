import { isAccepted } from '@vandrel/zarnet/file-types';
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
 * What speaks against files that go together, whether they were picked at once or one after the other. One that is refused takes
 * nobody's place.
 */
export function checkFiles(files: readonly File[], limits: UploadLimits): Map<File, FileFault> {
  const unlimited = Number.POSITIVE_INFINITY;
  const { accept = '', maxCount = unlimited, maxSizeMb = unlimited, maxTotalMb = unlimited } = limits;
  const faults = new Map<File, FileFault>();
  let [count, total] = [0, 0];
  for (const file of files) {
    const fault = faultOf(file);
    if (fault) faults.set(file, fault);
    else [count, total] = [count + 1, total + file.size];
  }
  return faults;

  function faultOf(file: File): FileFault | undefined {
    if (!isAccepted(file, accept)) return 'wrongKind';
    if (file.size === 0) return 'empty';
    if (file.size > maxSizeMb * megabyte) return 'tooLarge';
    if (count >= maxCount) return 'tooMany';
    return total + file.size > maxTotalMb * megabyte ? 'tooMuch' : undefined;
  }
}

/** What a service has found wrong with the file itself, when that is why it has refused it. */
export function uploadFault(error: unknown): UploadFault | undefined {
  const { status, headers = {} } = (error as RemoteOperationError | undefined)?.causedBy ?? {};
  if (headers['x-virus-id']) return 'infected';
  if (headers['x-virus-scan'] === 'failed') return 'notChecked';
  return status === 413 ? 'tooLarge' : undefined;
}

/** It in words, for the area of messages beside the files. */
export const sayFault = (fault: FileFault | UploadFault): VandrelMessageGroup => ({
  messages: [new VandrelMessage(undefined, `qel.core.upload.${fault}` satisfies Key, 'ERROR')],
});
