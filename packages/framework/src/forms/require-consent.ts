import { isQuiet, UserCancellationError } from '../errors/errors';
import { Tracker } from '../tracking/tracking';

/**
 * Runs a check that may refuse to be left, and rejects quietly when it does: by a rejection, by `false`, or by an error that
 * it resolves with. Anything else lets go.
 */
export async function requireConsent(check: () => unknown): Promise<void> {
  let answer: unknown;
  try {
    answer = await check();
  } catch (reason) {
    throw refusal(reason);
  }
  if (answer === false || answer instanceof Error) throw refusal(answer);
}

function refusal(reason: unknown): unknown {
  if (isQuiet(reason)) return reason;
  // A check that broke keeps the user's work too, but somebody has to hear of it.
  if (reason instanceof Error) Tracker.errors.log(reason);
  return new UserCancellationError('There is unsaved work.', { cause: reason });
}
