import { PortalError } from '@vandrel/framework/errors';

/** Why a file cannot be shown, however often somebody tries. */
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
