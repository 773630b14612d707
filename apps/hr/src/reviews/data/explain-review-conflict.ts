import { httpStatusOf, objection, type RemoteOperationError } from '@vandrel/framework/errors';

// HTTP statuses.
const forbidden = 403;
const conflict = 409;

/**
 * Throws a message that a colleague has changed or taken over the review, if the service refuses
 * without a message. A retry wouldn't help.
 */
export async function explainReviewConflict<T>(sending: Promise<T>): Promise<T> {
  try {
    return await sending;
  } catch (error) {
    const hasMessage = (error as RemoteOperationError).messageGroup?.messages.length;
    const isRefused = [forbidden, conflict].includes(httpStatusOf(error) ?? 0);
    if (isRefused && !hasMessage) throw objection('reviews.changed');
    throw error;
  }
}
