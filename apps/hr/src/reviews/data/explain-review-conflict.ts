import { httpStatusOf, objection, type RemoteOperationError } from '@vandrel/framework/errors';

/**
 * Throws a message that a colleague has changed or taken over the review, if the service refuses
 * without a message. A retry wouldn't help.
 */
export async function explainReviewConflict<T>(sending: Promise<T>): Promise<T> {
  try {
    return await sending;
  } catch (error) {
    const hasWords = (error as RemoteOperationError).messageGroup?.messages.length;
    if ([403, 409].includes(httpStatusOf(error) ?? 0) && !hasWords)
      throw objection('reviews.changed');
    throw error;
  }
}
