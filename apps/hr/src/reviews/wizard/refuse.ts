import { type RemoteOperationError, ValidationError } from '@vandrel/framework/errors';
import { VandrelMessage } from '@vandrel/framework/messages';
import type { Key } from '../texts/en';

/** Says why somebody can't go on, by keys. */
export function refuse(...faults: readonly string[]): never {
  const messages = faults.map((fault) => new VandrelMessage(undefined, fault, 'ERROR'));
  throw new ValidationError('The review is not complete.', { severity: 'NONE', messageGroup: { messages } });
}
/** The same, where there is something wrong. */
export function refuseFor(fault: string | undefined): void {
  if (fault) refuse(fault);
}

/** Where somebody else has taken it over, changed or removed it meanwhile, and the service has no words for that: no other try helps. */
export async function sayingChanged<T>(sending: Promise<T>): Promise<T> {
  try {
    return await sending;
  } catch (error) {
    const { causedBy, messageGroup } = error as RemoteOperationError;
    if ([403, 404, 409, 410].includes(causedBy?.status ?? 0) && !messageGroup?.messages.length) refuse('reviews.changed' satisfies Key);
    throw error;
  }
}
