import { ValidationError } from '@vandrel/framework/errors';
import { VandrelMessage } from '@vandrel/framework/messages';

/** Says why somebody can't go on, by keys. */
export function refuse(...faults: readonly string[]): never {
  const messages = faults.map((fault) => new VandrelMessage(undefined, fault, 'ERROR'));
  throw new ValidationError('The review is not complete.', { severity: 'NONE', messageGroup: { messages } });
}
/** The same, where there is something wrong. */
export function refuseFor(fault: string | undefined): void {
  if (fault) refuse(fault);
}
