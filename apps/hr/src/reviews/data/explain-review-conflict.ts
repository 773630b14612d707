import { httpStatusOf, objection, type RemoteOperationError } from '@vandrel/framework/errors';

/** Where somebody else has taken it over or changed it meanwhile, and the service has no words for that: no other try helps. */
export async function explainReviewConflict<T>(sending: Promise<T>): Promise<T> {
  try {
    return await sending;
  } catch (error) {
    const hasWords = (error as RemoteOperationError).messageGroup?.messages.length;
    if ([403, 409].includes(httpStatusOf(error) ?? 0) && !hasWords) throw objection('reviews.changed');
    throw error;
  }
}
