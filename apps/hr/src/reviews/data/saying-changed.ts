import { objection, type RemoteOperationError } from '@vandrel/framework/errors';

/** Where somebody else has taken it over or changed it meanwhile, and the service has no words for that: no other try helps. */
export async function sayingChanged<T>(sending: Promise<T>): Promise<T> {
  try {
    return await sending;
  } catch (error) {
    const { causedBy, messageGroup } = error as RemoteOperationError;
    if ([403, 409].includes(causedBy?.status ?? 0) && !messageGroup?.messages.length) throw objection('reviews.changed');
    throw error;
  }
}
