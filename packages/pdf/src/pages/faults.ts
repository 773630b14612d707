import { PortalError } from '@vandrel/framework/errors';

/** Why a file can't be shown. Retrying doesn't help in these cases. */
export type FileFault = 'unsupported' | 'damaged' | 'protected';

export class UnreadableFileError extends PortalError {
  override name = 'UnreadableFileError';
  constructor(
    readonly fault: FileFault,
    cause?: unknown,
  ) {
    super(`The file is ${fault}.`, { cause, severity: 'NONE' });
  }
}
