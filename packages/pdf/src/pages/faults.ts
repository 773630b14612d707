import { PortalError } from '@vandrel/framework/errors';

/** Why a file cannot be shown, however often somebody tries. */
export type Fault = 'unsupported' | 'damaged' | 'protected';

export class UnreadableFileError extends PortalError {
  override name = 'UnreadableFileError';
  constructor(
    readonly fault: Fault,
    cause?: unknown,
  ) {
    super(`The file is ${fault}.`, { cause, severity: 'NONE' });
  }
}
